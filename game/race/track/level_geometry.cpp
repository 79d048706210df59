/*
 * Brings a level's files into the scene as colliders and meshes. Reading can begin on a worker as
 * soon as the name of the level is known; Load then takes the result into the shared variable
 * loaded, from which AddRoad, AddLandscape and FindShape draw. IsLoaded has to run before
 * ReadLevel, because it notes the grade of device that ReadLevel reads for. When the distance
 * scale changes later, only the landscape is built again, not the road.
 */
#include "game/race/track/level_geometry.h"

#include <atomic>
#include <map>
#include <utility>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/read_ahead.h"
#include "engine/core/resources.h"
#include "engine/physics/collider.h"
#include "engine/render/meshes/lod_group.h"
#include "engine/render/render_quality.h"
#include "engine/render/renderer.h"
#include "game/race/track/level_file.h"

namespace game {
COMPONENT(LevelGeometry);
COMPONENT(LevelShape);
COMPONENT(OcclusionArea);

namespace {

template <class Shapes, class... Choice>
std::optional<Shapes> ReadShapes(const std::string& file, Choice... choice) {
  std::string path = file + Shapes::kSuffix;
  std::optional<Shapes> shapes;
  // A missing file and a damaged one end alike, with an error in the log and no shapes.
  if (std::optional<std::string> bytes = Resources::ReadText(path)) shapes = Shapes::Read(*bytes, choice...);
  if (!shapes) Log::Error("LevelGeometry", "The level can't be read: " + path + ". Build the levels again.");
  return shapes;
}

// A level's files as meshes, ready to be put into the scene.
struct LoadedLevel {
  struct Detail {
    float reach;
    std::shared_ptr<Mesh> mesh;
    std::vector<std::string> materials;  // one for each part of the mesh
  };
  struct Block {
    std::string name, layer;
    std::vector<Detail> details;
  };
  std::string file;
  std::optional<RiddenShapes> ridden;
  std::vector<Block> blocks;  // with only the details of that grade of device; none without a window
  std::map<std::string, std::shared_ptr<Mesh>, std::less<>> shapes;
  RiddenShapes::Triangles shade;
  size_t grade = 0;
};

// The level that was loaded last stays in memory, because most races are followed by another try.
std::shared_ptr<LoadedLevel> loaded;

std::atomic<size_t> wantedGrade;  // also read by the worker that reads ahead

// Notes the grade of device for which the level is wanted.
bool IsLoaded(std::string_view file) {
  float scale = RenderQuality::distanceScale;
  // A scale of 0.5 gives grade 2, and 0.7 already gives 3.
  wantedGrade = scale < 0.1f ? 0 : scale < 0.3f ? 1 : scale < 0.7f ? 2 : 3;
  // A level whose road couldn't be read doesn't count as loaded, so the next call tries again.
  // Without a window the grade doesn't matter, as nothing that depends on it was read.
  return loaded && loaded->file == file && loaded->ridden &&
         (loaded->grade == wantedGrade || Engine::Get().headless());
}

void AddCollider(Object& parent, const char* name, const char* layer,
                 const RiddenShapes::Triangles& triangles) {
  if (triangles.indices.empty()) return;
  // Made inactive and switched on only when the collider has its mesh and layer.
  Object& holder = Object::Make(name, &parent, false);
  holder.SetLayer(layer);
  auto& collider = holder.Add<MeshCollider>();
  collider.friction = 1;
  collider.SetMesh(triangles.vertices, triangles.indices);
  holder.SetActive(true);
}

// One mesh of all surfaces, each a part with its material.
std::shared_ptr<Mesh> JoinSurfaces(std::vector<SeenShapes::Surface>& surfaces,
                                   std::vector<std::string>& materials) {
  auto mesh = std::make_shared<Mesh>();
  // Parts and materials are matched by their position, so both lists have to start empty.
  mesh->parts.clear();
  size_t count = 0;
  for (const SeenShapes::Surface& surface : surfaces) count += surface.positions.size();
  mesh->positions.reserve(count);
  mesh->normals.reserve(count);
  mesh->uv.reserve(count);
  mesh->colors.reserve(count);
  for (SeenShapes::Surface& surface : surfaces) {
    // A surface without triangles gets neither a part nor a material, which keeps the two lists in
    // step.
    if (surface.indices.empty()) continue;
    auto first = static_cast<uint32_t>(mesh->positions.size());
    mesh->positions.insert(mesh->positions.end(), surface.positions.begin(), surface.positions.end());
    mesh->normals.insert(mesh->normals.end(), surface.normals.begin(), surface.normals.end());
    // Surfaces may come without uv. They are filled up with default values, or those of the next
    // surface would land on the wrong vertices.
    surface.uv.resize(surface.positions.size());
    mesh->uv.insert(mesh->uv.end(), surface.uv.begin(), surface.uv.end());
    mesh->colors.insert(mesh->colors.end(), surface.colors.begin(), surface.colors.end());
    // Indices count from the start of their own surface: behind a first surface of 100 vertices,
    // index 0 of the second becomes 100.
    for (uint32_t& index : surface.indices) index += first;
    mesh->parts.push_back({std::move(surface.indices), nullptr});
    materials.push_back(surface.material);
  }
  mesh->Changed();
  return mesh;
}

std::shared_ptr<LoadedLevel> ReadLevel(const std::string& file) {
  auto level = std::make_shared<LoadedLevel>(file, ReadShapes<RiddenShapes>(file));
  // Read once, because wantedGrade can change while a worker is still reading, and the whole level
  // must be of one grade.
  level->grade = wantedGrade;
  if (Engine::Get().headless()) return level;
  // If this file can't be read, the level stays without anything to see but can still be ridden.
  SeenShapes seen = ReadShapes<SeenShapes>(file, level->grade).value_or(SeenShapes{});
  for (SeenShapes::Block& block : seen.blocks) {
    if (block.layer == "DebugVisuals" && !LevelGeometry::showsSlopes) continue;
    LoadedLevel::Block& kept = level->blocks.emplace_back(std::move(block.name), std::move(block.layer));
    for (SeenShapes::Detail& detail : block.details) {
      // These details were skipped in the file, so there is nothing in them to join.
      if (detail.reach[level->grade] == 0) continue;
      LoadedLevel::Detail& joined = kept.details.emplace_back(detail.reach[level->grade]);
      joined.mesh = JoinSurfaces(detail.surfaces, joined.materials);
      joined.mesh->isFinal = true;  // only marks on the ground ask for its shape
      // Frees the source at once, so that a big level isn't held twice until the loop ends.
      detail.surfaces = {};
    }
  }
  for (SeenShapes::Shape& shape : seen.shapes) {
    std::vector<SeenShapes::Surface> surfaces{std::move(shape.surface)};
    // Only the mesh of a shape is kept; whoever asks for it has to bring the material.
    std::vector<std::string> unused;
    level->shapes[shape.name] = JoinSurfaces(surfaces, unused);
  }
  level->shade = std::move(seen.shade);
  return level;
}

// Registered when the program starts, before any level exists. A level that is still loaded needs
// no reading, so the answer is then an empty one.
[[maybe_unused]] const bool readsAhead =
    ReadAhead::ForField("LevelGeometry", "file", [](std::string_view file) {
      if (IsLoaded(file)) return Reading{};
      loaded = nullptr;  // two levels don't fit into a phone's memory
      return ReadAhead::Begin(ReadLevel, std::string(file));
    });

void Load(const std::string& file) {
  if (IsLoaded(file)) return;
  // Lets go of the former level before the next one is taken, not after.
  loaded = nullptr;
  // ReadLevel returns a level even if its files can't be read, so loaded is not null from here on,
  // but its ridden may be empty.
  loaded = ReadAhead::Take(ReadLevel, file);
}

}  // namespace

std::shared_ptr<Mesh> LevelGeometry::FindShape(std::string_view name) {
  // Null also for unknown names, and for all names without a window. The shared pointer keeps a
  // mesh alive after another level has taken the place of this one.
  if (!loaded) return nullptr;
  auto found = loaded->shapes.find(name);
  return found == loaded->shapes.end() ? nullptr : found->second;
}

void LevelGeometry::OnCreated() {
  Load(file);
  if (loaded->ridden) AddRoad();
  AddLandscape();
}

void LevelGeometry::OnFrame() {
  // From 0.4 to 0.6 the grade stays 2, so Load keeps the level and only the distances are set
  // anew. From 0.6 to 0.8 it changes, and the files are read again.
  if (distanceScale_ == RenderQuality::distanceScale) return;
  Load(file);
  AddLandscape();
}

void LevelGeometry::AddRoad() {
  AddCollider(object(), "MainCollision", "Road", loaded->ridden->strip);
  AddCollider(object(), "Obstacles", "Obstacles", loaded->ridden->obstacles);
  AddCollider(object(), "WorldCollision", "RoadWorldSpace", loaded->ridden->ground);
  AddCollider(object(), "Shade", "Terrain", loaded->shade);
}

void LevelGeometry::AddLandscape() {
  // The old landscape goes first, so that two never stand in the scene together.
  if (landscape_) landscape_->DestroyNow();
  landscape_ = Object::Make("Landscape", &object());
  // Serves OnFrame's comparison and the distances below: at a scale of 0.5 a reach of 100 is
  // stored as 200, which the camera's scaling brings back to 100. Scales above 1 aren't taken out
  // and do lengthen the reach.
  distanceScale_ = RenderQuality::distanceScale;
  // Not the shared materials, which would keep the pictures of every landscape ever ridden.
  static std::map<std::string, std::shared_ptr<Material>> materials;
  // Materials that are needed again move over from the former map, and the others lose their place
  // here when it goes at the end. Another try on the same level thus finds all of its materials.
  auto former = std::exchange(materials, {});
  for (const LoadedLevel::Block& block : loaded->blocks) {
    // Stays inactive until its details, distances and layer are complete.
    Object& holder = Object::Make(block.name, landscape_.Get(), false);
    auto& group = holder.Add<LodGroup>();
    for (const LoadedLevel::Detail& detail : block.details) {
      Object& level = Object::Make("Detail", &holder);
      auto& renderer = level.Add<MeshRenderer>();
      renderer.mesh = detail.mesh;
      for (const std::string& look : detail.materials) {
        std::shared_ptr<Material>& material = materials[look];
        if (!material) material = former.contains(look) ? former[look] : Material::Make(look);
        renderer.materials.push_back(material);
      }
      // Only the finest detail casts shadows, and only if it gives way at some distance; a block
      // that is shown without limit casts none.
      bool near = &detail == &block.details.front() && detail.reach < SeenShapes::kEndless;
      renderer.shadows = near ? ShadowCasting::On : ShadowCasting::Off;
      // Cameras scale these distances, which were chosen for the device already.
      group.levels.push_back({level, detail.reach / std::min(distanceScale_, 1.0f)});
    }
    group.Apply();
    // Comes after the loop, so that the details are already there to get the layer too.
    holder.SetLayer(block.layer, true);
    holder.SetActive(true);
  }
}

}  // namespace game
