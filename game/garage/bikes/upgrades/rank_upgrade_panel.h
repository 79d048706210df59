#pragma once

#include "engine/core/routine.h"
#include "engine/ui/selectable.h"
#include "game/garage/bikes/upgrades/rank_bar.h"

namespace game {

// One rank of the bike: reached, next, or still far.
class RankUpgradePanelStar : public engine::Component {
 public:
  enum class Type { Inactive, Active, Current };
  FIELDS(RankUpgradePanelStar, inactive, active, current)
  Ref<Object> inactive, active, current;
  void SetType(Type type);
};

// The bike's next rank, paid with tokens of this bike.
class RankUpgradePanel : public engine::Component {
 public:
  FIELDS(RankUpgradePanel, starContentPanel, tokenSlider, tokenSliderText, upgradeButton, upgradeButtonText,
         descriptionText, levelUpArrow)
  Ref<Object> starContentPanel;
  Ref<Slider> tokenSlider;
  Ref<Text> tokenSliderText, upgradeButtonText, descriptionText;
  Ref<Button> upgradeButton;
  Ref<Object> levelUpArrow;

  // Shows the old values until the delay (seconds) is over.
  void SetContent(const RankProgress& progress, float upgradeAnimationDelay);
  void SkipDelay();
  void Hide() { object().SetActive(false); }

 private:
  engine::Routine task_ShowLater(float delay);
  void Draw();

  engine::Routine delayedContentChange_;
  RankProgress progress_;
};

}  // namespace game
