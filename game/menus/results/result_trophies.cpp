/*
 * Chooses from the mode of the current race whether trophies are shown, and with which icon and
 * colours. A default result means that nothing is shown: story, challenge and custom event races
 * get it, as do events that reward by position. Opponents get the player's result, except in an
 * event, where theirs stays hidden.
 */
#include "game/menus/results/result_trophies.h"

#include "game/data/data_constants.h"
#include "game/data/goals/event_data.h"
#include "game/data/goals/event_rules.h"
#include "game/data/races/race_event.h"
#include "game/race/game_mode_accessor.h"
#include "game/race/game_session.h"
#include "game/race/results/session_score.h"
#include "game/services/event_service.h"
#include "game/ui/ui_bank.h"

namespace game {

bool ResultTrophies::IsStoryOrChallenge() {
  return GameModeAccessor::IsStoryRace() || GameSession::CurrentMode() == GameMode::Challenge;
}

ResultTrophies ResultTrophies::ForPlayer() {
  GameMode mode = GameSession::CurrentMode();
  if (IsStoryOrChallenge() || mode == GameMode::CustomEvent) return {};
  if (mode != GameMode::Event)
    return {true, UIBank::FindSprite("TROPHIES_ICON"), {1, 1, 1, 1}, UIBank::FindColor("HIGHLIGHT_YELLOW")};
  const EventData* event =
      EventService::GetEvent(EventService::GetEventContext(RaceEvent::Current()->EventData.get()));
  if (event && RulesOf(*event).rewardsPerPosition) return {};
  // An event that isn't found still gives a shown result, with the look of a default definition.
  const EventUIDefinitionData ui = event ? LookOf(*event) : EventUIDefinitionData();
  std::string icon = ui.EventRewardPointIcon();
  engine::Color color = UIBank::FindColor(ui.EventIconColorString());
  return {true, icon.empty() ? UIBank::FindSprite(KEY_CURRENCY_EVENT_REWARD) : icon, color, color};
}

ResultTrophies ResultTrophies::ForOpponents() {
  return GameSession::CurrentMode() == GameMode::Event ? ResultTrophies() : ForPlayer();
}

std::string ResultTrophies::Gain(int place, bool isPlayer) {
  int gain = SessionScore::GetReputationGain(place, isPlayer);
  // A gain of 12 gives "+12", 0 gives "0", and -5 gives "-5", whose sign comes from to_string.
  return (gain > 0 ? "+" : "") + std::to_string(gain);
}

}  // namespace game
