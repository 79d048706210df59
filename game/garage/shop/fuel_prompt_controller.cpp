/*
 * Decides whether a race may start or a fuel prompt opens, and claims the fuel that a video earns.
 * The entry points are static and use instance_, the controller created last; where there is none,
 * a race button that brought an action just runs it. A race put off between two races waits in
 * startRace_ until Finish, which the page calls on closing and the video's routine at its end. The
 * refusal and the mark of a watched video are static, so they outlast a change of scene.
 */
#include "game/garage/shop/fuel_prompt_controller.h"

#include "game/data/data_constants.h"
#include "game/data/player/fuel.h"
#include "game/data/races/race_event.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/shop/fuel_prompt_view.h"
#include "game/services/ad_service.h"
#include "game/ui/calls/menu_calls.h"
#include "game/ui/menu_redirect.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(FuelPromptController);

namespace {

using Placement = AnalyticsHit::AdPlacement;
using State = FuelPromptView::FuelPromptViewState;

int FuelLeft() { return Fuel::GetCurrentFuelValue().fuelLeft; }

// Both ends count: 1 and 3 are low, 4 is not. Nor is 0, so an empty tank never gets the offer for
// a low one.
bool IsLow(int fuel) {
  return fuel >= FuelPromptController::LOW_FUEL_AMOUNT_MIN &&
         fuel <= FuelPromptController::LOW_FUEL_AMOUNT_MAX;
}

// Without a video nothing opens, since a low tank has fuel left to race with.
void OfferVideo(Placement placement) {
  if (AdService::IsVideoAvailable(AdService::FUEL_LOW_VIDEO_PLACEMENT))
    FuelPromptView::Open(State::FUEL_LOW_TO_VIDEO, placement, AdService::FUEL_LOW_VIDEO_PLACEMENT);
}

}  // namespace

void FuelPromptController::OnCreated() {
  instance_ = this;
  if (inMainMenu) ResetVideoPromptDenied();
}

// An empty tank gets a page in any case; without a video it offers only the shop.
void FuelPromptController::OutOfFuelShowBothShopAndVideoIfPossible(Placement placement) {
  const char* video = AdService::OUT_OF_FUEL_VIDEO_PLACEMENT;
  if (AdService::IsVideoAvailable(video))
    FuelPromptView::Open(State::FUEL_OUT_TO_SHOP_AND_VIDEO, placement, video);
  else
    FuelPromptView::Open(State::FUEL_OUT_TO_SHOP, Placement::Undefined, "");
}

void FuelPromptController::ShowMainMenuRaceButtonPrompt(const Action& startRace) {
  if (FuelLeft() > 0 || !instance_) return startRace();
  ShowRaceButtonPrompt(Placement::MainMenuRaceButton);
}

void FuelPromptController::ShowRaceButtonPrompt(Placement placement) {
  // Forgets a race kept from an earlier prompt, so that closing this one can't start it.
  if (instance_) instance_->startRace_ = {};
  OutOfFuelShowBothShopAndVideoIfPossible(placement);
}

void FuelPromptController::ShowRaceButtonPrompt(Action startRace) {
  // Only a ladder race asks for fuel here; with no current event the action runs at once as well.
  bool free = !RaceEvent::Current() || RaceEvent::Current()->GameMode != GameMode::PvpLadder;
  if (free || FuelLeft() > 0 || !instance_) return startRace();
  instance_->startRace_ = std::move(startRace);
  OutOfFuelShowBothShopAndVideoIfPossible(Placement::RaceResultsContinueFuel);
}

void FuelPromptController::ShowRaceIntroPrompt() {
  // Asking also clears the mark, so a watched video spares the player one intro prompt and the
  // next is judged as usual.
  if (DidWatchFuelAd()) return;
  int fuel = FuelLeft();
  if (fuel <= 0) OutOfFuelShowBothShopAndVideoIfPossible(Placement::RaceMainIntroFuel);
  if (IsLow(fuel) && !isVideoPromptDenied_) OfferVideo(Placement::RaceMainIntroFuel);
}

// Takes no notice of an earlier refusal, unlike the race intro.
void FuelPromptController::ShowFuelViewPrompt() {
  int fuel = FuelLeft();
  if (fuel == 0) OutOfFuelShowBothShopAndVideoIfPossible(Placement::TopBarTooltipFuel);
  if (IsLow(fuel)) OfferVideo(Placement::TopBarTooltipFuel);
}

void FuelPromptController::Finish() {
  if (!instance_) return;
  // Emptied before it is called, so a kept race starts at most once. With the tank still empty it
  // is dropped.
  Action start = std::exchange(instance_->startRace_, {});
  if (start && FuelLeft() > 0) start();
}

void FuelPromptController::GoToShop() {
  // In the main menu the redirect is used and cleared at once. From any other scene it stays set
  // while the menu loads.
  MenuRedirect::SetRedirect("SHOP", MenuRedirect::Type::Tab, MenuRedirect::ShopFocusType::Fuel);
  if (!instance_ || !instance_->inMainMenu) return SceneLoader::LoadMainMenu(LoadingSource::ReturnToMenu);
  Upstairs<MenuCalls>().RedirectTab(*MenuRedirect::ActiveRedirect());
  MenuRedirect::ClearRedirection();
}

void FuelPromptController::WatchRewardedVideo(Placement adPlacement, const std::string& videoPlacement) {
  if (!instance_) return;
  instance_->watching_.Stop();  // a skipped one, whose reward might have come late
  instance_->watching_ = instance_->task_WatchVideo(adPlacement, videoPlacement);
}

// The placement is taken by value, because the routine goes on after the caller's string may have
// changed.
Routine FuelPromptController::task_WatchVideo(Placement adPlacement, std::string videoPlacement) {
  int cans = 0;
  auto rewarded = [&cans](int amount) { cans = amount; };
  co_await AdService::Async_WatchVideo(*this, adPlacement, videoPlacement, rewarded);
  if (cans > 0) {
    BusyScope busy;
    // Compared after the claim: from 0 to 2 cans nothing is said, but if it stays at 0 and no
    // video is left, the player is told that the offer is gone.
    const int before = FuelLeft();
    co_await AdService::Async_ClaimFuelForVideo(*this, cans, {});
    watchedFuelAd_ = true;
    UIObservables::Refresh();
    // He has watched the day's last one on another device.
    if (FuelLeft() <= before && !AdService::IsVideoAvailable(videoPlacement))
      MessageBoxPopup::Tell(LocalizationHelper::Find(KEY_BOOSTER_FUEL),
                            LocalizationHelper::Find("SHOP_ERROR_GONE"));
  }
  // Reached after a skipped video too; Finish checks the fuel itself.
  Finish();
}

}  // namespace game
