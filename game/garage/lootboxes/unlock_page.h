#pragma once

#include <functional>

#include "game/data/item_source.h"
#include "game/garage/lootboxes/unlock_layouts.h"
#include "game/ui/page.h"

namespace game {

// Announces what is new and no bike: "REPTRACK_UNLOCK".
//
//   UnlockPage::Open(UnlockPage::Layout::UnlockTrailEffect, reward, [] { ... closed ... });
class UnlockPage : public Page {
 public:
  enum class Layout {
    Undefined,
    UnlockMentors,
    UnlockTricks,
    UnlockScrubs,
    UnlockClothing,
    UnlockDailyChallenges,
    UnlockVictoryAnimation,
    UnlockTrailEffect
  };
  FIELDS_OF(UnlockPage, Page, unlockLayoutMentor, unlockLayoutTrick, unlockLayoutScrub, unlockLayoutClothing,
            unlockLayoutDailyChallenges, unlockLayoutVictoryAnimation, unlockLayoutTrailEffect)
  Ref<UnlockLayoutBase> unlockLayoutMentor, unlockLayoutTrick, unlockLayoutScrub, unlockLayoutClothing,
      unlockLayoutDailyChallenges, unlockLayoutVictoryAnimation, unlockLayoutTrailEffect;

  static Layout GetLayout(const RewardTrackItemBase* unlockData);
  // Announces a track's reward. What he had already came as money, which lies in a box.
  static void Announce(const RewardTrackItemBase& item, const LootboxReward& reward, ItemSource source,
                       std::function<void()> onClose = {});
  // Opens the page for one kind of thing in a bag. In a scene without it, whoever waits goes on.
  static void Open(Layout layout, const LootboxReward& reward, std::function<void()> onClose,
                   const RewardTrackItemBase* unlockData = nullptr);
  // What no box has a card for: victory moves, then trails.
  static void ShowCosmetics(const LootboxReward& reward, ItemSource source, std::function<void()> onClose);
  void SetContent(Layout layout, const RewardTrackItemBase* unlockData = nullptr,
                  const LootboxReward* reward = nullptr, std::function<void()> onClose = {});
  void Hide() override;

 private:
  std::function<void()> callback_OnClose;
};

}  // namespace game
