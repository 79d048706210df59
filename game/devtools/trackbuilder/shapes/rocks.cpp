/*
 * Builds loose stones and tall rock towers. Stones are bumpy blobs, tipped and partly sunk; towers
 * are outlines turned about y, which Column then bends and dents. `detail` changes the fineness
 * but not the number of throws, so with equal dice a rock keeps its size and lean at each detail.
 */
#include "engine/math/angles.h"
#include "game/devtools/trackbuilder/shapes/shape_kinds.h"

namespace game {
namespace {

Shape Stone(Dice& dice, int detail, Vec3 radii, Color color) {
  Shape stone =
      Shape::Blob(radii, detail == 2 ? 0 : 1, 0.4f, dice.Number(), Shade(color, 0.62f), Shade(color, 1.08f));
  Shape placed;
  // The centre stands at only 0.3 of the half height, 0.15 for a half height of 0.5, so much of
  // the lower half is in the ground. The coarsest stone keeps its smooth normals, the others get
  // hard edges.
  placed.Place(detail == 2 ? stone : stone.Faceted(),
               Mat4::Pose({0, radii.y * 0.3f, 0}, Quat::Euler(dice(-14, 14), dice(0, 360), dice(-14, 14))));
  return placed;
}

Shape RedRock(Dice& dice, int detail) {
  return Stone(dice, detail, {dice(0.5f, 0.9f), dice(0.4f, 0.6f), dice(0.45f, 0.7f)}, Rgb(0xC4703C));
}

Shape GreyRock(Dice& dice, int detail) {
  Shape rock = Stone(dice, detail, {dice(0.5f, 0.9f), dice(0.4f, 0.65f), dice(0.45f, 0.7f)}, Rgb(0x8A8C86));
  // Works on the finished stone, whose normals are already tipped, so the moss lies on what is now
  // the top. It begins where the normal's y is 0.55 and reaches 0.72 of its colour where the face
  // is level.
  for (Shape::Vertex& vertex : rock.vertices)  // moss on top
    vertex.color = Lerp(vertex.color, Rgb(0x6F8A3C), Clamp01((vertex.normal.y - 0.55f) * 1.6f));
  return rock;
}

// A weathered column of that outline, leaning and dented, with the rock's bands.
Shape Column(Dice& dice, const std::vector<Vec2>& outline, int detail) {
  Color color = Lerp(Rgb(0xC0683A), Rgb(0xD98A52), dice(0, 1));
  float lean = dice(-0.08f, 0.08f), phase = dice(0, 9), depth = dice(0.7f, 1);
  Shape column = Shape::Lathe(outline, ByDetail(detail, 8, 6, 4), Shade(color, 0.85f), color);
  for (Shape::Vertex& vertex : column.vertices) {
    Vec3& at = vertex.position;
    // Three dents go round the column and shift with the height, which twists them. The radius
    // varies between 0.84 and 1.16 of the outline.
    float dent = 1 + 0.16f * std::sin(3 * ArcTangent(at.z, at.x) + phase + at.y * 0.5f);
    // The lean grows with the height: 0.08 at 9 m moves the top by 0.72. Points on the axis have
    // no radius to dent and only lean.
    at = {at.x * dent + lean * at.y, at.y, at.z * dent * depth};
    vertex.layered = true;
  }
  // The points have moved, so the lathe's normals no longer fit; Faceted works out new ones and
  // keeps colour and layers.
  return column.Faceted();
}

// A neck of soft rock under a harder cap.
Shape Hoodoo(Dice& dice, int detail) {
  float top = dice(6, 9);
  // Outlines run from a foot below the ground up to radius 0, which closes the top. The coarse one
  // keeps only foot, neck and cap.
  if (detail == 2)
    return Column(dice, {{2.5f, -1.5f}, {0.8f, top * 0.76f}, {1.6f, top * 0.9f}, {0, top}}, detail);
  return Column(dice,
                {{2.9f, -1.5f},
                 {1.5f, top * 0.25f},
                 {1.4f, top * 0.5f},
                 {0.75f, top * 0.78f},
                 {1.6f, top * 0.83f},
                 {1.35f, top * 0.96f},
                 {0, top}},
                detail);
}

// Upright walls on a heap of their own rubble.
Shape Butte(Dice& dice, int detail) {
  float top = dice(11, 17), radius = dice(3, 4.5f);
  if (detail == 2)
    return Column(dice, {{radius * 2, -2}, {radius, top * 0.25f}, {radius * 0.8f, top}, {0, top}}, detail);
  // With top 12 and radius 4, rubble narrows from 8.4 to 4 at height 3, the wall rises to 8.4, and
  // a ledge steps in to 2.88 at 8.88.
  return Column(dice,
                {{radius * 2.1f, -2},
                 {radius, top * 0.25f},
                 {radius * 0.95f, top * 0.7f},
                 {radius * 0.72f, top * 0.74f},
                 {radius * 0.7f, top},
                 {0, top + 0.4f}},
                detail);
}

}  // namespace

std::span<const ShapeKind> Rocks() {
  static constexpr ShapeKind kinds[] = {
      {"red-rock", RedRock},
      {"grey-rock", GreyRock},
      {"hoodoo", Hoodoo},
      {"butte", Butte},
  };
  return kinds;
}

}  // namespace game
