#pragma once

#include "engine/ui/text.h"
#include "game/foundation/scenes/ui_observables.h"

namespace game {

// How many mentors the player has, of how many.
class MentorAmountObserver : public ObserverBase {
 public:
  FIELDS(MentorAmountObserver, amountText, totalText)
  Ref<Text> amountText, totalText;
  engine::Routine task_Refresh() override;
};

}  // namespace game
