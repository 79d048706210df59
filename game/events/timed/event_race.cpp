/*
 * Takes the player from an event into gameplay, with the bike tier of its current phase.
 */
#include "game/data/level_data.h"
#include "game/events/timed/event_controller.h"
#include "game/foundation/scene_loader.h"
#include "game/race/event_race_setup.h"
#include "game/telemetry/analytics/analytics_service.h"

// From an event into its race.
namespace game {

void EventController::StartRace(const EventData& event) {
  const EventPhase* phase = event.CurrentPhase();
  if (!phase) return;
  const int tier = phase->bikeTier;
  EventRaceSetup::Create(std::make_shared<const EventData>(event), *phase, tier);
  // The level is read from the current race, so Create has to come first. Without a level no scene
  // loads.
  const LevelData* level = RaceEvent::Current()->Level;
  if (!level) return;
  AnalyticsService::SendCachedBrandImpressions();
  SceneLoader::LoadGameplay(level->scene);
}

}  // namespace game
