#pragma once

#include "engine/ui/toggle.h"

namespace game {

// Shows a page for as long as the Toggle beside it is on.
class TabPage : public engine::Component {
 public:
  FIELDS(TabPage, page)
  engine::Ref<engine::Object> page;
  void OnEnabled() override { OnFrame(); }
  void OnFrame() override;
};

}  // namespace game
