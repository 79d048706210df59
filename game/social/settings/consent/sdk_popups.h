/*
 * Gives both popups a common base with a title and two ways to close, then adds rows to one and a
 * description with a link to the other. Each fills itself in Initialize and hides itself in Close,
 * so closing the details leaves the list below as it was.
 */
#pragma once

#include "engine/ui/scroll_rect.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/social/settings/consent/consent_parameters.h"

// The two small popups that say which services a group stands for.
namespace game {

class SdkPopup : public Component, public ActionTarget {
 public:
  FIELDS(SdkPopup, titleText, closeOnBackgroundClick)
  ACTIONS(Close, BackgroundClicked)
  Ref<Text> titleText;
  // Off unless the popup's data turns it on; a click beside the popup then does nothing.
  bool closeOnBackgroundClick = false;

  void Close() { object().SetActive(false); }
  void BackgroundClicked() {
    if (closeOnBackgroundClick) Close();
  }
};

class SdkListPopup : public SdkPopup {
 public:
  FIELDS_OF(SdkListPopup, SdkPopup, buttonPrototype, scrollRect)
  Ref<Object> buttonPrototype;
  Ref<ScrollRect> scrollRect;

  void Initialize(const ContentDefinition& group, const ConsentLocalizer& localize);
};

class SdkInfoPopup : public SdkPopup {
 public:
  FIELDS_OF(SdkInfoPopup, SdkPopup, descriptionText, linkText)
  ACTIONS_OF(SdkPopup, OpenLink)
  Ref<Text> descriptionText, linkText;

  void Initialize(const SDKInfo& sdk, const ConsentLocalizer& localize);
  void OpenLink();

 private:
  // The localized address, kept from Initialize for the click on the link.
  std::string url_;
};

}  // namespace game
