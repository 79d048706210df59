#pragma once

#include "engine/core/component.h"
#include "engine/ui/pointer.h"

namespace game {

// Opens the link that a finger taps in the text beside it. Only web addresses are followed.
class EmbeddedLinkHelper : public engine::Component, public engine::PointerClickHandler {
 public:
  FIELDS(EmbeddedLinkHelper, openInWebView, colorizeAndUnderlineLink)
  bool openInWebView = true;  // or else in the device's browser
  bool colorizeAndUnderlineLink = false;

  void OnStarted() override;
  void OnPointerClick(engine::PointerEvent& event) override;
};

}  // namespace game
