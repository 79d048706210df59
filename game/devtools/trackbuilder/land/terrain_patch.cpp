/*
 * Joins strips of vertices into triangle meshes and evens out the shading where separate pieces of
 * land meet. The welding groups pieces by side and block, pairs each with the same piece of the
 * next block and the next piece outwards, and copies normals where vertices coincide. Positions
 * are left alone, so welding hides seams in the lighting but closes no gaps.
 */
#include "game/devtools/trackbuilder/land/terrain_patch.h"

#include <algorithm>

#include "engine/math/numbers.h"
#include "engine/render/renderer.h"
#include "game/devtools/trackbuilder/track_mesh_generator.h"

namespace game {
COMPONENT(TerrainPatch);

void TerrainPatch::Set(PatchType type, int slice, int submesh) {
  patchType = type;
  sliceIndex = slice;
  submeshIndex = submesh;
}

Mesh& TerrainPatch::Mesh() const { return *object().Find<MeshRenderer>()->mesh; }

std::string TerrainPatch::ToString() const {
  return "Type (" + TextOf(TypeOf<PatchType>(), &patchType) + "), Slice (" + std::to_string(sliceIndex) +
         "), SubMesh (" + std::to_string(submeshIndex) + ")";
}

Mesh MeshGeneratorInternals::CreateBezierPatch(const std::vector<Strip>& patchVertexData,
                                               bool alternateWindingOrder) {
  Mesh mesh;
  std::vector<float> distances;  // of each vertex, along its own strip
  // Gets one entry more than there are strips, so that starts[i + 2] exists for the last pair.
  std::vector<uint32_t> starts{0};
  for (const Strip& strip : patchVertexData) {
    for (const v_pn& vertex : strip) {
      mesh.positions.push_back(vertex.position);
      mesh.normals.push_back(vertex.normal);
    }
    for (float distance : PathLengths(strip)) distances.push_back(distance);
    starts.push_back(static_cast<uint32_t>(mesh.positions.size()));
  }
  for (size_t i = 0; i + 1 < patchVertexData.size(); ++i) {
    size_t sizeA = patchVertexData[i].size(), sizeB = patchVertexData[i + 1].size();
    // Sizes 1 and 2 give one triangle; 1 and 5 are skipped, and so is an empty strip, which has no
    // last vertex.
    if (std::min(sizeA, sizeB) < 2 && sizeA * sizeB != 2) continue;  // a point only joins a single edge
    uint32_t a = starts[i], b = starts[i + 1], lastA = b - 1, lastB = starts[i + 2] - 1;
    // The strip that lags behind moves on.
    for (bool first = true; a < lastA || b < lastB; first = false) {
      // A strip at its end is ruled out before its next distance is read, which would not be its
      // own. With distances 0, 1, 2 on a and 0, 2 on b, the forced first step takes b to 2, then a
      // moves to 1 and 2: three triangles, one for each edge.
      bool alongB = b < lastB && (first || a == lastA || distances[a + 1] >= distances[b + 1] ||
                                  Approximately(distances[a + 1], distances[b + 1]));
      uint32_t next = alongB ? b + 1 : a + 1;
      alternateWindingOrder ? mesh.AddTriangle(a, next, b) : mesh.AddTriangle(a, b, next);
      (alongB ? b : a) = next;
    }
  }
  return mesh;
}

void MeshGeneratorInternals::WeldNormalSeams(const Mesh& mesh_a, Mesh& mesh_b, Vec3 pivot_a, Vec3 pivot_b,
                                             float threshold) {
  if (Approximately(threshold * threshold, 0)) return;
  // Sorted along a slanting line, only a few vertices of b are near enough to be asked.
  static constexpr Vec3 kLine{0.8f, 0, 0.6f};
  // kLine has length 1, so two points never lie further apart along it than in space, and a window
  // of the threshold to either side misses no match.
  std::vector<std::pair<float, size_t>> sorted;
  for (size_t j = 0; j < mesh_b.positions.size(); ++j) sorted.push_back({Dot(mesh_b.positions[j], kLine), j});
  std::ranges::sort(sorted);

  bool copied = false;
  for (size_t i = 0; i < mesh_a.positions.size(); ++i) {
    Vec3 place = mesh_a.positions[i] + pivot_a - pivot_b;
    float along = Dot(place, kLine);
    // The list's size means no match. Of several matches the lowest index in mesh_b wins, not the
    // nearest.
    size_t first = sorted.size();
    for (auto near = std::ranges::lower_bound(sorted, std::pair{along - threshold, size_t{0}});
         near != sorted.end() && near->first < along + threshold; ++near)
      if ((mesh_b.positions[near->second] - place).LengthSquared() < threshold * threshold)
        first = std::min(first, near->second);
    if (first == sorted.size()) continue;
    mesh_b.normals[first] = mesh_a.normals[i];
    copied = true;
  }
  if (copied) mesh_b.Changed();
}

void MeshGeneratorInternals::WeldTerrainPatchSeams(const std::vector<TerrainPatch*>& patches) {
  for (auto type : {TerrainPatch::PatchType::Foreground, TerrainPatch::PatchType::Background}) {
    std::map<int, std::vector<TerrainPatch*>> side;
    for (TerrainPatch* patch : patches)
      if (patch->patchType == type) side[patch->sliceIndex].push_back(patch);
    // WeldSide uses submeshIndex as the position in this list, which holds while the indices run
    // from 0 without gaps.
    for (auto& [block, list] : side) std::ranges::sort(list, {}, &TerrainPatch::submeshIndex);
    WeldSide(side);
  }
  TrackMeshGenerator::LogVerbose("Welded terrain patches");
}

// Normals travel along the track and outwards.
void MeshGeneratorInternals::WeldSide(const std::map<int, std::vector<TerrainPatch*>>& side) {
  // Blocks come in rising order and each list runs outwards, so a patch has received its normals
  // before it passes them on.
  for (const auto& [block, list] : side)
    for (const TerrainPatch* patch : list)
      for (auto [otherBlock, submesh] :
           {std::pair{block + 1, patch->submeshIndex}, {block, patch->submeshIndex + 1}}) {
        auto others = side.find(otherBlock);
        if (others == side.end() || submesh >= std::ssize(others->second)) continue;
        const TerrainPatch& neighbour = *others->second[static_cast<size_t>(submesh)];
        WeldNormalSeams(patch->Mesh(), neighbour.Mesh(), patch->object().Position(),
                        neighbour.object().Position(), kSeamWidth);
      }
}

}  // namespace game
