#include "game/menus/main/turned_to_view.h"

namespace game {

COMPONENT(TurnedToView);

void TurnedToView::OnLateFrame() {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  object().SetRotation(Quat::Euler(0, camera->object().Rotation().EulerAngles().y, 0));
}

}  // namespace game
