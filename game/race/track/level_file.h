#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"

namespace game {

// The shapes of one level as the track builder stores them, in two files: what wheels touch, which every race
// needs, and what eyes see. All coordinates are absolute.
struct RiddenShapes {
  struct Triangles {
    std::vector<Vec3> vertices;
    std::vector<int> indices;
  };
  Triangles strip;      // the road in track space
  Triangles obstacles;  // ramps that stand on it, there too
  Triangles
      ground;  // road and roadside in the world, for wheels, cameras and falling riders that are only seen

  static constexpr const char* kSuffix = ".ride";
  std::string Write() const;
  // Nothing when the bytes are no such file, or a damaged one.
  static std::optional<RiddenShapes> Read(std::string_view bytes);
};

struct SeenShapes {
  // Triangles with one material.
  struct Surface {
    std::string material;
    std::vector<Vec3> positions, normals;
    std::vector<Vec2> uv;  // may be empty
    std::vector<ByteColor> colors;
    std::vector<uint32_t> indices;
  };
  // Up to how many metres from the camera to a block's middle a degree of detail is shown, on each grade of
  // device from the slowest to the fastest. 0: never.
  using Reach = std::array<float, 4>;
  static constexpr float kEndless = 1e6f;
  static constexpr Reach kAlways{kEndless, kEndless, kEndless, kEndless};
  struct Detail {
    Reach reach{};
    std::vector<Surface> surfaces;
  };
  // What is seen or left out together.
  struct Block {
    std::string name;
    std::string layer;
    std::vector<Detail> details;  // the same thing, fine to coarse
  };
  // What the level's scene puts somewhere by name: things that move, plants, water.
  struct Shape {
    std::string name;
    Surface surface;
  };
  std::vector<Block> blocks;
  std::vector<Shape> shapes;
  RiddenShapes::Triangles shade;  // of trees, rocks and buildings by the road, for rays that look for the sun

  static constexpr const char* kSuffix = ".view";
  std::string Write() const;
  // With a grade, the details that it never shows stay empty.
  static std::optional<SeenShapes> Read(std::string_view bytes, std::optional<size_t> grade = {});
};

}  // namespace game
