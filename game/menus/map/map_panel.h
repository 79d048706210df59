#pragma once

#include <functional>
#include <vector>

#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/foundation/device/back_key.h"

namespace game {

// What comes up over the map when a badge is touched. Its button and the back key close it, and so does the
// touch of another badge.
class MapPanel : public engine::Component, public engine::ActionTarget, public IAndroidBackButtonListener {
 public:
  FIELDS(MapPanel, content, colored, focusAnchor)
  ACTIONS(OnClick_Hide)
  Ref<Object> content;
  std::vector<Ref<Graphic>> colored;  // in the colour of what the panel is about
  Ref<UiRect> focusAnchor;

  virtual void Hide();
  void OnClick_Hide();
  bool Visible() const { return content->IsActive(); }
  // In window pixels; the badge that the panel belongs to moves above it.
  engine::Vec2 FocusPoint() const { return focusAnchor->OnScreen().Center(); }

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { Hide(); }

 protected:
  // Whoever opens it shows the content when it is filled.
  void Open(engine::Color color, std::function<void()> closed);

 private:
  std::function<void()> closed_;
};

}  // namespace game
