/*
 * Makes two things from each ramp's tesselated surface: triangles appended to the ground in world
 * space, and drawn planks with sides and a back, kept relative to the ramp's first point. A ramp
 * that yields no data gets neither.
 */
#include "game/devtools/trackbuilder/wooden_ramps.h"

#include "game/devtools/trackbuilder/parametric_collider.h"

namespace game {
namespace {

constexpr Color kPlank{0.80f, 0.62f, 0.40f, 1}, kDarkPlank{0.68f, 0.50f, 0.31f, 1},
    kFrame{0.50f, 0.36f, 0.23f, 1};
constexpr float kThickness = 0.09f;

// `data` holds pairs of points, right and left, from the foot to the lip.
Shape Planks(const ParametricBezierCollider::TesselationData& data, Vec3 origin, size_t step) {
  Shape ramp;
  // Needs at least one pair, as the subtraction is unsigned. With 8 pairs `last` is 14, and a step
  // of 4 makes planks from 0 to 8 and from 8 to 14: the second is cut short to end at the lip.
  size_t last = data.vertices.size() - 2;
  for (size_t i = 0; i < last; i += 2 * step) {
    size_t next = std::min(i + 2 * step, last);
    Vec3 a = data.vertices[i] - origin, b = data.vertices[i + 1] - origin,
         c = data.vertices[next + 1] - origin, d = data.vertices[next] - origin;
    ramp.Quad(a, b, c, d, i / (2 * step) % 2 == 0 ? kPlank : kDarkPlank);
    auto foot = [](Vec3 point) { return Vec3{point.x, -0.2f, point.z}; };
    auto under = [](Vec3 point) { return point - Vec3{0, kThickness, 0}; };
    // The edge of the planks, and the boarded side below it.
    ramp.Quad(d, under(d), under(a), a, kPlank);
    // The corners run the other way round than on the right, so that the two sides face opposite
    // ways.
    ramp.Quad(b, under(b), under(c), c, kPlank);
    ramp.Quad(under(d), foot(d), foot(a), under(a), kFrame);
    ramp.Quad(under(b), foot(b), foot(c), under(c), kFrame);
  }
  Vec3 right = data.vertices[last] - origin, left = data.vertices[last + 1] - origin;
  ramp.Quad(right, left, {left.x, -0.2f, left.z}, {right.x, -0.2f, right.z}, kFrame);  // the back
  return ramp;
}

}  // namespace

void BuildWoodenRamps(Object& editor, Scenery& scenery, RiddenShapes::Triangles& ground) {
  for (auto* collider : editor.FindAllInChildren<ParametricBezierCollider>(true)) {
    auto data = collider->TesselateWorldSpaceCollision();
    if (!data) continue;
    // Read before the insert, because a ramp's indices count from its own first vertex: with 100
    // vertices already in the ground, index 3 becomes 103.
    int first = static_cast<int>(ground.vertices.size());
    ground.vertices.insert(ground.vertices.end(), data->vertices.begin(), data->vertices.end());
    for (int index : data->indices) ground.indices.push_back(first + index);
    Vec3 origin = collider->GetPoint(0);
    scenery.Add({Planks(*data, origin, 1), Planks(*data, origin, 2), Planks(*data, origin, 4)},
                Mat4::Pose(origin, {}), Scenery::kAlwaysShown);
  }
}

}  // namespace game
