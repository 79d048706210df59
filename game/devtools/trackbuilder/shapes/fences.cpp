/*
 * Builds fences, rows of poles and road edgings as pieces that are one unit long along z, from
 * their own post at z = 0 to the place of the next at z = 1. A piece is stretched to its real
 * length when it is laid, so posts, words and stones are squeezed along z beforehand, by AddPost
 * or by a scale of their own. x runs across the line and y up. Fences() lists the builders by
 * name.
 */
#include "game/devtools/trackbuilder/shapes/scenery_shapes.h"
#include "game/devtools/trackbuilder/shapes/shape_kinds.h"

namespace game {
namespace {

// A rail or a wire from this post to the next, which may hang through in the middle.
void AddLine(Shape& fence, Vec2 at, float height, float sag, Color color, Color other) {
  // A straight line needs one piece, which then shows only `color`.
  int pieces = sag > 0 ? 4 : 1;
  auto point = [&](int i) {
    float z = static_cast<float>(i) / static_cast<float>(pieces);
    // The drop is a parabola, nothing at the posts and `sag` halfway. At a height of 0.8 and a sag
    // of 0.1 the lower edge runs 0.8, 0.725, 0.7, 0.725, 0.8, so it meets the next piece without a
    // step.
    return Vec3{at.x, at.y - 4 * sag * z * (1 - z), z};
  };
  Vec3 up{0, height, 0};
  for (int i = 0; i < pieces; ++i)
    fence.Sheet(point(i), point(i) + up, point(i + 1) + up, point(i + 1), i % 2 == 0 ? color : other);
}

// Pieces get stretched to `length`, and their posts must come out round.
void AddPost(Shape& fence, const Shape& post, float length) {
  // The thickness along z is divided by the length and comes back when the piece is stretched, so
  // `length` has to be the one used there. The post also sinks by 0.3, which counts against its
  // height: 1.25 leaves 0.95.
  fence.Place(post, Mat4::Pose({0, -0.3f, 0}, {}, {1, 1, 1 / length}));
}

Shape Tape(Dice&, int detail) {
  Shape tape;
  AddPost(tape, Shape::Trunk(0.05f, 0.05f, 1.25f, 3, Rgb(0xF2EDE0)), 4);
  AddLine(tape, {0, 0.8f}, 0.12f, detail < 2 ? 0.1f : 0, Rgb(0xE23A28), Rgb(0xF2EDE0));
  return tape;
}

Shape RailFence(Dice& dice, int detail) {
  Color wood = Lerp(Rgb(0xB89468), Rgb(0x947450), dice(0, 1));
  Shape fence;
  AddPost(fence, Shape::Trunk(0.09f, 0.08f, dice(1.45f, 1.6f), detail == 0 ? 5 : 3, wood, detail == 0), 3.5f);
  for (float y : {0.45f, 0.9f}) AddLine(fence, {0, y}, 0.15f, 0, wood, wood);
  return fence;
}

Shape RopeFence(Dice& dice, int detail) {
  Shape fence;
  AddPost(fence, Shape::Trunk(0.12f, 0.1f, dice(1.3f, 1.7f), detail == 0 ? 6 : 3, Rgb(0x9A8462), true), 3.5f);
  if (detail < 2) AddLine(fence, {0, 0.85f}, 0.05f, 0.22f, Rgb(0xE0CC98), Rgb(0xE0CC98));
  return fence;
}

// Sheets of tin around a building site.
Shape Hoarding(Dice& dice, int detail) {
  const Color paints[] = {Rgb(0x4E8FA8), Rgb(0xC2C6C4), Rgb(0xB8623C), Rgb(0x5C9A7C), Rgb(0xD8B048)};
  Color paint = dice.Pick(paints);
  float height = dice(1.9f, 2.3f);
  Shape fence;
  int sheets = ByDetail(detail, 8, 4, 1);
  for (int i = 0; i < sheets; ++i) {
    float from = static_cast<float>(i) / static_cast<float>(sheets),
          to = from + 1 / static_cast<float>(sheets);
    fence.Sheet({0, -0.4f, from}, {0, height, from}, {0, height, to}, {0, -0.4f, to},
                Shade(paint, i % 2 == 0 ? 1 : 0.86f));
  }
  // 2.75 less the 0.3 in the ground gives 2.45, above the tallest sheets at 2.3.
  if (detail < 2) AddPost(fence, Shape::Trunk(0.08f, 0.08f, 2.75f, 3, Rgb(0x5A6066)), 4);
  return fence;
}

// Boards with the names of the race's sponsors.
Shape Banner(Dice& dice, int detail) {
  const std::pair<Color, std::string_view> sponsors[] = {
      {Rgb(0xF56B1A), "ZELT"}, {Rgb(0x3B4452), "TORVEK"}, {Rgb(0x296BB3), "KELVORA"}};
  auto [cloth, name] = dice.Pick(sponsors);
  Shape banner;
  banner.Sheet({0, -0.2f, 0.02f}, {0, 1, 0.02f}, {0, 1, 0.98f}, {0, -0.2f, 0.98f}, cloth);
  Shape word = Lettering(name, 0.6f, Rgb(0xF6F3EC));
  // The word is squeezed to a quarter along its own x before the turn lays it along z, to make up
  // for the stretching. At detail 1 only names of fewer than five letters are written.
  for (float side : {-1.0f, 1.0f})
    if (detail == 0 || (detail == 1 && name.size() < 5))
      banner.Place(word,
                   Mat4::Pose({side * 0.02f, 0.55f, 0.5f}, Quat::Euler(0, -90 * side, 0), {0.25f, 1, 1}));
  return banner;
}

Shape Telegraph(Dice&, int detail) {
  Color wood = Rgb(0x7C5E44), wire = Rgb(0x3A3634);
  Shape pole = Shape::Trunk(0.15f, 0.1f, 8.3f, detail == 0 ? 5 : 3, wood), line;
  pole.Beam({-1.1f, 7.6f, 0}, {1.1f, 7.6f, 0}, 0.08f, 3, wood);
  // Pole and arm are joined at true size first, so one squeeze serves both.
  AddPost(line, pole, 26);
  // The arm sinks with its pole from 7.6 to 7.3, so the wires at 7.35 lie on it.
  for (float x : {-1.0f, 1.0f})
    if (detail < 2) AddLine(line, {x, 7.35f}, 0.05f, 0.8f, wire, wire);
  return line;
}

Shape StreetLamp(Dice&, int detail) {
  Shape post = Shape::Trunk(0.12f, 0.07f, 7.3f, detail == 0 ? 5 : 3, Rgb(0x7A8288)), row;
  post.Beam({-1.3f, 7.3f, 0}, {1.3f, 7.3f, 0}, 0.06f, 3, Rgb(0x7A8288));
  for (float x : {-1.2f, 1.2f})
    post.Beam({x - 0.35f, 7.2f, 0}, {x + 0.35f, 7.2f, 0}, 0.15f, detail == 2 ? 3 : 4, Lit(0xFFE9B0));
  AddPost(row, post, 26);
  return row;
}

// A bevelled bar on the ground, open below, with a joint to the next one.
Shape Bar(float width, float height, Color color, int detail) {
  constexpr float kJoint = 0.008f, kDeep = -0.35f;  // share of its length; metres
  // A kerb 0.3 wide and 0.17 high has out = 0.15, in = 0.099 and low = 0.102.
  float out = width / 2, in = out - 0.3f * height, low = 0.6f * height;
  Shape bar;
  // The two points have to follow the outline from -x over the top to +x, or the face looks
  // inward.
  auto face = [&](Vec2 a, Vec2 b, Color paint) {
    bar.Quad({a.x, a.y, kJoint}, {a.x, a.y, 1 - kJoint}, {b.x, b.y, 1 - kJoint}, {b.x, b.y, kJoint}, paint);
  };
  if (detail > 0) {
    face({-out, 0}, {0, height}, color);
    face({0, height}, {out, 0}, color);
    return bar;
  }
  face({-out, kDeep}, {-out, low}, Shade(color, 0.7f));
  face({-out, low}, {-in, height}, Shade(color, 1.08f));
  face({-in, height}, {in, height}, color);
  face({in, height}, {out, low}, Shade(color, 1.08f));
  face({out, low}, {out, kDeep}, Shade(color, 0.7f));
  bar.Quad({-out, 0, kJoint}, {-in, height, kJoint}, {in, height, kJoint}, {out, 0, kJoint},
           Shade(color, 0.8f));
  return bar;
}

Shape Kerb(Dice& dice, int detail) {
  return Bar(0.3f, 0.17f, Shade(Rgb(0xE2D2B4), dice(0.86f, 1.04f)), detail);
}

Shape TimberEdge(Dice& dice, int detail) {
  return Bar(0.24f, 0.2f, Shade(Rgb(0x94683F), dice(0.8f, 1.1f)), detail);
}

// Broken plates, some of them on edge.
Shape StoneEdge(Dice& dice, int detail) {
  Shape stones;
  for (int i = 0; i < ByDetail(detail, 4, 2, 1); ++i) {
    Vec3 size{dice(0.3f, 0.6f), dice(0.12f, 0.3f), dice(0.4f, 0.75f)};
    Color color = Shade(Rgb(0xD08E5C), dice(0.8f, 1.15f));
    // A stone gets its own quarter of the length: the third, with a throw of 0.5, lies at (2 +
    // 0.5) / 4 = 0.625.
    Vec3 at{dice(0.05f, 0.2f), dice(-0.12f, 0), (static_cast<float>(i) + dice(0.3f, 0.7f)) / 4};
    Mat4 lying = Mat4::Pose(at, Quat::Euler(dice(-14, 14), dice(-35, 35), dice(-14, 14)));
    Shape stone = Shape::Box(size, color);
    // The upper corners are drawn in so that the stone tapers. This has to come before the tilt,
    // as y > 0 picks them out only while the base lies at 0.
    for (Shape::Vertex& corner : stone.vertices)
      if (corner.position.y > 0) corner.position = corner.position * Vec3{0.75f, 1, 0.8f};
    for (Shape::Vertex& corner : stone.vertices) corner.position.z /= kPavedEdge;  // gets stretched again
    stones.Place(stone, lying);
  }
  return stones;
}

}  // namespace

std::span<const ShapeKind> Fences() {
  static constexpr ShapeKind kinds[] = {
      {"tape", Tape},
      {"rail-fence", RailFence},
      {"rope-fence", RopeFence},
      {"hoarding", Hoarding},
      {"banner", Banner},
      {"telegraph", Telegraph},
      {"street-lamp", StreetLamp},
      {"kerb", Kerb},
      {"timber-edge", TimberEdge},
      {"stone-edge", StoneEdge},
  };
  return kinds;
}

}  // namespace game
