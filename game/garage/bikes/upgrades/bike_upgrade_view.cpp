/*
 * Runs the upgrade screen of one bike from opening to closing. SetContent opens it, the tabs
 * choose the panel, and a purchase changes the player's record first and then redraws tabs and
 * panels from it. Messages to the server are kept in Unsent and sent by Leave, except for the free
 * tutorial step, which goes out at once. The bike model is streamed separately by a routine that
 * each change restarts.
 */
#include "game/garage/bikes/upgrades/bike_upgrade_view.h"

#include "game/backend/player_data_service.h"
#include "game/backend/requests/unsent.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/player/player_data.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/widgets/helpers/shake.h"

namespace game {

COMPONENT(BikeUpgradeButton);
COMPONENT(BikeUpgradeView);

namespace {
PlayerData& Player() { return *PlayerDataService::PlayerData(); }
}  // namespace

void BikeUpgradeButton::OnClick() {
  if (auto* view = object().FindInParents<BikeUpgradeView>()) view->UpgradeBike(*this);
}

BikeUpgradeView::~BikeUpgradeView() {
  if (open_) BikeSkinData::ClearPreviews();  // the scene went without asking
}

void BikeUpgradeView::SetContent(const game::BikeData* bike, IBikeUpgradeViewContext& viewContext,
                                 std::function<void()> closeCallback) {
  if (!bike) return;
  // Ends an earlier showing while its bike is still set, and sends what it had kept. The results
  // are reset only afterwards.
  Leave();
  callbackOnClose_ = std::move(closeCallback);
  viewContext_ = &viewContext;
  bikeData_ = bike;
  newBikeSkin_ = nullptr;
  bikesUpgraded_ = false;
  open_ = true;
  CanvasGroup* group = viewContext.ViewCanvasGroup();
  if (group) group->SetVisible(false);
  AndroidBackListener::AddListener(this);
  if (stage) stage->SwitchOn();
  // Needs bikeData_, which the tabs and panels read. Unlike SelectTab it plays no sound.
  ActivateTab(UpgradeType::Engine);
  if (upgradeAnimator) upgradeAnimator->Rebind();

  if (bikeNameLabel) bikeNameLabel->text = bike->LocalizedName();
  if (bikeNicknameLabel) {
    bikeNicknameLabel->text = bike->LocalizedNickname();
    if (bike->TechTree()) bikeNicknameLabel->color = bike->TechTree()->Color();
  }
  if (bikeTierLabel) bikeTierLabel->text = bike->TierRoman();
  if (tierBadge) tierBadge->color = bike->TierColor();
  if (skinSelectorPanel) skinSelectorPanel->SetContent(bike, *this);
  if (group) group->SetVisible(true);
  streaming_ = task_StreamBike(true);
}

// Of several changes in a frame only the last one is put together.
Routine BikeUpgradeView::task_StreamBike(bool entrance) {
  // Callers stop the running routine before they start another, so one that is replaced during
  // this wait has assembled nothing yet.
  co_await NextFrame();
  if (!stage) co_return;
  AvatarSet& bike = *stage->avatarSet;
  bike.AssignAvatarAssembly(AvatarSubsetType::Bike, bikeData_->Assembly(), -1);
  bike.StreamAll();
  co_await Streamed(bike);
  // On opening the bike makes its entrance and drops onto the stage. After a change of paint it
  // only becomes free to rotate again.
  if (rotateController) entrance ? rotateController->Enter() : rotateController->AllowRotation(true);
  if (entrance) stage->dropAnimator->SetTrigger("Drop");
}

// ---------------------------------------------------------------- tabs

void BikeUpgradeView::RefreshTabs() {
  for (BikeUpgradeTabBase* tab : object().FindAllInChildren<BikeUpgradeTabBase>(true)) {
    tab->SetContent(*bikeData_);
    // Highlight draws the bar a second time, now with the levels that SetContent has just read.
    tab->Highlight(tab->TabType() == currentTab_);
  }
}

void BikeUpgradeView::ActivateTab(UpgradeType tab) {
  currentTab_ = tab;
  RefreshTabs();
  ShowPanelOf(tab, 0);
}

void BikeUpgradeView::SelectTab(UpgradeType tab) {
  UISounds::Play(AudioEnum::TabChange);
  ActivateTab(tab);
  if (upgradeAnimator) upgradeAnimator->Rebind();
}

void BikeUpgradeView::ShowPanelOf(UpgradeType tab, float delay) {
  if (performancePanel)
    performancePanel->SetContent(bikeData_, tab, BikePerformancePanel::DISPLAY_FLAGS_UPGRADE, false);
  if (tab == UpgradeType::Rank) {
    // Only one of the two panels is visible. Hiding the part panel also drops a change it was
    // still waiting to show.
    upgradePanel->Hide();
    rankUpgradePanel->SetContent(RankProgress::Of(bikeData_), delay);
    return;
  }
  rankUpgradePanel->Hide();
  if (delay > 0) return upgradePanel->SetContentWithDelay(bikeData_, tab, delay);
  upgradePanel->SetContent(bikeData_, tab);
}

void BikeUpgradeView::OnClick_SkipAnimation() {
  // Brings up the waiting step at once; with nothing waiting, the panel stays as it is.
  upgradePanel->SkipDelay();
  if (upgradeAnimator) upgradeAnimator->Rebind();
}

void BikeUpgradeView::OnClick_SkipAnimationRank() {
  rankUpgradePanel->SkipDelay();
  if (upgradeAnimator) upgradeAnimator->Rebind();
}

// ---------------------------------------------------------------- upgrades

bool BikeUpgradeView::CanAfford(const game::BikeData& bike, const BikeUpgrade& step) {
  return Player().CanAfford(step.FullPrice(), bike.id);
}

void BikeUpgradeView::UpgradeBike(BikeUpgradeButton& button) {
  const BikeUpgrade* step = Player().GetNextUpgrade(bikeData_, currentTab_);
  if (!step) return;
  // Asked before the price, so the free step doesn't depend on what the player owns.
  if (PartUpgradePanel::IsNextUpgradeFree(bikeData_)) {
    UISounds::Play(AudioEnum::TechtreePurchaseBike);
    Apply(currentTab_, true);
    PlayerDataService::SendUpgradeBike_FTUE(bikeData_);
    bikesUpgraded_ = false;  // the server knows, and so does the list
    return viewContext_->RefreshBikesList();
  }
  // Too little money only shakes the button, and the record stays untouched.
  if (!CanAfford(*bikeData_, *step)) return Shake(button.shakeAnimator);
  bool rank = currentTab_ == UpgradeType::Rank;
  UISounds::Play(rank ? AudioEnum::BikeRankUp : AudioEnum::TechtreePurchaseBike);
  Apply(currentTab_, false);
  Changed();
}

void BikeUpgradeView::Apply(UpgradeType type, bool free) {
  // The target is one above the current level: a part at level 2 is set to 3.
  Player().UpgradeBike(bikeData_, type, Player().GetUpgradeLevel(bikeData_, type) + 1, free);
  bikesUpgraded_ = true;
  bool rank = type == UpgradeType::Rank;
  if (upgradeAnimator) upgradeAnimator->SetTrigger(rank ? "UpgradeRank" : "Upgrade");
  if (rank && stage) stage->dropAnimator->SetTrigger("Spin");
  RefreshTabs();
  // The tabs already show the new level, while the panel keeps the old step for
  // upgradeAnimationDelay seconds.
  ShowPanelOf(type, upgradeAnimationDelay);
  UIObservables::Refresh();
}

void BikeUpgradeView::OnBikeSkinChanged(bool isPreview) {
  const BikeSkinData* worn = Player().GetSelectedSkin(bikeData_);
  // A preview only changes the model on the stage. A skin is noted for the server only when it is
  // really selected.
  if (!isPreview && worn) {
    newBikeSkin_ = worn;
    Changed();
  }
  streaming_.Stop();
  streaming_ = task_StreamBike(false);
}

void BikeUpgradeView::Changed() {
  // Bike and skin are captured by value and the view is not, so the message keeps its own bike
  // even if the view moves on to another. The skin is null if only levels were bought.
  Unsent::Keep("upgrades", [bike = bikeData_, skin = newBikeSkin_] {
    PlayerDataService::SendUpgradeBike(bike, skin, &UIObservables::Refresh);
  });
}

// ---------------------------------------------------------------- the end

void BikeUpgradeView::Leave() {
  // The flag is cleared first, so repeated calls from the view and its host do the work once. The
  // new skin and the upgraded flag are left alone, because hosts read them afterwards.
  if (!std::exchange(open_, false)) return;
  streaming_.Stop();
  AndroidBackListener::RemoveListener(this);
  BikeSkinData::ClearPreviews();
  if (stage) stage->SwitchOff();
  Unsent::Send();
}

void BikeUpgradeView::OnClick_Close() {
  if (!open_) return;
  // Comes before CloseView, so a host that calls Leave while closing finds nothing left to do.
  Leave();
  if (viewContext_) viewContext_->CloseView();
  // Emptied before the call, so the callback runs once and may open the view again with a new one.
  std::function<void()> closed = std::exchange(callbackOnClose_, nullptr);
  if (closed) closed();
}

}  // namespace game
