/*
 * Hides the achievements button until loading is over and the achievements are ready, then raises
 * the flags for what waits to be collected. A click opens the achievements page if there is one.
 */
#include "game/events/achievements/achievements_button.h"

#include <algorithm>

#include "game/backend/data_asset_service.h"
#include "game/events/achievements/achievements_tab_view_items.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/flags.h"
#include "game/services/achievements_service.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(AchievementsButton);

void AchievementsButton::OnStarted() {
  // With the feature's flag off, nothing below shows it again.
  canvasGroup->SetVisible(false);
  if (Flags::IsFlagEnabled(Flags::Achievements)) task_Initialize();
}

Routine AchievementsButton::task_Initialize() {
  co_await Until([] { return BootState::allLoaded && AchievementsService::AchievementsReady; });
  canvasGroup->SetVisible(true);
  // The flag is only raised here; AchievementsTabViewItems lowers it when that tab gains focus.
  if (std::ranges::any_of(DataAssetService::achievementsDataResponse().achievements,
                          &AchievementItemData::IsCollectable))
    Flags::SetLocalFlag(Flags::AchievementsCanCollectItems, true);
  AchievementsTabViewItems::CheckForRewardFlag();
}

void AchievementsButton::OnClick() {
  if (Page* page = PagesStack::Find("ACHIEVEMENTS")) page->Show();
}

}  // namespace game
