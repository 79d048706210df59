#pragma once

#include <string>

#include "engine/ui/layout.h"
#include "engine/ui/text.h"

namespace game {

// Saves the work for a text while it is out of sight.
class EnableTMPCulling : public engine::Component {
 public:
  FIELDS(EnableTMPCulling, text)
  Ref<Text> text;
  void OnStarted() override;
};

// Lets a label be as wide as its words up to a limit; there it stops, and its letters shrink.
class MaxWidthHelper : public engine::Component {
 public:
  FIELDS(MaxWidthHelper, text, layoutElement, rectTransform, maxWidth, smallestSize)
  Ref<Text> text;
  Ref<LayoutElement> layoutElement;  // holds the limit; on only when it is needed
  Ref<UiRect> rectTransform;
  float maxWidth = 200;
  float smallestSize = 10;  // of the letters

  void CheckWidth();
  void OnEnabled() override { CheckWidth(); }
  void OnLateFrame() override;

 private:
  size_t previousTextLength_ = 0;
  float timer_ = 0;
};

class BikeName : public engine::Component {
 public:
  FIELDS(BikeName, bikeNameTextComponent)
  Ref<Text> bikeNameTextComponent;
  void SetName(const std::string& name);
};

}  // namespace game
