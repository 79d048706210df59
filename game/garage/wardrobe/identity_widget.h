#pragma once

#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer.h"
#include "engine/ui/selectable.h"
#include "game/foundation/device/back_key.h"

namespace game {

class GearPage;
class IdentityWidgetBase;

// One choice of a fold-out widget.
class IdentityWidgetItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(IdentityWidgetItem, mainImage, selection, button)
  ACTIONS(OnClick)
  Ref<Image> mainImage, selection;
  Ref<Button> button;
  int index = 0;

  void Initialize(IdentityWidgetBase& widget) { widget_ = widget; }
  void SetHighlighted(bool highlighted);
  void OnClick();

 private:
  Ref<IdentityWidgetBase> widget_;
};

// Base of the small buttons beside the rider: they unfold a row of choices, and fold it again when the player
// taps beside it or presses the back key.
class IdentityWidgetBase : public engine::Component,
                           public engine::ActionTarget,
                           public IAndroidBackButtonListener {
 public:
  FIELDS(IdentityWidgetBase, animator, closeOffArea, interactHighlight)
  ACTIONS(OnClick_Open, OnClick_Close)
  Ref<Animator> animator;        // "Toggle" unfolds and folds it
  Ref<Button> closeOffArea;      // fills the screen behind the open widget
  Ref<Image> interactHighlight;  // under a finger, while it is folded

  bool Initialized() const { return initialized_; }
  void SetHighlighted(bool highlighted);
  void UpdateItems(const IdentityWidgetItem* chosen);
  void Choose(IdentityWidgetItem& item);

  virtual void Initialize(GearPage& page) = 0;
  virtual void OnGenderChanged() = 0;
  virtual void OnItemSelected(IdentityWidgetItem& item) = 0;
  virtual void OnClick_Open();
  virtual void OnClick_Close();
  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { OnClick_Close(); }

  void OnCreated() override;
  void OnDisabled() override;

 protected:
  bool IsOpen() const { return open_; }
  std::vector<Ref<IdentityWidgetItem>> widgets_;
  Ref<GearPage> gearPage_;
  bool initialized_ = false;

 private:
  void SetOpen(bool open);
  bool open_ = false;
};

// On the widget's button: it glows under a finger.
class IdentityWidgetHighlightListener : public engine::Component,
                                        public engine::PointerDownHandler,
                                        public engine::PointerUpHandler,
                                        public engine::PointerExitHandler {
 public:
  FIELDS(IdentityWidgetHighlightListener)
  void OnCreated() override { widget_ = object().FindInParents<IdentityWidgetBase>(); }
  void OnPointerDown(engine::PointerEvent&) override { Highlight(true); }
  void OnPointerUp(engine::PointerEvent&) override { Highlight(false); }
  void OnPointerExit(engine::PointerEvent&) override { Highlight(false); }

 private:
  void Highlight(bool on) {
    if (widget_) widget_->SetHighlighted(on);
  }
  Ref<IdentityWidgetBase> widget_;
};

}  // namespace game
