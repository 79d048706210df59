#pragma once

#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "game/frame_order.h"

namespace game {

// Draws what a menu over the race shows in space, from the place of that menu's own camera. Canvases need no
// camera, so its own starts switched off and costs nothing until a menu asks for it.
class UICamera : public Only<UICamera> {
 public:
  FIELDS(UICamera)

  static UICamera* Instance() { return instance_.Get(); }
  engine::Camera* Camera() const { return cameraComponent_.Get(); }  // none until the race has loaded
  void FollowOtherCamera(engine::Camera* other) { followOtherCamera_ = other; }  // none: stop

  void OnStarted() override { task_Initialize(); }
  void OnLateFrame() override;
  static constexpr int kOrder = FrameOrder::Cameras;

 private:
  Routine task_Initialize();

  Ref<engine::Camera> cameraComponent_, followOtherCamera_;
  uint32_t defaultCullingMask_ = 0;
};

}  // namespace game
