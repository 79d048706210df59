#include "game/race/track/level_geometry.h"

#include "engine/core/engine.h"
#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/physics/collider.h"
#include "engine/render/lod_group.h"
#include "engine/render/renderer.h"
#include "game/race/track/level_file.h"

namespace game {
COMPONENT(LevelGeometry);

namespace {

template <class Shapes>
std::optional<Shapes> ReadShapes(const std::string& file) {
  std::string path = file + Shapes::kSuffix;
  std::optional<Shapes> shapes;
  if (std::optional<std::vector<uint8_t>> bytes = Resources::ReadBytes(path))
    shapes = Shapes::Read({reinterpret_cast<const char*>(bytes->data()), bytes->size()});
  if (!shapes) Log::Error("LevelGeometry", "The level can't be read: " + path + ". Build the levels again.");
  return shapes;
}

// The level that was loaded last stays in memory, because most races are followed by another try.
struct LoadedLevel {
  struct Detail {
    float until;
    std::shared_ptr<Mesh> mesh;
    std::vector<Asset<Material>> materials;
  };
  struct Block {
    std::string name;
    int layer;
    std::vector<Detail> details;
  };
  std::string file;
  std::optional<RiddenShapes> ridden;
  std::vector<Block> blocks;
};
LoadedLevel loaded;

void AddCollider(Object& parent, const char* name, const char* layer,
                 const RiddenShapes::Triangles& triangles) {
  if (triangles.indices.empty()) return;
  Object& holder = Object::Make(name, &parent, false);
  holder.SetLayer(Layers::Add(layer));
  auto& collider = holder.Add<MeshCollider>();
  collider.friction = 1;
  collider.SetMesh(triangles.vertices, triangles.indices);
  holder.SetActive(true);
}

// One mesh of all surfaces, each a part with its material.
std::shared_ptr<Mesh> JoinSurfaces(std::vector<SeenShapes::Surface>& surfaces,
                                   std::vector<Asset<Material>>& materials) {
  auto mesh = std::make_shared<Mesh>();
  mesh->parts.clear();
  for (SeenShapes::Surface& surface : surfaces) {
    if (surface.indices.empty()) continue;
    auto first = static_cast<uint32_t>(mesh->positions.size());
    mesh->positions.insert(mesh->positions.end(), surface.positions.begin(), surface.positions.end());
    mesh->normals.insert(mesh->normals.end(), surface.normals.begin(), surface.normals.end());
    surface.uv.resize(surface.positions.size());
    mesh->uv.insert(mesh->uv.end(), surface.uv.begin(), surface.uv.end());
    for (uint32_t packed : surface.colors) {
      auto channel = [&](int shift) { return static_cast<float>(packed >> shift & 255) / 255; };
      mesh->colors.push_back({channel(0), channel(8), channel(16), channel(24)});
    }
    for (uint32_t& index : surface.indices) index += first;
    mesh->parts.push_back({std::move(surface.indices), nullptr});
    materials.push_back(Material::Load(surface.material));
  }
  mesh->Changed();
  return mesh;
}

}  // namespace

void LevelGeometry::OnCreated() {
  if (loaded.file != file || !loaded.ridden) loaded = {file, ReadShapes<RiddenShapes>(file), {}};
  if (loaded.ridden) AddRoad();
  if (!Engine::Get().headless()) AddLandscape();
}

void LevelGeometry::AddRoad() {
  AddCollider(object(), "MainCollision", "Road", loaded.ridden->strip);
  AddCollider(object(), "Obstacles", "Obstacles", loaded.ridden->obstacles);
  AddCollider(object(), "WorldCollision", "RoadWorldSpace", loaded.ridden->ground);
}

void LevelGeometry::AddLandscape() {
  if (loaded.blocks.empty())
    if (std::optional<SeenShapes> shapes = ReadShapes<SeenShapes>(file))
      for (SeenShapes::Block& block : shapes->blocks) {
        LoadedLevel::Block& kept =
            loaded.blocks.emplace_back(std::move(block.name), Layers::Add(block.layer));
        for (SeenShapes::Detail& detail : block.details) {
          LoadedLevel::Detail& level = kept.details.emplace_back(detail.until);
          level.mesh = JoinSurfaces(detail.surfaces, level.materials);
        }
      }
  for (const LoadedLevel::Block& block : loaded.blocks) {
    Object& holder = Object::Make(block.name, &object(), false);
    auto& group = holder.Add<LodGroup>();
    for (const LoadedLevel::Detail& detail : block.details) {
      Object& level = Object::Make("Detail", &holder);
      auto& renderer = level.Add<MeshRenderer>();
      renderer.mesh = detail.mesh;
      renderer.materials = detail.materials;
      renderer.shadows = &detail == &block.details.front() ? ShadowCasting::On : ShadowCasting::Off;
      group.levels.push_back({level, detail.until});
    }
    holder.SetLayer(block.layer, true);
    holder.SetActive(true);
  }
}

}  // namespace game
