/*
 * Splits a part's path into a shape and an optional picture, loads the model, gives a copy of its
 * material the picture's colours and builds renderers from the result. The two reading functions
 * fetch ahead what Load will ask for: first the model and a named picture, then the paint that the
 * model itself names. What is kept in memory is governed by one shared map: UndressAll clears its
 * marks, loading sets them again, and ForgetUnworn drops what stayed unmarked, so the three belong
 * in that order.
 */
#include "game/presentation/avatar/part_template.h"

#include <map>
#include <utility>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/read_ahead.h"
#include "engine/core/resources.h"
#include "engine/render/meshes/mesh.h"
#include "engine/render/meshes/model.h"
#include "engine/render/pictures/texture.h"
#include "engine/render/render_quality.h"
#include "engine/render/renderer.h"

namespace game {

namespace {

constexpr std::string_view kFolder = "models/";

// True means loaded since the last UndressAll. Entries are made in LoadModel alone.
std::map<std::string, bool> wornLately;  // by the file of every model that is kept

// Opponents' looks come from outside: no id leads out of the parts' folder.
bool HasFile(const std::string& path) {
  // Two dots anywhere make a path count as missing, even inside a name such as "a..b".
  return path.find("..") == std::string::npos && Resources::Find(path).has_value();
}

// "Bikeparts/common/frame.ember": the shape "Bikeparts/common/frame" and the picture
// "Bikeparts/paints/ember.png".
struct PaintedPath {
  explicit PaintedPath(std::string_view path) : shape(path) {
    // The search starts at the last slash, so that a dot in a folder's name doesn't count. Without
    // a dot or a folder the whole path stays the shape and there is no picture.
    size_t folder = path.rfind('/'), dot = path.find('.', folder == path.npos ? 0 : folder);
    if (dot == path.npos || folder == path.npos) return;
    // With one folder, as in "common/frame.ember", nothing is found; npos + 1 wraps to 0 and the
    // picture becomes "paints/ember.png".
    size_t above = path.rfind('/', folder - 1);
    shape = path.substr(0, dot);
    picture = std::string(path.substr(0, above + 1)) + "paints/" + std::string(path.substr(dot + 1)) + ".png";
  }
  std::string shape, picture;
};

// The model's own material with other colours.
std::shared_ptr<Material> Repainted(const Model& model, const std::string& picture) {
  std::shared_ptr<Mesh> mesh = model.FindMesh("");
  std::shared_ptr<Texture> colors = Texture::LoadForModels(picture);
  if (!mesh || mesh->parts.empty() || !mesh->parts[0].material || !colors) return nullptr;
  // The mesh's material is shared by whoever uses the model; setting the colours on it directly
  // would repaint them all.
  std::shared_ptr<Material> material = mesh->parts[0].material->Copy();
  material->Set("_Diffuse", colors);
  return material;
}

// On slow machines parts come without the triangles that nobody can tell apart, from as close as the menu's
// camera comes.
void ChooseTolerance() {
  constexpr float kTolerance = 0.0025f;  // metres: half a pixel
  float tolerance = RenderQuality::closeDetailScale < 1 && !Engine::Get().headless() ? kTolerance : 0;
  // Models in memory were read with the former tolerance, so a change forgets them and the next
  // Load reads them anew.
  if (std::exchange(Model::partTolerance, tolerance) == tolerance) return;
  for (auto& [file, worn] : wornLately) Model::Forget(file);
  wornLately.clear();
}

// The tolerance is settled first, because a change empties the map in which this model is then
// marked as worn.
std::shared_ptr<const Model> LoadModel(const std::string& file) {
  ChooseTolerance();
  std::shared_ptr<const Model> model = Model::Load(file, Model::Use::Part);
  if (model) wornLately[file] = true;
  return model;
}

// Beyond the distance that separates fine from coarse; never for parts without a coarse shape.
void LimitDistance(Renderer& renderer, bool coarse, bool hasCoarse) {
  // A limit of 0 would look like no limit to SetDetailDistance, so "always coarse" becomes a
  // millimetre.
  float limit = std::max(PartTemplate::detailDistance, 0.001f);
  if (coarse) {
    renderer.minDistance = limit;
  } else if (hasCoarse) {
    renderer.maxDistance = limit;
  }
}

void AddRenderers(const Model& model, Object& part, const std::shared_ptr<Material>& paint) {
  bool hasCoarse = false;
  // Known before the first renderer is made, since a coarse node may come after the fine ones.
  for (const Model::Node& node : model.nodes) hasCoarse |= node.name.ends_with("-far");
  for (const Model::Node& node : model.nodes) {
    for (const std::shared_ptr<Mesh>& mesh : node.meshes) {
      Renderer* renderer;
      if (mesh->bones.empty() && mesh->blends.empty()) {
        auto& made = part.Add<MeshRenderer>();
        made.mesh = mesh;
        renderer = &made;
      } else {
        auto& made = part.Add<SkinnedMeshRenderer>();
        made.mesh = mesh;
        made.blendWeights.resize(mesh->blends.size());
        renderer = &made;
      }
      if (paint) renderer->materials = {paint};
      LimitDistance(*renderer, node.name.ends_with("-far"), hasCoarse);
    }
  }
}

}  // namespace

bool PartTemplate::Exists(std::string_view path) {
  PaintedPath painted(path);
  std::string file = std::string(kFolder) + painted.shape;
  bool hasColors = painted.picture.empty() || HasFile(std::string(kFolder) + painted.picture);
  return hasColors && (HasFile(file + ".glb") || HasFile(file + ".xml"));
}

Reading PartTemplate::BeginReading(std::string_view path) {
  PaintedPath painted(path);
  std::string file = std::string(kFolder) + painted.shape, picture = std::string(kFolder) + painted.picture;
  if (!HasFile(file + ".glb")) return {};
  // Before the reading starts, so that the model is read with the tolerance that Load will want.
  ChooseTolerance();
  Reading reading = Model::BeginReading(file, Model::Use::Part);
  if (!painted.picture.empty() && HasFile(picture)) reading += Texture::BeginReadingForModels(picture);
  return reading;
}

Reading PartTemplate::BeginReadingPaint(std::string_view path) {
  PaintedPath painted(path);
  std::string file = std::string(kFolder) + painted.shape;
  if (!painted.picture.empty() || !HasFile(file + ".glb")) return {};
  // Loads the model right here if it isn't in memory yet, hence the call after BeginReading's work
  // is done.
  std::shared_ptr<const Model> model = LoadModel(file);
  return model && !model->leftPaint.empty() ? Texture::BeginReadingForModels(model->leftPaint) : Reading{};
}

PartTemplate PartTemplate::Load(std::string_view path) {
  PartTemplate part;
  PaintedPath painted(path);
  part.path = painted.shape;
  std::string file = std::string(kFolder) + painted.shape;
  std::string shared = file.substr(0, file.rfind('/') + 1) + "part";
  if (HasFile(file + ".glb")) part.model = LoadModel(file);
  if (part.model) {
    std::string picture =
        painted.picture.empty() ? part.model->leftPaint : std::string(kFolder) + painted.picture;
    if (!picture.empty()) part.paint = Repainted(*part.model, picture);
  }
  if (HasFile(file + ".xml")) {
    // The part's own template wins over the folder's. The shared one counts only beside a model,
    // or any misspelt name in that folder would pass for a part.
    part.templateName = file;
  } else if (part.model && HasFile(shared + ".xml")) {
    part.templateName = shared;
  }
  return part;
}

void PartTemplate::UndressAll() {
  for (auto& [file, worn] : wornLately) worn = false;
}

void PartTemplate::ForgetUnworn() {
  for (auto kept = wornLately.begin(); kept != wornLately.end();) {
    if (kept->second) {
      ++kept;
    } else {
      // Forget comes before erase, because the file's name lives in the entry.
      Model::Forget(kept->first);
      kept = wornLately.erase(kept);
    }
  }
}

// Tells coarse renderers by their minDistance and fine ones by their maxDistance; those with
// neither stay visible at any distance.
void PartTemplate::SetDetailDistance(Object& part, float metres) {
  for (Renderer* renderer : part.FindAll<Renderer>())
    if (renderer->minDistance > 0 || renderer->maxDistance > 0)
      (renderer->minDistance > 0 ? renderer->minDistance : renderer->maxDistance) = metres;
}

Object& PartTemplate::Instantiate(Object& parent) const {
  std::string name = path.substr(path.rfind('/') + 1);
  Object& part =
      templateName.empty() ? Object::Make(name, &parent) : Object::Instantiate(templateName, &parent);
  // An object from a template hasn't been told the part's name yet.
  part.name = name;
  if (model) AddRenderers(*model, part, paint);
  return part;
}

}  // namespace game
