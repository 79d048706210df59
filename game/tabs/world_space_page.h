#pragma once

#include <vector>

#include "engine/render/rehearsal.h"
#include "game/tabs/menu_camera_controller.h"

namespace engine {
class Animator;
}

namespace game {

// The station of a main tab in the 3D scene: things that only stand there while the tab is open, and the
// place from which the camera sees them.
class WorldSpacePage : public engine::Component {
 public:
  FIELDS(WorldSpacePage, content, cameraSettings, exitTime)
  Ref<Object> content;
  CameraSettings cameraSettings;
  float exitTime = 0.5f;  // seconds of the animators' "Exit"

  CameraSettings OrbitCameraSettings() const { return cameraSettings; }  // nothing calls it
  void Activate();
  void Deactivate();
  void RebindAnimators();
  void SetExitTriggers();

  // Of the content, as long as it has never been shown.
  std::vector<std::string> ModelsToCome() const;
  // Draws some of the station as its tab shows it, while the player is elsewhere. False: that was all.
  bool RehearseFor(engine::Camera& camera, engine::Rehearsal& rehearsal);

  void OnCreated() override;

 private:
  engine::Routine task_MoveCamera();
  engine::Routine task_Exit();

  std::vector<Ref<Animator>> animators_;
  bool active_ = false;
};

}  // namespace game
