#pragma once

#include "game/devtools/trackbuilder/landscape.h"
#include "game/devtools/trackbuilder/track_terrain.h"

namespace game {

constexpr float kRibbonWidth = 18;  // metres of modelled land beside each edge of the road

// Gives each key point of the track its land profiles: from the road's edge over shoulder, berm and
// embankment out to where the landscape takes over.
void AuthorTerrain(const TrackPlan& plan, const Landscape& landscape, TrackTerrainContour& contour);

}  // namespace game
