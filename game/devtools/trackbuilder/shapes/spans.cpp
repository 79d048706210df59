/*
 * Builds the things that cross over the road, with x across it, z along it and the road's surface
 * taken as y = 0. Spans hands out a table of names and makers; a maker puts its shape together
 * from lathes, boxes and beams and uses fewer sides, or leaves out small parts, as `detail` rises
 * from 0 to 2. What carries a span starts below y = 0, so that it still meets the land where that
 * falls away. Makers that leave their dice unnamed give the same shape each time.
 */
#include <tuple>

#include "game/devtools/trackbuilder/shapes/shape_kinds.h"

namespace game {
namespace {

constexpr float kClear = 7;  // metres above the road that stay free
constexpr float kFoot = -6;  // the land may fall away beside the road

Shape RockArch(Dice& dice, int detail) {
  Color color = Lerp(Rgb(0xC0683A), Rgb(0xD4824C), dice(0, 1));
  float phase = dice(0, 9), reach = dice(9.5f, 11), lean = dice(-1.5f, 1.5f);
  int rings = ByDetail(detail, 15, 11, 7);
  // A straight tube, bent over the road.
  std::vector<Vec2> outline;
  // The tube starts as a unit circle swept along y from 0 to 1, so in the loop below y tells how
  // far along the arch a vertex is, and x and z where it lies on the rim.
  for (int i = 0; i < rings; ++i)
    outline.push_back({1, static_cast<float>(i) / static_cast<float>(rings - 1)});
  Shape arch = Shape::Lathe(outline, ByDetail(detail, 7, 6, 4), color, color);
  for (Shape::Vertex& vertex : arch.vertices) {
    Vec3 at = vertex.position;
    // Going 0.4 radians past the half circle at both ends pushes the feet below the road: at y = 0
    // the sine is about -0.39, which puts the foot's middle some 4 m down.
    float angle = Lerp(-0.4f, kPi + 0.4f, at.y), high = std::sin(angle);
    // Heavy at one foot, with a square shoulder above it.
    float thick = (3.4f - 1.9f * std::max(high, 0.0f) + 1.6f * (1 - at.y) * (1 - at.y)) *
                  (1 + 0.3f * std::sin(at.y * 23 + phase + 2.5f * at.z + 2 * at.x));
    Vec3 out{std::cos(angle), high, 0};
    float shoulder = 1 + 0.22f * std::abs(std::sin(2 * angle)) * (1.4f - at.y);
    // At the top the middle line is at 7 + 3 = 10 m. The rock there is at most 1.9 * 1.3 = 2.47 m
    // thick to each side, so about 7.5 m stay free. Change the thickness or the 3 together with
    // kClear.
    vertex.position = Vec3{out.x * reach + lean * high, high * (kClear + 3), at.z * thick * 1.2f} * shoulder +
                      out * (at.x * thick);
    vertex.layered = true;
  }
  return arch.Faceted();
}

// A closed box, also from below.
void AddDeck(Shape& span, Vec3 size, float y, Color color) {
  // `y` is the underside: the box stands on it and the quad closes it there.
  span.Append(Shape::Box(size, color), {0, y, 0});
  float x = size.x / 2, z = size.z / 2;
  span.Quad({-x, y, -z}, {x, y, -z}, {x, y, z}, {-x, y, z}, color);
}

// Two towers with a walk between them, for those who watch.
Shape TimberBridge(Dice&, int detail) {
  Color wood = Rgb(0xB4844E), dark = Rgb(0x86603A);
  Shape bridge;
  AddDeck(bridge, {16, 0.35f, 2.6f}, kClear, wood);
  for (float side : {-1.0f, 1.0f}) {
    bridge.Append(Shape::Trunk(2.9f, 0, 1.9f, 4, Rgb(0xA8482F)), {side * 6.6f, kClear + 3, 0}, 45);
    for (float z : {-1.2f, 1.2f}) {
      for (float x : {5.4f, 7.8f})
        bridge.Beam({side * x, kFoot, z}, {side * x, kClear + 3.1f, z}, 0.2f, detail == 0 ? 6 : 3, dark);
      // From afar only the deck, the two roofs and the eight posts are left.
      if (detail == 2) continue;
      bridge.Beam({side * 5.4f, 4.6f, z}, {side * 3, kClear, z}, 0.13f, 4, dark);
      bridge.Beam({side * 5.4f, 0.5f, z}, {side * 7.8f, 3.6f, z}, 0.11f, 3, wood);
      bridge.Beam({side * 7.8f, 3.6f, z}, {side * 5.4f, 6.7f, z}, 0.11f, 3, wood);
      bridge.Beam({0, kClear + 1.3f, z}, {side * 8, kClear + 1.3f, z}, 0.09f, 3, wood);
      // Three struts for each half, each rising 1 m from the deck to the handrail; the last ends
      // at 3.6 + 1.8 = 5.4, where the inner post stands.
      for (float x : {0.0f, 1.8f, 3.6f})
        bridge.Beam({side * x, kClear + 0.3f, z}, {side * (x + 1.8f), kClear + 1.3f, z}, 0.06f, 3, dark);
    }
  }
  return bridge;
}

Shape PipeBridge(Dice& dice, int detail) {
  Color steel = dice(0, 1) > 0.5f ? Rgb(0x3F7F96) : Rgb(0xA8523A);
  int sides = ByDetail(detail, 9, 6, 4);
  Shape bridge;
  AddDeck(bridge, {13, 0.4f, 3.4f}, kClear, steel);
  for (float side : {-1.0f, 1.0f}) {
    for (auto [z, radius, color] : {std::tuple{-0.8f, 0.75f, Rgb(0xD4D6D2)}, {0.9f, 0.5f, Rgb(0xE8B030)}}) {
      // The deck is 0.4 thick, so a pipe's middle lies one radius above its top and the pipe rests
      // on it. Each side draws its own half from x = 0 outwards.
      Vec3 top{0, kClear + 0.4f + radius, z}, knee = top + Vec3{side * 8.5f, 0, 0},
                                              leg = knee + Vec3{side * 1.5f, -1.5f, 0};
      // Beams are straight, so each runs 0.2 to 0.3 m past the bend into its neighbour; ending
      // them exactly at the joint would leave a notch on the outer side.
      bridge.Beam(top, knee + Vec3{side * 0.3f, 0, 0}, radius, sides, color);
      bridge.Beam(knee + Vec3{-side * 0.2f, 0.2f, 0}, leg + Vec3{side * 0.2f, -0.2f, 0}, radius, sides,
                  color);
      bridge.Beam({leg.x, kFoot, z}, leg + Vec3{0, 0.3f, 0}, radius, sides, color);
    }
    for (float z : {-1.5f, 1.5f}) {
      bridge.Beam({side * 5.8f, kFoot, z}, {side * 5.8f, kClear, z}, 0.26f, 4, steel);
      if (detail < 2) bridge.Beam({side * 5.8f, 4.6f, z}, {side * 3.4f, kClear, z}, 0.14f, 4, steel);
    }
  }
  return bridge;
}

// A motorway that was never finished.
Shape Flyover(Dice&, int detail) {
  Color concrete = Rgb(0xC8C2B6);
  Shape road;
  AddDeck(road, {46, 1.3f, 9}, kClear + 0.6f, concrete);
  for (float z : {-4.4f, 4.4f})
    road.Append(Shape::Box({46, 0.9f, 0.3f}, Shade(concrete, 1.1f)), {0, kClear + 1.9f, z});
  // The pillars are 7 + 0.6 + 6 = 13.6 m tall and stand at -6, so they end at 7.6, just where the
  // deck's underside lies.
  for (float x : {-20.0f, -6.5f, 6.5f, 20.0f})
    road.Append(Shape::Box({1.5f, kClear + 0.6f - kFoot, 5}, Shade(concrete, 0.9f)), {x, kFoot, 0});
  // The board hangs a little in front of the parapet, whose face is at z = -4.55, and the letters
  // a little in front of the board. Surfaces at the same depth would flicker.
  road.Append(Shape::Box({8, 1.9f, 0.15f}, Rgb(0xF56B1A)), {0, kClear + 0.75f, -4.65f});
  if (detail < 2) road.Append(Lettering("KELVORA", 1.25f, Lit(0xF6F3EC)), {0, kClear + 1.7f, -4.78f});
  return road;
}

// A line of pennants between two poles.
Shape Bunting(Dice&, int detail) {
  const Color cloths[] = {Rgb(0xF56B1A), Rgb(0xF6F3EC), Rgb(0x35A3E3), Rgb(0xFFC93C)};
  constexpr float kReach = 4.8f;
  Shape line;
  for (float x : {-kReach, kReach})
    line.Beam({x, kFoot, 0}, {x, kClear + 0.8f, 0}, 0.09f, detail == 0 ? 5 : 3, Rgb(0xD8D0C0));
  int pennants = detail == 2 ? 8 : 14;
  // A parabola for the sagging line: `across` runs from -1 to 1, which gives 7.7 m at the poles
  // and 6.7 m in the middle. Neighbouring pennants ask for the same point, so they touch.
  auto point = [&](float i) {
    float across = 2 * i / static_cast<float>(pennants) - 1;
    return Vec3{across * kReach, kClear - 0.3f + across * across, 0};
  };
  for (int i = 0; i < pennants; ++i) {
    auto at = static_cast<float>(i);
    Color cloth = cloths[i % std::ssize(cloths)];
    // Only the hanging tip is given values for the wind; the upper corners stay on the line.
    // Loosen knows no bunting, so it leaves these values alone.
    line.Leaf({point(at), Vec3::Up(), cloth}, {point(at + 1), Vec3::Up(), cloth},
              {point(at + 0.5f) - Vec3{0, 0.75f, 0}, Vec3::Up(), cloth, false, {0.35f, 0.12f}});
  }
  return line;
}

}  // namespace

std::span<const ShapeKind> Spans() {
  static constexpr ShapeKind kinds[] = {
      {"rock-arch", RockArch},     {"timber-bridge", TimberBridge},
      {"pipe-bridge", PipeBridge}, {"flyover", Flyover},
      {"bunting", Bunting},
  };
  return kinds;
}

}  // namespace game
