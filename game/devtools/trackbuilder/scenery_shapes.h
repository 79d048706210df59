#pragma once

#include <array>
#include <string_view>

#include "game/devtools/trackbuilder/shape.h"

namespace game {

constexpr int kSceneryDetails = 3;  // fine to coarse
using SceneryModel = std::array<Shape, kSceneryDetails>;

// A plant, stone or thing of that name; another seed gives another one of its kind. False for unknown names.
bool MakeSceneryShape(std::string_view name, uint32_t seed, SceneryModel& model);

}  // namespace game
