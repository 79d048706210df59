/*
 * Shows the bike upgrade view as an overlay page. Preparing hides the main pages and fills the
 * view, while the back button goes through the view's own close, which comes back here as
 * CloseView. Hiding ends the view, updates the bikes list if needed and brings the main pages
 * back.
 */
#include "game/garage/bikes/upgrades/bike_upgrade_page.h"

#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/flags.h"
#include "game/ui/calls/menu_calls.h"
#include "game/ui/page_manager.h"

namespace game {

COMPONENT(BikeUpgradePage);

void BikeUpgradePage::PreparePage() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  Upstairs<MenuCalls>().HideMainPages();
  bikeUpgradeView->SetContent(bike_ ? bike_ : player->RecentBike(), *this);
  task_LaunchRankIntro();
}

Routine BikeUpgradePage::task_LaunchRankIntro() {
  co_await NextFrame();
  if (Flags::IsFlagEnabled(Flags::FTUEBikeRankIntro) &&
      PlayerDataService::PlayerData()->FtueProgress() > FTUEProgress::RepTrackIntroFinal)
    Upstairs<TutorialCalls>().LaunchBikeRankIntro();
}

void BikeUpgradePage::RefreshBikesList() {
  if (bikesList_) bikesList_->RefreshBikesList(false);
}

void BikeUpgradePage::OnBackButtonPressed() { bikeUpgradeView->OnClick_Close(); }
void BikeUpgradePage::CloseView() { PageManager::CloseOverlay(); }

// However it is closed, nothing that was bought gets lost.
void BikeUpgradePage::Hide() {
  // Does nothing if the view has already closed itself. The skin and upgrade results stay readable
  // after it.
  bikeUpgradeView->Leave();
  bool skinChanged = bikeUpgradeView->NewBikeSkinData() != nullptr;
  if (bikesList_ && (skinChanged || bikeUpgradeView->BikesUpgraded()))
    bikesList_->RefreshBikesList(skinChanged);
  // Taken out first, so a listener is called once and may set a new one.
  std::function<void()> closed = std::exchange(handleClosed_, nullptr);
  Page::Hide();
  Upstairs<MenuCalls>().ShowMainPages();
  if (closed) closed();
}

}  // namespace game
