/*
 * Projects a picture onto the surfaces inside a box by copying their triangles and clipping them.
 * BuildMesh decides whether to paint again, Repaint chooses among all renderers, and Paint brings
 * a renderer's triangles into the box's space, cuts them there and appends the pieces to mesh_ in
 * world coordinates. Tests run from cheap to costly: bounds of the renderer, of a chunk, of a
 * triangle, then its slope, so that few triangles reach the clipping.
 */
#include "engine/render/effects/decal.h"

#include "engine/core/layers.h"
#include "engine/render/look.h"
#include "engine/render/meshes/mesh_chunks.h"

namespace engine {

COMPONENT(Decal);

namespace {

bool Touch(const Bounds& a, const Bounds& b) {
  return a.min.x <= b.max.x && b.min.x <= a.max.x && a.min.y <= b.max.y && b.min.y <= a.max.y &&
         a.min.z <= b.max.z && b.min.z <= a.max.z;
}

// Keeps the part of a polygon where sign * axis <= limit.
void Cut(std::vector<Vec3>& polygon, float Vec3::*axis, float sign, float limit) {
  // Kept between calls and swapped with the polygon, so that clipping rarely allocates. All calls
  // share it, so only one may run at a time.
  static std::vector<Vec3> kept;
  kept.clear();
  for (size_t i = 0; i < polygon.size(); ++i) {
    Vec3 a = polygon[i], b = polygon[(i + 1) % polygon.size()];
    // Distance to the cutting plane, negative outside. Sign -1 keeps axis >= -limit: with limit 2
    // and x = -3 it is 2 - 3 = -1.
    float insideA = limit - sign * a.*axis, insideB = limit - sign * b.*axis;
    if (insideA >= 0) kept.push_back(a);
    // The edge crosses the plane. From x = 1 to x = 4 with limit 2 the distances are 1 and -2, so
    // the new corner lies at 1/3, at x = 2.
    if ((insideA >= 0) != (insideB >= 0)) kept.push_back(a + (b - a) * (insideA / (insideA - insideB)));
  }
  polygon.swap(kept);
}

}  // namespace

void Decal::OnCreated() {
  EffectRenderer::OnCreated();
  if (!layers.empty()) mask_ = Layers::Mask(layers);
}

Bounds Decal::WorldBounds() const {
  // Centred across, but starting at the object and reaching only forwards. The object's scale
  // plays no part.
  Vec3 half = size * 0.5f;
  return MovedBounds({{-half.x, -half.y, 0}, {half.x, half.y, size.z}},
                     Mat4::Pose(object().Position(), object().Rotation()));
}

bool Decal::BuildMesh() {
  // The first call paints in any case; later ones only while `moves` is set. Otherwise the old
  // mesh stays, even an empty one.
  if (!std::exchange(painted_, true) || moves) Repaint();
  return !mesh_->positions.empty();
}

void Decal::Repaint() {
  ClearMesh();
  Mat4 toBox = Mat4::Pose(object().Position(), object().Rotation()).Inverse();
  Bounds reach = WorldBounds();
  for (const Renderer* surface : All()) {
    const std::shared_ptr<Mesh>& mesh = surface->SharedMesh();
    // Effects set keepBounds on their meshes, so decals paint neither on them nor on each other.
    if (!(mask_ >> surface->object().layer() & 1) || !mesh || !mesh->bones.empty() || mesh->keepBounds)
      continue;
    if (surface->minDistance > 0) continue;  // a coarser look of something that is there already
    if (Touch(surface->WorldBounds(), reach)) Paint(*surface, toBox);
  }
  mesh_->Changed();
}

void Decal::Paint(const Renderer& surface, const Mat4& toBox) {
  Mesh& from = *surface.SharedMesh();
  const Mat4& toWorld = surface.object().LocalToWorld();
  Mat4 localToBox = toBox * toWorld, boxToWorld = toBox.Inverse();
  Vec3 half = size * 0.5f;
  Bounds box{{-half.x, -half.y, 0}, {half.x, half.y, size.z}};
  // The box in the mesh's own space, so that whole chunks drop out before a vertex is transformed.
  Bounds localReach = MovedBounds(box, localToBox.Inverse());
  float facing = std::cos(steepest * kRadians);
  std::vector<Vec3> polygon;
  for (const MeshChunks::Chunk& chunk : MeshChunks::Of(from).chunks) {
    if (!Touch(chunk.bounds, localReach)) continue;
    if (Look::Find(surface.MaterialOf(static_cast<int>(chunk.part))->look())->blend != Look::Blend::Opaque)
      continue;
    const std::vector<uint32_t>& indices = from.parts[chunk.part].indices;
    for (uint32_t i = chunk.first; i < chunk.first + chunk.count; i += 3) {
      Vec3 corners[3];
      Bounds triangle;
      for (uint32_t corner = 0; corner < 3; ++corner)
        triangle.Add(corners[corner] = localToBox.Point(from.positions[indices[i + corner]]));
      if (!Touch(triangle, box)) continue;  // most of them
      // Taken from the transformed corners, so it stays right when the surface is scaled unevenly.
      Vec3 normal = Cross(corners[1] - corners[0], corners[2] - corners[0]).Normalized();
      // The surface must face back along the box's forward axis: at 80 degrees normal.z may be at
      // most about -0.17.
      if (-normal.z < facing) continue;
      polygon.assign(corners, corners + 3);
      for (auto [axis, limit] : {std::pair{&Vec3::x, half.x}, {&Vec3::y, half.y}}) {
        Cut(polygon, axis, 1, limit);
        Cut(polygon, axis, -1, limit);
      }
      Cut(polygon, &Vec3::z, 1, size.z);
      Cut(polygon, &Vec3::z, -1, 0);
      if (polygon.size() < 3) continue;
      auto first = static_cast<uint32_t>(mesh_->positions.size());
      Vec3 worldNormal = boxToWorld.Direction(normal);
      for (Vec3 corner : polygon) {
        mesh_->positions.push_back(boxToWorld.Point(corner));
        mesh_->normals.push_back(worldNormal);
        mesh_->uv.push_back({corner.x / size.x + 0.5f, 0.5f - corner.y / size.y});
        // Fades out towards the far end, so that paint never stops at a line.
        float fade = std::min(1.0f, (1 - corner.z / size.z) * 4);
        // Full strength for three quarters of the depth, then falling to 0: at 7/8 it is 0.125 * 4
        // = 0.5.
        mesh_->colors.push_back({1, 1, 1, opacity * fade});
      }
      // A fan is enough, because a triangle cut by planes stays convex.
      for (uint32_t corner = 2; corner < polygon.size(); ++corner)
        mesh_->AddTriangle(first, first + corner - 1, first + corner);
    }
  }
}

}  // namespace engine
