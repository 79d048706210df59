#pragma once

#include <functional>

#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace game {

// The first thing that a new player sees: minimum age, terms and privacy policy. Accepting them allows all
// outside services, unless the player has chosen otherwise in the advanced settings.
class TermsOfServiceView : public Component, public ActionTarget, public PointerClickHandler {
 public:
  FIELDS(TermsOfServiceView, canvasGroup, consentText, allowsAllNote)
  ACTIONS(OnClick_Accept, OnClick_PrivacyPolicy, OnClick_TermsOfService, OnClick_AdvancedSettings)
  Ref<CanvasGroup> canvasGroup;
  Ref<Text> consentText;
  Ref<Object> allowsAllNote;  // shown for as long as that is what accepting does

  // A scene that has none gets one.
  static void Show(std::function<void()> onAcceptedCallback);
  static int AgeLimit();
  void ToggleVisibility(bool visible) { canvasGroup->SetVisible(visible); }

  void OnClick_Accept();
  void OnClick_PrivacyPolicy();
  void OnClick_TermsOfService();
  void OnClick_AdvancedSettings();

  void OnCreated() override;
  void OnFrame() override;
  void OnPointerClick(PointerEvent& event) override;

 private:
  void Show_Impl(std::function<void()> onAcceptedCallback);
  void SetPrivacyContent();

  static inline Ref<TermsOfServiceView> instance_;
  std::function<void()> onAccepted_;
};

}  // namespace game
