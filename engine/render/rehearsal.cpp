#include "engine/render/rehearsal.h"

#include "engine/core/memory.h"
#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "engine/render/meshes/mesh.h"

namespace engine {

Rehearsal::Rehearsal() { ReturnFreedMemory(); }

bool Rehearsal::Draw(Camera& camera) {
  constexpr std::chrono::milliseconds kPatience{3};
  end_ = std::chrono::steady_clock::now() + kPatience;
  work_ = 0;
  isLeft_ = false;
  running_ = this;
  camera.Render();
  running_ = nullptr;
  return isLeft_;
}

// Most of the time passes when all is taken and the picture is drawn, so that it has to be foreseen.
bool Rehearsal::Takes(const Mesh& mesh, const Material& material, uint32_t kind) {
  constexpr int kMostWork = 10'000, kNewShader = 8'000;  // takes as long as so many triangles
  std::tuple thing(&mesh, &material, kind);
  if (drawn_.contains(thing)) return false;
  std::pair look(material.look(), kind);
  const int work = mesh.TriangleCount() + (looks_.contains(look) ? 0 : kNewShader);
  if (work_ > 0 && (work_ + work > kMostWork || std::chrono::steady_clock::now() > end_)) {
    isLeft_ = true;
    return false;
  }
  work_ += work;
  looks_.insert(std::move(look));
  drawn_.insert(thing);
  return true;
}

}  // namespace engine
