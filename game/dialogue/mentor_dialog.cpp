/*
 * Fills, shows and hides the scene's dialog box and turns taps into callbacks. SetContent chooses
 * the box, portrait and buttons and hands over the text, Show makes it visible, and SetCallbacks
 * decides what an answer does. A tap first completes the typing; after that Answer hides the box
 * and runs the callback. While visible, the box listens to the back key and holds its own mixer
 * snapshot.
 */
#include "game/dialogue/mentor_dialog.h"

#include "engine/ui/tap_guard.h"
#include "game/audio/audio_system.h"
#include "game/foundation/text/text_util.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(MentorDialog);

namespace {

constexpr std::string_view kSnapshot = "IngameDialogue";
constexpr float kBlendSeconds = 0.2f;

}  // namespace

void MentorDialog::OnCreated() {
  Only::OnCreated();
  canvas->SetEnabled(false);
}

void MentorDialog::OnDestroyed() {
  // A scene can end while the box is up; hiding it here brings back the earlier sound and takes
  // this object off the back key's listeners.
  if (AudioSystem::CurrentMixerSnapshot() == kSnapshot) Show_Impl(false);
}

void MentorDialog::SetContent(ButtonLayout buttonLayout, TooltipSide side,
                              const std::optional<NPCCharacter>& character, const std::string& textContent,
                              float predelay, const std::string& questionText, bool giveRewards) {
  if (!instance_) return;
  MentorDialog& self = *instance_;
  self.box->SetActive(!textContent.empty() && !IsBottom(side));
  self.smallBox->SetActive(!textContent.empty() && IsBottom(side));
  self.rewardBox->SetActive(giveRewards);
  self.SetCharacter(side, character);
  self.SetButtons(buttonLayout, questionText);
  // SkipTyping asks this one later, so it has to be the prompter whose text is on view. The
  // predelay goes in before Text, which may start the typing at once.
  self.currentTextPrompter_ = IsBottom(side) ? self.textPrompterSmall : self.textPrompter;
  self.currentTextPrompter_->predelay = predelay;
  self.currentTextPrompter_->Text(TextUtil::ColorAccentTags(textContent, UIBank::FindColor("TEXT_ACCENT")));
}

void MentorDialog::SetCharacter(TooltipSide side, const std::optional<NPCCharacter>& character) {
  bool large = character && !IsBottom(side), left = side == TooltipSide::Left;
  characterObject->SetActive(large);
  characterSmallObject->SetActive(character && IsBottom(side));
  characterImageLeft->SetEnabled(large && left);
  characterImageRight->SetEnabled(large && !left);
  bubbleTipLeft->SetEnabled(large && left);
  bubbleTipRight->SetEnabled(large && !left);
  if (!character) return;

  AnalyticsService::CheckCharacterBrandImpression(character->characterKey);
  characterName->text = character->LocalizedName();
  if (!large) {
    characterImageSmall->sprite = character->Sprite(PortraitType::Small);
    return;
  }
  RawImage& image = left ? *characterImageLeft : *characterImageRight;
  // The bottom sides have returned by now. Left and Right both take the LargeLeft picture, each in
  // its own image; Undefined counts as not left and puts LargeRight into the right image.
  std::string picture =
      character->Sprite(side == TooltipSide::Undefined ? PortraitType::LargeRight : PortraitType::LargeLeft);
  if (picture.empty()) image.SetEnabled(false);
  // The same picture again skips the off and on below, so a speaker with several lines in a row
  // doesn't step in at each of them.
  if (picture == image.picture) return;
  image.picture = picture;
  // A new speaker steps in.
  image.object().SetActive(false);
  image.object().SetActive(true);
}

void MentorDialog::SetButtons(ButtonLayout layout, const std::string& questionText) {
  buttonLayout_ = layout;
  layoutRootContinue->SetActive(layout == ButtonLayout::Continue);
  layoutRootYesNo->SetActive(layout == ButtonLayout::YesNo);
  layoutRootRace->SetActive(layout == ButtonLayout::Race);
  questionBox->SetActive(layout == ButtonLayout::YesNo && !questionText.empty());
  questionHeader->text = questionText;
}

void MentorDialog::Show(bool show, bool useDimmer) {
  if (!instance_) return;
  // Does nothing when the box is already in that state, while the dimmer below follows each call.
  instance_->Show_Impl(show);
  instance_->content->SetActive(show);
  instance_->dimmer->SetEnabled(useDimmer);
  instance_->dimmerAnimator->SetEnabled(useDimmer);
}

void MentorDialog::Say(std::string_view character, const std::string& text) {
  // Callbacks outlive their line; old ones would run at the tap that closes this one.
  ClearAllCallbacks();
  SetContent(ButtonLayout::Continue, TooltipSide::Left, NPCCharacter::FindCharacter(character), text);
  Show(true, true);
}

void MentorDialog::Show_Impl(bool show) {
  // A second show would store kSnapshot as the one to return to, and hiding would then leave the
  // dialogue's sound on.
  if (show == visible_) return;
  visible_ = show;
  if (canvas) canvas->SetEnabled(show);
  if (show) {
    AndroidBackListener::AddListener(this);
    activeSnapshot_ = AudioSystem::CurrentMixerSnapshot();
    AudioSystem::TransitionToMixerSnapshot(kSnapshot, kBlendSeconds);
  } else {
    TapGuard::Raise();
    AndroidBackListener::RemoveListener(this);
    AudioSystem::TransitionToMixerSnapshot(activeSnapshot_.empty() ? "Normal" : activeSnapshot_,
                                           kBlendSeconds);
  }
}

void MentorDialog::SetCallbacks(Action dismissCallback, Action yesCallback, Action noCallback,
                                Action extraCallback) {
  if (!instance_) return;
  ++instance_->lines_;
  instance_->dismissCallback_ = std::move(dismissCallback);
  instance_->yesCallback_ = std::move(yesCallback);
  instance_->noCallback_ = std::move(noCallback);
  instance_->extraNoCallback_ = std::move(extraCallback);
}

bool MentorDialog::SkipTyping() {
  if (!currentTextPrompter_ || !currentTextPrompter_->Running()) return false;
  currentTextPrompter_->Skip();
  return true;
}

void MentorDialog::OnClick_SkipDialogue() {
  // The tap that completes the typing is used up here. Afterwards a question counts as answered
  // with no, also by the back key.
  if (!visible_ || SkipTyping()) return;
  if (buttonLayout_ == ButtonLayout::Continue) return OnClick_ContinueClicked();
  if (buttonLayout_ == ButtonLayout::YesNo) return OnClick_NoClicked();
  if (buttonLayout_ == ButtonLayout::Race) return OnClick_RaceClicked();
}

void MentorDialog::OnClick_Beside() {
  if (!SkipTyping() && buttonLayout_ != ButtonLayout::YesNo) OnClick_SkipDialogue();
}

// Callbacks run as copies: they may set new ones, or end the scene.
void MentorDialog::Answer(Action callback, bool withExtra) {
  if (!visible_ || SkipTyping()) return;
  // Hidden before the callback runs, or a box that the callback shows for the next line would be
  // closed again.
  Show_Impl(false);
  // Turns null if the callback destroys the dialog, and is tested first, so that no member is read
  // then. If lines_ was 4 and the callback sets new callbacks, it is 5 and the extra is left
  // alone.
  Ref<MentorDialog> self(this);
  const int line = lines_;
  if (callback) callback();
  // By now the next line may stand here, with an extra of its own.
  if (Action extra = self && withExtra && line == lines_ ? extraNoCallback_ : nullptr) extra();
}

}  // namespace game
