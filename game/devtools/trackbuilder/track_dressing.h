#pragma once

#include "game/devtools/trackbuilder/scenery.h"

namespace game {

// What people have put up along the track: gates at start and goal, tape and arrows in the turns, flags at
// the lips, stakes and masts with lamps, the people themselves where the flights are long, and the
// landscape's fences and bridges.
void DressTrack(const TrackPlan& plan, const TrackRootSpline& spline, const LandscapeStyle& style, int seed,
                Scenery& scenery);

// The road or the railway that leads past the track.
void DressRoute(PassingTraffic traffic, const Landscape& landscape, Scenery& scenery);

}  // namespace game
