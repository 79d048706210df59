#include "game/devtools/trackbuilder/road/wooden_ramps.h"

#include "game/devtools/trackbuilder/parametric_collider.h"

namespace game {
namespace {

// By night the planks shine a little, as if the lamps along the road lit them.
constexpr Color kPlank{0.80f, 0.62f, 0.40f, 0.45f}, kDarkPlank{0.68f, 0.50f, 0.31f, 0.6f},
    kFrame{0.50f, 0.36f, 0.23f, 1};
constexpr float kThickness = 0.09f;

// `edges` holds pairs of points, right and left, from the foot to the lip.
Shape Planks(const std::vector<Vec3>& edges, size_t step) {
  Shape ramp;
  size_t last = edges.size() - 2;
  for (size_t i = 0; i < last; i += 2 * step) {
    size_t next = std::min(i + 2 * step, last);
    Vec3 a = edges[i], b = edges[i + 1], c = edges[next + 1], d = edges[next];
    ramp.Quad(a, b, c, d, i / (2 * step) % 2 == 0 ? kPlank : kDarkPlank);
    auto foot = [](Vec3 point) { return Vec3{point.x, -0.2f, point.z}; };
    auto under = [](Vec3 point) { return point - Vec3{0, kThickness, 0}; };
    // The edge of the planks, and the boarded side below it.
    ramp.Quad(d, under(d), under(a), a, kPlank);
    ramp.Quad(b, under(b), under(c), c, kPlank);
    ramp.Quad(under(d), foot(d), foot(a), under(a), kFrame);
    ramp.Quad(under(b), foot(b), foot(c), under(c), kFrame);
  }
  Vec3 right = edges[last], left = edges[last + 1];
  ramp.Quad(right, left, {left.x, -0.2f, left.z}, {right.x, -0.2f, right.z}, kFrame);  // the back
  return ramp;
}

}  // namespace

void BuildWoodenRamps(const Object& editor, Scenery& scenery) {
  for (const auto* ramp : editor.FindAllInChildren<ParametricBezierCollider>(true)) {
    const MeshCollider* solid = ramp->WorldSpaceCollider();
    if (!solid) continue;
    const std::vector<Vec3>& edges = solid->Vertices();
    scenery.Add({Planks(edges, 1), Planks(edges, 2), Planks(edges, 4)}, solid->object().LocalToWorld(),
                Scenery::kAlwaysShown);
  }
}

}  // namespace game
