#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/amounts.h"
#include "game/data/races/boosters.h"

namespace game {

// An amount, split into what everybody gets and what a perk of the bike adds.
struct ResourceYield {
  FIELDS(ResourceYield, baseGain, perkGain, perkId)
  int baseGain = 0, perkGain = 0;
  std::string perkId;
  int TotalGain() const { return Sum(baseGain, perkGain); }
  std::string ToString() const;
};

struct ResourceGain {
  FIELDS(ResourceGain, resourceId, baseValue, boosterValue)
  std::string resourceId;
  ResourceYield baseValue;
  ResourceYield boosterValue;  // what an active booster adds
  int TotalGain() const { return Sum(baseValue.TotalGain(), boosterValue.TotalGain()); }
  std::string ToString() const;
};

// What one finishing position gives.
struct RewardPlacement {
  FIELDS(RewardPlacement, reputationGain, currencyGain, techPointsGain, boosters)
  ResourceYield reputationGain;
  std::vector<ResourceGain> currencyGain;
  std::vector<ResourceGain> techPointsGain;  // only the first entry counts
  BoosterTrack boosters;

  const ResourceGain* FindCurrency(std::string_view currencyId) const;
  const ResourceGain* GetTechPointsGain() const;
  std::string ToString() const;
};

// A fixed reward of a perk, whatever the position.
struct FlatPerkOutcome {
  FIELDS(FlatPerkOutcome, perkId, category, tokenId, amount)
  std::string perkId;
  std::string category;  // a name of ItemCategory in any case
  std::string tokenId;   // currency key, mentor id or bike id
  int amount = 0;

  enum class ItemCategory {
    Undefined,
    SoftCurrency,
    HardCurrency,
    StoreTokens,
    Fuel,
    MentorToken,
    BikeToken
  };
  ItemCategory DeserializeCategory() const;
  void GiveResources() const;  // to the current player
};

// The offer to double a race's rewards with a video. The three texts go back as they came.
struct RewardAdPlacement {
  FIELDS(RewardAdPlacement, adPlacement, identifier, location)
  std::string adPlacement, identifier, location;
  bool IsValid() const { return !adPlacement.empty(); }
};

// The rewards that the server announces before a ladder race.
struct RaceRewardsPvp {
  FIELDS(RaceRewardsPvp, placement, flatPerks, adPlacement)
  std::vector<RewardPlacement> placement;  // index 0 is the winner's
  std::vector<FlatPerkOutcome> flatPerks;
  std::optional<RewardAdPlacement> adPlacement;

  bool CanDoubleViaAd() const { return adPlacement && adPlacement->IsValid(); }
  const RewardPlacement* ForPosition(int positionIndex) const;  // null beyond the announced ones
};

// Credits what a race gives to the current player, the moment the finish line is crossed. The game does it by
// itself and the server does the same when the result arrives, so both books stay equal.
class RaceEndHook {
 public:
  static void Hook_GetRaceRewards(int positionIndex);
  static void Hook_GetRaceRewards_PVP(int positionIndex);
  static void Hook_GetRaceRewards_PVE(int positionIndex);
  static void AdjustBikeRep(int amount);
  static void AdjustTechPoints(int amount);
};

}  // namespace game
