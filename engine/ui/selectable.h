#pragma once

#include <string_view>

#include "engine/core/event.h"
#include "engine/core/macros.h"
#include "engine/ui/graphic.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer.h"

namespace engine {

// A component whose methods buttons of a scene file may call: click="OnClick_Close" finds the nearest one
// above the button that knows the action.
//
//   class ShopPage : public Component, public ActionTarget {
//    public:
//     ACTIONS(OnClick_Close, OnClick_Buy)
//     void OnClick_Close();
class ActionTarget {
 public:
  // False when there is no such action. With `call` off it is only looked for.
  virtual bool Act(std::string_view action, bool call) = 0;
  // Calls the action of the nearest component on or above the object that has it; reports when nobody does.
  // `parent` stands in for the object's own.
  static void CallFrom(const Object& object, const std::string& action, const Object* parent = nullptr);

 protected:
  virtual ~ActionTarget() = default;
};

#define ENGINE_ACTION(name) \
  if (action == #name) {    \
    if (call) name();       \
    return true;            \
  }
#define ACTIONS(...)                                      \
  bool Act(std::string_view action, bool call) override { \
    ENGINE_FOR_EACH(ENGINE_ACTION, __VA_ARGS__)           \
    return (void)call, false;                             \
  }
// For a class whose base has actions too.
#define ACTIONS_OF(Base, ...)                             \
  bool Act(std::string_view action, bool call) override { \
    ENGINE_FOR_EACH(ENGINE_ACTION, __VA_ARGS__)           \
    return Base::Act(action, call);                       \
  }

// Something that answers to a finger: it goes down under it, and pales when it can't be used.
class Selectable : public UiPart,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerExitHandler {
 public:
  // Tints of the face, for rows and tiles that answer by colour.
  struct Colors {
    FIELDS(Colors, normal, pressed, fadeSeconds)
    Color normal, pressed;
    float fadeSeconds = 0.1f;
  };
  FIELDS(Selectable, interactable, target, paleWhenOff, colors)
  bool interactable = true;
  Ref<Graphic> target;  // the face; by default the graphic of the same object
  bool paleWhenOff = true;
  std::optional<Colors> colors;  // change them with SetColors

  void SetColors(Colors newColors);
  void OnCreated() override;

  // It and all groups around it allow use.
  bool IsInteractable() const;
  bool IsPressed() const { return held_ && inside_; }
  UiRect& rect() const { return UiRect::Of(object()); }

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;
  void OnPointerEnter(PointerEvent& event) override;

 protected:
  void Join(RectParts& parts) override { parts.selectable = this; }
  // Faces that can't sink shrink a little.
  virtual bool Springs() const { return true; }

 private:
  friend class UiSystem;
  static void Animate(float seconds);
  bool Spring(float seconds);  // false when at rest

  Graphic* Face() const;

  bool held_ = false, inside_ = false, moving_ = false, tinted_ = false;
  float press_ = 0, speed_ = 0;
  Vec3 restingScale_{1, 1, 1};
};

// The button. `click` names an action (see ActionTarget); code adds its own listeners to `clicked`.
class Button : public Selectable, public PointerClickHandler {
 public:
  FIELDS_OF(Button, Selectable, click, sound)
  std::string click;
  std::string sound;  // what the game plays; empty: its usual one, "none": nothing

  // The parent that it belongs to, while it is lifted away from there: `click` is still looked for above
  // that.
  Ref<Object> home;

  Event<> clicked;
  // Happens for every button that is used, before its own listeners: sounds, analytics.
  static Event<Button&> anyClicked;

  void OnPointerClick(PointerEvent& event) override;
  // What a finger does.
  void Click();
};

}  // namespace engine
