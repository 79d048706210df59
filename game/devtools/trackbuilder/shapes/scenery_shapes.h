#pragma once

#include <array>
#include <string_view>

#include "game/devtools/trackbuilder/shapes/shape.h"

namespace game {

constexpr int kSceneryDetails = 3;  // fine to coarse
using SceneryModel = std::array<Shape, kSceneryDetails>;

constexpr float kMastHeight = 7.5f;  // metres up to the lamps of a "mast"

// Some plants, stones or things of that name, each a little different. None for unknown names.
std::vector<SceneryModel> MakeSceneryShapes(std::string_view name);

}  // namespace game
