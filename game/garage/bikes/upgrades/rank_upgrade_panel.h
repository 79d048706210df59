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
  engine::Ref<engine::Object> inactive, active, current;
  void SetType(Type type);
};

// The bike's next rank, paid with tokens of this bike.
class RankUpgradePanel : public engine::Component {
 public:
  FIELDS(RankUpgradePanel, starContentPanel, tokenSlider, tokenSliderText, upgradeButton, upgradeButtonText,
         descriptionText, levelUpArrow)
  engine::Ref<engine::Object> starContentPanel;
  engine::Ref<engine::Slider> tokenSlider;
  engine::Ref<engine::Text> tokenSliderText, upgradeButtonText, descriptionText;
  engine::Ref<engine::Button> upgradeButton;
  engine::Ref<engine::Object> levelUpArrow;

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
