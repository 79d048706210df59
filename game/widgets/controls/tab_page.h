#pragma once

#include "engine/ui/toggle.h"

namespace game {

// Shows a page for as long as the Toggle beside it is on. Of tabs that are all off the first goes on.
class TabPage : public engine::Component {
 public:
  FIELDS(TabPage, page)
  Ref<Object> page;
  void OnEnabled() override { OnFrame(); }
  void OnStarted() override;
  void OnFrame() override;
};

}  // namespace game
