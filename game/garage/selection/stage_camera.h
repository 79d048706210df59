#pragma once

#include "engine/render/camera.h"

namespace game {

// Picture, sky and ears of a race move to a menu's own cameras: before it to the choice of a bike, after it
// to the podium. The one for words shows them in front of everything.
void LookThrough(engine::Camera& stageCamera, engine::Camera& wordsCamera);

}  // namespace game
