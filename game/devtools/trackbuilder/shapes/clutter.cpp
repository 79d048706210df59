/*
 * Builds small things to set about the landscape, such as tyres, containers, a billboard and an
 * old car, from boxes, trunks and single quads. The builders share one form, dice and a detail in
 * and a Shape out, where a higher detail number means fewer parts; Clutter() lists them by name.
 * Container also serves as a part of ContainerStack, and the billboard gets its word from
 * Lettering.
 */
#include "game/devtools/trackbuilder/shapes/shape_kinds.h"

namespace game {
namespace {

Shape Tyres(Dice& dice, int detail) {
  Shape stack;
  int tyres = detail == 2 ? 1 : 3;
  // One tyre of 0.66 stands for three of 0.22, so the stack keeps its height from afar.
  float thick = detail == 2 ? 0.66f : 0.22f;
  for (int i = 0; i < tyres; ++i) {
    Color color = i == 1 ? Rgb(0xE8E4DC) : Rgb(0x2B2C2E);
    stack.Append(Shape::Trunk(0.34f, 0.34f, thick, detail == 0 ? 9 : 6, color, i + 1 == tyres),
                 {dice(-0.03f, 0.03f), thick * static_cast<float>(i), dice(-0.03f, 0.03f)}, dice(0, 60));
  }
  return stack;
}

Shape Barrier(Dice& dice, int detail) {
  Shape barrier;
  bool red = dice(0, 1) > 0.5f;
  barrier.Append(Shape::Box({2, 0.3f, 0.55f}, Rgb(0xB9B6AE)));
  barrier.Append(Shape::Box({2, 0.5f, 0.3f}, red ? Rgb(0xD2452E) : Rgb(0xE9E4D8)), {0, 0.3f, 0});
  // A patch in the other colour, 0.32 deep against 0.3, so it shows 0.01 in front of both faces.
  if (detail == 0)
    barrier.Append(Shape::Box({0.5f, 0.3f, 0.32f}, red ? Rgb(0xE9E4D8) : Rgb(0xD2452E)), {0, 0.42f, 0});
  return barrier;
}

// Takes nothing from the dice but its colour, whatever the detail, so that a ContainerStack throws
// the same numbers at every level.
Shape Container(Dice& dice, int detail) {
  const Color colors[] = {Rgb(0xC2512F), Rgb(0x2F7488), Rgb(0xDCA040), Rgb(0xD8CCB0), Rgb(0xA85A38)};
  Color color = dice.Pick(colors);
  Shape box = Shape::Box({6, 2.6f, 2.4f}, color);
  if (detail > 0) return box;
  for (int i = 0; i < 11; ++i) {  // the hollows of its corrugated walls
    float left = -2.7f + 0.5f * static_cast<float>(i), right = left + 0.22f;
    for (float z : {-1.21f, 1.21f}) {
      // The swap lasts for the rest of this pass, which works because +z comes last; with the
      // sides in the other order, the -z panels would face inward.
      if (z > 0) std::swap(left, right);
      box.Quad({left, 0.15f, z}, {left, 2.45f, z}, {right, 2.45f, z}, {right, 0.15f, z}, Shade(color, 0.66f));
    }
  }
  return box;
}

Shape ContainerStack(Dice& dice, int detail) {
  Shape stack;
  int rows = dice(0, 1) > 0.4f ? 2 : 3;
  for (int row = 0; row < rows; ++row)
    stack.Append(Container(dice, detail),
                 {dice(-0.4f, 0.4f), 2.6f * static_cast<float>(row), dice(-0.1f, 0.1f)});
  // Beside the lowest one: with both 2.4 deep and 0.1 of play, a gap of at least 0.1 remains.
  if (dice(0, 1) > 0.5f) stack.Append(Container(dice, detail), {0, 0, 2.6f});
  return stack;
}

// Painted all over in big letters that nobody can read.
Shape GraffitiWall(Dice& dice, int detail) {
  const Color paints[] = {Rgb(0xF26A2E), Rgb(0x2FA7B5), Rgb(0xF2C230),
                          Rgb(0xE2457A), Rgb(0x6AB04A), Rgb(0x6F5BD0)};
  Shape wall = Shape::Box({9, 2.6f, 0.3f}, Rgb(0xB9B3A8));
  wall.Append(Shape::Box({9.3f, 0.18f, 0.5f}, Rgb(0x8F8A80)), {0, 2.6f, 0});
  if (detail == 2) return wall;
  for (float face : {-1.0f, 1.0f})
    for (int i = 0; i < 6; ++i) {
      float x = -3.6f + 1.4f * static_cast<float>(i), lean = dice(-0.25f, 0.35f), width = dice(0.5f, 0.68f);
      float low = dice(0.25f, 0.6f), high = dice(1.8f, 2.3f), z = face * 0.17f;
      Color paint = dice.Pick(paints);
      Vec3 a{x - width, low, z}, b{x - width + lean, high, z}, c{x + width + lean, high, z},
          d{x + width, low, z};
      // Seen from behind, the same corners run the other way round, so the +z face takes them in
      // reverse.
      face < 0 ? wall.Quad(a, b, c, d, paint) : wall.Quad(d, c, b, a, paint);
    }
  return wall;
}

Shape Billboard(Dice& dice, int detail) {
  const Color grounds[] = {Rgb(0xF3B33D), Rgb(0x3A8FBF), Rgb(0xE4573D), Rgb(0x46A37B)};
  Color ground = dice.Pick(grounds);
  Shape board;
  for (float x : {-2.6f, 2.6f}) board.Append(Shape::Box({0.25f, 4, 0.25f}, Rgb(0x6A7076)), {x, 0, 0});
  board.Append(Shape::Box({8, 3.6f, 0.25f}, Rgb(0x50565C)), {0, 3.2f, 0});
  const char* words[] = {"ZELT", "KELVORA", "TORVEK"};
  std::string_view word = dice.Pick(words);
  Shape poster;
  poster.Quad({-3.8f, 3.4f, 0}, {-3.8f, 6.6f, 0}, {3.8f, 6.6f, 0}, {3.8f, 3.4f, 0}, ground);
  // The height shrinks with the number of letters, so the word takes 0.78 * 8.2, about 6.4, of the
  // poster's 7.6: four letters are 2.05 high, seven about 1.17.
  if (detail < 2)
    poster.Append(Lettering(word, 8.2f / static_cast<float>(word.size()), Lit(0xF7F1E4)), {0, 5, -0.04f});
  board.Append(poster, {0, 0, -0.16f});
  // The poster faces -z; half a turn brings the second copy to the back, still readable rather
  // than mirrored.
  board.Append(poster, {0, 0, 0.16f}, 180);
  return board;
}

Shape OldCar(Dice& dice, int detail) {
  const Color paints[] = {Rgb(0xB8442F), Rgb(0x4C7F9B), Rgb(0xD2B25A), Rgb(0x7F8F6A), Rgb(0xD9D5CC)};
  Color paint = dice.Pick(paints);
  Shape car;
  car.Append(Shape::Box({4.2f, 0.65f, 1.7f}, paint), {0, 0.35f, 0});
  // Without the roof panel of finer levels the cabin itself takes the paint, so the car keeps its
  // colour from above.
  car.Append(Shape::Box({2.1f, 0.55f, 1.5f}, detail == 2 ? paint : Rgb(0x39444C)), {-0.2f, 1, 0});
  if (detail < 2) {
    car.Append(Shape::Box({1.9f, 0.07f, 1.52f}, paint), {-0.2f, 1.55f, 0});
    // Trunks stand upright, so each wheel is tipped by 90 degrees, towards its own side. Its
    // middle is 0.34 high, equal to its radius, so it touches the ground.
    for (float x : {-1.3f, 1.3f})
      for (float z : {-0.8f, 0.8f})
        car.Place(Shape::Trunk(0.34f, 0.34f, 0.2f, 7, Rgb(0x222326), true),
                  Mat4::Pose({x, 0.34f, z}, Quat::Euler(z > 0 ? 90 : -90, 0, 0)));
  }
  return car;
}

Shape Rubble(Dice& dice, int detail) {
  Shape heap;
  int pieces = ByDetail(detail, 6, 3, 1);
  for (int i = 0; i < pieces; ++i) {
    float size = detail == 2 ? 1.2f : dice(0.3f, 0.9f);
    Shape slab = Shape::Box({size * 1.4f, size * 0.5f, size},
                            Shade(dice(0, 1) > 0.7f ? Rgb(0xA5563C) : Rgb(0xA8A59E), dice(0.8f, 1.1f)));
    heap.Place(slab, Mat4::Pose({dice(-0.9f, 0.9f), dice(-0.05f, 0.25f), dice(-0.9f, 0.9f)},
                                Quat::Euler(dice(-25, 25), dice(0, 360), dice(-25, 25))));
  }
  return heap;
}

Shape Drums(Dice& dice, int detail) {
  const Color paints[] = {Rgb(0x2F6FA8), Rgb(0xC8452E), Rgb(0xE0A830), Rgb(0x8A5A3A)};
  Shape drums;
  // At 0.42 from the middle, drums of radius 0.3 do not touch: the closest two, the first and the
  // third, are 110 degrees and so about 0.69 apart.
  for (int i = 0; i < ByDetail(detail, 3, 2, 1); ++i)
    drums.Append(Shape::Trunk(0.3f, 0.3f, 0.95f, detail == 0 ? 9 : 6, dice.Pick(paints), true),
                 Quat::Euler(0, 125 * static_cast<float>(i), 0) * Vec3{0.42f, 0, 0});
  return drums;
}

}  // namespace

std::span<const ShapeKind> Clutter() {
  static constexpr ShapeKind kinds[] = {
      {"tyres", Tyres},
      {"barrier", Barrier},
      {"container", Container},
      {"container-stack", ContainerStack},
      {"graffiti-wall", GraffitiWall},
      {"billboard", Billboard},
      {"old-car", OldCar},
      {"rubble", Rubble},
      {"drums", Drums},
  };
  return kinds;
}

}  // namespace game
