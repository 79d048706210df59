#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/curve.h"
#include "engine/math/vector.h"

namespace engine {

// How one property of one object moves.
struct AnimationTrack {
  enum class Kind { Position, Rotation, Scale, Number };
  std::string path;  // from the animator's object: "Hips/Spine"; "." is the object itself
  Kind kind = Kind::Position;
  // Poses: keys with straight blends between them. Rotations are quaternions.
  std::vector<float> times;
  std::vector<Vec4> values;
  // Number: a component's field, "CanvasGroup.alpha" or "UiRect.offset.x", or "position.x", "rotation.z",
  // "scale" (all three), "scale.y", "active".
  std::string property;
  Curve curve;
};

struct AnimationEvent {
  float time = 0;
  std::string name;
  std::string value;
};

struct AnimationClip {
  std::string name;
  float length = 0;
  bool loops = false;
  std::vector<AnimationTrack> tracks;
  std::vector<AnimationEvent> events;  // by time
};

// The clips of one file: an animation XML, or a model that brings its own.
class AnimationClips {
 public:
  using Set = std::vector<std::shared_ptr<const AnimationClip>>;
  // Kept in memory once read; empty when the file is missing or wrong, which is logged.
  static const Set& Load(std::string_view path);
  static std::shared_ptr<const AnimationClip> Find(const Set& clips, std::string_view name);

  // Who reads files of another kind, by suffix (".glb").
  using Importer = std::function<Set(std::string_view path)>;
  static void RegisterImporter(std::string_view suffix, Importer importer);
};

}  // namespace engine
