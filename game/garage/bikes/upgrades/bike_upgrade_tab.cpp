/*
 * Draws the tabs that choose what to upgrade, one kind for parts and one for the rank. A touch
 * goes up to the upgrade view, which then fills and highlights its tabs again. SetContent must
 * come before Highlight, because it stores the levels that the bar is drawn from.
 */
#include "game/garage/bikes/upgrades/bike_upgrade_tab.h"

#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/garage/bikes/upgrades/bike_upgrade_view.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(BikeUpgradeTab);
COMPONENT(BikeUpgradeRankTab);

void BikeUpgradeTabBase::Highlight(bool highlighted) {
  // The chosen tab can't be pressed again until another one is highlighted.
  if (button) button->interactable = !highlighted;
}

void BikeUpgradeTabBase::OnClick_Select() {
  if (auto* view = object().FindInParents<BikeUpgradeView>()) view->SelectTab(TabType());
}

void BikeUpgradeTab::SetContent(const BikeData& bike) {
  const PlayerData& player = *DataContext::Current().player;
  const BikeUpgradeData* upgrades = bike.UpgradeData();
  level_ = player.GetUpgradeLevel(&bike, tabType);
  // A bike without upgrade data gets a maximum of 0, and its tab is hidden below.
  maxLevel_ = upgrades ? upgrades->GetMaxUpgradeLevel(tabType) : 0;
  object().SetActive(upgrades != nullptr);
  // No next step means maxed out: the level text gives way to the maxed text.
  const BikeUpgrade* next = player.GetNextUpgrade(&bike, tabType);
  if (upgradeAnimation) upgradeAnimation->SetActive(next && BikeUpgradeView::CanAfford(bike, *next));
  if (levelText) {
    levelText->text = std::to_string(level_) + "/" + std::to_string(maxLevel_);
    levelText->object().SetActive(next != nullptr);
  }
  if (maxedText) maxedText->object().SetActive(!next);
  DrawBar(false);
}

void BikeUpgradeTab::DrawBar(bool highlighted) {
  if (!upgradeBar.segments) return;
  int i = 0;
  for (Object* segment : upgradeBar.segments->Children()) {
    // With level 2 of 5 and seven segments, 0 and 1 are upgraded, 2 is the next and glows if
    // highlighted, 3 and 4 keep the base colour, and 5 and 6 are hidden.
    bool next = highlighted && i == level_;
    segment->SetActive(i < maxLevel_);
    if (auto* image = segment->Find<Image>())
      image->color = i < level_ ? upgradeBar.upgradedColor
                     : next     ? upgradeBar.highlightColor
                                : upgradeBar.baseColor;
    if (Object* glow = segment->Child("Glow")) glow->SetActive(next);
    ++i;
  }
}

void BikeUpgradeTab::Highlight(bool highlighted) {
  BikeUpgradeTabBase::Highlight(highlighted);
  if (backgroundHighlighted) backgroundHighlighted->SetActive(highlighted);
  if (icon) icon->color = highlighted ? iconHighlightColor : iconColor;
  if (maxedText) maxedText->color = UIBank::FindColor("HIGHLIGHT_YELLOW");
  if (levelText) levelText->color = UIBank::FindColor(highlighted ? KEY_CURRENCY_SOFT : "TEXT_HIGHLIGHT");
  DrawBar(highlighted);
}

void BikeUpgradeRankTab::Highlight(bool highlighted) {
  BikeUpgradeTabBase::Highlight(highlighted);
  if (backgroundActive) backgroundActive->SetActive(highlighted);
  if (rankText) rankText->color = UIBank::FindColor(highlighted ? KEY_CURRENCY_HARD : "TEXT_HIGHLIGHT");
}

}  // namespace game
