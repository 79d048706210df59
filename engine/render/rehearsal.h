#pragma once

#include <chrono>
#include <set>
#include <string>
#include <tuple>
#include <utility>

namespace engine {

class Camera;
class Material;
class Mesh;

// Draws what a camera will see before anybody looks, so that shaders, meshes and pictures are ready by then.
// It does so a little at a time, because the first time takes long.
class Rehearsal {
 public:
  // Gives back the memory that loading has left behind, or new shaders would spread over it. That takes a
  // while too: draw from the next frame on.
  Rehearsal();
  // Draws some of what this camera sees and hasn't drawn in this rehearsal. False when nothing is left.
  bool Draw(Camera& camera);
  static bool IsRunning() { return running_ != nullptr; }

 private:
  friend class PictureMaker;
  // False for what was drawn before, and for what must wait because this picture has drawn enough.
  bool Takes(const Mesh& mesh, const Material& material, uint32_t kind);

  static inline Rehearsal* running_ = nullptr;
  std::set<std::tuple<const Mesh*, const Material*, uint32_t>> drawn_;
  std::set<std::pair<std::string, uint32_t>> looks_;
  std::chrono::steady_clock::time_point end_;
  int work_ = 0;  // triangles of this picture
  bool isLeft_ = false;
};

}  // namespace engine
