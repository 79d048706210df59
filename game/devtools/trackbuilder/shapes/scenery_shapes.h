#pragma once

#include <array>
#include <string_view>

#include "game/devtools/trackbuilder/shapes/shape.h"

namespace game {

constexpr int kSceneryDetails = 3;  // fine to coarse
using SceneryModel = std::array<Shape, kSceneryDetails>;

constexpr float kMastHeight = 7.5f;    // metres up to the lamps of a "mast"
constexpr float kStakeHeight = 0.55f;  // and up to the light of a "stake"
constexpr float kPavedEdge = 3;        // along a piece of the edges that paved roads have

// Some plants, stones or things of that name, each a little different. None for unknown names.
std::vector<SceneryModel> MakeSceneryShapes(std::string_view name);

// What a level keeps under a name of its own, because it moves or is drawn many times over.
std::vector<std::pair<std::string_view, Shape>> MakeLooseShapes();

}  // namespace game
