#pragma once

#include "game/devtools/trackbuilder/scenery.h"
#include "game/race/track/spline_follower.h"

namespace game {

struct SownPlant {
  size_t kind;  // among the landscape's grasses
  Vec3 position, groundNormal;
  float turn, scale;
  Color groundColor;
};
using SownPatch = std::vector<SownPlant>;

// Grass on both verges, in one patch for each stretch of road: in clumps, and thinner further out.
std::vector<SownPatch> SowGrass(const LevelLook& look, const SplineFollower& track, const Scenery& scenery,
                                int seed);

}  // namespace game
