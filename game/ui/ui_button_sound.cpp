/*
 * Plays a chosen sound when the button on the same object is clicked, silencing a Button's own
 * sound at creation and turning to a MeshButton only where there is no Button.
 */
#include "game/ui/ui_button_sound.h"

#include "engine/core/object.h"
#include "game/ui/ui_button.h"

namespace game {

COMPONENT(UIButtonSound);

void UIButtonSound::OnCreated() {
  if (Button* button = object().Find<Button>()) button->sound = "none";  // instead of the usual click
}

void UIButtonSound::OnStarted() {
  // The id is copied now; changing audioId later has no effect.
  auto play = [id = audioId] { UISounds::Play(id); };
  if (Button* button = object().Find<Button>()) {
    button->clicked.Add(*this, play);
  } else if (MeshButton* mesh = object().Find<MeshButton>()) {
    // This replaces a callback set earlier.
    mesh->onClickCallback = play;
  }
}

}  // namespace game
