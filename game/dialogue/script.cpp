/*
 * Builds a tutorial sequence by appending steps to one list, which Run hands to the scene's
 * TutorialRoot. Nothing is carried out before that, and the steps keep the order of the calls.
 */
#include "game/dialogue/script.h"

#include "engine/core/log.h"
#include "game/dialogue/tutorial_button.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

namespace {

std::string TextOf(std::string_view key) { return key.empty() ? "" : LocalizationHelper::Find(key); }

TutorialStep Highlight(std::string id, std::string_view tip, TooltipSide side, bool waits) {
  using Tip = TutorialStep::ButtonTip;
  return TutorialStep::CreateButtonHighlight(
      std::move(id), tip.empty() ? Tip::Empty() : Tip::Create(TextOf(tip)), side, waits);
}

}  // namespace

Script& Script::Say(std::string_view key, const Manner& manner) { return SayText(TextOf(key), manner); }

Script& Script::SayText(const std::string& text, const Manner& manner) {
  const TutorialStep line = TutorialStep::CreateCharacterDialog(
      manner.side, NPCCharacter::FindCharacter(manner.speaker), text, TextOf(manner.title), manner.layout,
      manner.afterNo, manner.dimmer, TextOf(manner.question), manner.predelay, manner.rewards);
  // One line may come back as several steps, which go in one after the other.
  for (TutorialStep& part : TutorialStep::CreateSplitCharacterDialog(line)) Add(std::move(part));
  return *this;
}

Script& Script::Point(std::string buttonId, std::string_view tip, TooltipSide side) {
  return Add(Highlight(std::move(buttonId), tip, side, true));
}

Script& Script::Show(std::string buttonId, std::string_view tip, TooltipSide side) {
  return Add(Highlight(std::move(buttonId), tip, side, false));
}

// Without text neither of the dialog's boxes shows, and the Continue layout is left to take the
// tap.
Script& Script::WaitForTap() {
  return Add(
      TutorialStep::CreateCharacterDialog(TooltipSide::Undefined, {}, "", "", Layout::Continue, {}, false));
}

// The end of a highlight runs the next step by itself.
Script& Script::Hide(std::string buttonId) {
  return DoAndStop([id = std::move(buttonId)] {
    const TutorialButton* button = TutorialButton::FindButton(id);
    // Just one of the two may go on, or a step would be skipped. The second is for a button that
    // is gone or whose highlight has ended already.
    if (button && button->IsHighlighted()) return TutorialButton::UnHighlight(id);
    if (TutorialRoot::Instance()) TutorialRoot::Instance()->ExecuteTutorialStep();
  });
}

Script& Script::Add(TutorialStep step) {
  steps_.push_back(std::move(step));
  return *this;
}

void Script::Run(Action onComplete, float delay) {
  // Goes in as the last step, so it has to be added before the list is moved out. Without a
  // TutorialRoot it is dropped with the others.
  if (onComplete) Do(std::move(onComplete));
  if (TutorialRoot* root = TutorialRoot::Instance()) {
    root->ExecuteSequence(std::move(steps_), delay);
  } else {
    Log::Warning("Script", "Nobody talks in this scene.");
  }
}

}  // namespace game
