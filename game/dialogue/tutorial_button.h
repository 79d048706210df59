#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "engine/ui/selectable.h"
#include "game/dialogue/lifted_control.h"

namespace game {

// Makes its control known to the tutorial by an id. While it is highlighted the control lies above the
// dimmer; a press does what it always does, and ends the highlight.
class TutorialButton : public Component {
 public:
  static constexpr std::string_view HIGHLIGHT_LAYER = "Highlight";
  FIELDS(TutorialButton, id, alignmentPoint, glowTemplate, createDuplicate, doNotMove, fakeButton, useGlow,
         useAnimation, isWorldSpaceButton, glowBottomLeftOffset, glowUpperRightOffset)
  std::string id;
  bool createDuplicate = false;     // a placeholder keeps its place in a row or column
  bool doNotMove = false;           // it stays with its parent
  bool fakeButton = false;          // only a button while it is highlighted
  bool isWorldSpaceButton = false;  // in the 3D scene, with a box collider
  bool useGlow = false;
  Vec2 glowBottomLeftOffset, glowUpperRightOffset;  // of the glow's corner that lies opposite the name
  // No scene sets these.
  std::string glowTemplate = "dialogue/glow";
  Ref<UiRect> alignmentPoint;  // the tip points at the middle of its upper edge
  bool useAnimation = false;   // its animator only runs while it is highlighted

  static TutorialButton* FindButton(std::string_view id);  // the first that has it and isn't disabled
  static TutorialButton* Highlight(std::string_view id, std::function<void()> hideCallback, bool useDimmer);
  static void UnHighlight(std::string_view id);
  static void CancelHighlights();  // all of them, and nobody is told
  // Lifts anything, or a copy of it, for good. Nothing calls it.
  static void HighlightItem(Object& item, bool createDuplicate);

  void LateInit(std::string newId, bool duplicate);
  void ButtonTip(Object* tip) { buttonTip_ = tip; }  // hidden when the highlight ends
  bool IsHighlighted() const { return isHighlighted_; }
  bool CanBePressed() const;  // it is there, and not switched off or locked
  // In window pixels.
  Vec2 AlignmentPoint() const;
  Rect OnScreen() const;  // with its glow

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void Begin();
  void End();
  void UnHighlight_Internal();
  void ToggleButtonComponents(bool on);
  void ScrollIntoView();
  void RaiseOnScreen();
  void RaiseInWorld();
  void PressInWorld(PointerEvent& event);
  void OnPress(Object& target, std::function<void(PointerEvent&)> action);
  Routine task_Follow();

  static inline std::vector<TutorialButton*> tutorialButtons_;
  bool isHighlighted_ = false;
  std::function<void()> cb_hide_;
  std::optional<LiftedControl> lifted_;
  int originalLayer_ = 0;
  Ref<Object> buttonTip_, glowObject_;
  Ref<Camera> camera_;  // that sees it in the world
  std::vector<Ref<Object>> tempObjects_;
  Routine follow_;
};

}  // namespace game
