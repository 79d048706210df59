#pragma once

#include <memory>
#include <vector>

#include "engine/render/overlay.h"

namespace engine {

// Inside this room only: keeps what the interface submitted last and draws it over the finished picture.
class OverlayPainter {
 public:
  static OverlayPainter& Get();
  // The batches with a depth above `after`, up to and including `last`.
  void Draw(int after, int last);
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
  std::span<const OverlayBatch> drawing_;
};

}  // namespace engine
