#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/math/vector.h"
#include "engine/render/pictures/texture.h"
#include "game/data/rewards/lootbox.h"

namespace game {

class ILootboxResourceBadge;

// One reward of a box: what it is, and everything that its card, its badge and the summary say about it.
struct LootboxCardData {
  enum class Type {
    Undefined,
    Currency,
    TechPoints,
    MentorToken,
    Evopart,
    Booster,
    Fuel,
    BikeRankToken,
    Bike,
    Clothing
  };
  struct CardRewards {
    Reward defaultReward;                // what the box gives
    Reward conversionReward = {"", -1};  // what became of it
    bool HasConversion() const { return !conversionReward.id.empty(); }

    static CardRewards Create(std::string rewardId, int rewardAmount) {
      return {{std::move(rewardId), rewardAmount}};
    }
    static CardRewards Create(const ConvertableReward& tokens);
  };

  Type type = Type::Undefined;
  CardRewards rewards;
  ILootboxResourceBadge* resourceBadge = nullptr;  // of the page that shows the card
  std::string boosterType;
  bool useConversion = false;  // it shows what became of the reward

  const std::string& Id() const { return Shown().id; }
  int Amount() const { return Shown().amount; }
  std::string Caption() const;
  engine::Color TextColor() const;
  std::string Sprite() const;                        // of the badge; "" for none
  std::shared_ptr<engine::Texture> Texture() const;  // on the card's face; null for none
  std::string Description() const;
  std::string AmountText() const;                                         // a bike's nickname, or the number
  bool TransparentCardTexture() const { return type == Type::Clothing; }  // nothing calls it
  bool NarrowAspectSummaryIcon() const { return type == Type::Clothing; }

  // The contents of a box in the order in which its cards come. Paint jobs, emotes and trails have no card:
  // whoever has opened the box shows them afterwards.
  static std::vector<LootboxCardData> CardsOf(const LootboxReward& reward);
  // As worn by the player's rider; null for none.
  static std::shared_ptr<engine::Texture> ClothingIcon(std::string_view clothingId);

 private:
  const Reward& Shown() const { return useConversion ? rewards.conversionReward : rewards.defaultReward; }
};

}  // namespace game
