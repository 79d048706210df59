#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

namespace game {

// Puts templates below its object, but only for developers: for players they are never even read.
class DeveloperObjects : public engine::Component {
 public:
  FIELDS(DeveloperObjects, templates)
  std::vector<std::string> templates;
  void OnCreated() override;
};

}  // namespace game
