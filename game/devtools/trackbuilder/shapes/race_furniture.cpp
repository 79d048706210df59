/*
 * Builds the gates, boards, flags, tents, people and lights of a race, and the pieces that roads
 * and railways are laid from. The makers join boxes, trunks, lathes and single quads into one
 * Shape; RaceFurniture lists them under their names. Higher `detail` leaves out small parts or
 * puts a simple body in place of a complex one. Flat prints lie a little in front of the face they
 * decorate, and the order of a quad's corners decides which way it faces, so mirrored parts need
 * the reverse order.
 */
#include "game/devtools/trackbuilder/shapes/scenery_shapes.h"
#include "game/devtools/trackbuilder/shapes/shape_kinds.h"

namespace game {
namespace {

constexpr Color kWhite = Rgb(0xF2EDE0), kBlack = Rgb(0x1F1F21), kOrange = Rgb(0xF56B1A),
                kSteel = Rgb(0x9EA6AD), kRed = Rgb(0xD93324), kBlue = Rgb(0x296BB3);

// A triangle of cloth that is seen from both sides.
void AddPennant(Shape& shape, Vec3 foot, Vec3 size, Color color) {
  Vec3 top = foot + Vec3{0, size.y, 0}, tip = foot + Vec3{size.x, size.y / 2, 0};
  // One triangle shows only one side, so the cloth is drawn twice with its corners in opposite
  // order. The normals are given rather than computed, to tilt the light on it upwards.
  shape.Triangle(foot, top, tip, color, {0, 0.4f, -1});
  shape.Triangle(foot, tip, top, color, {0, 0.4f, 1});
}

// x across the road, z along it.
Shape Tower(int detail) {
  Shape tower;
  // From afar one solid box of the same height stands in for the lattice, in a darker paint than
  // the steel.
  if (detail > 0) return Shape::Box({0.5f, 5.6f, 0.5f}, Rgb(0x3B4452));
  for (float x : {-0.3f, 0.3f})
    for (float z : {-0.3f, 0.3f}) tower.Append(Shape::Box({0.08f, 5.6f, 0.08f}, kSteel), {x, 0, z});
  // Braces climb in zigzag on the four faces. One of 0.95 m at 39 degrees goes 0.6 sideways, from
  // leg to leg, and 0.74 up, which nearly fills the step of 0.75. Change the length, angle or step
  // together, or the ends leave the legs.
  for (int i = 0; i < 7; ++i) {
    float y = 0.4f + 0.75f * static_cast<float>(i);
    float side = i % 2 == 0 ? 1.0f : -1.0f;
    for (float face : {-0.3f, 0.3f}) {
      tower.Place(Shape::Box({0.05f, 0.95f, 0.05f}, kSteel),
                  Mat4::Pose({-0.3f * side, y, face}, Quat::Euler(0, 0, -39 * side)));
      tower.Place(Shape::Box({0.05f, 0.95f, 0.05f}, kSteel),
                  Mat4::Pose({face, y, -0.3f * side}, Quat::Euler(39 * side, 0, 0)));
    }
  }
  tower.Append(Shape::Box({1.2f, 0.25f, 1.2f}, kBlack));
  return tower;
}

// A banner across the road. Its ends are chequered.
Shape Gate(int detail, bool goal) {
  Shape gate;
  constexpr float kReach = 3.9f, kBottom = 4.3f, kHeight = 1.2f;
  for (float side : {-1.0f, 1.0f}) gate.Append(Tower(detail), {side * kReach, 0, 0});
  Color color = goal ? kBlack : kOrange;
  gate.Append(Shape::Box({2 * kReach, kHeight, 0.3f}, color), {0, kBottom, 0});
  // Alpha 0 makes the letters shine by night; the squares below are plain white.
  Shape print = Lettering(goal ? "FINISH" : "START", 0.85f, kWhite.WithAlpha(0));
  constexpr float kSquare = kHeight / 4;
  // The loop does not run at the coarsest detail, which keeps the letters but loses the squares.
  for (int row = -2; detail < 2 && row < 2; ++row)
    for (int column = -12; column < 12; ++column) {
      float x = static_cast<float>(column) * kSquare, y = static_cast<float>(row) * kSquare;
      // Skips every other square, which shows the banner's own colour, and those whose middle is
      // less than 2.4 from the centre, where the letters go. Column 7 has its middle at 2.25 and
      // is skipped, column 8 at 2.55 is kept; that leaves four columns at each end.
      if ((row + column) % 2 != 0 || std::abs(x + kSquare / 2) < 2.4f) continue;
      print.Quad({x, y, 0}, {x, y + kSquare, 0}, {x + kSquare, y + kSquare, 0}, {x + kSquare, y, 0}, kWhite);
    }
  // The banner's face is at -0.15, so the print floats 0.03 before it. The back gets its print
  // only at the finest detail.
  gate.Append(print, {0, kBottom + kHeight / 2, -0.18f});
  if (detail == 0) gate.Append(print, {0, kBottom + kHeight / 2, 0.18f}, 180);
  for (float side : {-1.0f, 1.0f}) {  // pennants on the towers
    // The pole stands on the tower, from 5.6 to 7.2. The pennant starts at 6.6 and is 0.6 high, so
    // it ends level with the pole.
    gate.Append(Shape::Box({0.05f, 1.6f, 0.05f}, kSteel), {side * kReach, 5.6f, 0});
    AddPennant(gate, {side * kReach, 6.6f, 0}, {side * 1.1f, 0.6f, 0}, goal ? kRed : kBlue);
  }
  return gate;
}

// A row of boards that drops when the race begins; it lies open.
Shape StartRamp(Dice&, int detail) {
  Shape ramp;
  // Six boards of 0.6 at steps of 0.66 reach from -1.95 to 1.95, with gaps of 0.06. The single
  // coarse board is 3.9 wide and covers the same ground.
  for (int i = 0; i < (detail == 0 ? 6 : 1); ++i)
    ramp.Append(Shape::Box({detail == 0 ? 0.6f : 3.9f, 0.03f, 0.5f}, i % 2 == 0 ? kSteel : kOrange),
                {detail == 0 ? -1.65f + 0.66f * static_cast<float>(i) : 0, 0, 0});
  return ramp;
}

// `side` 1 points to the right of the riders who come towards it.
Shape ArrowBoard(int detail, float side) {
  Shape board;
  for (float x : {-0.7f, 0.7f})
    if (detail < 2) board.Beam({x, -0.3f, 0.06f}, {x, 1.3f, 0.06f}, 0.05f, 3, kSteel);
  board.Append(Shape::Box({1.9f, 0.8f, 0.06f}, kOrange), {0, 0.8f, 0});
  for (float x : {-0.55f, 0.05f, 0.65f}) {
    // `side` mirrors x. That would also turn the quads to face backwards, so `stripe` reverses
    // their corners for -1. The paint lies at -0.04, just before the board's face at -0.03.
    auto point = [&](float across, float y) { return Vec3{side * (x + across), y, -0.04f}; };
    auto stripe = [&](Vec3 a, Vec3 b, Vec3 c, Vec3 d) {
      side > 0 ? board.Quad(a, b, c, d, kWhite) : board.Quad(d, c, b, a, kWhite);
    };
    // The two stripes meet at half height, y 1.2, and make one arrowhead: the lower runs forward
    // as it rises, the upper runs back.
    stripe(point(-0.3f, 0.88f), point(0, 1.2f), point(0.22f, 1.2f), point(-0.08f, 0.88f));
    stripe(point(0, 1.2f), point(-0.3f, 1.52f), point(-0.08f, 1.52f), point(0.22f, 1.2f));
  }
  return board;
}

// Holds a display of running arrows.
Shape ArrowFrame(Dice&, int) {
  Shape frame;
  for (float x : {-1.1f, 1.1f}) frame.Beam({x, -0.5f, 0.06f}, {x, 1.3f, 0.06f}, 0.06f, 3, kSteel);
  frame.Append(Shape::Box({3, 1, 0.12f}, kBlack), {0, 1.1f, 0});
  return frame;
}

Shape Flag(Dice&, int) {
  Shape flag = Shape::Trunk(0.035f, 0.03f, 1.5f, 3, kWhite);
  // The pennant's top edge, 1 + 0.5, meets the top of the pole.
  AddPennant(flag, {0, 1, 0}, {0.55f, 0.5f, 0}, kOrange);
  return flag;
}

// A tall, narrow flag on a bent pole.
Shape Feather(Dice& dice, int detail) {
  const Color cloths[] = {kOrange, kBlue, Rgb(0xFFC93C)};
  Color cloth = dice.Pick(cloths);
  Shape flag = Shape::Trunk(0.035f, 0, 4.6f, 3, kWhite);
  // The cloth is drawn from both sides, while the letters lie 0.02 before one of them and are
  // turned to run up the pole.
  flag.Sheet({0, 0.9f, 0}, {0, 4.4f, 0}, {0.75f, 3.9f, 0}, {0.6f, 1.1f, 0}, cloth);
  if (detail < 2)
    flag.Place(Lettering("ZELT", 0.48f, kWhite),
               Mat4::Pose({0.34f, 2.7f, -0.02f}, Quat::Euler(0, 0, 90), {1.4f, 1, 1}));
  return flag;
}

Shape Tent(Dice& dice, int detail) {
  const Color cloths[] = {kOrange, kBlue, kWhite, kRed};
  Color cloth = dice.Pick(cloths);
  Shape tent;
  // With four sides the lathe has its corners on the axes; the turn of 45 degrees brings the walls
  // square to x and z. The corners then lie at 2.3 * 0.707, about 1.63, just outside the posts at
  // 1.55. Faceted keeps the roof from being lit as if it were round.
  tent.Append(Shape::Lathe({{2.3f, 2.1f}, {2.3f, 2.4f}, {0, 3.5f}}, 4, Shade(cloth, 0.85f), cloth).Faceted(),
              {}, 45);
  for (float x : {-1.55f, 1.55f})
    for (float z : {-1.55f, 1.55f}) tent.Beam({x, -1, z}, {x, 2.3f, z}, 0.05f, 3, kSteel);
  if (detail < 2) tent.Append(Shape::Box({2, 1.1f, 0.8f}, kBlack), {0, -0.3f, 0.6f});
  return tent;
}

// Of straw, tied twice.
Shape Bale(Dice& dice, int detail) {
  Shape bale = Shape::Box({0.55f, 0.65f, 1.1f}, Shade(Rgb(0xE6C468), dice(0.88f, 1.05f)));
  for (float z : {-0.3f, 0.3f}) {
    // The twine takes no throws, so leaving it out does not change how the bale is turned.
    if (detail > 0) break;
    constexpr Color kTwine = Rgb(0x8A6A34);
    // The box ends at 0.275 to the side and 0.65 at the top. The twine lies 0.01 further out, or
    // the two would flicker through each other.
    constexpr float kSide = 0.285f, kTop = 0.66f, kHalf = 0.025f;
    bale.Quad({-kSide, kTop, z - kHalf}, {-kSide, kTop, z + kHalf}, {kSide, kTop, z + kHalf},
              {kSide, kTop, z - kHalf}, kTwine);
    for (float x : {-kSide, kSide}) {
      // The two walls face opposite ways, so the corners swap their order along z.
      float near = x < 0 ? z + kHalf : z - kHalf, far = x < 0 ? z - kHalf : z + kHalf;
      bale.Quad({x, 0, near}, {x, kTop, near}, {x, kTop, far}, {x, 0, far}, kTwine);
    }
  }
  Shape laid;
  // Sunk by 0.15, so that no gap shows under it where the ground is uneven.
  laid.Append(bale, {0, -0.15f, 0}, dice(-9, 9));
  return laid;
}

Shape Person(Dice& dice, int detail) {
  const Color shirts[] = {kOrange, kBlue, kRed, kWhite, {0.9f, 0.75f, 0.25f, 1}, {0.3f, 0.5f, 0.35f, 1}};
  Color shirt = dice.Pick(shirts),
        skin = Lerp(Color{0.45f, 0.3f, 0.22f, 1}, Color{0.9f, 0.72f, 0.58f, 1}, dice(0, 1));
  Color trousers = Lerp(Color{0.2f, 0.24f, 0.32f, 1}, Color{0.5f, 0.42f, 0.32f, 1}, dice(0, 1));
  // The colours and the mood are thrown before `detail` matters, so a person does not change
  // clothes when another detail is shown.
  bool cheering = dice(0, 1) > 0.45f;
  Shape person;
  if (detail == 2) {
    // Two cones that meet at the chest, six triangles in all. The colours blend from trousers
    // through shirt to skin.
    person.Append(Shape::Lathe({{0, -0.3f}, {0.3f, 1.25f}}, 3, trousers, shirt));
    person.Append(Shape::Lathe({{0.3f, 1.25f}, {0, 1.8f}}, 3, shirt, skin));
    return person;
  }
  int sides = detail == 0 ? 6 : 4;
  person.Append(Shape::Trunk(0.15f, 0.18f, 0.82f, sides, trousers));
  // Closed on top, since the shoulders would otherwise be an open hole around the head.
  person.Append(Shape::Trunk(0.18f, 0.22f, 0.58f, sides, shirt, true), {0, 0.82f, 0});
  person.Append(Shape::Blob({0.12f, 0.15f, 0.13f}, detail == 0 ? 1 : 0, 0, 1, skin,
                            dice(0, 1) > 0.5f ? shirt : Color{0.25f, 0.17f, 0.12f, 1}),
                {0, 1.56f, 0});
  for (float side : {-1.0f, 1.0f}) {
    // An arm points straight up until it is turned. Cheering tips it outwards by 15 to 40 degrees;
    // 165 degrees make it hang down.
    float angle = cheering ? side * -dice(15, 40) : side * 165;
    person.Place(Shape::Trunk(0.055f, 0.05f, 0.6f, 3, cheering ? skin : shirt),
                 Mat4::Pose({side * 0.22f, 1.32f, 0}, Quat::Euler(0, 0, angle)));
  }
  return person;
}

// Its lamps look along x, down to the road.
Shape Mast(Dice&, int detail) {
  Shape mast = Shape::Trunk(0.12f, 0.08f, kMastHeight, detail == 0 ? 6 : 3, kSteel);
  if (detail == 2) return mast;
  constexpr Color kLamp{1, 0.93f, 0.75f, 0};  // shines by night
  for (float z : {-0.45f, 0.45f}) {
    // The lamp's front looks along x, and the turn of -35 degrees tips it towards the ground.
    // Housing and glass share this pose, so the glass stays 0.02 before the housing's face at
    // 0.11.
    Mat4 pose = Mat4::Pose({0.12f, kMastHeight - 0.25f, z}, Quat::Euler(0, 0, -35));
    mast.Place(Shape::Box({0.22f, 0.45f, 0.7f}, kBlack), pose);
    Shape glass;
    glass.Quad({0.13f, 0.04f, -0.3f}, {0.13f, 0.41f, -0.3f}, {0.13f, 0.41f, 0.3f}, {0.13f, 0.04f, 0.3f},
               kLamp);
    mast.Place(glass, pose);
  }
  return mast;
}

// Marks the edge of the road; by night it carries a light.
Shape Stake(Dice&, int) {
  return Shape::Lathe({{0.045f, -0.3f}, {0, kStakeHeight + 0.25f}}, 3, kWhite, kOrange);
}

// Roads and railways come in pieces of 1 m that are stretched.
void AddStrip(Shape& way, Vec2 across, Vec2 along, float y, Color color) {
  // Faces up as long as both ranges run from the smaller number to the larger.
  way.Quad({across.x, y, along.x}, {across.x, y, along.y}, {across.y, y, along.y}, {across.y, y, along.x},
           color);
}

void AddBanks(Shape& way, float reach, float top, Color color) {
  Vec3 on = Vec3::Forward();
  for (float side : {-1.0f, 1.0f}) {
    // The bank falls 2.5 over a width of 4. The two sides mirror each other, so each needs its own
    // order of corners to face up and outwards.
    Vec3 foot{side * (reach + 4), top - 2.5f, 0}, edge{side * reach, top, 0};
    side > 0 ? way.Quad(edge, edge + on, foot + on, foot, color)
             : way.Quad(foot, foot + on, edge + on, edge, color);
  }
}

Shape RoadPiece(Dice&, int detail) {
  Shape road;
  AddStrip(road, {-3.8f, 3.8f}, {0, 1}, 0.2f, Rgb(0x5C5C61));
  AddBanks(road, 3.8f, 0.2f, Rgb(0x998C75));
  // The dash fills 0.4 of the piece and leaves a gap at both ends, so pieces laid in a row give a
  // broken line. It lies 0.05 above the road to stay visible.
  if (detail < 2) AddStrip(road, {-0.12f, 0.12f}, {0.2f, 0.6f}, 0.25f, kWhite);
  return road;
}

Shape RailPiece(Dice&, int detail) {
  constexpr Color kBallast = Rgb(0x85786B);
  constexpr int kSleepers = 12;
  Shape rails;
  AddStrip(rails, {-1.9f, 1.9f}, {0, 1}, 0.4f, kBallast);
  AddBanks(rails, 1.9f, 0.4f, kBallast);
  if (detail == 2) return rails;
  for (int i = 0; i < kSleepers; ++i) {
    float at = static_cast<float>(i) / kSleepers;
    // A sleeper fills 0.4 of its twelfth. The last one ends at 0.95, so the spacing carries on
    // evenly into the next piece.
    AddStrip(rails, {-1.3f, 1.3f}, {at, at + 0.4f / kSleepers}, 0.45f, Rgb(0x544033));
  }
  for (float side : {-0.78f, 0.78f}) AddStrip(rails, {side - 0.06f, side + 0.06f}, {0, 1}, 0.56f, kSteel);
  return rails;
}

}  // namespace

std::span<const ShapeKind> RaceFurniture() {
  // The lambdas give Gate and ArrowBoard the same parameters as the other makers, so that one
  // function can serve two names.
  static constexpr ShapeKind kinds[] = {
      {"start-gate", [](Dice&, int detail) { return Gate(detail, false); }},
      {"goal-gate", [](Dice&, int detail) { return Gate(detail, true); }},
      {"arrow-left", [](Dice&, int detail) { return ArrowBoard(detail, -1); }},
      {"arrow-right", [](Dice&, int detail) { return ArrowBoard(detail, 1); }},
      {"start-ramp", StartRamp},
      {"flag", Flag},
      {"feather", Feather},
      {"tent", Tent},
      {"bale", Bale},
      {"person", Person},
      {"mast", Mast},
      {"stake", Stake},
      {"pole",
       [](Dice&, int) {
         return Shape::Lathe({{0.07f, -1}, {0.04f, 6.6f}}, 4, kSteel, kWhite);
       }},
      {"arrow-frame", ArrowFrame},
      {"road-piece", RoadPiece},
      {"rail-piece", RailPiece},
  };
  return kinds;
}

}  // namespace game
