#pragma once

#include <vector>

#include "engine/physics/collider.h"
#include "game/race/track/track_root_spline.h"

namespace game {

// Something solid on the track, shaped by its own short spline with a width and a tilt: ramps and planks.
// Bikes ride on its track-space shape, everything else meets it in the world.
class ParametricBezierCollider : public QBSpline {
 public:
  static constexpr float INITIAL_BEZIER_LENGTH = 5;
  static constexpr int WORLD_SPACE_SUBDIVISION_LEVEL = 2;

  // Pairs of vertices, right and left of the way, two triangles between each pair and the next.
  struct TesselationData {
    std::vector<Vec3> vertices, normals;
    std::vector<int> indices;
    std::vector<Vec3> tiltValues;  // distance along, tilt, spline parameter
  };

  FIELDS_OF(ParametricBezierCollider, QBSpline, meshColliderRoot)
  Ref<Object> meshColliderRoot;  // the child that is solid in the world

  MeshCollider* WorldSpaceCollider() const;
  void Reset();
  void CreateBezier();
  // Puts both ends onto the track of the scene's "TrackEditor".
  void AlignEndsToTrack();  // nothing calls it
  // Makes meshColliderRoot anew; a spline without length has none.
  void TesselateWorldSpaceCollision();
  // Appends the unrolled shape: x the distance from the collider's start, y the height above it.
  void TesselateSegment(const std::vector<float>& parameters, TesselationData& data) const;
  // A new object at the collider's place that is solid in that shape; null without a spline.
  Object* Tesselate(QBSpline& trackSpline, int subdivisionLevel);

 private:
  std::vector<float> Sample(int perMetre);
};

}  // namespace game
