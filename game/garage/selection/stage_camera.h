#pragma once

#include "engine/render/camera.h"

namespace game {

// Picture, sky and ears of a race move to this camera: before it to the choice of a bike, after it to the
// podium.
void LookThrough(engine::Camera& stageCamera);

}  // namespace game
