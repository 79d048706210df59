#pragma once

#include "engine/core/routine.h"

namespace game {

// Which build this is and who plays it, for people who ask support. Writes into the Text beside it.
class BuildInfoLabel : public engine::Component {
 public:
  FIELDS(BuildInfoLabel)
  void OnEnabled() override;

 private:
  engine::Routine Show();
};

}  // namespace game
