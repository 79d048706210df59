#pragma once

#include "engine/ui/text.h"
#include "game/foundation/scenes/ui_observables.h"

namespace game {

class PlayerNameObserver : public ObserverBase {
 public:
  FIELDS(PlayerNameObserver, nameText)
  Ref<Text> nameText;  // unless a LocalizeName stands beside it
  engine::Routine task_Refresh() override;
};

// The player's reputation as a plain number.
class PlayerRankAmountObserver : public ObserverBase {
 public:
  FIELDS(PlayerRankAmountObserver, amountText)
  Ref<Text> amountText;
  engine::Routine task_Refresh() override;
};

}  // namespace game
