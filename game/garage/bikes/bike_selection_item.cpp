/*
 * Fills a bike's card and turns clicks on it into calls to the list or to a stored callback.
 * Initialize stores the options and then runs SetInfo, which can be called again alone and reuses
 * them; SetInfo calls ShowStatistics, which decides whether the card can be selected or upgraded.
 * Selection is set from outside through Select and Deselect: a click only reports the bike to the
 * view.
 */
#include "game/garage/bikes/bike_selection_item.h"

#include "game/audio/ui_sounds.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/foundation/scenes/optional_parts.h"
#include "game/garage/bikes/bike_selection_view.h"
#include "game/ui/ui_bank.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(BikeSelectionItem);

namespace {

constexpr Color kGrey{0.5f, 0.5f, 0.5f, 1};

}  // namespace

void BikeSelectionItem::Initialize(const BikeData* bike, BikeSelectionView* view, bool locked,
                                   bool showMissionIcon, bool hideStats,
                                   std::optional<FixedBikeSetup> fixedBikeSetup) {
  view_ = view;
  locked_ = locked;
  showMissionIcon_ = showMissionIcon;
  hideStats_ = hideStats;
  fixedBikeSetup_ = std::move(fixedBikeSetup);
  SetInfo(bike);
}

const TechTreeData* BikeSelectionItem::TechTree() const {
  return bikeData_ ? bikeData_->TechTree() : nullptr;
}

void BikeSelectionItem::SetInfo(const BikeData* bike) {
  bikeData_ = bike;
  // Both stay false for an empty card and for one with hidden statistics, so its clicks do
  // nothing; only ShowStatistics can make them true.
  selectable_ = upgradeable_ = false;
  if (contentCanvasGroup) contentCanvasGroup->alpha = !bike ? 0 : locked_ ? 0.3f : 1;
  if (button) button->interactable = bike && !locked_;
  Show(lockImage, bike && locked_);
  Show(missionIcon, bike && bike->HasTeamMission() && showMissionIcon_ && !hideStats_);
  // Also drops the frame of a card that is selected, so whoever refreshes such a card must select
  // it again, as RefreshBikeItem does.
  Show(frameSelected, false);
  if (!bike) return;

  Write(bikeNameText, bike->LocalizedModelName());
  Write(bikeTierText, bike->TierRoman());
  if (tierBadge) tierBadge->color = bike->TierColor();
  Write(bikeNickNameText, bike->LocalizedNickname(),
        locked_ || !bike->TechTree() ? kGrey : bike->TechTree()->Color());
  if (bikeImage) bikeImage->sprite = bike->BikeImage();
  Show(powerBadge, !hideStats_);
  Show(trophiesBadge, false);
  if (!hideStats_) ShowStatistics();
}

// Of the bike that will really be ridden: an event may lend one, with or without upgrades.
void BikeSelectionItem::ShowStatistics() {
  const PlayerData& player = *DataContext::Current().player;
  const BikeData* bike = bikeData_;
  std::optional<BikeUpgradeProgress> levels;
  const bool lent = fixedBikeSetup_ || RaceEvent::HasBikeOverride();
  // The card's own set-up goes before the race's. The name and picture stay those of bikeData_,
  // while the power is that of the bike found here.
  if (fixedBikeSetup_) {
    bike = BikeData::Find(fixedBikeSetup_->id);
    levels = fixedBikeSetup_->upgrades;
  } else if (lent) {
    bike = RaceEvent::Current()->BikeOverride->bikeData;
    levels = RaceEvent::Current()->BikeOverride->upgrades;
  }
  selectable_ = !lent;
  // Without fixed levels even a lent bike can be upgraded, though not selected.
  upgradeable_ = !levels;

  int power = levels ? player.GetBikePower(bike, *levels) : player.GetBikePower(bike);
  Color color = locked_ ? kGrey : UIBank::FindColor("HIGHLIGHT_YELLOW");
  Write(bikePowerText, std::to_string(power), color);
  if (powerHeader) powerHeader->color = color;
  if (rankBar && levels) rankBar->SetActive(false);
  if (rankBar && !levels) rankBar->SetRank(bike);
  Show(trophiesBadge, !lent && !locked_);
  Write(bikeTrophiesText, std::to_string(player.GetBikeReputation(bikeData_)));
}

void BikeSelectionItem::ToggleActive(bool active, bool initialSelection) {
  // Without the initial flag, a card that was already down gets no second MoveDown.
  bool changed = initialSelection || active != selected_;
  selected_ = active;
  if (!bikeData_) return;
  if (button) button->interactable = !active && !locked_;
  Show(frameSelected, active);
  if (!bottomAnimator) return;
  if (active) {
    bottomAnimator->SetTrigger(initialSelection ? "InstantUpPosition" : "MoveUp");
  } else {
    // A MoveUp that the animator hasn't consumed yet could otherwise still play after the card is
    // deselected.
    bottomAnimator->ResetTrigger("MoveUp");
    if (changed && !initialSelection) bottomAnimator->SetTrigger("MoveDown");
  }
}

void BikeSelectionItem::Select(std::function<void()> upgradeCallback, bool initialSelection) {
  upgradeCallback_ = std::move(upgradeCallback);
  ToggleActive(true, initialSelection);
}

void BikeSelectionItem::Deselect(bool initialSelection) {
  // Dropped with the selection, so only the selected card can open the upgrades.
  upgradeCallback_ = nullptr;
  ToggleActive(false, initialSelection);
}

void BikeSelectionItem::OnClick_Select() {
  if (!selectable_ || !view_) return;
  UISounds::Play(AudioEnum::MenuClick2);
  view_->OnBikeSelectionChanged(bikeData_);
}

void BikeSelectionItem::OnClick_Upgrade() {
  if (!upgradeable_) return;
  UISounds::Play(AudioEnum::MenuClick2);
  if (upgradeCallback_) upgradeCallback_();
}

}  // namespace game
