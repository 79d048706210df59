#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/data/goals/story.h"
#include "game/dialogue/mentor_dialog.h"

namespace game {

struct TutorialStep;
using TutorialSequence = std::vector<TutorialStep>;

// One moment of a scripted scene: a mentor's line, a highlighted button, a pause, a call. TutorialRoot runs
// them.
struct TutorialStep {
  static constexpr int MAX_CHARS_PER_DIALOG = 1024;
  using Action = std::function<void()>;

  enum class Type {
    Undefined,
    ScriptMethodCall,
    ScriptMethodCallBlocking,  // the called code goes on with TutorialRoot::AdvanceTutorial
    WaitTime,
    Mentor,
    PopupMessage,  // no step has it
    ButtonHighlight,
    PlayVideo,
    BikeSelection,
    NameQuery,
    ZARLogin,
    EnableInput,
    BlockInput,
  };

  struct ButtonTip {
    bool enabled = false;
    std::string textContent;
    static ButtonTip Create(std::string text) { return {true, std::move(text)}; }
    static ButtonTip Empty() { return {}; }
  };

  // Of a call: what it does. Of a line: after "no", and after "continue" when it ends its sequence. Of a
  // highlight: when it ends.
  Action callback;
  Type type = Type::Undefined;
  TooltipSide side = TooltipSide::Undefined;
  MentorDialog::ButtonLayout buttonLayout = MentorDialog::ButtonLayout::Undefined;
  std::string textContent;
  std::string buttonId;
  ButtonTip buttonTip;
  float predelay = 0;  // seconds
  std::string title;
  float waitDuration = 0;  // seconds
  std::string videoClip;   // a file below content/
  std::optional<NPCCharacter> npcCharacter;
  bool useDimmer = false;
  std::string questionText;
  bool waitForInput = false;
  bool giveRewards = false;

  static TutorialStep CreateMethodCall(Action callback, bool wait = false);
  static TutorialStep CreateWaitTime(float seconds);
  static TutorialStep CreateCharacterDialog(
      TooltipSide side, std::optional<NPCCharacter> character, std::string textContent,
      std::string titleTextContent = "",
      MentorDialog::ButtonLayout buttonLayout = MentorDialog::ButtonLayout::Continue, Action noCallback = {},
      bool useDimmer = true, std::string questionText = "", float predelay = 0, bool giveRewards = false);
  // As many lines of that kind as its text needs, cut between sentences; none for an empty text.
  static TutorialSequence CreateSplitCharacterDialog(const TutorialStep& line);
  static TutorialSequence CreateConversation(const StoryDialoguesData& lines);  // of the story
  static TutorialStep CreateButtonHighlight(std::string buttonId, ButtonTip buttonTip, TooltipSide side,
                                            bool waitForInput = true, Action callback = {});
  // Throws when there is no such film. No sequence has one.
  static TutorialStep CreateVideoPlay(const std::string& videoClipName);
  static TutorialStep CreateShowFirstBikeSelect() { return Of(Type::BikeSelection); }
  static TutorialStep CreateNameQuery() { return Of(Type::NameQuery); }
  static TutorialStep CreateZARLogin() { return Of(Type::ZARLogin); }
  static TutorialStep CreateToggleInputBlocker(bool block) {
    return Of(block ? Type::BlockInput : Type::EnableInput);
  }

 private:
  static TutorialStep Of(Type type);
};

}  // namespace game
