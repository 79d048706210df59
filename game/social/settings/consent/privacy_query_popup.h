/*
 * Carries texts and click actions but no choices: these live in ConsentManagement, which the
 * actions call.
 */
#pragma once

#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/social/settings/consent/consent_parameters.h"

namespace game {

// The short question: all, nothing, or one by one.
class PrivacyQueryPopup : public Component, public ActionTarget {
 public:
  FIELDS(PrivacyQueryPopup, text, acceptText, denyText, cookieSettingsText)
  ACTIONS(OnAcceptClicked, OnDenyClicked, OnCookieSettingsClicked)
  Ref<Text> text, acceptText, denyText, cookieSettingsText;

  void Initialize(const PrivacyQueryParameters& parameters, const ConsentLocalizer& localize);
  void OnAcceptClicked();
  void OnDenyClicked();
  void OnCookieSettingsClicked();

 private:
  // The shared end of accepting all and choosing one by one: hides the question and has the
  // current choices accepted.
  void SettingsChanged();
};

}  // namespace game
