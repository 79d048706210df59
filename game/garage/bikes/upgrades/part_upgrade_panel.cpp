/*
 * Shows the next step of one bike part with its pictures, texts and price, or a maxed-out notice
 * when no step is left. SetContent draws at once, while SetContentWithDelay remembers bike and
 * part and draws them after a pause. Both share one routine and upgradeType_, which is Undefined
 * when nothing waits. Each new request therefore cancels the one before it.
 */
#include "game/garage/bikes/upgrades/part_upgrade_panel.h"

#include "game/data/player/player_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/visual_definitions.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(PartUpgradePanel);

namespace {
const PlayerData& Player() { return *DataContext::Current().player; }
}  // namespace

bool PartUpgradePanel::IsNextUpgradeFree(const BikeData* bike) {
  // Two conditions must hold: the tutorial stands exactly at this step, and the bike's progress
  // still equals a fresh one. The first upgrade of the bike ends the offer, even before the
  // tutorial moves on.
  if (!bike || Player().FtueProgress() != FTUEProgress::BikeUpgrade1) return false;
  return Player().GetUpgrades(bike) == BikeUpgradeProgress();
}

std::string PartUpgradePanel::FindMaxedOutImage(UpgradeType type) const {
  for (const MaxedOutImage& image : maxedOutImages)
    if (image.upgradeType == type) return image.sprite;
  // An empty name stands for a part that has no entry; of several entries the first counts.
  return "";
}

std::string PartUpgradePanel::FindMaxedOutMessage(UpgradeType type) {
  switch (type) {
    case UpgradeType::Engine:
      return "UPGRADE_ENGINE_MAXED";
    case UpgradeType::Tires:
      return "UPGRADE_TIRES_MAXED";
    case UpgradeType::Suspension:
      return "UPGRADE_SUSPENSION_MAXED";
    case UpgradeType::Gearbox:
      return "UPGRADE_GEARBOX_MAXED";
    default:
      return "";
  }
}

void PartUpgradePanel::SetContent(const BikeData* bike, UpgradeType type) {
  // Cancels a waiting change before the arguments are checked, so a call without a bike or part
  // still ends the wait but leaves the panel's look alone.
  delayedContentChange_.Stop();
  upgradeType_ = UpgradeType::Undefined;
  if (!bike || type == UpgradeType::Undefined) return;
  object().SetActive(true);
  const BikeUpgrade* step = Player().GetNextUpgrade(bike, type);
  if (upgradeButton.button) upgradeButton.button->interactable = step != nullptr;
  if (upgradeButton.freeUpgradeLabel) upgradeButton.freeUpgradeLabel->SetActive(false);
  // Undoes what a free step may have hidden. The maxed-out notice needs the price view too, since
  // it is written there.
  if (upgradeButton.priceView) upgradeButton.priceView->object().SetActive(true);
  if (levelText) levelText->object().SetActive(step != nullptr);
  for (const Ref<Image>& fill : partFillImages)
    if (fill) fill->object().SetActive(step != nullptr);
  if (!step) return ShowMaxedOut(type);

  // Names the level to be bought, not the one reached: at level 2 of 5 it reads "3/5", while the
  // tab reads "2/5".
  if (levelText)
    levelText->text = std::to_string(Player().GetUpgradeLevel(bike, type) + 1) + "/" +
                      std::to_string(bike->UpgradeData()->GetMaxUpgradeLevel(type));
  ShowStep(*step);
  if (IsNextUpgradeFree(bike)) {
    if (upgradeButton.priceView) upgradeButton.priceView->object().SetActive(false);
    if (upgradeButton.freeUpgradeLabel) upgradeButton.freeUpgradeLabel->SetActive(true);
  } else {
    ShowPrice(*step);
  }
}

void PartUpgradePanel::ShowStep(const BikeUpgrade& step) {
  const UpgradePartDefinition* part =
      DataManager::UpgradePartDefinitionDatabase().Find(step.VisualDefinitionId());
  // Without a definition the pictures and texts stay as they were.
  if (!part) return;
  if (partOutlineImage) partOutlineImage->sprite = part->OutlineSprite();
  for (const Ref<Image>& fill : partFillImages)
    if (fill) fill->sprite = part->FillSprite();
  if (partHeaderText) partHeaderText->text = part->HeaderText();
  if (partDescriptionText) partDescriptionText->text = part->DescriptionText();
}

void PartUpgradePanel::ShowPrice(const BikeUpgrade& step) {
  auto [currency, amount] = step.UpgradePrice();
  // Having exactly the amount is enough: 500 of 500 is white, 499 is red. The colour is only a
  // hint, as the view decides with its own CanAfford when the button is pressed.
  bool enough = Player().GetCurrency(currency) >= amount;
  if (upgradeButton.priceView)
    upgradeButton.priceView->SetContent(UIBank::FindSprite(currency), amount,
                                        UIBank::FindColor(enough ? "TEXT_WHITE" : "NOTIFY_RED"));
}

void PartUpgradePanel::ShowMaxedOut(UpgradeType type) {
  if (partOutlineImage) partOutlineImage->sprite = FindMaxedOutImage(type);
  if (partHeaderText) partHeaderText->text = LocalizationHelper::Find("UPGRADE_CATEGORY_MAXED");
  if (partDescriptionText) partDescriptionText->text = LocalizationHelper::Find(FindMaxedOutMessage(type));
  // The price view carries a word here instead of an amount.
  if (upgradeButton.priceView)
    upgradeButton.priceView->SetContent("", LocalizationHelper::Find("BIKE_STAT_MAXED"),
                                        UIBank::FindColor("TEXT_WHITE"), false);
}

void PartUpgradePanel::SetContentWithDelay(const BikeData* bike, UpgradeType type, float delay) {
  delayedContentChange_.Stop();
  bikeData_ = bike;
  upgradeType_ = type;
  delayedContentChange_ = task_ShowLater(delay);
}

Routine PartUpgradePanel::task_ShowLater(float delay) {
  // Keeps the button from buying again while the old step is still shown. SetContent releases it
  // if there is another step.
  if (upgradeButton.button) upgradeButton.button->interactable = false;
  co_await Seconds(delay);
  SkipDelay();
}

void PartUpgradePanel::SkipDelay() {
  // The type is passed by value, so SetContent can clear upgradeType_ and still draw the right
  // part. A second call then finds Undefined and does nothing.
  if (upgradeType_ != UpgradeType::Undefined) SetContent(bikeData_, upgradeType_);
}

void PartUpgradePanel::Hide() {
  delayedContentChange_.Stop();
  // With the type cleared, a later SkipDelay can't make the hidden panel active again.
  upgradeType_ = UpgradeType::Undefined;
  object().SetActive(false);
}

}  // namespace game
