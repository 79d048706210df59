/*
 * Turns a name into ten models, each at several details, by asking the tables of makers in turn.
 * The first table that knows the name wins, so a name should stand in one table only. Loose shapes
 * are made once, at the finest detail.
 */
#include "game/devtools/trackbuilder/shapes/scenery_shapes.h"

#include <algorithm>

#include "game/devtools/trackbuilder/shapes/shape_kinds.h"

namespace game {

std::vector<SceneryModel> MakeSceneryShapes(std::string_view name) {
  constexpr uint32_t kOfEach = 10;
  for (std::span<const ShapeKind> kinds :
       {Rocks(), Plants(), Trees(), Buildings(), Clutter(), Fences(), Spans(), RaceFurniture()}) {
    auto kind = std::ranges::find(kinds, name, &ShapeKind::name);
    if (kind == kinds.end()) continue;
    std::vector<SceneryModel> models(kOfEach);
    for (uint32_t i = 0; i < kOfEach; ++i)
      for (int detail = 0; detail < kSceneryDetails; ++detail) {
        // Starting again from the same seed for each detail keeps the details of one model alike;
        // the seed differs from model to model.
        Dice dice(i + 1);
        models[i][static_cast<size_t>(detail)] = kind->make(dice, detail);
        Loosen(name, models[i][static_cast<size_t>(detail)]);
      }
    return models;
  }
  return {};
}

std::vector<std::pair<std::string_view, Shape>> MakeLooseShapes() {
  std::vector<std::pair<std::string_view, Shape>> shapes;
  for (const ShapeKind& kind : LooseShapes()) {
    Dice dice(1);
    shapes.emplace_back(kind.name, kind.make(dice, 0));
  }
  return shapes;
}

}  // namespace game
