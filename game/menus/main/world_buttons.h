#pragma once

#include "engine/render/renderer.h"
#include "game/menus/main/button_effects.h"
#include "game/ui/text3d/text_object_3d.h"
#include "game/ui/ui_button.h"

namespace game {

struct EventData;

// A button that stands in the menu's 3D scene and leaves it. Only the first press of any of them counts.
class WS_MenuButton : public ProtoButtonEffects, public engine::ActionTarget {
 public:
  FIELDS_OF(WS_MenuButton, ProtoButtonEffects, onClick)
  ACTIONS(OnClick)
  std::string onClick;  // one more action of a component above

  void OnStarted() override { sceneLoadRequested = false; }
  virtual void OnClick();

 protected:
  static inline bool sceneLoadRequested = false;
};

// To a race of the ladder.
class MenuRaceButton : public WS_MenuButton {
 public:
  FIELDS_OF(MenuRaceButton, WS_MenuButton)
  void OnClick() override;

 private:
  void Race();
};

// To the world map. It is not there while there is no map.
class MenuChallengesButton : public WS_MenuButton {
 public:
  FIELDS_OF(MenuChallengesButton, WS_MenuButton)
  void OnCreated() override;
  void OnClick() override;
};

// To the event that is on, in its colour and with its name. It is not there without one.
class MenuEventButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(MenuEventButton, textObject3D, meshButton)
  ACTIONS(OnClick)
  Ref<TextObject3D> textObject3D;
  Ref<MeshButton> meshButton;

  void Init(const EventData* eventData);
  void OnClick();
  void OnCreated() override;

 private:
  std::string eventId_;
};

}  // namespace game
