#pragma once

#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/rewards/lootbox.h"
#include "game/data/rewards/reward_track.h"

namespace game {

// A tile that shows one thing by its id: a piece of clothing, an emote, a trail.
class ItemTile {
 public:
  virtual void ShowItem(const std::string& id) = 0;

 protected:
  virtual ~ItemTile() = default;
};

// What the unlock page says about one kind of thing.
class UnlockLayoutBase : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(UnlockLayoutBase)
  ACTIONS(OnClick_Collect)
  virtual void SetContent(const RewardTrackItemBase* unlockData, const LootboxReward* reward) = 0;
  virtual void OnClick_Collect();
};

// Base of those that list everything new: `contentPanel` gets a copy of the tile for each.
class UnlockLayoutList : public UnlockLayoutBase {
 public:
  FIELDS_OF(UnlockLayoutList, UnlockLayoutBase, contentPanel, itemPrototype)
  Ref<Object> contentPanel, itemPrototype;

 protected:
  void ShowItems(const std::vector<std::string>& ids);
};

class UnlockLayoutClothing : public UnlockLayoutList {
 public:
  FIELDS_OF(UnlockLayoutClothing, UnlockLayoutList)
  void SetContent(const RewardTrackItemBase* unlockData, const LootboxReward* reward) override;

 private:
  engine::Routine task_CreateClothingItems(std::vector<std::string> clothes);
};

class UnlockLayoutVictoryAnimation : public UnlockLayoutList {
 public:
  FIELDS_OF(UnlockLayoutVictoryAnimation, UnlockLayoutList)
  void SetContent(const RewardTrackItemBase* unlockData, const LootboxReward* reward) override;
};

class UnlockLayoutTrailEffect : public UnlockLayoutList {
 public:
  FIELDS_OF(UnlockLayoutTrailEffect, UnlockLayoutList)
  void SetContent(const RewardTrackItemBase* unlockData, const LootboxReward* reward) override;
};

// A new mentor, and the trick that he teaches.
class UnlockLayoutMentor : public UnlockLayoutBase {
 public:
  FIELDS_OF(UnlockLayoutMentor, UnlockLayoutBase, description, trickName, trickIcon, portrait)
  Ref<Text> description, trickName;
  Ref<Image> trickIcon, portrait;
  void SetContent(const RewardTrackItemBase* unlockData, const LootboxReward* reward) override;
};

// The scene file has said all about these.
class UnlockLayoutDailyChallenges : public UnlockLayoutBase {
 public:
  FIELDS_OF(UnlockLayoutDailyChallenges, UnlockLayoutBase)
  void SetContent(const RewardTrackItemBase*, const LootboxReward*) override {}
};

class UnlockLayoutScrub : public UnlockLayoutBase {
 public:
  FIELDS_OF(UnlockLayoutScrub, UnlockLayoutBase)
  void SetContent(const RewardTrackItemBase*, const LootboxReward*) override {}
};

class UnlockLayoutTrick : public UnlockLayoutBase {
 public:
  FIELDS_OF(UnlockLayoutTrick, UnlockLayoutBase)
  void SetContent(const RewardTrackItemBase*, const LootboxReward*) override {}
};

}  // namespace game
