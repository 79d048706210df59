#pragma once

#include <array>

#include "game/devtools/trackbuilder/land/landscape.h"
#include "game/devtools/trackbuilder/land/track_terrain.h"

namespace game {

constexpr float kRibbonWidth = 18;  // metres of modelled land beside each edge of the road
// Distances from the edge at which it has its points.
inline constexpr std::array<float, 10> kRibbonColumns = {0.0f, 0.6f, 1.2f, 2.0f,  3.0f,
                                                         4.5f, 6.5f, 9.0f, 12.5f, kRibbonWidth};

// Gives each key point of the track its land profiles: from the road's edge over shoulder, berm and
// embankment out to where the landscape takes over.
void AuthorTerrain(const TrackPlan& plan, const Landscape& landscape, TrackTerrainContour& contour);

}  // namespace game
