#pragma once

#include <string>
#include <vector>

#include "engine/math/vector.h"
#include "game/devtools/trackbuilder/level_recipe.h"
#include "game/devtools/trackbuilder/road/track_pieces.h"

namespace game {

// A key point of the coming track spline. `x` is the distance along the track seen from above.
struct PlanKey {
  float x = 0;
  Vec3 position;
  Vec3 forward;                       // level, unit length
  float slopeIn = 0, slopeOut = 0;    // height per metre; they differ at a lip
  float handleIn = 0, handleOut = 0;  // horizontal lengths
  float ground = 0;                   // height of the land here, as if the jumps weren't built
  float tilt = 0, width = 0, softTerrain = 0, berm = 0, opacity = 1;
  float bend = 0;  // 1 / radius of the coming stretch, right turns positive
};

// A stretch on which a trigger stands.
struct PlanZone {
  enum class Kind {
    Start,
    Goal,
    Kill,
    Corner,
    Scrub,
    Trick,
    ForceThrottle,
    LandingBlocker,
    Midpoint,
    SetFlag,
    SlowDown,
    ToggleObjects,
    ToggleInterface,
    CameraTurn,
  };
  Kind kind;
  float start = 0, end = 0;  // track x
  float top = 0;             // of kill zones, world height
  float apex = 0;            // of corners
  LevelPiece piece;
};

struct PlannedJump {
  float lip = 0, touchdown = 0;  // track x
  float airTime = 0;             // seconds
  float takeOffSpeed = 0;        // metres a second
  int line = 0;
};

// A wooden ramp that stands on the road.
struct PlannedRamp {
  static constexpr float kWidth = 2.4f;  // metres
  float start = 0, lip = 0;              // track x
  float height = 0;
  float slope = 0;  // height per metre at the lip
};

// A straight stretch of road that is made of something else than the rest.
struct PlannedPaving {
  SurfaceMaterialType material;
  Vec3 from, to;  // on the centre line

  bool Covers(Vec3 place) const;
};

// Where the road of a level runs, before any mesh is made: pieces laid end to end, jumps cut for the slowest
// bike so that the flight ends on the landing slope.
struct TrackPlan {
  std::vector<PlanKey> keys;
  std::vector<PlanZone> zones;
  std::vector<PlannedJump> jumps;
  std::vector<PlannedRamp> ramps;
  std::vector<PlannedPaving> pavings;
  std::vector<std::pair<float, std::string>> lessons;  // where each one starts
  float startX = 0;                                    // front wheel at the start gate
  float goalX = 0;
  float rideTime = 0;  // seconds from start to goal for the slowest bike
};

// Needs a running engine, because pieces of the library are laid as splines.
TrackPlan PlanTrack(const LevelRecipe& recipe, std::vector<LevelProblem>& problems);

// The road between two distances, for the library: with its jumps, and the moves that belong to them. Nothing
// when it has no two key points there.
std::optional<TrackRootPrefabs::Prefab> CutPiece(const TrackPlan& plan, float from, float to,
                                                 std::string name, std::string author);

}  // namespace game
