/*
 * Shows the next rank of a bike: a row of stars, the token bar, the button and its texts.
 * SetContent stores the new progress at once but may put off Draw, so the widgets can lag behind
 * progress_ until the delay ends or SkipDelay cuts it short. Draw reads nothing but progress_.
 */
#include "game/garage/bikes/upgrades/rank_upgrade_panel.h"

#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(RankUpgradePanelStar);
COMPONENT(RankUpgradePanel);

void RankUpgradePanelStar::SetType(Type type) {
  if (inactive) inactive->SetActive(type == Type::Inactive);
  if (active) active->SetActive(type == Type::Active);
  if (current) current->SetActive(type == Type::Current);
}

void RankUpgradePanel::SetContent(const RankProgress& progress, float upgradeAnimationDelay) {
  progress_ = progress;
  object().SetActive(true);
  // An earlier wait would otherwise draw the new values before their own delay is over, since Draw
  // reads progress_, already replaced above.
  delayedContentChange_.Stop();
  if (upgradeAnimationDelay <= 0) return Draw();
  delayedContentChange_ = task_ShowLater(upgradeAnimationDelay);
}

Routine RankUpgradePanel::task_ShowLater(float delay) {
  co_await Seconds(delay);
  Draw();
}

void RankUpgradePanel::SkipDelay() {
  // With no wait running, the panel already shows progress_.
  if (!delayedContentChange_.Running()) return;
  delayedContentChange_.Stop();
  Draw();
}

void RankUpgradePanel::Draw() {
  using Star = RankUpgradePanelStar;
  int i = 0;
  for (Star* star : starContentPanel->FindAllInChildren<Star>(true)) {
    // With rank 1, stars 0 and 1 are Active, star 2 is Current and the rest are Inactive.
    int own = progress_.rank + 1;  // a new bike has one already
    star->SetType(i < own ? Star::Type::Active : i == own ? Star::Type::Current : Star::Type::Inactive);
    ++i;
  }
  const bool maxed = progress_.maxed;
  if (tokenSlider) tokenSlider->Set(progress_.Part(), false);
  if (tokenSliderText)
    tokenSliderText->text = maxed ? LocalizationHelper::Find("BIKE_STAT_MAXED") : progress_.Text();
  if (levelUpArrow) levelUpArrow->SetActive(progress_.Ready());
  // Too few tokens don't disable the button, only the last rank does.
  if (upgradeButton) upgradeButton->interactable = !maxed;
  if (upgradeButtonText)
    upgradeButtonText->text =
        LocalizationHelper::Find(maxed ? "GARAGE_UPGRADE_RANK_MAXED" : "GENERIC_RANK_UP");
  if (descriptionText)
    descriptionText->text = TextUtil::ColorAccentTags(
        LocalizationHelper::Find(maxed ? "GARAGE_UPGRADE_RANK_DESC_MAXED" : "GARAGE_UPGRADE_RANK_DESC"),
        UIBank::FindColor("HIGHLIGHT_YELLOW"));
}

}  // namespace game
