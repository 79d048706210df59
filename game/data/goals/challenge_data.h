/*
 * Holds the daily challenge as one record: tiers of missions, the player's progress through the
 * chosen tier, and the host's lines. ChallengeProgress knows mission numbers only, and
 * ChallengeData adds the tiers to turn these into missions. Progress has no tier of its own for
 * claims, so currentMission and claimed are read as belonging to the selected one.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/bikes/bike_upgrades.h"
#include "game/data/goals/story.h"
#include "game/data/player/alert.h"
#include "game/data/rewards/lootbox.h"

namespace game {

struct ChallengeMission {
  FIELDS(ChallengeMission, order, ghostId, lootboxVisual, reward, bikePower)
  int order = 0;  // from 0 within the tier
  std::string ghostId, lootboxVisual;
  std::optional<LootboxReward> reward;
  int bikePower = 0;  // of the host's bike; 0 or less: as it is
};

struct ChallengeTier {
  FIELDS(ChallengeTier, bikeId, trackId, tier, missions)
  std::string bikeId, trackId;
  int tier = 0;  // from 1
  std::vector<ChallengeMission> missions;
  // Null beyond either end; the pointer is valid only while missions stays unchanged.
  const ChallengeMission* GetMission(int index) const;
};

// Since missions count from 0, the number of wins is also the index of the next race: after 2
// wins, missions 0 and 1 are complete and 2 is current.
struct ChallengeProgress {
  FIELDS(ChallengeProgress, currentMission, selectedTier, claimed, canWatchAd, attemptsLeft,
         attemptPurchasePrice)
  int currentMission = 0;  // missions won
  int selectedTier = 0;    // 0: none chosen
  // Numbers of the missions whose rewards were taken, in no required order.
  std::vector<int> claimed;
  bool canWatchAd = false;
  int attemptsLeft = 0;
  PriceMap attemptPurchasePrice;

  // Differs from the field by its capital letter alone; zero and negative counts both mean none.
  bool AttemptsLeft() const { return attemptsLeft > 0; }
  bool IsMissionClaimed(int number) const;
  bool IsMissionClaimed(const ChallengeMission& mission) const { return IsMissionClaimed(mission.order); }
  bool IsMissionComplete(const ChallengeMission& mission) const { return mission.order < currentMission; }
  std::string ToString() const;
};

// Lines of the host, text keys each.
struct ChallengeBabbleData {
  FIELDS(ChallengeBabbleData, onChallengeTierSelection, inChallenge, onChallengeComplete, onChallengeLoss,
         beforeFirstRace, onLossRace, onFinalRaceComplete, retry)
  std::vector<std::string> onChallengeTierSelection, inChallenge, onChallengeComplete, onChallengeLoss,
      beforeFirstRace, onLossRace, onFinalRaceComplete, retry;

  bool Empty() const;
  StoryDialogues GenerateRaceDialogue(const std::string& host, int currentMission, int totalMissions) const;
};

// The daily challenge: a short ladder of races against one character.
struct ChallengeData {
  FIELDS(ChallengeData, id, host, endsAt, challengeTiers, progress, babble, newAlerts)
  std::string id, host;
  // Unix seconds, exclusive: at this very second the challenge is no longer available.
  int64_t endsAt = 0;
  std::vector<ChallengeTier> challengeTiers;
  ChallengeProgress progress;
  ChallengeBabbleData babble;
  std::vector<Alert> newAlerts;

  const ChallengeTier* GetChallengeTier(int tier) const;
  const ChallengeTier* SelectedTier() const;
  const ChallengeMission* CurrentMission() const;
  bool HasUnclaimedRewards() const;
  const ChallengeMission* LatestUnclaimedMission() const;
  // Unlike the check in ChallengeProgress, this is false while no tier is selected, whatever the
  // progress holds.
  bool IsMissionClaimed(int mission) const { return SelectedTier() && progress.IsMissionClaimed(mission); }
  bool IsMissionComplete(int mission) const { return SelectedTier() && mission < progress.currentMission; }
  bool SelectedTierComplete() const;  // every race won, and the last reward claimed
  // Judges by the attempts alone and does not look at the missions won.
  bool SelectedTierFailed() const { return SelectedTier() && !progress.AttemptsLeft(); }
  bool Available() const;
};

}  // namespace game
