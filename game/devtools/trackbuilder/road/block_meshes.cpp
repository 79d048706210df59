/*
 * Turns the cut cross-sections of a track block into objects with meshes: the road, the land on
 * both sides and a strip that helps to see slopes. CreateMeshes leads the way. It first cuts the
 * land profiles into pieces, then joins pieces of the same index from slice to slice into patches,
 * and hangs those under one container for each side. The road and the patches also get colliders,
 * while the slope helper is only drawn. The slices must come in track order, because neighbours in
 * the list are stitched together.
 */
#include <algorithm>
#include <climits>

#include "engine/physics/collider.h"
#include "engine/render/renderer.h"
#include "game/devtools/trackbuilder/land/terrain_patch.h"
#include "game/devtools/trackbuilder/track_mesh_generator.h"

namespace game {
namespace {

using Internals = MeshGeneratorInternals;
using Slice = Internals::GeneratedTerrainSlice;

const std::vector<Internals::Strip>& Pieces(const Slice& slice, bool isForeground) {
  return isForeground ? slice.sliced_terrainVertices_Fg : slice.sliced_terrainVertices_Bg;
}

// Triangles between rows of three vertices.
void StitchRows(Mesh& mesh) {
  // A pair of rows takes six vertices, so nine vertices give k = 0 and 3. Adding 5 on the left,
  // instead of subtracting it from the size, keeps the unsigned sum from wrapping on an empty
  // mesh, which gets no triangles.
  for (uint32_t k = 0; k + 5 < mesh.positions.size(); k += 3)
    for (uint32_t corner : {0, 1, 3, 3, 1, 4, 1, 2, 4, 4, 2, 5}) mesh.parts[0].indices.push_back(k + corner);
}

// Its colours are the weights of the road's textures, its second coordinates hold the opacity.
std::shared_ptr<Mesh> RoadMesh(const Internals::Slices& slices) {
  auto mesh = std::make_shared<Mesh>();
  mesh->name = "Road Mesh";
  for (const Slice& slice : slices)
    for (const Internals::v_pn& vertex : slice.roadVertices) {
      // Weights and opacity belong to the slice, so the three vertices across the road share them
      // and they change only along the track.
      Vec4 weights = slice.roadTextureInfo;
      mesh->positions.push_back(vertex.position);
      mesh->uv.push_back(vertex.uv);
      mesh->uv2.push_back({slice.roadOpacity, 0});
      mesh->colors.push_back({weights.x, weights.y, weights.z, weights.w});
    }
  // Normals come from the triangles, so the rows have to be stitched first. The normals in the
  // slices aren't copied.
  StitchRows(*mesh);
  mesh->ComputeNormals();
  mesh->Changed();
  return mesh;
}

std::shared_ptr<Mesh> SlopeHelperMesh(const Internals::Slices& slices) {
  auto mesh = std::make_shared<Mesh>();
  mesh->name = "Slope Helper";
  for (const Slice& slice : slices)
    for (const Internals::v_pn& vertex : slice.slopeHelperVertices) {
      mesh->positions.push_back(vertex.position);
      mesh->colors.push_back(slice.slopeHelperColor);
    }
  StitchRows(*mesh);
  mesh->Changed();
  return mesh;
}

// Without a material the renderer's list is left alone. The renderer is returned so that the
// caller can adjust it further.
MeshRenderer& Show(Object& object, const std::shared_ptr<Mesh>& mesh, const Asset<Material>& material) {
  auto& renderer = object.Add<MeshRenderer>();
  renderer.mesh = mesh;
  if (material) renderer.materials = {material};
  return renderer;
}

// The collider takes the positions and the triangles of the first part at this moment, so the mesh
// must be stitched before it comes here.
void ShowSolid(Object& object, const std::shared_ptr<Mesh>& mesh, const Asset<Material>& material) {
  Show(object, mesh, material);
  const std::vector<uint32_t>& triangles = mesh->parts[0].indices;
  object.Add<MeshCollider>().SetMesh(mesh->positions, {triangles.begin(), triangles.end()});
}

}  // namespace

void TrackMeshGenerator::CreateMeshes(Object& root, Slices& terrainSlices) {
  // Has to come first: Pieces only reads the lists that this cut fills.
  for (Slice& slice : terrainSlices) slice.SliceToSmallerPieces(static_cast<float>(terrainBlockLength));
  std::shared_ptr<Mesh> road = RoadMesh(terrainSlices);
  ShowSolid(root, road, Properties()->roadMaterial);
  // Raised once for each call, so that the patches of both sides carry the same number.
  ++patchIndex_;
  for (bool isForeground : {true, false}) {
    std::string side = isForeground ? "Foreground" : "Background";
    // With 3, 3 and 2 pieces in the slices, two patches are made and the third pieces are dropped,
    // since CreateTerrainPatches indexes every slice with the same number.
    int count = INT_MAX;  // land that not every slice reaches stays out
    for (const Slice& slice : terrainSlices)
      count = std::min(count, static_cast<int>(Pieces(slice, isForeground).size()));
    auto patches = CreateTerrainPatches(isForeground, terrainSlices, count, side + " Patch");
    if (weldNormalSeams && !patches.empty())
      Internals::WeldNormalSeams(*road, *patches.front(), {}, {}, Internals::kSeamWidth);
    CreatePatchObjects(MakeObject(side + " Terrain", root), patches, isForeground);
  }
  MeshRenderer& helper = Show(MakeObject("SlopeHelper", root, SLOPE_HELPER_LAYER),
                              SlopeHelperMesh(terrainSlices), TrackProperties::SlopeHelperMaterial());
  helper.shadows = ShadowCasting::Off;
  helper.receiveShadows = false;
}

// Patch n takes piece n of each slice as its strips. Patches without triangles are skipped, so an
// index in the result can be lower than the index of the piece.
std::vector<std::shared_ptr<Mesh>> TrackMeshGenerator::CreateTerrainPatches(bool isForeground,
                                                                            const Slices& terrainSlices,
                                                                            int submeshCount,
                                                                            const std::string& meshName) {
  std::vector<std::shared_ptr<Mesh>> meshes;
  for (int submesh = 0; submesh < submeshCount; ++submesh) {
    std::vector<Internals::Strip> strips;
    for (const Slice& slice : terrainSlices) strips.push_back(Pieces(slice, isForeground)[submesh]);
    auto mesh = std::make_shared<Mesh>(Internals::CreateBezierPatch(strips, !isForeground));
    if (mesh->TriangleCount() == 0) continue;
    mesh->name = meshName;
    mesh->ComputeNormals();
    mesh->Changed();
    meshes.push_back(std::move(mesh));
  }
  return meshes;
}

void TrackMeshGenerator::CreatePatchObjects(Object& container,
                                            const std::vector<std::shared_ptr<Mesh>>& meshes,
                                            bool isForeground) const {
  using Type = TerrainPatch::PatchType;
  for (int i = 0; i < std::ssize(meshes); ++i) {
    // The first patch, normally the one along the road, goes on the track's layer and the ones
    // farther out on the default layer.
    Object& patch = MakeObject(meshes[i]->name, container, i == 0 ? TRACK_LAYER_WORLDSPACE : DEFAULT_LAYER);
    ShowSolid(patch, meshes[i], Properties()->terrainMaterial);
    patch.Add<TerrainPatch>().Set(isForeground ? Type::Foreground : Type::Background, patchIndex_, i);
  }
}

}  // namespace game
