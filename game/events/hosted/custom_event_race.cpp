/*
 * Sets up the race for an event and loads its scene. The level is read only after Create; if there
 * is none, nothing is sent or loaded.
 */
#include "game/events/hosted/custom_event_race.h"

#include "game/data/level_data.h"
#include "game/foundation/scene_loader.h"
#include "game/race/event_race_setup.h"
#include "game/telemetry/analytics/analytics_service.h"

namespace game {

void CustomEventRace::Enter(const CustomEventDataWrapper& event) {
  EventRaceSetup::Create(event.Shared(), event->phase, event->phase.bikeTier);
  const LevelData* level = RaceEvent::Current()->Level;
  if (!level) return;
  AnalyticsService::SendCachedBrandImpressions();
  SceneLoader::LoadGameplay(level->scene);
}

}  // namespace game
