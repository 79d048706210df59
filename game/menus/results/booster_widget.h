#pragma once

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/ui/text.h"

namespace game {

// How many boosters the player has left for one kind of reward. After a race that has used one up it counts
// down.
class BoosterWidget : public Component {
 public:
  enum class BoosterType { Undefined, Cash, TechPoints };
  FIELDS(BoosterWidget, boosterKind, countLabel, delay)
  BoosterType boosterKind = BoosterType::Undefined;
  Ref<Text> countLabel;
  float delay = 1;  // seconds

  static std::string_view BoosterTypeString(BoosterType type);
  void Setup();

 private:
  Routine task_DecreaseValue(int count);
};
ENUM_NAMES(BoosterWidget::BoosterType, Undefined, Cash, TechPoints)

}  // namespace game
