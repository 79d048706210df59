#pragma once

#include "game/devtools/trackbuilder/scenery.h"

namespace game {

// Planks and posts for every ParametricBezierCollider below `editor`; their tops also join the ground in the
// world.
void BuildWoodenRamps(Object& editor, Scenery& scenery, RiddenShapes::Triangles& ground);

}  // namespace game
