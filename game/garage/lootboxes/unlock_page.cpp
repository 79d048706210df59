/*
 * Chooses how a reward is announced and tells the caller when the announcement is closed. Announce
 * sends a reward with money to a box and others through GetLayout to Open, which finds the page in
 * the scene and fills it by SetContent. The caller's function waits in `callback_OnClose` until
 * Hide takes it out and runs it, and ShowCosmetics uses this to show two kinds of things one after
 * the other.
 */
#include "game/garage/lootboxes/unlock_page.h"

#include "game/audio/ui_sounds.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(UnlockPage);

// Both clothing goals share one layout. No item, or a goal without a layout here, gives Undefined.
UnlockPage::Layout UnlockPage::GetLayout(const RewardTrackItemBase* unlockData) {
  if (!unlockData) return Layout::Undefined;
  switch (unlockData->Goal()) {
    using enum RewardTrackItemBase::GoalType;
    case UnlockMentors:
      return Layout::UnlockMentors;
    case UnlockTrick:
      return Layout::UnlockTricks;
    case UnlockScrub:
      return Layout::UnlockScrubs;
    case UnlockClothing:
    case UnlockClothingCustomVisuals:
      return Layout::UnlockClothing;
    case UnlockDaily:
      return Layout::UnlockDailyChallenges;
    case UnlockVictoryAnimation:
      return Layout::UnlockVictoryAnimation;
    case UnlockTrailEffect:
      return Layout::UnlockTrailEffect;
    default:
      return Layout::Undefined;
  }
}

void UnlockPage::Announce(const RewardTrackItemBase& item, const LootboxReward& reward, ItemSource source,
                          std::function<void()> onClose) {
  // A single currency is enough to send the whole reward to the box; the unlock page is then not
  // opened from here.
  if (!reward.currencies.empty())
    return LootboxController::SetupLootbox(reward, "LOOTBOX_SMALL", source, std::move(onClose),
                                           LocalizationHelper::Find("LOOTBOX_TURNED_INTO_MONEY"));
  Open(GetLayout(&item), reward, std::move(onClose), &item);
}

void UnlockPage::Open(Layout layout, const LootboxReward& reward, std::function<void()> onClose,
                      const RewardTrackItemBase* unlockData) {
  if (auto* page = PagesStack::Find<UnlockPage>("REPTRACK_UNLOCK")) {
    page->Show();
    page->SetContent(layout, unlockData, &reward, std::move(onClose));
  } else if (onClose) {
    // Without the page nobody would call Hide, so the function runs at once and a chain of
    // announcements doesn't stall.
    onClose();
  }
}

void UnlockPage::ShowCosmetics(const LootboxReward& reward, ItemSource source,
                               std::function<void()> onClose) {
  // Captures copies, as it may run long after ShowCosmetics has returned. `onClose` must hold a
  // function, since it is called directly when there are no trails.
  auto showTrails = [reward, onClose] {
    reward.trailEffects.empty() ? onClose() : Open(Layout::UnlockTrailEffect, reward, onClose);
  };
  if (reward.victoryAnimations.empty()) return showTrails();
  AnalyticsHit::UnlockVictoryAnimation(reward, source);
  // With one victory move and two trails, closing this page runs showTrails, which opens it again
  // for the trails; closing that runs `onClose`.
  Open(Layout::UnlockVictoryAnimation, reward, showTrails);
}

void UnlockPage::SetContent(Layout layout, const RewardTrackItemBase* unlockData, const LootboxReward* reward,
                            std::function<void()> onClose) {
  if (layout == Layout::Undefined) return;
  callback_OnClose = std::move(onClose);
  const std::pair<Layout, UnlockLayoutBase*> layouts[] = {
      {Layout::UnlockMentors, unlockLayoutMentor.Get()},
      {Layout::UnlockTricks, unlockLayoutTrick.Get()},
      {Layout::UnlockScrubs, unlockLayoutScrub.Get()},
      {Layout::UnlockClothing, unlockLayoutClothing.Get()},
      {Layout::UnlockDailyChallenges, unlockLayoutDailyChallenges.Get()},
      {Layout::UnlockVictoryAnimation, unlockLayoutVictoryAnimation.Get()},
      {Layout::UnlockTrailEffect, unlockLayoutTrailEffect.Get()}};
  for (const auto& [kind, object] : layouts) {
    // A scene may leave out layouts. Those present are all switched, so the one shown before
    // disappears.
    if (!object) continue;
    object->object().SetActive(kind == layout);
    if (kind == layout) object->SetContent(unlockData, reward);
  }
  UISounds::Play(AudioEnum::UnlockedPopupAppear);
}

void UnlockPage::Hide() {
  Page::Hide();
  // The member is emptied before the call because the function may open this page again and store
  // its own successor there. For the same reason the page is hidden first: hiding it afterwards
  // would close what was just opened.
  if (std::function<void()> closed = std::exchange(callback_OnClose, nullptr)) closed();
}

}  // namespace game
