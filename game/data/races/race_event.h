#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/data/bikes/bike_upgrades.h"
#include "game/data/goals/story.h"
#include "game/data/item_source.h"
#include "game/data/races/game_mode.h"
#include "game/data/races/race_rewards.h"
#include "game/data/riders/clothing_data.h"

namespace game {

struct BikeData;
struct ChallengeData;
struct CustomEventData;
struct EventData;
struct LevelData;

// The race that a menu sets up and the race scene, the results and the reward rules read back. One at a time:
// RaceEvent::Current().
class RaceEvent {
 public:
  using GameModeEnum = game::GameMode;

  struct BikeOverrideData {
    const BikeData* bikeData = nullptr;
    std::optional<BikeUpgradeProgress> upgrades;  // none: the player's own levels of that bike
    std::string skinId;                           // empty: the skin the player chose
  };

  // Looks forced on a character that rides against the player.
  struct OpponentOverride {
    const BikeData* bikeData = nullptr;
    std::string bikeSkinId;
    AvatarAssembly riderAssembly;
    int skinTone = -1;
    std::vector<std::string> clothing;
    ClothingData::Gender gender = ClothingData::Gender::Undefined;
  };

  std::string GameModeParam;  // mission, phase or challenge id
  GameModeEnum GameMode = GameModeEnum::Undefined;
  const LevelData* Level = nullptr;  // null when the id matched nothing
  bool HasTrackIntro = false;
  bool HasBikeSelect = false;
  std::optional<StoryDialogues> Dialogues;
  std::string MissonId;
  std::vector<std::string> GhostUrls;
  std::vector<std::string> OpponentIds;  // ghosts chosen by hand
  int GhostCount = 0;
  std::optional<PvEOpponent> Opponent;
  std::optional<game::PvERewards> PvERewards;
  std::optional<BikeOverrideData> BikeOverride;  // none: the player's own recent bike
  std::optional<AvatarAssembly> OverrideBikeAssembly;
  std::optional<OpponentOverride> OpponentOverrideData;
  ItemSource AnalyticsSource = ItemSource::Undefined;
  std::optional<game::RaceRewardsPvp> RaceRewardsPvp;  // comes with the opponents
  std::shared_ptr<const game::EventData> EventData;
  std::shared_ptr<const game::CustomEventData> CustomEventData;
  std::string Uuid;
  int BikeTier = -1;  // demanded by an event phase

  bool PreloadGhosts() const { return !HasBikeSelect && GhostCount > 0; }
  bool HasStartMinigame() const;

  RaceEvent(std::string_view levelId, GameModeEnum gameMode, int ghostCount, bool hasBikeSelect,
            std::string gameModeParam);
  RaceEvent(GameModeEnum mode, const PvERaceMission& mission);  // story races

  static RaceEvent* Current();
  static bool HasDialogue();
  static bool HasBikeOverride();
  static bool HasFixedEventBike();  // an event's bike with given upgrades: mentors don't count there

  // Each makes a new race and makes it the current one.
  static void CreateNewRaceEvent(const PvERaceMission& mission, bool isStoryline);
  static void CreateNewRaceEvent(std::string_view levelId, GameModeEnum gameMode, int ghostCount,
                                 bool hasBikeSelect, std::string gameModeParam);
  static void CreateNewRaceEvent(std::string_view levelId, GameModeEnum gameMode,
                                 std::shared_ptr<const game::EventData> eventData, int ghostCount,
                                 bool hasBikeSelect, std::string gameModeParam);
  static void CreateNewRaceEvent(std::string_view levelId, GameModeEnum gameMode,
                                 std::shared_ptr<const game::CustomEventData> eventData, int ghostCount,
                                 bool hasBikeSelect, std::string gameModeParam);
  static void CreateNewChallengeRaceEvent(const ChallengeData& challengeData);

  // They refine the current race and do nothing without one.
  static void SetOverrideBike(std::string_view bikeId, std::optional<BikeUpgradeProgress> upgrades = {},
                              std::string skinId = "");
  static void SetOverrideBikeVisuals(std::string_view bikeId);
  static void SetOpponentVisualOverride(std::string_view opponent, std::string_view bikeId,
                                        std::string_view bikeSkinId);
  static void OverrideOpponents(std::vector<std::string> ghostIds);
  static void GenerateNewUuid();
  static void Clear();
  static void ClearCurrentBikeOverride();
  void ClearBikeOverride() { BikeOverride.reset(); }

  static ItemSource SourceOf(GameModeEnum gameMode);
};

}  // namespace game
