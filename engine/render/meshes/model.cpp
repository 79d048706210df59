/*
 * Keeps the loaded models by path and turns them into objects. Model::Load takes what
 * ReadModelFile has read, perhaps ahead of time, and has MakeModel add the materials.
 * Instantiate() makes one object for each node, and ModelInstance does that for its own object
 * when it is created. Animation clips come through the same store.
 */
#include "engine/render/meshes/model.h"

#include <map>

#include "engine/core/object.h"
#include "engine/core/read_ahead.h"
#include "engine/render/meshes/mesh.h"
#include "engine/render/meshes/model_reader.h"
#include "engine/render/renderer.h"

namespace engine {

COMPONENT(ModelInstance);

// Animators find a model's movements by the model's path.
[[maybe_unused]] static const bool importsClips = [] {
  // Clips come from the shared model, so asking for them and for the meshes reads the file once. A
  // model that can't be read gives an empty set.
  AnimationClips::RegisterImporter(".glb", [](std::string_view path) {
    std::shared_ptr<const Model> model = Model::Load(path);
    return model ? model->clips : AnimationClips::Set{};
  });
  return true;
}();

[[maybe_unused]] static const bool readsAhead = ReadAhead::ForField(
    "ModelInstance", "model", [](std::string_view path) { return Model::BeginReading(path); });

namespace {

// Kept until forgotten: the next race shows the same bikes, and reading takes far longer than keeping.
std::map<std::string, std::shared_ptr<const Model>>& Loaded() {
  static std::map<std::string, std::shared_ptr<const Model>> loaded;
  return loaded;
}

// Load and BeginReading both ask here, so that they name the same reading. At 0 the reader leaves
// the shape alone.
float ToleranceOf(Model::Use use) { return use == Model::Use::Part ? Model::partTolerance : 0; }

// "models/bike.glb" and "models/bike" thus share one entry; the reader adds the suffix again.
std::string WithoutSuffix(std::string_view path) {
  if (path.ends_with(".glb")) path.remove_suffix(4);
  return std::string(path);
}

}  // namespace

std::shared_ptr<const Model> Model::Load(std::string_view path, Use use) {
  std::string name = WithoutSuffix(path);
  // A failed reading is known too, as null, so a missing file isn't looked for again until
  // Forget().
  if (auto known = Loaded().find(name); known != Loaded().end()) return known->second;
  std::shared_ptr<ModelFile> file = ReadAhead::Take(ReadModelFile, name, ToleranceOf(use));
  return Loaded()[name] = file ? MakeModel(*file, use == Use::Part) : nullptr;
}

Reading Model::BeginReading(std::string_view path, Use use) {
  std::string name = WithoutSuffix(path);
  return Loaded().contains(name) ? Reading{} : ReadAhead::Begin(ReadModelFile, name, ToleranceOf(use));
}

void Model::Forget(std::string_view path) { Loaded().erase(WithoutSuffix(path)); }

std::shared_ptr<Mesh> Model::FindMesh(std::string_view name) const {
  for (const Node& node : nodes)
    if (!node.meshes.empty() && (name.empty() || node.name == name)) return node.meshes.front();
  return nullptr;
}

void Model::Instantiate(Object& parent) const {
  std::vector<Object*> objects;
  std::vector<SkinnedMeshRenderer*> skinned;
  for (const Node& node : nodes) {
    // Parents come before their children in `nodes`, so the parent's object exists already.
    Object& object =
        Object::Make(node.name, node.parent < 0 ? &parent : objects[static_cast<size_t>(node.parent)]);
    objects.push_back(&object);
    object.SetLayer(parent.layer());
    object.SetLocalPose(node.position, node.rotation);
    object.SetLocalScale(node.scale);
    for (const std::shared_ptr<Mesh>& mesh : node.meshes) {
      if (mesh->bones.empty() && mesh->blends.empty()) {
        object.Add<MeshRenderer>().mesh = mesh;
      } else {
        skinned.push_back(&object.Add<SkinnedMeshRenderer>());
        skinned.back()->mesh = mesh;
        // One weight for each blend, which the clips address by number.
        skinned.back()->blendWeights.resize(mesh->blends.size());
      }
    }
  }
  // Comes last because a bone may be a node that follows the mesh; by now the whole tree exists.
  for (SkinnedMeshRenderer* renderer : skinned) renderer->BindBones(parent);
}

void ModelInstance::OnCreated() {
  std::shared_ptr<const Model> loaded = model.empty() ? nullptr : Model::Load(model);
  // The next check needs a first node to compare names with.
  if (!loaded || loaded->nodes.empty()) return;
  if (object().Child(loaded->nodes.front().name)) return;  // a copy of an instance brings them along
  loaded->Instantiate(object());
  std::shared_ptr<Material> shared = material.empty() ? nullptr : Material::Load(material);
  for (Renderer* renderer : object().FindAllInChildren<Renderer>(true)) {
    renderer->shadows = castShadows ? ShadowCasting::On : ShadowCasting::Off;
    if (shared) renderer->materials = {shared};
  }
}

}  // namespace engine
