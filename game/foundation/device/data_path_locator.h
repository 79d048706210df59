#pragma once

#include <filesystem>

#include "engine/core/engine.h"

namespace game {

struct DataPathLocator {
  // The game's private folder for what it keeps between two starts.
  static std::filesystem::path GetPath() { return engine::Engine::Get().options().data; }
};

}  // namespace game
