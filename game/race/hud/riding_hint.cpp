/*
 * Chooses at most one hint from the state of the session and fades it in or out. WantedKey gives
 * the text that fits now, or null, and OnFrame changes the line only while it is invisible. It
 * also runs the clock of the corner advice, so it should be called once a frame.
 */
#include "game/race/hud/riding_hint.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/data/data_context.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/race/feedback/control_feedback.h"
#include "game/race/game_session.h"
#include "game/race/lesson_calls.h"
#include "game/race/start/start_minigame.h"

namespace game {

COMPONENT(RidingHint);

namespace {

constexpr int kFirstRaces = 5, kAdvicePerRace = 2;
constexpr float kAdviceTime = 4, kFadeTime = 0.2f;  // seconds

}  // namespace

// Without player data nobody counts as new.
bool RidingHint::IsNewRider() {
  const PlayerData* player = DataContext::Current().player;
  return player && player->statistics.gameplay.racesFinished < kFirstRaces;
}

const char* RidingHint::WantedKey() {
  using State = GameSession::State;
  if (Upstairs<LessonCalls>().IsTutorial()) return nullptr;
  switch (GameSession::SessionState()) {
    case State::WaitToStart:
      if (StartMinigameController::Finished()) return nullptr;
      return RaceEvent::Current() && RaceEvent::Current()->HasStartMinigame() ? "INGAME_HINT_REV"
                                                                              : "INGAME_MESSAGE_TAP_TO_START";
    case State::StartMinigame:
      return IsNewRider() ? "INGAME_HINT_GREEN" : nullptr;
    case State::Race:
      adviceLeft_ -= Time::delta;
      // The order matters: the counter comes last, so it rises only for a new rider's overshoot
      // while no advice is showing. With a limit of 2, the third one gets no advice.
      if (ControlFeedbackSystem::LastUpdateData().overshotCorner && adviceLeft_ <= 0 && IsNewRider() &&
          adviceGiven_++ < kAdvicePerRace)
        adviceLeft_ = kAdviceTime;
      return adviceLeft_ > 0 ? "INGAME_HINT_CORNER" : nullptr;
    default:
      return nullptr;
  }
}

void RidingHint::OnFrame() {
  const char* key = WantedKey();
  if (key && group->alpha == 0) text->SetKey(key);
  // When another hint is wanted, the old one fades to zero first; the next frame sets the new
  // text.
  group->alpha = MoveTowards(group->alpha, key && text->key == key ? 1 : 0, Time::delta / kFadeTime);
}

}  // namespace game
