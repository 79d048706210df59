#pragma once

#include "engine/ui/text.h"
#include "game/social/settings/consent/consent_parameters.h"
#include "game/social/settings/consent/toggle_knob.h"

namespace game {

// A tab for each group, and below them what the chosen one is for, with its switch. Each tab has an "Icon", a
// "Label" and a "State" that shows how its group stands.
class PrivacyPreferencesPopup : public Component, public ActionTarget {
 public:
  FIELDS(PrivacyPreferencesPopup, titleText, buttonPrototype, tabButtonSelectedColor,
         tabButtonUnselectedColor, toggleNameText, contentDescriptionText, seeSdksButton,
         confirmChoicesButton, allowAllButton, toggle)
  ACTIONS(CloseClicked, AllowSelectedClicked, AllowAllClicked, ToggleClicked, SeeSdksClicked)
  Ref<Text> titleText;
  Ref<Object> buttonPrototype;
  Color tabButtonSelectedColor, tabButtonUnselectedColor;
  Ref<Text> toggleNameText, contentDescriptionText;
  Ref<Object> seeSdksButton, confirmChoicesButton, allowAllButton;
  Ref<ToggleKnob> toggle;

  void Initialize(const PrivacyPreferencesParameters& parameters,
                  const std::vector<ContentDefinition>& definitions, ConsentLocalizer localization,
                  std::function<void()> onChoicesMadeCallback);
  void CloseClicked();
  void AllowSelectedClicked();
  void AllowAllClicked();
  void ToggleClicked();
  void SeeSdksClicked();

 private:
  struct Tab {
    Ref<Object> button;
    ContentDefinition content;
  };

  void AddTab(const ContentDefinition& content);
  void SelectTab(size_t index, float fadeSeconds);
  void SetContent(const ContentDefinition& content);
  void ShowState(const Tab& tab);
  void CloseWithChoices();

  std::vector<Tab> tabs_;
  size_t activeTab_ = 0;
  ConsentChoices choiceDictionary_;
  ConsentLocalizer localize_;
  std::function<void()> onChoicesMadeCallback_;
};

}  // namespace game
