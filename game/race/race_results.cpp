/*
 * Puts the results screen under the player session and fills it once, when it starts: first the
 * earnings for the player's place, then one row per score in the order that SessionScore keeps.
 * Both buttons share leaving_, so only the first click on either of them leaves.
 */
#include "game/race/race_results.h"

#include <utility>

#include "engine/ui/image.h"
#include "engine/ui/motion.h"
#include "engine/ui/theme.h"
#include "game/data/race_event.h"
#include "game/foundation/time_utils.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"
#include "game/race/session_score.h"

namespace game {

COMPONENT(RaceResults);

bool RaceResults::Show() {
  // The screen hangs below the session's object, so without a session there is none, and false
  // says so.
  if (!PlayerSession::Instance()) return false;
  Object::Instantiate("race/results", &PlayerSession::Instance()->object());
  return true;
}

void RaceResults::OnStarted() {
  AndroidBackListener::AddListener(this);
  ShowEarnings(SessionScore::GetPlayerPositionIndex());
  int place = 0;
  for (const SessionScore::ScoreData& score : SessionScore::Scores()) {
    Object& row = Object::Instantiate(rowTemplate, rows.Get());
    row.Child("Place")->Find<Text>()->text = std::to_string(++place);
    row.Child("Name")->Find<Text>()->text = score.Name();
    row.Child("Time")->Find<Text>()->text =
        score.didNotFinish ? "-" : TimeUtils::GetFormattedSmallTime(score.score);
    if (score.IsPlayer()) row.Find<Image>()->style = "row-active";
    if (place == 1) row.Child("Place")->Find<Text>()->color = Theme::ColorOf("GOLD");
    // Rows appear one after another: place 1 after 0.34 seconds, place 2 after 0.43, place 3 after
    // 0.52.
    row.Find<Appear>()->delay = 0.25f + 0.09f * static_cast<float>(place);
  }
}

void RaceResults::ShowEarnings(int place) {
  // The place counts from 0 and the keys from 1: 0 gives PLACE_1, 2 gives PLACE_3. From 3 on, and
  // for a negative place, it is PLACE_4.
  if (title) title->SetKey("INGAME_RESULTS_PLACE_" + std::to_string(place < 0 ? 4 : std::min(place + 1, 4)));
  const RaceEvent* race = RaceEvent::Current();
  const RewardPlacement* reward =
      race && race->RaceRewardsPvp ? race->RaceRewardsPvp->ForPosition(place) : nullptr;
  const ResourceGain* money = reward ? reward->FindCurrency("SOFT_CURRENCY") : nullptr;
  auto show = [](const Ref<Object>& chip, int amount) {
    if (!chip) return;
    chip->SetActive(amount > 0);
    if (Text* text = chip->FindInChildren<Text>(true)) text->text = "+" + std::to_string(amount);
  };
  // No event, reward or currency entry means 0, which hides the chip.
  show(cash, money ? money->baseValue.TotalGain() + money->boosterValue.TotalGain() : 0);
  show(reputation, SessionScore::GetReputationGain(place, true));
}

void RaceResults::OnClick_Next() {
  if (!std::exchange(leaving_, true)) GameSession::LoadNextLevel();
}

void RaceResults::OnClick_Menu() {
  if (!std::exchange(leaving_, true)) GameSession::ReturnToMenu();
}

}  // namespace game
