#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/animation/animator.h"
#include "engine/core/only.h"
#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"
#include "game/data/shipped/npc_character.h"
#include "game/dialogue/text_prompter.h"
#include "game/dialogue/tooltip_side.h"
#include "game/foundation/device/back_key.h"

namespace game {

// The box in which mentors and rivals talk to the player; one stands in each scene. The first tap completes
// the typing, the second answers. Without a box in the scene the operations do nothing.
class MentorDialog : public Only<MentorDialog>, public ActionTarget, public IAndroidBackButtonListener {
 public:
  enum class ButtonLayout { Undefined, Continue, YesNo, Race };
  using Action = std::function<void()>;

  FIELDS(MentorDialog, canvas, content, dimmer, dimmerAnimator, box, smallBox, textPrompter,
         textPrompterSmall, questionBox, questionHeader, rewardBox, layoutRootContinue, layoutRootYesNo,
         layoutRootRace, characterObject, characterSmallObject, characterImageLeft, characterImageRight,
         characterImageSmall, characterName, bubbleTipLeft, bubbleTipRight)
  ACTIONS(OnClick_SkipDialogue, OnClick_Beside, OnClick_ContinueClicked, OnClick_YesClicked,
          OnClick_NoClicked, OnClick_RaceClicked)
  Ref<Canvas> canvas;
  Ref<Object> content;
  Ref<Image> dimmer;
  Ref<Animator> dimmerAnimator;
  Ref<Object> box, smallBox;  // around the two texts; neither shows when nothing is said
  Ref<TextPrompter> textPrompter, textPrompterSmall;
  Ref<Object> questionBox;
  Ref<Text> questionHeader;
  Ref<Object> rewardBox, layoutRootContinue, layoutRootYesNo, layoutRootRace;
  Ref<Object> characterObject, characterSmallObject;
  Ref<RawImage> characterImageLeft, characterImageRight;
  Ref<Image> characterImageSmall;
  Ref<Text> characterName;
  Ref<Image> bubbleTipLeft, bubbleTipRight;

  // Fills the box without showing it. Words between <a> and </a> get the accent colour.
  static void SetContent(ButtonLayout buttonLayout, TooltipSide side,
                         const std::optional<NPCCharacter>& character, const std::string& textContent,
                         float predelay = 0, const std::string& questionText = "", bool giveRewards = false);
  static void Show(bool show, bool useDimmer);
  // They stay until they are replaced. `extraCallback` follows "continue" and "no", if it is still set then.
  static void SetCallbacks(Action dismissCallback, Action yesCallback, Action noCallback,
                           Action extraCallback);
  static void ClearAllCallbacks() { SetCallbacks({}, {}, {}, {}); }
  // One line of somebody, outside any sequence of the tutorial's.
  static void Say(std::string_view character, const std::string& text);
  static bool Visible() { return instance_ && instance_->visible_; }

  void OnClick_SkipDialogue();
  void OnClick_Beside();  // as a tap on the box, but it never answers a question
  void OnClick_ContinueClicked() { Answer(dismissCallback_, true); }
  void OnClick_RaceClicked() { Answer(dismissCallback_, false); }
  void OnClick_NoClicked() { Answer(noCallback_, true); }
  void OnClick_YesClicked() { Answer(yesCallback_, false); }

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { OnClick_SkipDialogue(); }
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void SetCharacter(TooltipSide side, const std::optional<NPCCharacter>& character);
  void SetButtons(ButtonLayout layout, const std::string& questionText);
  void Show_Impl(bool show);
  bool SkipTyping();  // false when the text is complete
  void Answer(Action callback, bool withExtra);

  Ref<TextPrompter> currentTextPrompter_;
  Action dismissCallback_, yesCallback_, noCallback_, extraNoCallback_;
  int lines_ = 0;  // that have been given callbacks
  ButtonLayout buttonLayout_ = ButtonLayout::Undefined;
  bool visible_ = false;
  std::string activeSnapshot_;
};

}  // namespace game
