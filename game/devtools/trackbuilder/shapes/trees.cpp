/*
 * Builds the trees and what is left of them, standing at the origin with y up. Most makers throw
 * the dice for height, put up a Stem and hang foliage on it: Conifer stacks cones, Crown heaps
 * blobs and Curtain makes drooping boughs. Foliage takes a different number of throws for each
 * degree of detail, so throws that settle a tree's size and colour have to come before it. Trees
 * lists the makers by name.
 */
#include "game/devtools/trackbuilder/shapes/shape_kinds.h"

namespace game {
namespace {

// It begins below the ground, which is seldom level.
Shape Stem(int detail, float radius, float height, Color bark) {
  // From afar the stem is a three-sided spike that closes in a point; nearer it is a blunt taper
  // whose open end has to be hidden in the foliage.
  if (detail == 2) return Shape::Lathe({{radius * 1.5f, -1}, {0, height * 1.3f}}, 3, Shade(bark, 0.8f), bark);
  return Shape::Lathe({{radius * 1.25f, -1}, {radius * 0.55f, height}}, detail == 0 ? 6 : 4,
                      Shade(bark, 0.8f), bark);
}

// Tiers of boughs from `base` up to the tip.
Shape Conifer(Dice& dice, int detail, float base, float height, float radius, Color green) {
  Shape tree;
  int sides = ByDetail(detail, 7, 6, 4), tiers = ByDetail(detail, 6, 4, 2);
  for (int tier = 0; tier < tiers; ++tier) {
    float share = static_cast<float>(tier) / static_cast<float>(tiers);
    // Tiers overlap so that no stem shows between them. For a 10 m fir with four tiers and its
    // base at 1.2 m, the second tier runs from 3.09 to 6.94 m and the third begins at 4.98 m. The
    // last one ends exactly at `height`.
    float foot = base + (height - base) * share * 0.86f;
    float top = tier + 1 == tiers ? height : foot + (height - base) / static_cast<float>(tiers) * 1.75f;
    float reach = radius * (1 - share * 0.82f) * dice(0.9f, 1.1f);
    float turn = dice(0, 2 * kPi);
    Color outer = Shade(green, 1.1f + 0.25f * share), inner = Shade(green, 0.6f + 0.3f * share);
    auto tip = static_cast<uint32_t>(tree.vertices.size());
    tree.vertices.push_back({{0, top, 0}, {0, 1, 0}, inner});
    // Boughs hang at the corners and are drawn in between them.
    int corners = detail == 0 ? 2 * sides : sides;
    // One step more than there are corners: the last vertex repeats the first and closes the ring.
    // Taking the angle from `i % corners` puts both at exactly the same place, without a crack
    // from rounding.
    for (int i = 0; i <= corners; ++i) {
      float angle = turn + 2 * kPi * static_cast<float>(i % corners) / static_cast<float>(corners);
      // Close up, every second corner is drawn in to 0.62 of the reach and lifted, which gives a
      // jagged hem. The doubled corner count is even, so the repeated last corner is a bough like
      // the first.
      bool bough = detail != 0 || i % 2 == 0;
      Vec3 out{std::cos(angle), 0, std::sin(angle)};
      tree.vertices.push_back(
          {out * (bough ? reach : reach * 0.62f) + Vec3{0, bough ? foot : foot + reach * 0.28f, 0},
           (out + Vec3{0, 0.55f, 0}).Normalized(), bough ? outer : inner});
      // The tip comes first and the ring after it, so corner i is at tip + 1 + i, and a triangle
      // can be made as soon as the corner before it exists.
      if (i > 0)
        tree.indices.insert(tree.indices.end(),
                            {tip, tip + 1 + static_cast<uint32_t>(i), tip + static_cast<uint32_t>(i)});
    }
  }
  return tree;
}

Shape Fir(Dice& dice, int detail) {
  // Height and colour are thrown before Conifer runs, as arguments are worked out before the call.
  // Conifer then throws twice for each tier, and the number of tiers depends on the detail.
  float height = dice(8, 12);
  Shape tree = Conifer(dice, detail, height * 0.12f, height, height * 0.24f,
                       Lerp(Rgb(0x33593A), Rgb(0x527838), dice(0, 1)));
  // The lowest boughs begin at 0.12 of the height, so little of the stem shows and from afar it
  // can go. A pine is bare up to 0.46 and keeps its stem at every detail.
  if (detail < 2) tree.Append(Stem(detail, 0.2f, height * 0.3f, Rgb(0x6A4A34)));
  return tree;
}

// Bare up to above a rider's flight.
Shape Pine(Dice& dice, int detail) {
  float height = dice(16, 21);
  Shape tree = Conifer(dice, detail, height * 0.46f, height, height * 0.16f,
                       Lerp(Rgb(0x3A6040), Rgb(0x5C7E3C), dice(0, 1)));
  tree.Append(Stem(detail, 0.3f, height * 0.62f, Rgb(0x96603C)));
  return tree;
}

// Lumps of leaves in a space of that size, lighter towards the top.
Shape Crown(Dice& dice, int detail, Vec3 radii, Color dark, Color light) {
  if (detail == 2) return Shape::Blob(radii * 0.95f, 1, 0.2f, dice.Number(), dark, light);
  Shape crown;
  int lumps = detail == 0 ? 7 : 3;
  crown.Append(
      Shape::Blob(radii * 0.74f, detail == 0 ? 2 : 1, 0.35f, dice.Number(), Lerp(dark, light, 0.3f), light),
      {0, radii.y * 0.35f, 0});
  for (int i = 0; i < lumps; ++i) {
    // Lumps are spread evenly around and then shifted by up to 0.6 radians, so they look random
    // but cannot all end up on one side.
    float angle = 2 * kPi * static_cast<float>(i) / static_cast<float>(lumps) + dice(0, 0.6f);
    Vec3 at = Vec3{std::cos(angle) * 0.55f, dice(-0.4f, 0.1f), std::sin(angle) * 0.55f} * radii;
    // With three lumps instead of seven each has to be larger to fill the same space.
    float size = detail == 0 ? dice(0.46f, 0.62f) : dice(0.58f, 0.7f);
    crown.Append(Shape::Blob(radii * size, 1, 0.3f, dice.Number(), dark, Lerp(dark, light, dice(0.65f, 1))),
                 at, dice(0, 360));
  }
  return crown;
}

Shape LeafTree(Dice& dice, int detail, Color bark, Color dark, Color light, float height, float width) {
  // The stem has to end inside the crown. At a height of 8 m it reaches 4.8 m, while the crown is
  // centred at 5.44 m and reaches about 2.7 m up and down from there.
  Shape tree = Stem(detail, height * 0.026f, height * 0.6f, bark);
  for (int i = 0; detail == 0 && i < 3; ++i)
    tree.Beam({0, height * 0.3f, 0},
              Quat::Euler(0, 120 * static_cast<float>(i), 0) * Vec3{width * 0.55f, height * 0.58f, 0}, 0.07f,
              3, bark);
  tree.Append(Crown(dice, detail, {width, height * 0.34f, width}, dark, light), {0, height * 0.68f, 0});
  return tree;
}

// Boughs that hang down all around like a curtain: bright on top, dark inside, where riders look up into it.
Shape Curtain(Dice& dice, int detail, float radius, float height, Color dark, Color light) {
  Shape curtain;
  // The vertices lie in a fixed order that the faces below count on: 0 is the top, then comes a
  // ring of hanging tips and higher gaps in turn, then one shoulder for each tip, then the point
  // inside. With 7 tips the ring is 1 to 14, the shoulders are 15 to 21 and the inside is 22.
  auto tips = static_cast<uint32_t>(ByDetail(detail, 7, 5, 4)), points = 2 * tips;
  auto add = [&](uint32_t i, float out, float up, float lean, Color color) {
    float angle = 2 * kPi * static_cast<float>(i) / static_cast<float>(points);
    Vec3 way{std::cos(angle), 0, std::sin(angle)};
    curtain.vertices.push_back(
        {way * (radius * out) + Vec3{0, height * up, 0}, (way + Vec3{0, lean, 0}).Normalized(), color});
  };
  auto face = [&](uint32_t a, uint32_t b, uint32_t c) {
    curtain.indices.insert(curtain.indices.end(), {a, b, c});
  };
  curtain.vertices.push_back({{0, height, 0}, Vec3::Up(), light});
  // Heights count from the place where the curtain is hung: tips drop below it by up to 0.75 of
  // `height`, gaps stay a little above it.
  for (uint32_t i = 0; i < points; ++i)
    i % 2 == 0 ? add(i, dice(0.9f, 1.1f), dice(-0.75f, -0.2f), 0.5f, Lerp(dark, light, 0.75f))
               : add(i, dice(0.78f, 0.9f), 0.12f, 0.3f, Lerp(dark, light, 0.2f));
  if (detail == 2) {  // a tent
    for (uint32_t i = 0; i < points; ++i) face(0, 1 + (i + 1) % points, 1 + i);
    // The underside has the opposite winding to the roof, so that it is seen from below: one
    // triangle for each tip with the gaps beside it, then two across the four gaps, which are
    // vertices 2, 4, 6 and 8. That last step fits only the four tips of this detail.
    for (uint32_t i = 0; i < points; i += 2) face(1 + (i + points - 1) % points, 1 + i, 2 + i);
    for (uint32_t i = 4; i < points; i += 2) face(2, i, i + 2);
    return curtain;
  }
  for (uint32_t i = 0; i < points; i += 2) add(i, dice(0.55f, 0.75f), dice(0.62f, 0.85f), 1.1f, light);
  curtain.vertices.push_back({{0, 0.1f * height, 0}, {0, -1, 0}, dark});
  // Where the vertex pushed just before has landed; adding anything between the shoulders and it
  // would break this.
  uint32_t inside = 1 + points + tips;
  for (uint32_t tip = 0; tip < tips; ++tip) {
    uint32_t next = (tip + 1) % tips, shoulder = 1 + points + tip, nextShoulder = 1 + points + next;
    uint32_t low = 1 + 2 * tip, gap = low + 1, nextLow = 1 + 2 * next;
    face(0, nextShoulder, shoulder);
    face(shoulder, gap, low);
    face(shoulder, nextShoulder, gap);
    face(nextShoulder, nextLow, gap);
    face(inside, low, gap);
    face(inside, gap, nextLow);
  }
  return curtain;
}

// White stems with hanging twigs.
Shape Birch(Dice& dice, int detail) {
  float height = dice(7, 10), turn = dice(0, 360);
  Color dark = Rgb(0x5C7830), light = Lerp(Rgb(0x8EA046), Rgb(0xB4A44A), dice(0, 1));
  Shape tree = Stem(detail, height * 0.02f, height * 0.9f, Rgb(0xE4DFD0));
  int curtains = ByDetail(detail, 5, 3, 2);
  for (int i = 0; i < curtains; ++i) {
    float down = static_cast<float>(i) / static_cast<float>(curtains), radius = dice(1, 1.3f) + 0.6f * down;
    // The first curtain sits on the stem, the others beside it and lower. Steps of 137 degrees
    // keep them from lining up: with five, the last is at 0.88 - 0.5 * 0.8 = 0.48 of the height.
    Vec3 at = Quat::Euler(0, turn + 137 * static_cast<float>(i), 0) *
              Vec3{i == 0 ? 0 : 0.55f, height * (0.88f - 0.5f * down), 0};
    // Even close up a birch gets the simpler curtains, as it has up to five small ones.
    tree.Append(Curtain(dice, std::max(detail, 1), radius, radius * 1.25f, dark, light), at, dice(0, 360));
  }
  return tree;
}

Shape Oak(Dice& dice, int detail) {
  return LeafTree(dice, detail, Rgb(0x75583C), Rgb(0x38562E), Rgb(0x86A04A), dice(7, 9.5f), 3.5f);
}

Shape Maple(Dice& dice, int detail) {
  Color light = Lerp(Rgb(0xF2B338), Rgb(0xE86A2C), dice(0, 1));
  return LeafTree(dice, detail, Rgb(0x6B5138), Rgb(0x9A4A24), light, dice(6.5f, 9), 2.9f);
}

// Beards of moss below a crown.
void HangMoss(Dice& dice, Shape& tree, Vec3 at, float radius, int count) {
  constexpr Color kMoss = Rgb(0xB4B48C);
  for (int i = 0; i < count; ++i) {
    Vec3 out = dice.Around(), from = at + out * (radius * dice(0.4f, 0.8f)),
         side = Vec3{-out.z, 0, out.x} * dice(0.2f, 0.35f);
    tree.Leaf({from - side, Vec3::Up(), Shade(kMoss, 0.5f)}, {from + side, Vec3::Up(), Shade(kMoss, 0.5f)},
              {from - Vec3{0, dice(1.8f, 3.6f), 0}, Vec3::Up(), kMoss});
  }
}

// Stands on its roots above the water.
Shape Mangrove(Dice& dice, int detail) {
  float height = dice(5, 8), width = height * 0.4f;
  Color bark = Rgb(0x6E5A42), dark = Rgb(0x2C4630), light = Lerp(Rgb(0x748C40), Rgb(0x8C9442), dice(0, 1));
  Shape tree = Stem(detail, 0.2f, height * 0.75f, bark);
  // Each root runs from 0.7 m below the ground, 1 to 1.8 m out, up to the stem. From afar there
  // are none.
  for (int i = 0; i < ByDetail(detail, 7, 4, 0); ++i)
    tree.Beam(dice.Around() * dice(1, 1.8f) - Vec3{0, 0.7f, 0}, {0, dice(1.3f, 2.1f), 0}, 0.08f, 3, bark);
  tree.Append(Curtain(dice, detail, width, width * 0.7f, dark, light), {0, height * 0.68f, 0});
  // Smaller curtains around the main one. They are asked for at detail 1 even close up, and left
  // out from afar.
  for (int i = 0; i < ByDetail(detail, 3, 2, 0); ++i) {
    Vec3 at =
        Quat::Euler(0, 130 * static_cast<float>(i), 0) * Vec3{width * 0.6f, height * dice(0.5f, 0.62f), 0};
    tree.Append(Curtain(dice, 1, width * dice(0.6f, 0.75f), width * 0.5f, dark, light), at);
  }
  return tree;
}

// A swollen foot, and a crown of hanging boughs with beards of moss.
Shape Cypress(Dice& dice, int detail) {
  float height = dice(13, 18);
  Color bark = Rgb(0x8E745A), dark = Rgb(0x2E4A32), light = Lerp(Rgb(0x70903E), Rgb(0x9C9440), dice(0, 1));
  Shape tree = Shape::Lathe({{1.5f, -1.5f}, {0.5f, 1.8f}, {0.2f, height * 0.9f}}, ByDetail(detail, 8, 6, 3),
                            Shade(bark, 0.6f), bark);
  for (size_t root = 0; detail < 2 && root < 8; root += 2)
    tree.vertices[root].position = tree.vertices[root].position * Vec3{0.55f, 1, 0.55f};
  float turn = dice(0, 360);
  int curtains = ByDetail(detail, 5, 3, 2);
  for (int i = 0; i < curtains; ++i) {
    float down = static_cast<float>(i) / static_cast<float>(curtains),
          radius = i == 0 ? dice(2.4f, 2.9f) : dice(2.3f, 3.2f);
    Vec3 at = Quat::Euler(0, turn + 137 * static_cast<float>(i), 0) *
              Vec3{i == 0 ? 0 : dice(1.2f, 2), height * (0.88f - 0.4f * down), 0};
    // Further off there are three or two curtains instead of five, so each is made wider to keep
    // the crown full.
    if (detail > 0) radius *= 1.25f;
    tree.Append(Curtain(dice, detail, radius, radius * (detail == 2 ? 1 : 0.75f), dark, light), at,
                dice(0, 360));
    HangMoss(dice, tree, at, radius, ByDetail(detail, 3, 1, 0));
  }
  return tree;
}

Shape DeadTree(Dice& dice, int detail) {
  Shape tree;
  float height = dice(4, 7);
  Color wood = Rgb(0x9A917F);
  tree.Append(Shape::Trunk(0.26f, 0, height, detail == 0 ? 5 : 3, wood), {0, -0.3f, 0});
  for (int i = 0; i < ByDetail(detail, 6, 3, 1); ++i) {
    float angle = dice(0, 2 * kPi), at = height * dice(0.4f, 0.85f);
    Vec3 way = Vec3{std::cos(angle), dice(0.3f, 0.9f), std::sin(angle)}.Normalized();
    // A trunk grows along y, so it is turned from there to the way the branch points.
    tree.Place(Shape::Trunk(0.09f, 0, dice(0.9f, 1.9f), 3, wood),
               Mat4::Pose({0, at, 0}, Quat::FromTo({0, 1, 0}, way)));
  }
  return tree;
}

Shape Stump(Dice& dice, int detail) {
  Shape stump = Shape::Trunk(0.42f, 0.32f, dice(0.35f, 0.6f), detail == 0 ? 8 : 5, Rgb(0x7A5A3C), true);
  // Paints the cut. This counts on the cut's triangles being the last vertices, three for each: a
  // polygon with 8 sides takes 6 triangles and one with 5 sides takes 3. The numbers must follow
  // when the trunk's sides change.
  for (size_t i = stump.vertices.size() - 3 * (detail == 0 ? 6u : 3u); i < stump.vertices.size(); ++i)
    stump.vertices[i].color = Rgb(0xD9B27C);
  return stump;
}

Shape LogPile(Dice& dice, int detail) {
  Shape pile;
  int rows = detail == 2 ? 1 : 3;
  for (int row = 0; row < rows; ++row)
    for (int i = 0; i < (detail == 2 ? 1 : 4 - row); ++i) {
      float radius = detail == 2 ? 0.9f : 0.3f;
      Shape log = Shape::Trunk(radius, radius, 4.5f, detail == 0 ? 7 : 5,
                               Shade(Rgb(0x8A6844), dice(0.8f, 1.1f)), true);
      // Rows of 4, 3 and 2 logs, each centred, so that a log lies over the gap between two below:
      // the first row starts at -1.5 * 0.61, the second at -1 * 0.61. Rows rise by 0.52, which is
      // about 0.6 * sin(60°), as for touching round logs. From afar one thick log stands for the
      // pile.
      float across = detail == 2 ? 0 : (static_cast<float>(i) - (3 - static_cast<float>(row)) / 2) * 0.61f;
      pile.Place(log, Mat4::Pose({-2.25f, radius + static_cast<float>(row) * 0.52f, across},
                                 Quat::FromTo({0, 1, 0}, {1, 0, 0})));
    }
  return pile;
}

}  // namespace

std::span<const ShapeKind> Trees() {
  static constexpr ShapeKind kinds[] = {
      {"fir", Fir},     {"pine", Pine},         {"birch", Birch},     {"oak", Oak},
      {"maple", Maple}, {"mangrove", Mangrove}, {"cypress", Cypress}, {"dead-tree", DeadTree},
      {"stump", Stump}, {"log-pile", LogPile},
  };
  return kinds;
}

}  // namespace game
