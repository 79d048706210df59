/*
 * Keeps a shared list of the live overlays and switches between them by id. One pass over the list
 * shows the match and hides the rest, and each overlay hears of it through its virtual hook.
 */
#include "game/menus/race/ingame_overlay.h"

#include <algorithm>

#include "engine/core/object.h"
#include "engine/ui/canvas.h"

namespace game {

COMPONENT(IngameOverlay);

void IngameOverlay::OnCreated() {
  HideCanvas();
  if (std::find(overlays_.begin(), overlays_.end(), this) == overlays_.end()) overlays_.push_back(this);
}

IngameOverlay::~IngameOverlay() { std::erase(overlays_, this); }

void IngameOverlay::SetVisible(bool visible) {
  if (engine::CanvasGroup* group = object().Find<engine::CanvasGroup>()) group->SetVisible(visible);
}

void IngameOverlay::ActivateOverlay(std::string_view id) {
  // An empty id changes nothing, while an id that no overlay has hides them all.
  if (id.empty()) return;
  for (IngameOverlay* overlay : overlays_) {
    overlay->SetVisible(overlay->id == id);
    if (overlay->id == id) {
      overlay->OnBecomeVisible();
    } else {
      overlay->OnBecomeHidden();
    }
  }
}

void IngameOverlay::CloseAll() {
  for (IngameOverlay* overlay : overlays_) {
    overlay->HideCanvas();
    overlay->OnBecomeHidden();
  }
}

}  // namespace game
