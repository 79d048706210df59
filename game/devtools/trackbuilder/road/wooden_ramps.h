#pragma once

#include "game/devtools/trackbuilder/scenery.h"

namespace game {

// Planks and boards for every ParametricBezierCollider below `editor`.
void BuildWoodenRamps(const Object& editor, Scenery& scenery);

}  // namespace game
