#pragma once

#include <span>
#include <string_view>

#include "game/devtools/trackbuilder/shapes/shape.h"

// Inside this folder only: what the files that model things share.
namespace game {

// A thing by the name that landscapes use. `make` gets the same dice for every degree of detail, and throws
// them for size and colour first, so that the thing stays itself when it comes nearer.
struct ShapeKind {
  std::string_view name;
  Shape (*make)(Dice&, int detail);
};
std::span<const ShapeKind> Rocks();
std::span<const ShapeKind> Plants();
std::span<const ShapeKind> Trees();
std::span<const ShapeKind> Buildings();
std::span<const ShapeKind> Clutter();
std::span<const ShapeKind> Fences();  // from the origin to z = 1, to be stretched
std::span<const ShapeKind> Spans();   // across the road, which runs along z
std::span<const ShapeKind> RaceFurniture();
std::span<const ShapeKind> LooseShapes();  // not joined with the land: scenes put them somewhere by name

// Lets the wind take hold of a shape of that name, if it is one that moves.
void Loosen(std::string_view name, Shape& shape);

// How many pieces a thing has: seen closely, from some way off, and from afar.
inline int ByDetail(int detail, int near, int middle, int far) {
  return detail == 0 ? near : detail == 1 ? middle : far;
}

// Bold slanted capitals around the origin that are read from -z.
Shape Lettering(std::string_view text, float height, Color color);

}  // namespace game
