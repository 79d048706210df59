#pragma once

#include <filesystem>

#include "engine/render/pictures/picture.h"

namespace engine {

// The window as people see it, interface included. Nothing in headless mode.
class Screenshot {
 public:
  static Picture Take();
  // As PNG; false when nothing could be written.
  static bool Save(const std::filesystem::path& file);

  // For programs on a long way to their picture: meanwhile the window is not drawn.
  static inline bool hurrying = false;
};

}  // namespace engine
