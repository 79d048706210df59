#pragma once

#include <algorithm>

#include "game/devtools/trackbuilder/shapes/shape.h"
#include "game/race/track/surface_material.h"

namespace game {

// What a stretch of road can be made of besides dirt, in the order of the columns of the material's picture.
struct Paving {
  SurfaceMaterialType material;
  Color fromAfar;
  const char* edge = nullptr;  // the fence that runs along both its sides
};
constexpr const char* kPavingMaterial = "Paving";
inline constexpr Paving kPavings[] = {{SurfaceMaterialType::Tarmac, Rgb(0x77787C), "kerb"},
                                      {SurfaceMaterialType::Concrete, Rgb(0xCFCBC0), "kerb"},
                                      {SurfaceMaterialType::Rock, Rgb(0xEEC090), "stone-edge"},
                                      {SurfaceMaterialType::Water, Rgb(0x7A6C4C)},
                                      {SurfaceMaterialType::SolidWood, Rgb(0xA07448), "timber-edge"},
                                      {SurfaceMaterialType::SheetMetal, Rgb(0xA8A49C), "timber-edge"},
                                      {SurfaceMaterialType::DenseMetal, Rgb(0x8E9298), "kerb"},
                                      {SurfaceMaterialType::WoodConstruct, Rgb(0xC8A474), "timber-edge"}};

// Null for what isn't among them.
inline const Paving* PavingOf(SurfaceMaterialType material) {
  const Paving* found = std::ranges::find(kPavings, material, &Paving::material);
  return found == std::end(kPavings) ? nullptr : found;
}

}  // namespace game
