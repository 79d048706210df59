/*
 * Ranks the player among the ghosts and draws the result with time, speed and progress along the
 * track. Distances are measured along x, from start_ to the goal. The place is one more than the
 * number of ghosts ahead, and ahead_ carries each ghost's side over to the next frame, so that
 * riders side by side don't keep swapping places. The fields place_ and tenths_ hold what is on
 * screen, so texts are rebuilt only on a change.
 */
#include "game/race/hud/race_standings.h"

#include <cstdio>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/ui/theme.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghost_player.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/player_session.h"
#include "game/race/track/riding_triggers.h"
#include "game/race/track/track_root.h"

namespace game {

COMPONENT(RaceStandings);

namespace {

constexpr float kBikeLength = 1.5f;                  // metres
constexpr float kFadeTime = 0.4f, kPopTime = 0.35f;  // seconds

void Put(UiRect& dot, float part) { dot.shift.x = part * dot.Parent()->Size().x; }

}  // namespace

bool RaceStandings::IsAhead(float lead, bool wasAhead) {
  // The dead zone is 0.75 m to each side: a lead of 0.5 keeps the old order, 1 is ahead and -1 is
  // behind.
  return std::abs(lead) < kBikeLength / 2 ? wasAhead : lead > 0;
}

void RaceStandings::OnLateFrame() {
  const Bike* bike = PlayerSession::Bike();
  TriggerBase* goal = TrackRoot::GoalTrigger();
  if (!bike || !goal) return;
  bool racing = GameSession::SessionState() == GameSession::State::Race && !bike->IsDead();
  // Comes before the return below, so that the display can still fade out when the race is over.
  group->alpha = MoveTowards(group->alpha, racing ? 1 : 0, Time::delta / kFadeTime);
  // Follows the bike until the race clock runs, then stays fixed as the start of the line.
  if (bike->RaceTime() == 0) start_ = bike->BodyPosition().x;
  if (!racing) return;
  ShowRiders(*bike, goal->object().Position().x);
  ShowNumbers(*bike);
}

void RaceStandings::ShowRiders(const Bike& bike, float goal) {
  float own = bike.BodyPosition().x;
  ridden->fillAmount = InverseLerp(start_, goal, own);
  Put(*playerDot, ridden->fillAmount);

  std::vector<GhostPlayer*> ghosts = GhostsManager::GhostPlayers();
  ahead_.resize(ghosts.size());
  for (size_t i = 0; i < ghosts.size(); ++i) {
    float x = ghosts[i]->CurrentUpdateData().physicsPosition.x;
    // A ghost whose whole ride took less than the time so far has finished. It stays ahead even if
    // the player passes the spot where it stopped.
    ahead_[i] = ghosts[i]->Score() < bike.RaceTime() || IsAhead(x - own, ahead_[i]);
    // Ghosts beyond the number of dots still count for the place.
    if (i >= ghostDots.size()) continue;
    ghostDots[i]->object().SetActive(true);
    Put(*ghostDots[i], InverseLerp(start_, goal, x));
  }
  ShowPlace(1 + static_cast<int>(std::count(ahead_.begin(), ahead_.end(), true)),
            1 + static_cast<int>(ghosts.size()));
}

void RaceStandings::ShowPlace(int newPlace, int count) {
  if (newPlace != place_) {
    // The first place shown doesn't pop, as nothing was overtaken.
    pop_ = place_ > 0;
    place_ = newPlace;
    place->text = count > 1 ? std::to_string(place_) : "";
    place->color = Theme::ColorOf(place_ == 1 ? "GOLD" : "TEXT");
    riders->text = count > 1 ? "/" + std::to_string(count) : "";
  }
  pop_ = MoveTowards(pop_, 0, Time::delta / kPopTime);
  float size = 1 + 0.45f * pop_ * pop_;
  place->object().SetLocalScale({size, size, 1});
}

// Ten times a second: faster numbers can't be read.
void RaceStandings::ShowNumbers(const Bike& bike) {
  int tenths = static_cast<int>(bike.RaceTime() * 10);
  if (std::exchange(tenths_, tenths) == tenths) return;
  char digits[32];
  // 754 tenths become 1:15.4.
  std::snprintf(digits, sizeof digits, "%d:%02d.%d", tenths / 600, tenths / 10 % 60, tenths % 10);
  time->text = digits;
  speed->text = std::to_string(RoundToInt(bike.Speed()));
}

}  // namespace game
