/*
 * Shows the fuel prompt in one of three states and hands the player's choice to
 * FuelPromptController. Open stores the placements before Fill, which works out the reward from
 * them, and then shows the page. While the page is on top, OnFrame renews the waiting time and
 * closes a prompt for an empty tank once there is fuel. Each way out closes the overlay before it
 * calls the controller, which may start a race or change the scene.
 */
#include "game/garage/shop/fuel_prompt_view.h"

#include "game/audio/ui_sounds.h"
#include "game/data/player/fuel.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/shop/fuel_prompt_controller.h"
#include "game/services/purchases_service.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/ui_bank.h"
#include "platform/videos/offers/video_offer.h"

namespace game {

COMPONENT(FuelPromptItem);
COMPONENT(FuelPromptView);

namespace {

// What the server says that a video is worth; until it has said so, what the video service does.
int CansForVideo(const std::string& placement) {
  int told = AnalyticsService::GetVariable<int>("VIDEO_AD_REWARD");
  return told > 0 ? told : platform::VideoOffer::Of(placement).rewardAmount;
}

}  // namespace

void FuelPromptView::Open(FuelPromptViewState state, AnalyticsHit::AdPlacement adPlacement,
                          const std::string& videoPlacement) {
  auto* view = PagesStack::Find<FuelPromptView>("FUEL_PROMPT");
  // A prompt already in the stack keeps its state and placements; a second request is dropped.
  if (!view || PagesStack::IsInStack(view)) return;
  view->adPlacement_ = adPlacement;
  view->videoPlacement_ = videoPlacement;
  UISounds::Play(AudioEnum::HudFeedbackNegative);
  view->Fill(state);
  view->Show();
}

// The low state shows the video and later buttons, FUEL_OUT_TO_SHOP the shop and close buttons,
// and the third state shop, close and video.
void FuelPromptView::Fill(FuelPromptViewState state) {
  using enum FuelPromptViewState;
  empty_ = state != FUEL_LOW_TO_VIDEO;
  const bool low = state == FUEL_LOW_TO_VIDEO, video = state != FUEL_OUT_TO_SHOP;
  titleLabel->text = LocalizationHelper::Find(low ? "VIDEO_ADS_TITLE_FUEL" : "FUEL_OUT_TITLE");
  titleLabel->color = UIBank::FindColor(low ? "HIGHLIGHT_YELLOW" : "NOTIFY_RED");
  const std::string reward = std::to_string(CansForVideo(videoPlacement_));
  descriptionText->text = video ? LocalizationHelper::Format("VIDEO_ADS_FUEL_OFFER", {reward})
                                : LocalizationHelper::Find("FUEL_OUT_DESCRIPTION");
  rewardAmountText->text = "+" + reward;
  for (const auto& part : {CloseButton, ShopButton, OutImage}) part->SetActive(!low);
  for (const auto& part : {VideoButton, KeluneImage}) part->SetActive(video);
  for (const auto& part : {LaterButton, LowImage}) part->SetActive(low);
  SetupShopItem();
}

void FuelPromptView::SetupShopItem() {
  const PurchasesItem* cans = PurchasesService::FindItem("bundle.consumable.fuel");
  shopItem->object().SetActive(cans && cans->CanAfford());
  if (!cans || !cans->CanAfford()) return;
  // Changed on a copy, so that the catalogue's item keeps its visual and its analytics source.
  PurchasesItem item = *cans;
  item.lootBoxVisual.clear();
  item.AnalyticsOverride = ItemSource::FuelDirect;
  shopItem->Initialize(item);
}

void FuelPromptItem::SetupTitle() { face().titleLabel->text = shopItem.contents.GetDescription(false); }

// With the tank full, whoever was on his way to a race goes on.
void FuelPromptItem::OnPurchaseEnded() {
  auto* view = object().FindInParents<FuelPromptView>();
  // The page may no longer be on top when the purchase ends, and OnClick_Close would then close
  // whatever is.
  if (!PurchasesService::LastPurchaseFailed() && PagesStack::TopmostPage() == view) view->OnClick_Close();
}

void FuelPromptView::OnFrame() {
  if (PagesStack::TopmostPage() != this) return;
  Fuel::FuelResult fuel = Fuel::GetCurrentFuelValue();
  waitText->text =
      fuel.timeToNext < 0 ? "" : LocalizationHelper::Format("FUEL_NEXT_CAN", {fuel.formattedTime()});
  // Only a page opened for an empty tank closes by itself; the low one had fuel from the start.
  // During a purchase it waits, and leaves the closing to OnPurchaseEnded if that succeeds.
  if (empty_ && fuel.fuelLeft > 0 && !PurchasesService::PurchaseInProgress())
    OnClick_Close();  // while he was thinking it over
}

// Finish isn't called here: a kept race has to wait for the video, whose routine calls it.
void FuelPromptView::OnClick_WatchVideo() {
  PageManager::CloseOverlay();
  FuelPromptController::WatchRewardedVideo(adPlacement_, videoPlacement_);
}

void FuelPromptView::OnClick_GoToShop() {
  PageManager::CloseOverlay();
  FuelPromptController::GoToShop();
}

// The refusal holds back the low-fuel offer at the race intro, not the prompt for an empty tank.
void FuelPromptView::OnClick_Cancel() {
  FuelPromptController::SetVideoPromptDenied();
  OnClick_Close();
}

void FuelPromptView::OnClick_Close() {
  PageManager::CloseOverlay();
  FuelPromptController::Finish();
}

}  // namespace game
