#include "game/menus/map/map_panel.h"

#include "engine/ui/tap_guard.h"

namespace game {

void MapPanel::Open(Color color, std::function<void()> closed) {
  closed_ = std::move(closed);
  AndroidBackListener::AddListener(this);
  for (const Ref<Graphic>& part : colored) part->color = color;
  content->SetActive(false);
  TapGuard::Raise(*content);
}

// Below the button may lie the one that leaves the map.
void MapPanel::OnClick_Hide() {
  Hide();
  TapGuard::Raise();
}

void MapPanel::Hide() {
  AndroidBackListener::RemoveListener(this);
  content->SetActive(false);
  if (auto closed = std::exchange(closed_, {})) closed();
}

}  // namespace game
