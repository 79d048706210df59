/*
 * Plays the answer to a press in the menu. DoEffect triggers an animation below its object and
 * starts a routine that narrows the cameras' view frame by frame while the camera rig slides
 * forward, each along its own curve. ButtonParentEffects passes a trigger name to the animator on
 * its own object.
 */
#include "game/menus/main/button_effects.h"

#include <array>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/tabs/menu_camera_controller.h"

namespace game {

COMPONENT(ProtoButtonEffects);
COMPONENT(ButtonParentEffects);

void ProtoButtonEffects::DoEffect() {
  if (auto* animator = object().FindInChildren<Animator>()) animator->SetTrigger("Activate");
  task_Effect();
}

Routine ProtoButtonEffects::task_Effect() {
  const MenuCameraController* menu = MenuCameraController::Instance();
  if (!menu || !menu->CameraTransform() || !menu->SceneCamera()) co_return;
  Ref<Object> rig = menu->CameraTransform();
  std::array<Ref<Camera>, 2> cameras = {menu->SceneCamera(), menu->UICamera()};
  std::array<float, 2> views = {};
  for (size_t i = 0; i < cameras.size(); ++i) views[i] = cameras[i] ? cameras[i]->fieldOfView : 0;

  // The way the player looks, wherever he has turned the view.
  Vec3 forward = cameras[0]->object().Forward();
  // Looking up or down would otherwise lift or sink the rig, and normalizing after this keeps the
  // way posOffset long.
  forward.y = 0;
  const Vec3 start = rig->Position(), end = start + forward.Normalized() * posOffset;
  auto part = [](const Curve& curve, float t) { return Clamp01(curve.Evaluate(t)); };
  // From 60 degrees with a fovOffset of 30 and the linear curve, half the time gives 45. The rig
  // is asked for again after each wait, as it may be gone by then.
  for (float t = 0; t < effectTime && rig; t += Time::delta) {
    for (size_t i = 0; i < cameras.size(); ++i)
      if (cameras[i]) cameras[i]->fieldOfView = views[i] - fovOffset * part(fovCurve, t / effectTime);
    rig->SetPosition(Lerp(start, end, part(posCurve, t / effectTime)));
    co_await NextFrame();
  }
}

void ButtonParentEffects::Trigger(std::string_view name) {
  if (auto* animator = object().Find<Animator>()) animator->SetTrigger(name);
}

}  // namespace game
