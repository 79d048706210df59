/*
 * Lists the achievements in a scroll view and spreads the making of the rows over several frames.
 * Gaining focus asks for the list and updates the local flags; losing it stops a fill that is
 * still under way.
 */
#include "game/events/achievements/achievements_tab_view_items.h"

#include <algorithm>

#include "game/backend/data_asset_service.h"
#include "game/data/goals/achievements.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/add_row.h"
#include "game/widgets/markers/simple_ui_states_resolver.h"

namespace game {

COMPONENT(AchievementsTabViewItems);

void AchievementsTabViewItems::OnFocusGained() {
  AchievementTabViewBase::OnFocusGained();
  PopulateWhenSeen();
  // The player now sees the items, so their flag goes down. The one for rewards is separate and is
  // only raised here.
  Flags::SetLocalFlag(Flags::AchievementsCanCollectItems, false);
  CheckForRewardFlag();
}

void AchievementsTabViewItems::CheckForRewardFlag() {
  if (SimpleUIStatesResolver::HasUnclaimedAchievementRewards())
    Flags::SetLocalFlag(Flags::AchievementsCanCollectRewards, true);
}

void AchievementsTabViewItems::Populate() {
  scrollRectContent->DestroyChildren();
  // task_Fill keeps these pointers across frames, so the achievements must stay in place until it
  // ends.
  std::vector<const AchievementItemData*> items;
  for (const AchievementItemData& item : DataAssetService::achievementsDataResponse().achievements)
    items.push_back(&item);
  // False sorts before true: collectable gives (false, false), unfinished (false, true), and
  // claimed ones come last. Being stable, the sort keeps the data's order among equals.
  std::ranges::stable_sort(items, {}, [](const AchievementItemData* item) {
    return std::pair(item->Claimed(), !item->IsCollectable());
  });
  scrollViewCanvasGroup->SetVisible(true);
  // An older fill would go on adding its rows to the same content.
  filling_.Stop();
  filling_ = task_Fill(std::move(items));
}

// Those in sight come at once, the others a few a frame.
Routine AchievementsTabViewItems::task_Fill(std::vector<const AchievementItemData*> items) {
  constexpr size_t kInSight = 8, kAFrame = 3;
  canvasGroup->SetVisible(false);  // until they have their places
  for (size_t i = 0; i < items.size(); ++i) {
    AddRow(achievementItemPrototype, *scrollRectContent).SetContent(*items[i], *this);
    // Pauses after rows 8, 11, 14 and so on: i = 7 leaves 0, i = 10 leaves 3. The first test also
    // keeps the unsigned subtraction from wrapping.
    if (i + 1 < kInSight || (i + 1 - kInSight) % kAFrame) continue;
    co_await NextFrame();
    // Once the list is visible, its position is left to the player.
    if (canvasGroup->alpha == 1) continue;
    scrollRect->SetVerticalPosition(1);
    canvasGroup->SetVisible(true);
  }
  // A list of fewer than 8 rows gets here without a pause.
  canvasGroup->SetVisible(true);
}

void AchievementsTabViewItems::OnFocusLost() {
  filling_.Stop();
  AchievementTabViewBase::OnFocusLost();
}

}  // namespace game
