#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/clip.h"
#include "engine/core/component.h"
#include "engine/math/vector.h"

namespace engine {

class Mesh;
class Reading;

// A .glb file: a tree of named nodes with meshes, and its movements. Blender's +y is the game's forward, its
// +z up.
class Model {
 public:
  struct Node {
    std::string name;
    int parent = -1;  // a smaller number, or -1
    Vec3 position, scale{1, 1, 1};
    Quat rotation;
    std::vector<std::shared_ptr<Mesh>> meshes;  // one renderer each
  };

  // Parts of riders and bikes are mostly shown in other colours, so that the picture beside their file is
  // left unread. And they may lose so many metres of their shape.
  enum class Use { Whole, Part };
  static inline float partTolerance = 0;

  // By resource path without suffix; shared by all who ask. Null and a line in the log when it can't be read.
  // The first to ask decides about its use.
  static std::shared_ptr<const Model> Load(std::string_view path, Use use = Use::Whole);
  // Reads the file while frames go on (core/read_ahead.h), so that Load has little left to do.
  static Reading BeginReading(std::string_view path, Use use = Use::Whole);
  // Its memory goes with the last object that shows it, and the next Load reads the file again.
  static void Forget(std::string_view path);

  std::vector<Node> nodes;
  std::string leftPaint;      // the picture that a part has not read, if there was one
  AnimationClips::Set clips;  // also by AnimationClips::Load("models/rider.glb"), for animators
  std::shared_ptr<Mesh> FindMesh(std::string_view name) const;

  // Makes the nodes as objects below `parent`, with MeshRenderers and SkinnedMeshRenderers.
  void Instantiate(Object& parent) const;
};

// Puts a model's objects below its own: <ModelInstance model="models/barrel"/>.
class ModelInstance : public Component {
 public:
  FIELDS(ModelInstance, model, castShadows, material)
  std::string model;
  bool castShadows = true;
  std::string material;  // for all parts, instead of the model's own
  void OnCreated() override;
  static constexpr int kOrder = -100;  // others look for the model's objects when they are created
};

}  // namespace engine
