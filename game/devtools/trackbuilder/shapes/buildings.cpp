/*
 * Builds houses, works, masts and towers from boxes, tapering trunks, beams and single panes. A
 * builder gets dice for its colours and sizes and a detail from 0, the finest, to 2, the coarsest,
 * and returns a finished Shape; Buildings() lists the builders by name. Throws come in sequence
 * from the shared dice, so those for size and colour are made before the ones for windows, whose
 * number depends on the detail. Equal seeds then give a building the same size and colours at
 * every level.
 */
#include "game/devtools/trackbuilder/shapes/shape_kinds.h"

namespace game {
namespace {

// A pane on a wall that looks along z; `foot` is the middle of its lower edge.
void AddWindow(Shape& house, Vec3 foot, Vec2 size, bool lit) {
  Color color = lit ? Lit(0x4A5C6C) : Rgb(0x4A5C6C);
  float left = foot.x - size.x / 2, right = foot.x + size.x / 2, top = foot.y + size.y;
  // Corners run the other way round on the +z wall, so that the pane still faces outward.
  if (foot.z > 0) std::swap(left, right);
  house.Quad({left, foot.y, foot.z}, {left, top, foot.z}, {right, top, foot.z}, {right, foot.y, foot.z},
             color);
  // Its upper edge mirrors the sky.
  for (size_t corner : {3, 2}) {
    // Counts back from the end: Quad has just added its four corners in the order given, and the
    // third and second from last are the upper ones. Nothing may be added between that call and
    // this loop.
    Color& glass = house.vertices[house.vertices.size() - corner].color;
    // The blend would change alpha as well, so the pane's own is put back.
    glass = Lerp(glass, Rgb(0xC4DCE0), 0.6f).WithAlpha(color.a);
  }
}

// A yard of concrete, which carries the building on uneven ground.
void AddYard(Shape& building, Vec3 walls, float reach) {
  // From 1.3 below the ground to 0.3 above it, and `reach` beyond the walls on each side.
  building.Append(Shape::Box({walls.x + 2 * reach, 1.6f, walls.z + 2 * reach}, Rgb(0xD6C6A8)), {0, -1.3f, 0});
}

// Where walls end: a pale edge that stands out a little.
void AddLedge(Shape& building, Vec3 walls, float at, Color color) {
  building.Append(Shape::Box({walls.x + 0.5f, 0.55f, walls.z + 0.5f}, color), {0, at, 0});
}

// A gable roof over walls of that size, its ridge along x.
void AddRoof(Shape& house, Vec3 walls, float rise, Color tiles, Color gable) {
  float x = walls.x / 2 + 0.4f, y = walls.y, z = walls.z / 2 + 0.4f;
  Vec3 ridgeA{-x, y + rise, 0}, ridgeB{x, y + rise, 0};
  house.Quad({-x, y, -z}, ridgeA, ridgeB, {x, y, -z}, tiles);
  house.Quad({x, y, z}, ridgeB, ridgeA, {-x, y, z}, Shade(tiles, 0.9f));
  house.Triangle({-x, y, z}, ridgeA, {-x, y, -z}, gable);
  house.Triangle({x, y, -z}, ridgeB, {x, y, z}, gable);
  // Closes the roof from below, where the overhang of 0.4 shows.
  house.Quad({-x, y, -z}, {x, y, -z}, {x, y, z}, {-x, y, z}, gable);
}

// A fisherman's hut on stilts.
Shape Hut(Dice& dice, int detail) {
  Shape hut;
  Color wood = Lerp(Rgb(0x8A7356), Rgb(0x6E6A60), dice(0, 1));
  for (float x : {-2.2f, 2.2f})
    for (float z : {-1.8f, 1.8f}) hut.Beam({x, -1.2f, z}, {x, 1.8f, z}, 0.13f, 3, Shade(wood, 0.7f));
  hut.Append(Shape::Box({5.4f, 0.18f, 4.6f}, wood), {0, 1.7f, 0});
  hut.Append(Shape::Box({4, 2.3f, 3.4f}, Shade(wood, 1.1f)), {0, 1.88f, 0});
  Color roof = dice(0, 1) > 0.5f ? Rgb(0x9B5A3C) : Rgb(0x7A8A86);
  // The underside of the roof at 4 lies below the top of the room at 1.88 + 2.3 = 4.18. The room
  // still stays under the tiles, which above its wall at z = 1.7 are at 4 + 1.3 * (1 - 1.7 / 2.2),
  // about 4.3.
  AddRoof(hut, {4.2f, 4, 3.6f}, 1.3f, roof, wood);
  if (detail < 2) {
    hut.Append(Shape::Box({0.9f, 1.7f, 0.08f}, Rgb(0x3F3428)), {-0.9f, 1.9f, -1.72f});
    AddWindow(hut, {0.9f, 2.7f, -1.76f}, {0.9f, 0.8f}, true);
  }
  return hut;
}

Shape House(Dice& dice, int detail) {
  const Color walls[] = {Rgb(0xD8CDB8), Rgb(0xB98D6B), Rgb(0xC9C4BC), Rgb(0xA7B0AE)};
  Color wall = dice.Pick(walls), roof = dice(0, 1) > 0.5f ? Rgb(0x8A4A38) : Rgb(0x5D6166);
  float length = dice(9, 16), depth = dice(7, 9), height = dice(4, 8);
  Shape house = Shape::Box({length, height, depth}, wall);
  AddRoof(house, {length, height, depth}, depth * 0.34f, roof, wall);
  if (detail < 2) house.Append(Shape::Box({length + 0.2f, 1, depth + 0.2f}, Shade(wall, 0.62f)));
  // A row needs 1.4 above its foot: a height of 6 takes rows at 1.2 and 4, but not at 6.8. Along a
  // length of 10 the panes sit at -3.4, -0.8 and 1.8. They float 0.05 off the wall, as faces in
  // one plane would flicker.
  if (detail < 2)
    for (float level = 1.2f; level + 1.4f < height; level += 2.8f)
      for (float at = -length / 2 + 1.6f; at < length / 2 - 1; at += 2.6f)
        for (float side : {-1.0f, 1.0f})
          AddWindow(house, {at, level, side * (depth / 2 + 0.05f)}, {1.1f, 1.3f}, dice(0, 1) > 0.45f);
  return house;
}

Shape Cabin(Dice& dice, int detail) {
  Color logs = Lerp(Rgb(0xA87444), Rgb(0xA8482F), dice(0, 1));
  Vec3 size{dice(7, 9), 3, 5.5f};
  Shape cabin = Shape::Box(size, logs);
  AddRoof(cabin, size, 2.6f, Rgb(0x555A5E), Shade(logs, 0.85f));
  if (detail == 2) return cabin;
  // The chimney starts at 3.2, hidden under the tiles, and ends at 6.2, above the ridge at 5.6.
  cabin.Append(Shape::Box({0.8f, 3, 0.8f}, Rgb(0x9A968C)), {2, 3.2f, 0.8f});
  for (float x : {-2.2f, 0.0f, 2.2f})
    for (float side : {-1.0f, 1.0f}) AddWindow(cabin, {x, 1.2f, side * 2.8f}, {1.1f, 1.1f}, true);
  return cabin;
}

// Flats, with a band of windows on every floor.
Shape TowerBlock(Dice& dice, int detail) {
  const Color walls[] = {Rgb(0xE2D6C0), Rgb(0xD09A74), Rgb(0xB8C4CA), Rgb(0xE0B868)};
  Color wall = dice.Pick(walls);
  int floors = static_cast<int>(dice(6, 13));
  float length = dice(18, 28), height = 3.1f * static_cast<float>(floors) + 1;
  Shape block = Shape::Box({length, height, 13}, wall);
  block.Append(Shape::Box({5, 2.4f, 5}, Shade(wall, 0.8f)), {length / 5, height, 0});
  int across = ByDetail(detail, 6, 3, 1);
  // A metre stays free at each end. With a length of 20 and three bands, width is 6: the centres
  // lie at -6, 0 and 6 and the panes are 5 wide.
  float width = (length - 2) / static_cast<float>(across);
  // The ground floor has no windows. The coarsest level takes every second floor and makes up for
  // it with taller panes.
  for (int floor = 1; floor < floors; floor += detail == 2 ? 2 : 1)
    for (int i = 0; i < across; ++i)
      for (float side : {-1.0f, 1.0f})
        AddWindow(block,
                  {1 - length / 2 + width * (static_cast<float>(i) + 0.5f), 3.1f * static_cast<float>(floor),
                   side * 6.7f},
                  {width - 1, detail == 2 ? 2.2f : 1.5f}, dice(0, 1) > 0.5f);
  return block;
}

// Brick halls with saw-tooth roofs and a chimney.
Shape Factory(Dice& dice, int detail) {
  Color brick = Lerp(Rgb(0xA9583C), Rgb(0x8F4B38), dice(0, 1));
  Shape factory = Shape::Box({30, 8, 18}, brick);
  AddYard(factory, {30, 8, 18}, 4);
  int teeth = detail == 2 ? 3 : 5;
  float width = 30.0f / static_cast<float>(teeth);
  for (int i = 0; i < teeth; ++i) {
    float x = -15 + width * static_cast<float>(i), rise = 3;
    // Points in the middle plane z = 0, which front and back push out to the two long walls. With
    // five teeth the first runs from x = -15 to -9 and climbs from 8 to 11.
    Vec3 low{x, 8, 0}, high{x + width, 8 + rise, 0}, foot{x + width, 8, 0}, front{0, 0, -9}, back{0, 0, 9};
    factory.Quad(low + back, high + back, high + front, low + front, Rgb(0x5F6468));
    factory.Quad(foot + front, high + front, high + back, foot + back, Rgb(0xA9C3CC));
    factory.Triangle(low + front, high + front, foot + front, brick);
    factory.Triangle(low + back, foot + back, high + back, brick);
  }
  for (float side : {-1.0f, 1.0f})
    if (detail == 2) AddWindow(factory, {0, 2.4f, side * 9.06f}, {26, 3.4f}, false);
  if (detail < 2) {
    AddLedge(factory, {30, 8, 18}, 7.5f, Rgb(0xE0C8A0));
    factory.Append(Shape::Box({30.3f, 1.2f, 18.3f}, Shade(brick, 0.6f)));
    for (float x = -13; x < 14; x += 4.3f)
      for (float side : {-1.0f, 1.0f}) {
        AddWindow(factory, {x, 2.4f, side * 9.06f}, {2.4f, 3.6f}, dice(0, 1) > 0.6f);
        factory.Append(Shape::Box({0.7f, 7.5f, 0.4f}, Shade(brick, 0.86f)), {x + 2.15f, 0, side * 9});
      }
  }
  factory.Append(Shape::Trunk(1.5f, 1, 24, detail == 0 ? 9 : 5, Shade(brick, 0.95f), true), {11, 0, 13});
  // At 21.5 the chimney has narrowed to 1.5 - 0.5 * 21.5 / 24, about 1.05, so this ring of 1.08
  // lies just outside it.
  factory.Append(Shape::Trunk(1.08f, 1.08f, 1.4f, detail == 0 ? 9 : 5, Rgb(0xE9E4D8)), {11, 21.5f, 13});
  return factory;
}

Shape Warehouse(Dice& dice, int detail) {
  Color wall = dice(0, 1) > 0.5f ? Rgb(0xC4BCAC) : Rgb(0xC8AC84);
  float length = dice(24, 40), depth = dice(14, 20), height = dice(7, 10);
  Shape hall = Shape::Box({length, height, depth}, wall);
  Color trim = dice(0, 1) > 0.5f ? Rgb(0xD8703A) : Rgb(0x3F7F92);
  AddLedge(hall, {length, height, depth}, height - 0.2f, trim);
  AddYard(hall, {length, height, depth}, 3);
  if (detail < 2)
    for (float at = -length / 2 + 4; at < length / 2 - 2; at += 7)
      for (float side : {-1.0f, 1.0f}) {
        // Both boxes are sunk halfway into the wall: the frame shows 0.125 of its depth and the
        // gate 0.2, so the gate lies in front.
        hall.Append(Shape::Box({4.6f, 4.9f, 0.25f}, Shade(wall, 1.15f)), {at, 0, side * depth / 2});
        hall.Append(Shape::Box({4, 4.4f, 0.4f}, Shade(trim, 0.8f)), {at, 0, side * depth / 2});
      }
  return hall;
}

Shape WaterTower(Dice& dice, int detail) {
  Shape tower;
  Color paint = dice(0, 1) > 0.5f ? Rgb(0xD8D2C4) : Rgb(0x7FA7B0);
  int sides = detail == 0 ? 10 : 6;
  for (int i = 0; i < (detail == 2 ? 1 : 4); ++i) {
    // One thick column in the middle replaces the four legs at the coarsest level. 0.785 is an
    // eighth of a turn in radians.
    float angle = kPi / 2 * static_cast<float>(i) + 0.785f, out = detail == 2 ? 0 : 2.1f;
    tower.Append(Shape::Trunk(detail == 2 ? 0.7f : 0.16f, detail == 2 ? 0.7f : 0.16f, 13, 4, Rgb(0x7C8286)),
                 {std::cos(angle) * out, 0, std::sin(angle) * out});
  }
  // Stacked without gaps: 12.5 + 1.2 = 13.7 and 13.7 + 4 = 17.7. The legs end at 13, inside the
  // lowest part.
  tower.Append(Shape::Trunk(2.6f, 3.2f, 1.2f, sides, Shade(paint, 0.85f)), {0, 12.5f, 0});
  tower.Append(Shape::Trunk(3.2f, 3.2f, 4, sides, paint), {0, 13.7f, 0});
  tower.Append(Shape::Trunk(3.3f, 0, 1.6f, sides, Rgb(0xA8523A)), {0, 17.7f, 0});
  return tower;
}

Shape Pylon(Dice&, int detail) {
  Shape pylon;
  Color steel = Rgb(0x8E979C);
  float height = 22;
  for (float x : {-1.0f, 1.0f})
    for (float z : {-1.0f, 1.0f}) {
      if (detail > 0 && x != z) continue;
      Vec3 foot{x * 2.2f, 0, z * 2.2f}, top{x * 0.35f, height, z * 0.35f};
      // A trunk grows along y from its base, so it is turned from upright to the slant of the leg
      // and made as long as the way from foot to top.
      pylon.Place(Shape::Trunk(0.12f, 0.08f, Distance(foot, top), 3, steel),
                  Mat4::Pose(foot, Quat::FromTo({0, 1, 0}, (top - foot).Normalized())));
    }
  for (float at : {14.0f, 17.5f, 21.0f})
    pylon.Append(Shape::Box({9 - (at - 14) * 0.5f, 0.25f, 0.3f}, steel), {0, at, 0});
  return pylon;
}

// Only the tower: its jib swings.
Shape Crane(Dice&, int) { return Shape::Trunk(0.9f, 0.7f, 33, 4, Rgb(0xF2B62E)); }

Shape Silos(Dice& dice, int detail) {
  float height = dice(12, 18);
  Shape silos;
  for (float x : {-6.2f, 0.0f, 6.2f})
    silos.Append(Shape::Lathe({{3, 0}, {3, height}, {0, height + 1.8f}}, ByDetail(detail, 12, 8, 5),
                              Rgb(0xA8AEB0), Rgb(0xECEAE2)),
                 {x, 0, 0});
  // Long enough to lie over all three tips, which end at height + 1.8, inside this box.
  silos.Append(Shape::Box({15, 1.4f, 1.6f}, Rgb(0x3A7FA0)), {0, height + 1.2f, 0});
  return silos;
}

// Four legs that lean together, with braces where they can be seen.
Shape Trestle(int detail, float foot, float top, float height, Color color) {
  Shape trestle;
  auto at = [&](int leg, float share) {
    // Share 0 is the foot, 1 below the ground, and share 1 the top. Leg 4 comes out at 405
    // degrees, the same place as leg 0, so the braces of the last leg need no wrap-around.
    return Quat::Euler(0, 45 + 90 * static_cast<float>(leg), 0) *
           Vec3{Lerp(foot, top, share), Lerp(-1.0f, height, share), 0};
  };
  for (int leg = 0; leg < 4; ++leg) {
    trestle.Beam(at(leg, 0), at(leg, 1), height / 90, 3, color);
    // Braces start at shares 0.1, 0.38 and 0.66 and climb 0.28 to the next leg; the highest ends
    // at 0.94.
    for (float share = 0.1f; detail < 2 && share < 0.8f; share += 0.28f)
      trestle.Beam(at(leg, share), at(leg + 1, share + 0.28f), height / 170, 3, color);
  }
  return trestle;
}

Shape Lookout(Dice&, int detail) {
  Shape tower = Trestle(detail, 3.2f, 1.9f, 17, Rgb(0x9A7448));
  Shape room = Shape::Box({4, 2.4f, 4}, Rgb(0xC89A5E));
  AddRoof(room, {4.4f, 2.4f, 4.4f}, 1.4f, Rgb(0xA8482F), Rgb(0x9A7448));
  for (float side : {-1.0f, 1.0f}) AddWindow(room, {0, 1, side * 2.05f}, {3.2f, 1}, true);
  tower.Append(room, {0, 17, 0});
  return tower;
}

// Without its wheel, which turns.
Shape Windpump(Dice&, int detail) {
  Shape pump = Trestle(detail, 1.7f, 0.2f, 10, Rgb(0x8A7A68));
  pump.Sheet({0, 9.9f, 0}, {0, 10.1f, 0}, {0, 10.8f, 3}, {0, 9.4f, 3}, Rgb(0xC8452E));
  if (detail < 2) pump.Append(Shape::Trunk(1.5f, 1.5f, 2.2f, 8, Rgb(0x8FA0A2), true), {3.2f, -0.6f, 0});
  return pump;
}

}  // namespace

// The table is static, so the span stays valid after the return. Trestle has another signature and
// is only a part of the last two kinds.
std::span<const ShapeKind> Buildings() {
  static constexpr ShapeKind kinds[] = {
      {"hut", Hut},
      {"house", House},
      {"cabin", Cabin},
      {"tower-block", TowerBlock},
      {"factory", Factory},
      {"warehouse", Warehouse},
      {"water-tower", WaterTower},
      {"pylon", Pylon},
      {"crane", Crane},
      {"silos", Silos},
      {"lookout", Lookout},
      {"windpump", Windpump},
  };
  return kinds;
}

}  // namespace game
