/*
 * Makes the race that an event phase asks for and loads its scene. Both kinds of event go through
 * one template, which sets the flags, creates the race and then writes the phase's bike demands
 * onto it. Loading reads the level back from the current race, so the race must be created first.
 */
#include "game/race/event_race_setup.h"

#include "game/backend/chosen_bike.h"
#include "game/data/races/level_data.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/telemetry/analytics/analytics_service.h"

namespace game {

namespace {

std::string LevelOf(const EventPhase& phase) {
  // A phase without a track draws its level from the random list; if that has none, the id stays
  // empty.
  if (!phase.track.empty()) return phase.track;
  const LevelData* level = LevelData::AdvanceRandomLevelsList();
  return level ? level->id : "";
}

template <class Event>
void SetUp(GameMode mode, std::shared_ptr<const Event> event, const EventPhase& phase) {
  constexpr int kUsualField = 3;
  Flags::SetTemporaryFlags(phase.flagOverrides);
  // An opponentCount of -1 stands for the usual three; 0 is passed on as it is.
  RaceEvent::CreateNewRaceEvent(LevelOf(phase), mode, std::move(event),
                                phase.opponentCount == -1 ? kUsualField : phase.opponentCount, true,
                                phase.id);
  if (phase.fixedBike && !phase.fixedBike->id.empty())
    RaceEvent::SetOverrideBike(phase.fixedBike->id, phase.fixedBike->upgrades, phase.fixedBike->skinId);
  if (phase.bikeTier < 1) return;
  // The tier goes onto the race just created, so this can't move above CreateNewRaceEvent.
  RaceEvent::Current()->BikeTier = phase.bikeTier;
  ChosenBike::TakeOneOfTier(phase.bikeTier);
}

}  // namespace

void EventRaceSetup::Create(std::shared_ptr<const EventData> event, const EventPhase& phase) {
  SetUp(GameMode::Event, std::move(event), phase);
}

void EventRaceSetup::Create(std::shared_ptr<const CustomEventData> event, const EventPhase& phase) {
  SetUp(GameMode::CustomEvent, std::move(event), phase);
}

void EventRaceSetup::Load() {
  const LevelData* level = RaceEvent::Current()->Level;
  if (!level) return;
  AnalyticsService::SendCachedBrandImpressions();
  SceneLoader::LoadGameplay(level->scene);
}

}  // namespace game
