#include "engine/render/rehearsal.h"

#include <malloc.h>

#include "engine/render/camera.h"

namespace engine {

Rehearsal::Rehearsal() { malloc_trim(0); }

bool Rehearsal::Draw(Camera& camera) {
  constexpr std::chrono::milliseconds kPatience{3};
  end_ = std::chrono::steady_clock::now() + kPatience;
  tookOne_ = isLeft_ = false;
  running_ = this;
  camera.Render();
  running_ = nullptr;
  return isLeft_;
}

bool Rehearsal::Takes(const Mesh& mesh, const Material& material, uint32_t kind) {
  std::tuple thing(&mesh, &material, kind);
  if (drawn_.contains(thing)) return false;
  if (tookOne_ && std::chrono::steady_clock::now() > end_) {
    isLeft_ = true;
    return false;
  }
  drawn_.insert(thing);
  return tookOne_ = true;
}

}  // namespace engine
