/*
 * Builds the description of the next race and keeps it in the data context as the one current
 * race. The CreateNew functions fill a local RaceEvent first and then move it into the context,
 * where it replaces the former race. The Set and Override functions change whatever race is
 * current, so they have to be called after a race was made, and a newly made race starts without
 * their changes. Readers go through Current(), which is null before the first race and after
 * Clear().
 */
#include "game/data/races/race_event.h"

#include "engine/net/crypto.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/data_context.h"
#include "game/data/goals/challenge_data.h"
#include "game/data/goals/event_data.h"
#include "game/data/races/level_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/npc_databases.h"

namespace game {

namespace {
// The former race loses its owner in the context here. A raw pointer taken from Current() earlier
// must not be used afterwards, unless someone else shares that race.
void MakeCurrent(RaceEvent race) {
  DataContext::Current().race = std::make_shared<RaceEvent>(std::move(race));
}

void Cast(PvEOpponent& opponent, std::string_view characterId) {
  opponent.Character = NPCCharacter::FindCharacter(characterId);
  opponent.characterId = opponent.Character->characterKey;
}
}  // namespace

RaceEvent::RaceEvent(std::string_view levelId, GameModeEnum gameMode, int ghostCount, bool hasBikeSelect,
                     std::string gameModeParam)
    : GameModeParam(std::move(gameModeParam)),
      GameMode(gameMode),
      Level(LevelData::FindLevelForGameMode(gameMode, levelId)),
      HasBikeSelect(hasBikeSelect),
      GhostCount(ghostCount),
      AnalyticsSource(SourceOf(gameMode)),
      Uuid(engine::NewGuid()) {}

RaceEvent::RaceEvent(GameModeEnum mode, const PvERaceMission& mission) {
  // Any other mode leaves the race at its defaults: mode Undefined, no level and an empty Uuid.
  if (mode != GameModeEnum::PveStory && mode != GameModeEnum::PveStoryline) return;
  GameMode = mode;
  GameModeParam = MissonId = mission.id;
  // The constraint's sceneName is matched against level ids here, not against scenes.
  Level = LevelData::FindLevel(mission.constraints.sceneName);
  HasBikeSelect = true;
  Dialogues = mission.story;
  GhostUrls = {mission.opponent.ghostUrl};
  GhostCount = 1;
  AnalyticsSource = ItemSource::PVERace;
  Opponent = mission.opponent;
  PvERewards = mission.rewards;
  Uuid = engine::NewGuid();
}

bool RaceEvent::HasStartMinigame() const {
  if (Current() && Current()->GameMode == GameModeEnum::Ftue) return false;
  return GhostCount > 0;
}

RaceEvent* RaceEvent::Current() { return DataContext::Current().race.get(); }
bool RaceEvent::HasDialogue() { return Current() && Current()->Dialogues; }
bool RaceEvent::HasBikeOverride() { return Current() && Current()->BikeOverride; }

// An override without upgrades doesn't count, since the bike then rides with the player's own
// levels. An event race with both a bike and upgrades gives true; the same override in a challenge
// gives false.
bool RaceEvent::HasFixedEventBike() {
  if (!HasBikeOverride() || !Current()->BikeOverride->upgrades) return false;
  return Current()->GameMode == GameModeEnum::Event || Current()->GameMode == GameModeEnum::CustomEvent;
}

void RaceEvent::CreateNewRaceEvent(const PvERaceMission& mission, bool isStoryline) {
  RaceEvent race(isStoryline ? GameModeEnum::PveStoryline : GameModeEnum::PveStory, mission);
  Cast(*race.Opponent, mission.opponent.characterId);
  // The copy is needed because the race is moved away in the next step, while the visual override
  // can be set only once the race is current.
  PvEOpponent opponent = *race.Opponent;
  MakeCurrent(std::move(race));
  SetOpponentVisualOverride(opponent.characterId, opponent.bike.id, opponent.bike.skinId);
}

void RaceEvent::CreateNewRaceEvent(std::string_view levelId, GameModeEnum gameMode, int ghostCount,
                                   bool hasBikeSelect, std::string gameModeParam) {
  MakeCurrent(RaceEvent(levelId, gameMode, ghostCount, hasBikeSelect, std::move(gameModeParam)));
}

// The event's data is attached while the race is still local, so it is in place when the race
// becomes current.
void RaceEvent::CreateNewRaceEvent(std::string_view levelId, GameModeEnum gameMode,
                                   std::shared_ptr<const game::EventData> eventData, int ghostCount,
                                   bool hasBikeSelect, std::string gameModeParam) {
  RaceEvent race(levelId, gameMode, ghostCount, hasBikeSelect, std::move(gameModeParam));
  race.EventData = std::move(eventData);
  MakeCurrent(std::move(race));
}

void RaceEvent::CreateNewRaceEvent(std::string_view levelId, GameModeEnum gameMode,
                                   std::shared_ptr<const game::CustomEventData> eventData, int ghostCount,
                                   bool hasBikeSelect, std::string gameModeParam) {
  RaceEvent race(levelId, gameMode, ghostCount, hasBikeSelect, std::move(gameModeParam));
  race.CustomEventData = std::move(eventData);
  MakeCurrent(std::move(race));
}

// Sets up a race against one ghost on the track of the selected tier, with the challenge's host as
// opponent. Without a tier it returns before touching anything, so the race that was current stays
// current.
void RaceEvent::CreateNewChallengeRaceEvent(const ChallengeData& challengeData) {
  const ChallengeTier* tier = challengeData.SelectedTier();
  if (!tier) return;  // a finished or unchosen challenge is never raced
  RaceEvent race(tier->trackId, GameModeEnum::Challenge, 1, true, challengeData.id);
  PvEOpponent opponent;
  const DataContext& context = DataContext::Current();
  Cast(opponent, challengeData.host);
  opponent.bike.id = tier->bikeId;
  int index = challengeData.progress.currentMission;
  const ChallengeMission* mission = tier->GetMission(index);
  // A power of 0 or less means that the mission demands none, and the override stays unset; a
  // power of 350 would be taken over as it is.
  if (mission && mission->bikePower > 0) opponent.bike.bikePowerOverride = mission->bikePower;
  race.Opponent = opponent;
  // Without the flag or the babble, Dialogues stays empty and HasDialogue() is false.
  if (context.IsFlagEnabled("DailyChallengeDialogue") && !challengeData.babble.Empty())
    race.Dialogues = challengeData.babble.GenerateRaceDialogue(challengeData.host, index,
                                                               static_cast<int>(tier->missions.size()));
  MakeCurrent(std::move(race));
  // Both calls work on Current(), so they must follow MakeCurrent. Player and host get the same
  // bike, and no upgrades are given for the player's.
  SetOverrideBike(tier->bikeId);
  SetOpponentVisualOverride(challengeData.host, tier->bikeId, "");
}

// Replaces the whole override: upgrades and skin from an earlier call are lost unless they are
// passed again.
void RaceEvent::SetOverrideBike(std::string_view bikeId, std::optional<BikeUpgradeProgress> upgrades,
                                std::string skinId) {
  if (Current()) Current()->BikeOverride = {BikeData::Find(bikeId), upgrades, std::move(skinId)};
}

// Changes only the assembly and leaves BikeOverride alone. When the bike or its assembly isn't
// found, an assembly set earlier stays.
void RaceEvent::SetOverrideBikeVisuals(std::string_view bikeId) {
  const BikeData* bike = BikeData::Find(bikeId);
  const AvatarAssembly* assembly = bike ? bike->Assembly() : nullptr;
  if (Current() && assembly) Current()->OverrideBikeAssembly = *assembly;
}

void RaceEvent::SetOpponentVisualOverride(std::string_view opponent, std::string_view bikeId,
                                          std::string_view bikeSkinId) {
  if (!Current()) return;
  Current()->OpponentOverrideData =
      DataManager::NpcVisualsDatabase().GetOverrideData(opponent, bikeId, bikeSkinId);
}

void RaceEvent::OverrideOpponents(std::vector<std::string> ghostIds) {
  if (!Current()) return;
  // The count has to be read before the ids are moved away. An empty list sets it to 0, which also
  // turns off PreloadGhosts() and HasStartMinigame(). GhostUrls isn't changed.
  Current()->GhostCount = static_cast<int>(ghostIds.size());
  Current()->OpponentIds = std::move(ghostIds);
}

// Gives the same race a new identity; its other settings stay.
void RaceEvent::GenerateNewUuid() {
  if (Current()) Current()->Uuid = engine::NewGuid();
}

void RaceEvent::Clear() { DataContext::Current().race.reset(); }

// Drops the bike, upgrades and skin, but not OverrideBikeAssembly, which is a separate member.
void RaceEvent::ClearCurrentBikeOverride() {
  if (Current()) Current()->ClearBikeOverride();
}

ItemSource RaceEvent::SourceOf(GameModeEnum gameMode) {
  switch (gameMode) {
    case GameModeEnum::PveStory:
      return ItemSource::PVERace;
    case GameModeEnum::PveStoryline:
      return ItemSource::StorylineRace;
    case GameModeEnum::PvpLadder:
      return ItemSource::PVPRace;
    case GameModeEnum::Ftue:
      return ItemSource::FTUERace;
    case GameModeEnum::Event:
      return ItemSource::EventRace;
    case GameModeEnum::Challenge:
      return ItemSource::Challenge;
    case GameModeEnum::Tutorial:
      return ItemSource::Tutorial;
    case GameModeEnum::CustomEvent:
      return ItemSource::CustomEvent;
    default:
      return ItemSource::Undefined;
  }
}

}  // namespace game
