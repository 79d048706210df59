#pragma once

#include "engine/core/component.h"

namespace engine {

// Switches its object off as soon as the scene is there: for what only a designer needs to see.
class AutoDisableSelfOnStart : public Component {
 public:
  FIELDS(AutoDisableSelfOnStart)
  void OnCreated() override;
};

}  // namespace engine
