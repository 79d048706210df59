/*
 * Copies only the main camera's yaw to the object, which therefore stays upright however the
 * camera tilts.
 */
#include "game/menus/main/turned_to_view.h"

#include <utility>

namespace game {

COMPONENT(TurnedToView);

void TurnedToView::OnLateFrame() {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  float yaw = camera->object().Rotation().EulerAngles().y;
  // Written only on a change; the starting -1000 is no real angle, so the first frame writes too.
  if (std::exchange(yaw_, yaw) != yaw) object().SetRotation(Quat::Euler(0, yaw, 0));
}

}  // namespace game
