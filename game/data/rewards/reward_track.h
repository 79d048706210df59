#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/data_constants.h"

// Tracks of points with rewards along them: reputation, events, season, loyalty, achievements.
namespace game {

// One reward of a track. What it is and how it is shown follows from `type`; each kind of track says where
// the item stands and whether the current player can have it.
struct RewardTrackItemBase {
  FIELDS(RewardTrackItemBase, score, type, parameter, lootboxTier, subItem, index, isSubItem)
  int score = 0;  // points needed; also its key in lists of claimed rewards
  std::string type;
  std::string parameter;  // amount, clothing id, league, character; or several separated by ";"
  int lootboxTier = 0;
  std::shared_ptr<RewardTrackItemBase> subItem;  // a second reward at the same score
  int index = -1;
  bool isSubItem = false;

  // The places in a custom item's `parameter`. The last one is the server's: the box or clothing it gives.
  static constexpr int CUSTOM_TITLE_INDEX = 0, CUSTOM_IMAGE_URL_INDEX = 1, CUSTOM_COLOR_INDEX = 2,
                       CUSTOM_WIDTH_INDEX = 3, CUSTOM_UNLOCALIZED_TITLE_INDEX = 4, CUSTOM_SECONDARY_COLOR = 5,
                       CUSTOM_CONTENTS_INDEX = 6;

  enum class GoalType {
    Undefined,
    SoftCurrency,
    HardCurrency,
    TokenStoreCurrency,
    Rank,
    Lootbox,
    UnlockMentors,
    UnlockTrick,
    UnlockScrub,
    UnlockClothing,
    UnlockClothingCustomVisuals,
    UnlockDaily,
    LootboxCustom,
    UnlockVictoryAnimation,
    UnlockTrailEffect
  };

  virtual ~RewardTrackItemBase() = default;
  virtual int Index() const { return index; }
  virtual void SetIndex(int /*position*/) {}
  virtual bool CanCollect() const { return false; }
  virtual bool AlreadyClaimed() const { return false; }

  GoalType Goal() const;
  bool IsCurrency() const;
  bool IsLootbox() const;
  bool ClaimNeedsServerResponse() const { return !IsCurrency(); }
  bool IsGoods() const;  // money, a box, clothes or a trail: only the reputation track gives anything else
  bool Collectable() const {
    return subItem || type != KEY_TYPE_RANK;
  }  // a bare league step is only a marker
  bool HasSubItem() const { return subItem != nullptr; }
  std::optional<std::string> GetCustomParam(int i) const;
  bool HasCustomParam(int i) const;

  // How it is shown: reward_track_looks.cpp. Texts and sprites are "" where there is none.
  const std::string& VisualizationParameter() const { return parameter; }  // nothing calls it
  engine::Color Color() const;
  std::string LocalizedTitle() const;
  std::string Sprite() const;
  std::string CustomLocalizedTitle() const;
  std::string CustomUnlocalizedTitle() const;
  std::string CustomImageUrl() const;
  engine::Color CustomColor() const;
  engine::Color CustomSecondaryColor() const;
  bool WideItem() const;
  bool NeedsStreamedResource() const { return Goal() == GoalType::UnlockClothing; }
  bool NeedsDownloadedResource() const;

  // Hangs each item under the one before it when their scores are equal.
  template <class Item>
  static void Fold(std::vector<Item>& items) {
    std::vector<Item> folded;
    for (Item& item : items) {
      item.isSubItem = !folded.empty() && folded.back().score == item.score;
      if (item.isSubItem)
        folded.back().subItem = std::make_shared<Item>(std::move(item));
      else
        folded.push_back(std::move(item));
    }
    items = std::move(folded);
  }
  template <class Item>
  static int FindIndex(const std::vector<Item>& items, int score) {
    for (size_t i = 0; i < items.size(); ++i)
      if (items[i].score == score) return static_cast<int>(i);
    return -1;
  }
  template <class Item>
  static const Item* FindItem(const std::vector<Item>& items, int score) {
    int place = FindIndex(items, score);
    return place < 0 ? nullptr : &items[place];
  }
  template <class Item>
  static const Item* FindItemBefore(const std::vector<Item>& items, int score) {
    int place = FindIndex(items, score);
    return place < 1 ? nullptr : &items[place - 1];
  }
  // The colour of the league that somebody with this score is in.
  static engine::Color FindItemLeagueColor(const std::vector<const RewardTrackItemBase*>& items, int score);
  template <class Item>
  static engine::Color FindItemLeagueColor(const std::vector<Item>& items, int score) {
    std::vector<const RewardTrackItemBase*> list;
    for (const Item& item : items) list.push_back(&item);
    return FindItemLeagueColor(list, score);
  }
};

struct ReputationTrackItemData : RewardTrackItemBase {
  FIELDS_OF(ReputationTrackItemData, RewardTrackItemBase)
  int Index() const override;
  bool CanCollect() const override;
  bool AlreadyClaimed() const override;
};

// The leagues and what is won on the way through them, by score.
struct ReputationTrackData {
  std::vector<ReputationTrackItemData> rewardTrackItems;

  ReputationTrackData() = default;
  explicit ReputationTrackData(std::vector<ReputationTrackItemData> items);
  auto begin() const { return rewardTrackItems.begin(); }
  auto end() const { return rewardTrackItems.end(); }

  const ReputationTrackItemData* GetPreviousReward(const RewardTrackItemBase& item) const;
  const ReputationTrackItemData* GetLowestUnclaimedReward() const;
  std::string LeagueAt(int score) const;  // "" below the first one
  const ReputationTrackItemData* FindItemOfType(std::string_view type) const;
};

struct EventRewardTrackItemData : RewardTrackItemBase {
  FIELDS_OF(EventRewardTrackItemData, RewardTrackItemBase, eventId)
  std::string eventId;
  int Index() const override;
  bool CanCollect() const override;
  bool AlreadyClaimed() const override;
};

// Judges the items of a track that a table defines.
class ICustomRewardTrackRule {
 public:
  virtual ~ICustomRewardTrackRule() = default;
  virtual bool CanCollect(int index) const = 0;
  virtual bool AlreadyClaimed(int index) const = 0;
};

// The player's side of such a track.
class ICustomRewardTrackState {
 public:
  virtual ~ICustomRewardTrackState() = default;
  virtual void LocalClaimReward(int rewardIndex) = 0;
  virtual bool IsClaimed(int index) const = 0;
  virtual bool CanCollect(int index) const = 0;
};

struct CustomRewardTrackItemData : RewardTrackItemBase {
  FIELDS_OF(CustomRewardTrackItemData, RewardTrackItemBase)
  std::shared_ptr<const ICustomRewardTrackRule> Rule;  // without one, nothing can be collected

  int Index() const override { return index == -1 ? score : index; }
  void SetIndex(int position) override { index = position; }
  bool CanCollect() const override { return Rule && Rule->CanCollect(Index()); }
  bool AlreadyClaimed() const override { return Rule && Rule->AlreadyClaimed(Index()); }
};

struct CustomRewardTrackData {
  FIELDS(CustomRewardTrackData, id, imageUrl, imageHeight, rewardTrack)
  std::string id, imageUrl;
  int imageHeight = 0;
  std::vector<CustomRewardTrackItemData> rewardTrack;

  void SetRule(const std::shared_ptr<const ICustomRewardTrackRule>& rule);
};

struct CustomRewardTracksData {
  FIELDS(CustomRewardTracksData, customTracks)
  std::vector<CustomRewardTrackData> customTracks;

  CustomRewardTrackData* GetCustomRewardTrack(std::string_view trackId,
                                              const std::shared_ptr<const ICustomRewardTrackRule>& rule);
  static CustomRewardTrackData* CurrentLoyaltyTrack();
};

// One reward a day, in order.
struct LoyaltyTrackState : ICustomRewardTrackState {
  FIELDS(LoyaltyTrackState, trackIndex, trackId, canClaim, claimed, unclaimed)
  int trackIndex = 0;  // the one that can be claimed now
  std::string trackId;
  bool canClaim = false;
  std::vector<int> claimed, unclaimed;

  bool CanCollect(int index) const override;
  bool IsClaimed(int index) const override;
  void LocalClaimReward(int rewardIndex) override;
};

class LoyaltyTrackRewardTrackRule : public ICustomRewardTrackRule {
 public:
  bool CanCollect(int index) const override;
  bool AlreadyClaimed(int index) const override;
};

}  // namespace game
