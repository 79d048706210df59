/*
 * Fills the panel of an event race: finds the phase that counts, sets a countdown to its end, and
 * shows its name and the logos. The callback that starts the race isn't called here but handed to
 * each part among the children.
 */
#include "game/garage/selection/event_selection.h"

#include "game/audio/ui_sounds.h"
#include "game/data/goals/event_data.h"
#include "game/data/goals/event_rules.h"
#include "game/data/races/race_event.h"
#include "game/race/game_session.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/calls/event_calls.h"

namespace game {

COMPONENT(EventSelection);

namespace {

void TellThatTimeIsUp() {
  UISounds::Play(AudioEnum::PopupOpen);
  Upstairs<EventCalls>().ShowTimeUp(GameSession::ReturnToMenu);
}

// The one that the race is for: it may have ended while the track was loading.
const EventPhase* PhaseOf(const RaceEvent& race) {
  // A hosted event brings its own phase, so it is asked before EventData, which may be null.
  if (race.CustomEventData) return &race.CustomEventData->phase;
  if (!race.EventData) return nullptr;
  const EventPhase* phase = race.EventData->FindPhase(race.GameModeParam);
  return phase ? phase : race.EventData->CurrentOrLastPhase();
}

}  // namespace

bool EventSelection::Fill(std::function<void()> startRace) {
  const RaceEvent& race = *RaceEvent::Current();
  const EventData* event = race.EventData.get();
  const CustomEventData* hosted = race.CustomEventData.get();
  const EventPhase* phase = PhaseOf(race);
  // Leaves before anything is written, so after false the panel still has its former content.
  if (!phase) return false;
  eventPhaseTimer->SetTimeEndCallback(TellThatTimeIsUp);
  eventPhaseTimer->SetTime(phase->endTime);
  // The test of `hosted` must come first: it keeps RulesOf from dereferencing a null event.
  eventPhaseText->text = hosted || RulesOf(*event).rewardsPerPosition ? "" : PhaseName(*event, *phase);
  const auto& look = hosted ? hosted->uiDefinition : event->uiDefinition;
  ShowLogos(look ? look->common.logoImageUrl : "");
  for (auto* part : object().FindAllInChildren<EventSelectionPart>(true)) part->Prepare(startRace);
  return true;
}

void EventSelection::ShowLogos(const std::string& url) {
  for (const auto& logo : eventLogos) ShowWebImage(logo, url);
  // Counts once for each fill with a logo, however many images show it.
  if (!url.empty()) AnalyticsHit::BrandImpression(1);
}

}  // namespace game
