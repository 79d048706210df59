#pragma once

#include <memory>
#include <vector>

#include "engine/render/overlay.h"

namespace engine {

// Inside this room only: keeps what the interface submitted last and draws it over the finished picture.
class OverlayPainter {
 public:
  static OverlayPainter& Get();
  void Draw();
  void Close();

  std::vector<OverlayVertex> vertices;
  std::vector<uint32_t> indices;
  std::vector<OverlayBatch> batches;
  bool changed = false;

 private:
  class Triangles;
  struct Deleter {
    void operator()(Triangles* triangles) const;
  };
  std::unique_ptr<Triangles, Deleter> triangles_;
};

}  // namespace engine
