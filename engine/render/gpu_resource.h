#pragma once

#include <vector>

namespace engine {

// Inside this room only: something that lives on the graphics card and must let go of it before the device
// closes, however long the game keeps the mesh or material that it belongs to.
class GpuResource {
 public:
  GpuResource() { All().push_back(this); }
  virtual ~GpuResource() { std::erase(All(), this); }
  GpuResource(const GpuResource&) = delete;
  GpuResource& operator=(const GpuResource&) = delete;

  static void DropAll() {
    for (GpuResource* resource : All()) resource->Drop();
  }

 protected:
  virtual void Drop() = 0;

 private:
  static std::vector<GpuResource*>& All() {
    static auto* all = new std::vector<GpuResource*>;  // outlives every other static thing
    return *all;
  }
};

}  // namespace engine
