/*
 * Builds one tab per group and edits a working copy of the choices. Initialize fills that copy
 * from the definitions, a click on the switch changes it for the active tab, and ConsentManagement
 * learns of it when the player confirms. Confirming or allowing all hands the choices over first
 * and then closes and runs the callback, which relies on them being there. Closing drops the
 * working copy.
 */
#include "game/social/settings/consent/privacy_preferences_popup.h"

#include "game/foundation/scenes/add_row.h"
#include "game/social/settings/consent/consent_management.h"

namespace game {

COMPONENT(PrivacyPreferencesPopup);

namespace {
constexpr float kTabFadeSeconds = 0.1f;

// Each object passed in needs a Text below it, as the result is dereferenced at once.
Text& LabelOf(const Ref<Object>& button) { return *button->FindInChildren<Text>(true); }
}  // namespace

void PrivacyPreferencesPopup::Initialize(const PrivacyPreferencesParameters& parameters,
                                         const std::vector<ContentDefinition>& definitions,
                                         ConsentLocalizer localization,
                                         std::function<void()> onChoicesMadeCallback) {
  localize_ = std::move(localization);
  onChoicesMadeCallback_ = std::move(onChoicesMadeCallback);
  titleText->text = localize_(parameters.titleString);
  LabelOf(confirmChoicesButton).text = localize_(parameters.acceptChoicesString);
  LabelOf(allowAllButton).text = localize_(parameters.acceptAllString);
  LabelOf(seeSdksButton).text = localize_(parameters.seeSdksString);

  // Tabs of an earlier opening go first. New tabs take their index from the size of the list, so
  // it has to start at zero.
  for (const Tab& tab : tabs_) tab.button->DestroyNow();
  tabs_.clear();
  choiceDictionary_.clear();
  object().SetActive(true);
  for (const ContentDefinition& content : definitions) AddTab(content);
  // Without definitions there is no tab to select, and SelectTab would index an empty list.
  if (!tabs_.empty()) SelectTab(0, 0);
}

void PrivacyPreferencesPopup::AddTab(const ContentDefinition& content) {
  Object& button = AddCopy(*buttonPrototype, *buttonPrototype->Parent());
  button.name = content.id;
  LabelOf(button).text = localize_(content.tabString);
  button.Child("Icon")->Find<Image>()->sprite = content.icon;
  // The size before the tab is added is its index: the first tab captures 0, the third 2. An index
  // also stays right when the vector moves its elements as it grows.
  button.Find<Button>()->clicked.Add(*this,
                                     [this, index = tabs_.size()] { SelectTab(index, kTabFadeSeconds); });
  // Pages that only explain get no entry, so they don't turn up among the choices that are handed
  // over.
  if (content.hasToggle && !content.id.empty()) choiceDictionary_[content.id] = content.isSelected;
  ShowState(tabs_.emplace_back(Tab{button, content}));
}

// Shows at most one of the three marks. A fixed group shows "Fixed" whatever its value, a
// changeable one "On" or "Off", and a page without a switch none.
void PrivacyPreferencesPopup::ShowState(const Tab& tab) {
  const ContentDefinition& group = tab.content;
  bool on = choiceDictionary_.Get(group.id);
  tab.button->Child("State/Fixed")->SetActive(group.hasToggle && !group.isToggleable);
  tab.button->Child("State/On")->SetActive(group.hasToggle && group.isToggleable && on);
  tab.button->Child("State/Off")->SetActive(group.hasToggle && group.isToggleable && !on);
}

void PrivacyPreferencesPopup::SelectTab(size_t index, float fadeSeconds) {
  activeTab_ = index;
  // Repaints all tabs, as the previous selection isn't known any more at this point. The first
  // selection passes 0 seconds and paints at once; a click fades.
  for (size_t i = 0; i < tabs_.size(); ++i) {
    Color color = i == index ? tabButtonSelectedColor : tabButtonUnselectedColor;
    tabs_[i].button->Child("Selection")->Find<Image>()->CrossFade(color, fadeSeconds);
  }
  SetContent(tabs_[index].content);
}

void PrivacyPreferencesPopup::SetContent(const ContentDefinition& content) {
  toggleNameText->text = localize_(content.title);
  contentDescriptionText->text = localize_(content.description);
  toggle->object().SetActive(content.hasToggle);
  toggle->SetInteractable(content.isToggleable);
  // Sets the knob without a slide: moving from a group that is on to one that is off is no change
  // by the player.
  toggle->SetToggle(choiceDictionary_.Get(content.id));
  seeSdksButton->SetActive(!content.sdkInfos.empty());
}

void PrivacyPreferencesPopup::ToggleClicked() {
  const Tab& tab = tabs_[activeTab_];
  // The knob flips itself and returns its new state, so picture and choice can't drift apart.
  choiceDictionary_[tab.content.id] = toggle->Toggle();
  ShowState(tab);
}

void PrivacyPreferencesPopup::SeeSdksClicked() {
  ConsentManagement::Instance().ShowListPopup(tabs_[activeTab_].content);
}

// With PrivacyQuery the question below is still open and goes on waiting. With Preferences the
// root accepts its own choices, which the switches here haven't touched.
void PrivacyPreferencesPopup::CloseClicked() {
  object().SetActive(false);
  ConsentManagement& root = ConsentManagement::Instance();
  if (root.entryPoint() == ConsentManagement::EntryPoint::Preferences) root.QueryAccepted();
}

void PrivacyPreferencesPopup::AllowSelectedClicked() {
  // With Preferences this already accepts, and the callback is null. With PrivacyQuery it just
  // stores, and the callback in CloseWithChoices accepts.
  ConsentManagement::Instance().UpdateConsentSettings(choiceDictionary_);
  CloseWithChoices();
}

void PrivacyPreferencesPopup::AllowAllClicked() {
  ConsentManagement::Instance().AllowAll();
  CloseWithChoices();
}

void PrivacyPreferencesPopup::CloseWithChoices() {
  object().SetActive(false);
  // Runs a copy, because a callback that leads back to Initialize would replace the member during
  // the call.
  if (auto made = onChoicesMadeCallback_) made();
}

}  // namespace game
