/*
 * Builds the meshes of plants, stones, buildings and roadside things out of simple solids, each in
 * three degrees of detail. MakeSceneryShape looks up a name in kKinds and runs the maker it finds
 * once for each degree, with dice that start from the same seed. A maker has y as up and y = 0 as
 * its ground line, and leaves out or merges pieces as the detail gets coarser. Numbers match
 * between the degrees only as long as the same dice were thrown before them, so most makers throw
 * for height, length and main colour first and for parts that depend on detail afterwards.
 */
#include "game/devtools/trackbuilder/scenery_shapes.h"

#include <algorithm>
#include <iterator>

namespace game {
namespace {

// Takes red from the top eight bits, green from the middle and blue from the lowest, each divided
// by 255. 0xC4703C becomes 196, 112 and 60, so about 0.77, 0.44 and 0.24. Alpha 1 marks an
// ordinary colour, in contrast to Lit.
constexpr Color Rgb(int hex) {
  return {static_cast<float>(hex >> 16 & 255) / 255, static_cast<float>(hex >> 8 & 255) / 255,
          static_cast<float>(hex & 255) / 255, 1};
}
// Shines by night.
constexpr Color Lit(int hex) {
  Color color = Rgb(hex);
  color.a = 0;
  return color;
}
// Leaves alpha alone, so a lit colour stays lit when it is darkened. Amounts above 1 brighten and
// aren't clamped here.
Color Shade(Color color, float amount) { return color * Color{amount, amount, amount, 1}; }

// How many pieces a thing has: seen closely, from some way off, and from afar.
int ByDetail(int detail, int near, int middle, int far) {
  return detail == 0 ? near : detail == 1 ? middle : far;
}

// --- stones

Shape Stone(Dice& dice, int detail, Vec3 radii, Color color) {
  // The fineness falls as the detail number grows: 2, 1 and 0 give 128, 32 and 8 triangles. The
  // same throws are made at every detail, so size, bumps and tilt stay the same and only the
  // smoothness changes.
  Shape stone =
      Shape::Blob(radii, 2 - detail, 0.45f, dice.Number(), Shade(color, 0.62f), Shade(color, 1.08f));
  Shape placed;
  // The centre lies at 0.45 of the upright radius, which leaves the lower part in the ground. With
  // a radius of 0.5 the centre is at 0.225 and the underside near -0.275, so a tilt of up to 14
  // degrees or a slope doesn't lay it bare so easily.
  placed.Place(stone,
               Mat4::Pose({0, radii.y * 0.45f, 0}, Quat::Euler(dice(-14, 14), dice(0, 360), dice(-14, 14))));
  return placed;
}
Shape RedRock(Dice& dice, int detail) {
  return Stone(dice, detail, {dice(0.5f, 0.9f), dice(0.4f, 0.6f), dice(0.45f, 0.7f)}, Rgb(0xC4703C));
}
Shape GreyRock(Dice& dice, int detail) {
  Shape rock = Stone(dice, detail, {dice(0.5f, 0.9f), dice(0.4f, 0.65f), dice(0.45f, 0.7f)}, Rgb(0x8A8C86));
  // Works on the normals after the stone was tilted, so the green follows what points up now. It
  // starts at a normal.y of 0.55 and grows from there: 0.8 gives 0.4, and straight up gives 0.72,
  // so the grey never vanishes wholly.
  for (Shape::Vertex& vertex : rock.vertices)  // moss on top
    vertex.color = Lerp(vertex.color, Rgb(0x6F8A3C), Clamp01((vertex.normal.y - 0.55f) * 1.6f));
  return rock;
}
// Weathered into a column with a harder cap.
Shape Hoodoo(Dice& dice, int detail) {
  Shape pillar;
  float height = 0;
  int layers = 4 - detail;
  for (int i = 0; i < layers; ++i) {
    float share = static_cast<float>(i) / static_cast<float>(layers);
    // Fewer layers have to be thicker for the column to keep its height. Four layers of 2.05 and
    // two of 4.1 both add up to about 7 after the factor of 0.85 below.
    float thick = dice(1.7f, 2.4f) * 4 / static_cast<float>(layers);
    // The column narrows upwards, from about 1.7 to 1.35 in the third of four layers. The last
    // layer is the cap and takes a fixed 1.9, so that it juts out.
    float width = i + 1 == layers ? 1.9f : 1.7f - 0.7f * share + dice(-0.2f, 0.2f);
    Color color = Lerp(Rgb(0xA84E28), Rgb(0xD98F55), dice(0, 1));
    // A layer reaches from 0.32 of its thickness below its start to 1.12 above it, while the next
    // one starts at 0.85. This overlap hides the seams, and the lowest layer sinks into the
    // ground.
    pillar.Append(Shape::Blob({width, thick * 0.72f, width * dice(0.85f, 1.1f)}, detail < 2 ? 1 : 0, 0.3f,
                              dice.Number(), Shade(color, 0.7f), color),
                  {dice(-0.15f, 0.15f), height + thick * 0.4f, dice(-0.15f, 0.15f)}, dice(0, 360));
    height += thick * 0.85f;
  }
  return pillar;
}

// --- desert plants

Shape Cactus(Dice& dice, int detail) {
  Shape cactus;
  Color green = Lerp(Rgb(0x5E8A46), Rgb(0x7C9C4E), dice(0, 1));
  int sides = ByDetail(detail, 7, 5, 3);
  // A limb is an open trunk with a short cone on top. The cone isn't turned along with the trunk,
  // so their corners needn't meet.
  auto limb = [&](Vec3 at, float radius, float height) {
    cactus.Append(Shape::Trunk(radius, radius * 0.9f, height, sides, green), at, dice(0, 90));
    cactus.Append(Shape::Trunk(radius * 0.9f, 0.02f, radius * 0.9f, sides, Shade(green, 1.15f)),
                  at + Vec3{0, height, 0});
  };
  float height = dice(2.6f, 4.2f);
  limb({}, 0.26f, height);
  // The cast cuts off the fraction, so 3.99 as the upper end gives one, two or three arms and
  // never four. From afar there is just one, without a throw.
  int arms = detail == 2 ? 1 : static_cast<int>(dice(1, 3.99f));
  for (int i = 0; i < arms; ++i) {
    float angle = dice(0, 2 * kPi), out = 0.62f, base = height * dice(0.35f, 0.6f);
    Vec3 side{std::cos(angle), 0, std::sin(angle)};
    // The link between stem and arm. It rises a little on its way out and ends about 0.6 from the
    // stem and 0.15 above base, just over the foot of the upright arm at base + 0.1, so the two
    // run into each other.
    if (detail < 2)
      cactus.Place(
          Shape::Trunk(0.17f, 0.17f, out, sides, Shade(green, 0.9f)),
          Mat4::Pose({0, base, 0}, Quat::FromTo({0, 1, 0}, (side + Vec3{0, 0.25f, 0}).Normalized())));
    limb(side * out + Vec3{0, base + 0.1f, 0}, 0.17f, dice(0.7f, 1.3f));
  }
  return cactus;
}

// Blades that spring from one root, seen from both sides.
Shape Blades(Dice& dice, int count, float height, float spread, float width, Color root, Color tip) {
  Shape tuft;
  for (int i = 0; i < count; ++i) {
    // Each blade has its own sector of the circle and may wander through 0.8 of it. With 7 blades
    // a sector is about 51 degrees and the shift at most 41, so blades never swap order or leave a
    // big bare side.
    float angle = (static_cast<float>(i) + dice(0, 0.8f)) / static_cast<float>(count) * 2 * kPi;
    Vec3 out{std::cos(angle), 0, std::sin(angle)}, side{-out.z * width, 0, out.x * width};
    Vec3 top = out * (spread * dice(0.6f, 1.1f)) + Vec3{0, height * dice(0.7f, 1.1f), 0};
    Vec3 foot = out * 0.06f;
    // The second round swaps the two lower corners, which turns the triangle around. Both faces
    // keep the same normal, mostly upward, so that a blade has the same light from either side.
    for (float face : {1.0f, -1.0f}) {
      auto first = static_cast<uint32_t>(tuft.vertices.size());
      Vec3 normal = (Vec3{0, 1, 0} + out * 0.3f).Normalized();
      tuft.vertices.push_back({foot - side * face, normal, root});
      tuft.vertices.push_back({top, normal, tip});
      tuft.vertices.push_back({foot + side * face, normal, root});
      for (uint32_t k : {0u, 1u, 2u}) tuft.indices.push_back(first + k);
    }
  }
  return tuft;
}
Shape DryGrass(Dice& dice, int detail) {
  return Blades(dice, ByDetail(detail, 7, 4, 2), 0.55f, 0.32f, 0.07f, Rgb(0x9B7A42), Rgb(0xE6C981));
}
Shape Grass(Dice& dice, int detail) {
  return Blades(dice, ByDetail(detail, 8, 4, 2), 0.5f, 0.34f, 0.08f, Rgb(0x3E5A26), Rgb(0x9DB85A));
}
Shape Yucca(Dice& dice, int detail) {
  return Blades(dice, ByDetail(detail, 12, 7, 4), 0.85f, 0.8f, 0.07f, Rgb(0x5F6B3A), Rgb(0xAEB777));
}
Shape Fern(Dice& dice, int detail) {
  return Blades(dice, ByDetail(detail, 9, 5, 3), 0.45f, 0.85f, 0.13f, Rgb(0x2F4A22), Rgb(0x7C9F45));
}
Shape Sagebrush(Dice& dice, int detail) {
  Shape bush = Shape::Blob({0.55f, 0.4f, 0.5f}, detail == 0 ? 1 : 0, 0.5f, dice.Number(), Rgb(0x6B6A45),
                           Rgb(0xA8AA78));
  Shape placed;
  placed.Append(bush, {0, 0.22f, 0}, dice(0, 360));
  if (detail == 0) placed.Append(Blades(dice, 6, 0.75f, 0.5f, 0.06f, Rgb(0x7B7A50), Rgb(0xC3C08F)));
  return placed;
}

// --- trees

Shape Fir(Dice& dice, int detail) {
  Shape tree;
  float height = dice(7, 11), radius = height * 0.23f;
  Color green = Lerp(Rgb(0x2F5230), Rgb(0x4A6E34), dice(0, 1));
  int sides = ByDetail(detail, 7, 5, 4), tiers = ByDetail(detail, 5, 3, 1);
  if (detail < 2) tree.Append(Shape::Trunk(0.22f, 0.12f, height * 0.3f, 4, Rgb(0x5C4330)));
  float base = detail == 2 ? height * 0.1f : height * 0.14f;
  for (int tier = 0; tier < tiers; ++tier) {
    float share = static_cast<float>(tier) / static_cast<float>(tiers);
    // Tiers overlap like stacked cones. For a height of 10 at the finest detail, base is 1.4 and
    // the second tier runs from 2.88 to 5.89, while the third starts at 4.36. The last tier ends
    // exactly at height, whatever the number of tiers.
    float foot = base + (height - base) * share * 0.86f;
    float top = tier + 1 == tiers ? height : foot + (height - base) / static_cast<float>(tiers) * 1.75f;
    float reach = radius * (1 - share * 0.82f) * dice(0.9f, 1.1f);
    float turn = dice(0, 2 * kPi);
    Color outer = Shade(green, 1.1f + 0.25f * share), inner = Shade(green, 0.6f + 0.3f * share);
    auto tip = static_cast<uint32_t>(tree.vertices.size());
    tree.vertices.push_back({{0, top, 0}, {0, 1, 0}, inner});
    // Boughs hang at the corners and are drawn in between them.
    int corners = detail == 0 ? 2 * sides : sides;
    // One vertex more than there are corners closes the ring. The remainder gives the last one the
    // very angle of the first, so no gap opens from rounding. At the finest detail the number of
    // corners is even, so the ring starts and ends on a bough.
    for (int i = 0; i <= corners; ++i) {
      float angle = turn + 2 * kPi * static_cast<float>(i % corners) / static_cast<float>(corners);
      bool bough = detail != 0 || i % 2 == 0;
      Vec3 out{std::cos(angle), 0, std::sin(angle)};
      tree.vertices.push_back(
          {out * (bough ? reach : reach * 0.62f) + Vec3{0, bough ? foot : foot + reach * 0.28f, 0},
           (out + Vec3{0, 0.55f, 0}).Normalized(), bough ? outer : inner});
      // Joins the tip with this corner and the one before, which needs i to be above 0. The tip
      // comes first and the later corner second, so that the outside is the front.
      if (i > 0)
        tree.indices.insert(tree.indices.end(),
                            {tip, tip + 1 + static_cast<uint32_t>(i), tip + static_cast<uint32_t>(i)});
    }
  }
  return tree;
}

// The caller throws for the height before anything here depends on detail, so a tree is equally
// tall in all three models. The crowns sit between 0.6 and 0.88 of that height, around the end of
// the trunk at 0.62.
Shape LeafTree(Dice& dice, int detail, Color bark, Color dark, Color light, float height) {
  Shape tree;
  tree.Append(Shape::Trunk(0.2f, 0.12f, height * 0.62f, detail == 0 ? 5 : 3, bark));
  int crowns = ByDetail(detail, 5, 3, 1);
  for (int i = 0; i < crowns; ++i) {
    float size = (detail == 2 ? 0.34f : dice(0.19f, 0.27f)) * height;
    Vec3 at{dice(-1, 1) * height * 0.16f,
            height * (0.6f + 0.28f * static_cast<float>(i) / static_cast<float>(crowns)),
            dice(-1, 1) * height * 0.16f};
    // A single crown stands for all of them and goes straight over the trunk, whatever was thrown.
    // With its radius of 0.34 of the height, flattened to 0.8 of that, its top comes to about 0.99
    // of the height, close to that of the finer crowns.
    if (detail == 2) at = {0, height * 0.72f, 0};
    tree.Append(
        Shape::Blob({size, size * 0.8f, size}, detail == 0 ? 1 : 0, 0.35f, dice.Number(), dark, light), at,
        dice(0, 360));
  }
  return tree;
}
Shape Birch(Dice& dice, int detail) {
  return LeafTree(dice, detail, Rgb(0xD9D4C6), Rgb(0x5D7A2E), Rgb(0xC4C25A), dice(6, 8.5f));
}
Shape Oak(Dice& dice, int detail) {
  return LeafTree(dice, detail, Rgb(0x6B5138), Rgb(0x3F5A26), Rgb(0x88A04A), dice(6.5f, 9));
}
Shape Bush(Dice& dice, int detail) {
  Shape bush;
  int lumps = detail == 0 ? 3 : 1;
  for (int i = 0; i < lumps; ++i)
    bush.Append(Shape::Blob({dice(0.5f, 0.8f), dice(0.4f, 0.65f), dice(0.5f, 0.8f)}, detail == 0 ? 1 : 0,
                            0.4f, dice.Number(), Rgb(0x38501F), Rgb(0x86A049)),
                {dice(-0.5f, 0.5f), 0.3f, dice(-0.5f, 0.5f)}, dice(0, 360));
  return bush;
}
// Stands on its roots above the water.
Shape Mangrove(Dice& dice, int detail) {
  Shape tree;
  float height = dice(5, 8);
  Color bark = Rgb(0x6A5A44);
  // The stem starts a metre above the origin, and the roots below carry it. From afar the roots
  // are left out and the stem begins in the air.
  tree.Append(Shape::Trunk(0.24f, 0.14f, height * 0.55f, detail == 0 ? 6 : 4, bark), {0, 1, 0});
  for (int i = 0; i < ByDetail(detail, 7, 4, 0); ++i) {
    float angle = dice(0, 2 * kPi), out = dice(0.8f, 1.5f);
    // Roots start half a metre below the origin, so their ends stay hidden under ground or water,
    // and meet the middle of the stem between 1.1 and 1.8, above its lower end at 1.
    Vec3 foot{std::cos(angle) * out, -0.5f, std::sin(angle) * out}, top{0, dice(1.1f, 1.8f), 0};
    tree.Place(Shape::Trunk(0.07f, 0.09f, Distance(foot, top), 3, bark),
               Mat4::Pose(foot, Quat::FromTo({0, 1, 0}, (top - foot).Normalized())));
  }
  for (int i = 0; i < ByDetail(detail, 5, 3, 1); ++i) {
    float size = detail == 2 ? height * 0.4f : height * dice(0.2f, 0.3f);
    Vec3 at{dice(-1, 1) * height * 0.22f, 1 + height * dice(0.55f, 0.72f), dice(-1, 1) * height * 0.22f};
    if (detail == 2) at = {0, 1 + height * 0.6f, 0};
    tree.Append(Shape::Blob({size, size * 0.55f, size}, detail == 0 ? 1 : 0, 0.4f, dice.Number(),
                            Rgb(0x2F4A2E), Rgb(0x7E9A4E)),
                at, dice(0, 360));
  }
  return tree;
}
Shape DeadTree(Dice& dice, int detail) {
  Shape tree;
  float height = dice(4, 7);
  Color wood = Rgb(0x9A917F);
  tree.Append(Shape::Trunk(0.26f, 0.06f, height, detail == 0 ? 5 : 3, wood), {0, -0.3f, 0});
  for (int i = 0; i < ByDetail(detail, 6, 3, 1); ++i) {
    // Branches start no higher than 0.85 of the height, so they stay on the stem although it is
    // sunk by 0.3. With a height of 4 the highest start is 3.4 and the stem ends at 3.7.
    float angle = dice(0, 2 * kPi), at = height * dice(0.4f, 0.85f);
    Vec3 way = Vec3{std::cos(angle), dice(0.3f, 0.9f), std::sin(angle)}.Normalized();
    tree.Place(Shape::Trunk(0.07f, 0.015f, dice(0.9f, 1.9f), 3, wood),
               Mat4::Pose({0, at, 0}, Quat::FromTo({0, 1, 0}, way)));
  }
  return tree;
}
Shape Reeds(Dice& dice, int detail) {
  Shape reeds = Blades(dice, ByDetail(detail, 9, 5, 3), 1.7f, 0.45f, 0.05f, Rgb(0x4A5A2C), Rgb(0xA3AE62));
  if (detail < 2)
    for (int i = 0; i < 3; ++i)
      reeds.Append(Shape::Box({0.07f, 0.26f, 0.07f}, Rgb(0x5A3A22)),
                   {dice(-0.3f, 0.3f), dice(1.2f, 1.6f), dice(-0.3f, 0.3f)});
  return reeds;
}
Shape LilyPads(Dice& dice, int detail) {
  Shape pads;
  for (int i = 0; i < (detail == 0 ? 6 : 3); ++i) {
    float size = dice(0.25f, 0.5f);
    // Closed, because a pad is looked at from above and would otherwise be a ring without a
    // surface.
    Shape pad = Shape::Trunk(size, size, 0.03f, detail == 0 ? 7 : 5,
                             Lerp(Rgb(0x4C7A3A), Rgb(0x7FA04A), dice(0, 1)), true);
    Vec3 at{dice(-1.6f, 1.6f), 0, dice(-1.6f, 1.6f)};
    pads.Append(pad, at);
    // The first and the fourth pad bear a flower. It has no bumps and a fixed seed, so it takes no
    // throw from the dice and the pads after it are the same as without it.
    if (detail == 0 && i % 3 == 0)
      pads.Append(Shape::Blob({0.11f, 0.1f, 0.11f}, 0, 0, 1, Rgb(0xE58AA8), Rgb(0xFFE3EC)),
                  at + Vec3{0, 0.1f, 0});
  }
  return pads;
}
// A pane on a wall that looks along z; `foot` is the middle of its lower edge.
void AddWindow(Shape& house, Vec3 foot, Vec2 size, bool lit) {
  Color color = lit ? Lit(0x3E4A55) : Rgb(0x3E4A55);
  float left = foot.x - size.x / 2, right = foot.x + size.x / 2, top = foot.y + size.y;
  // The order of the corners decides which side of a pane is the front. For walls at positive z,
  // left and right are swapped so that the pane looks away from the house. Callers put foot.z
  // slightly outside the wall, or pane and wall would lie in one plane and flicker.
  if (foot.z > 0) std::swap(left, right);
  house.Quad({left, foot.y, foot.z}, {left, top, foot.z}, {right, top, foot.z}, {right, foot.y, foot.z},
             color);
}
// A fisherman's hut on stilts.
Shape Hut(Dice& dice, int detail) {
  Shape hut;
  Color wood = Lerp(Rgb(0x8A7356), Rgb(0x6E6A60), dice(0, 1));
  for (float x : {-2.2f, 2.2f})
    for (float z : {-1.8f, 1.8f}) hut.Append(Shape::Box({0.18f, 3, 0.18f}, Shade(wood, 0.7f)), {x, -1.2f, z});
  hut.Append(Shape::Box({5.4f, 0.18f, 4.6f}, wood), {0, 1.7f, 0});
  hut.Append(Shape::Box({4, 2.3f, 3.4f}, Shade(wood, 1.1f)), {0, 1.88f, 0});
  Color roof = dice(0, 1) > 0.5f ? Rgb(0x9B5A3C) : Rgb(0x7A8A86);
  // The ridge. Each slope rises from 4 at the eaves to 5.3 over a depth of 2.2, so above the wall
  // at 1.7 the roof is at about 4.3 and covers the top edge of the walls at 4.18.
  Vec3 a{-2.5f, 5.3f, 0}, b{2.5f, 5.3f, 0};
  hut.Quad({-2.5f, 4, -2.2f}, a, b, {2.5f, 4, -2.2f}, roof);
  hut.Quad({2.5f, 4, 2.2f}, b, a, {-2.5f, 4, 2.2f}, Shade(roof, 0.9f));
  hut.Triangle({-2.5f, 4, 2.2f}, a, {-2.5f, 4, -2.2f}, wood);
  hut.Triangle({2.5f, 4, -2.2f}, b, {2.5f, 4, 2.2f}, wood);
  if (detail == 0) {
    hut.Append(Shape::Box({0.9f, 1.7f, 0.08f}, Rgb(0x3F3428)), {-0.9f, 1.9f, -1.72f});
    AddWindow(hut, {0.9f, 2.7f, -1.76f}, {0.9f, 0.8f}, true);
  }
  return hut;
}
Shape Stump(Dice& dice, int detail) {
  Shape stump = Shape::Trunk(0.42f, 0.32f, dice(0.35f, 0.6f), detail == 0 ? 8 : 5, Rgb(0x7A5A3C), true);
  // Recolours the cut face alone. Trunk adds the lid last, with sides - 2 triangles of three
  // vertices of their own: 8 sides give 6 triangles and 5 sides give 3. These numbers must change
  // along with the sides above.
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
      // Centres each row: four logs lie at -0.915 to 0.915, the three above them at -0.61, 0 and
      // 0.61. So each log rests over the gap between two, and a rise of 0.52 rather than the full
      // 0.6 lets it settle there.
      float across = detail == 2 ? 0 : (static_cast<float>(i) - (3 - static_cast<float>(row)) / 2) * 0.61f;
      // A trunk grows along y from its foot, so it is laid along x and starts at minus half its
      // length of 4.5 to have its middle at the origin.
      pile.Place(log, Mat4::Pose({-2.25f, radius + static_cast<float>(row) * 0.52f, across},
                                 Quat::FromTo({0, 1, 0}, {1, 0, 0})));
    }
  return pile;
}

// --- things of the town

Shape Tyres(Dice& dice, int detail) {
  Shape stack;
  int tyres = detail == 2 ? 1 : 3;
  // From afar one drum is as high as three tyres of 0.22. Only the topmost gets a lid, as the
  // others are covered.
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
  // The band in the other colour is 0.02 deeper than the wall it sits in, so it stands out by 0.01
  // on both faces instead of sharing their plane.
  if (detail == 0)
    barrier.Append(Shape::Box({0.5f, 0.3f, 0.32f}, red ? Rgb(0xE9E4D8) : Rgb(0xD2452E)), {0, 0.42f, 0});
  return barrier;
}
Shape Container(Dice& dice, int detail) {
  const Color colors[] = {Rgb(0xB8472F), Rgb(0x2F6A86), Rgb(0xD69A3A), Rgb(0x4E7A58), Rgb(0x8C8F92)};
  // The remainder keeps the index inside the table, however many colours it has. This is the only
  // throw, so a container has one colour at all details, and a stack built of several throws alike
  // for each.
  Color color = colors[dice.Number() % std::size(colors)];
  Shape box = Shape::Box({6, 2.6f, 2.4f}, color);
  if (detail == 0)  // ribs
    for (int i = 0; i < 9; ++i)
      for (float side : {-1.0f, 1.0f})
        box.Append(Shape::Box({0.14f, 2.4f, 0.06f}, Shade(color, 0.78f)),
                   {-2.6f + 0.65f * static_cast<float>(i), 0.1f, side * 1.22f});
  return box;
}
Shape ContainerStack(Dice& dice, int detail) {
  Shape stack;
  int rows = dice(0, 1) > 0.4f ? 2 : 3;
  for (int row = 0; row < rows; ++row)
    stack.Append(Container(dice, detail),
                 {dice(-0.4f, 0.4f), 2.6f * static_cast<float>(row), dice(-0.1f, 0.1f)});
  // One more on the ground beside the stack. At 2.6 from the middle and 2.4 deep it leaves a gap
  // of 0.2, more than the 0.1 by which the stack may be shifted towards it.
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
      // The wall is 0.3 thick, so its faces are at 0.15 and the paint lies 0.02 in front of them.
      float low = dice(0.25f, 0.6f), high = dice(1.8f, 2.3f), z = face * 0.17f;
      Color paint = paints[dice.Number() % std::size(paints)];
      Vec3 a{x - width, low, z}, b{x - width + lean, high, z}, c{x + width + lean, high, z},
          d{x + width, low, z};
      // Seen from the other side the same corners run the other way round, so the order is
      // reversed there to make the front look outwards.
      face < 0 ? wall.Quad(a, b, c, d, paint) : wall.Quad(d, c, b, a, paint);
    }
  return wall;
}
Shape Billboard(Dice& dice, int detail) {
  const Color grounds[] = {Rgb(0xF3B33D), Rgb(0x3A8FBF), Rgb(0xE4573D), Rgb(0x46A37B)};
  Color ground = grounds[dice.Number() % std::size(grounds)];
  Shape board;
  for (float x : {-2.6f, 2.6f}) board.Append(Shape::Box({0.25f, 4, 0.25f}, Rgb(0x6A7076)), {x, 0, 0});
  board.Append(Shape::Box({8, 3.6f, 0.25f}, Rgb(0x50565C)), {0, 3.2f, 0});
  for (float face : {-1.0f, 1.0f}) {
    auto panel = [&](float left, float right, float low, float high, Color color, float lift) {
      // The board ends at 0.125, the ground colour lies at 0.14 and what is on it at 0.16. Each
      // layer needs its own distance, or they would flicker through each other.
      float z = face * (0.14f + lift);
      Vec3 a{left, low, z}, b{left, high, z}, c{right, high, z}, d{right, low, z};
      face < 0 ? board.Quad(a, b, c, d, color) : board.Quad(d, c, b, a, color);
    };
    panel(-3.8f, 3.8f, 3.4f, 6.6f, ground, 0);
    if (detail == 2) continue;
    panel(-3.2f, 0.6f, 5.1f, 5.8f, Lit(0xF7F1E4), 0.02f);
    panel(-3.2f, -0.6f, 4.3f, 4.7f, Lit(0xF7F1E4), 0.02f);
    panel(1.4f, 3.2f, 3.9f, 6.1f, Shade(ground, 0.6f), 0.02f);
  }
  return board;
}
Shape WaterTower(Dice& dice, int detail) {
  Shape tower;
  Color paint = dice(0, 1) > 0.5f ? Rgb(0xD8D2C4) : Rgb(0x7FA7B0);
  int sides = detail == 0 ? 10 : 6;
  // Four legs stand at the corners of a square, at 45, 135, 225 and 315 degrees. From afar a
  // single thick stem in the middle replaces them. Legs are 13 high and the tank starts at 12.5,
  // so their ends are hidden inside it.
  for (int i = 0; i < (detail == 2 ? 1 : 4); ++i) {
    float angle = kPi / 2 * static_cast<float>(i) + 0.785f, out = detail == 2 ? 0 : 2.1f;
    tower.Append(Shape::Trunk(detail == 2 ? 0.7f : 0.16f, detail == 2 ? 0.7f : 0.16f, 13, 4, Rgb(0x7C8286)),
                 {std::cos(angle) * out, 0, std::sin(angle) * out});
  }
  tower.Append(Shape::Trunk(2.6f, 3.2f, 1.2f, sides, Shade(paint, 0.85f)), {0, 12.5f, 0});
  tower.Append(Shape::Trunk(3.2f, 3.2f, 4, sides, paint), {0, 13.7f, 0});
  tower.Append(Shape::Trunk(3.3f, 0.1f, 1.6f, sides, Rgb(0xA8523A)), {0, 17.7f, 0});
  return tower;
}
// Brick halls with saw-tooth roofs and a chimney.
Shape Factory(Dice& dice, int detail) {
  Color brick = Lerp(Rgb(0xA9583C), Rgb(0x8F4B38), dice(0, 1));
  Shape factory = Shape::Box({30, 8, 18}, brick);
  int teeth = detail == 2 ? 1 : 5;
  // The teeth share the length of 30: five are 6 wide, and the one seen from afar spans the whole
  // roof at half the rise. Each slopes up along x and drops straight down at its far end.
  float width = 30.0f / static_cast<float>(teeth);
  for (int i = 0; i < teeth; ++i) {
    float x = -15 + width * static_cast<float>(i), rise = detail == 2 ? 1.5f : 3;
    Vec3 low{x, 8, 0}, high{x + width, 8 + rise, 0}, foot{x + width, 8, 0}, front{0, 0, -9}, back{0, 0, 9};
    factory.Quad(low + back, high + back, high + front, low + front, Rgb(0x5F6468));
    factory.Quad(foot + front, high + front, high + back, foot + back, Rgb(0xA9C3CC));
    factory.Triangle(low + front, high + front, foot + front, brick);
    factory.Triangle(low + back, foot + back, high + back, brick);
  }
  // No throw before this depends on detail, so the same windows are lit at both finer details and
  // none switches as the camera comes nearer.
  if (detail < 2)
    for (float x = -13; x < 14; x += 4.3f)
      for (float side : {-1.0f, 1.0f})
        AddWindow(factory, {x, 2.4f, side * 9.06f}, {2.2f, 3.4f}, dice(0, 1) > 0.6f);
  factory.Append(Shape::Trunk(1.5f, 1, 24, detail == 0 ? 9 : 5, Shade(brick, 0.95f), true), {11, 0, 13});
  // The chimney narrows from 1.5 to 1 over 24, which leaves about 1.05 at a height of 21.5. A
  // radius of 1.08 puts the ring just outside it. Both need the same number of sides, or corners
  // of the chimney would poke through.
  factory.Append(Shape::Trunk(1.08f, 1.08f, 1.4f, detail == 0 ? 9 : 5, Rgb(0xE9E4D8)), {11, 21.5f, 13});
  return factory;
}
Shape OldCar(Dice& dice, int detail) {
  const Color paints[] = {Rgb(0xB8442F), Rgb(0x4C7F9B), Rgb(0xD2B25A), Rgb(0x7F8F6A), Rgb(0xD9D5CC)};
  Color paint = paints[dice.Number() % std::size(paints)];
  Shape car;
  car.Append(Shape::Box({4.2f, 0.65f, 1.7f}, paint), {0, 0.35f, 0});
  car.Append(Shape::Box({2.1f, 0.55f, 1.5f}, detail == 2 ? paint : Rgb(0x39444C)), {-0.2f, 1, 0});
  if (detail < 2) {
    car.Append(Shape::Box({1.9f, 0.07f, 1.52f}, paint), {-0.2f, 1.55f, 0});
    // A wheel is a short trunk tipped over onto its side. Only one end of a trunk is closed, so
    // the direction of the tip depends on the side of the car.
    for (float x : {-1.3f, 1.3f})
      for (float z : {-0.8f, 0.8f})
        car.Place(Shape::Trunk(0.34f, 0.34f, 0.2f, 7, Rgb(0x222326), true),
                  Mat4::Pose({x, 0.34f, z}, Quat::Euler(z > 0 ? 90 : -90, 0, 0)));
  }
  return car;
}
Shape House(Dice& dice, int detail) {
  const Color walls[] = {Rgb(0xD8CDB8), Rgb(0xB98D6B), Rgb(0xC9C4BC), Rgb(0xA7B0AE)};
  Color wall = walls[dice.Number() % std::size(walls)],
        roof = dice(0, 1) > 0.5f ? Rgb(0x8A4A38) : Rgb(0x5D6166);
  float length = dice(9, 16), depth = dice(7, 9), height = dice(4, 8);
  Shape house = Shape::Box({length, height, depth}, wall);
  // The roof overhangs the walls by 0.4 all round, and its rise grows with the depth, so deep and
  // shallow houses have about the same pitch.
  float x = length / 2 + 0.4f, z = depth / 2 + 0.4f, rise = depth * 0.34f;
  Vec3 ridgeA{-x, height + rise, 0}, ridgeB{x, height + rise, 0};
  house.Quad({-x, height, -z}, ridgeA, ridgeB, {x, height, -z}, roof);
  house.Quad({x, height, z}, ridgeB, ridgeA, {-x, height, z}, Shade(roof, 0.9f));
  house.Triangle({-x, height, z}, ridgeA, {-x, height, -z}, wall);
  house.Triangle({x, height, -z}, ridgeB, {x, height, z}, wall);
  // A storey gets windows only if 1.4 fits between their lower edge and the eaves. A height of 5
  // has one row at 1.2; above 5.4 a second one at 4 fits. A length of 9 gives three columns, at
  // -2.9, -0.3 and 2.3.
  if (detail < 2)
    for (float level = 1.2f; level + 1.4f < height; level += 2.8f)
      for (float at = -length / 2 + 1.6f; at < length / 2 - 1; at += 2.6f)
        for (float side : {-1.0f, 1.0f})
          AddWindow(house, {at, level, side * (depth / 2 + 0.05f)}, {1.1f, 1.3f}, dice(0, 1) > 0.45f);
  return house;
}
Shape Warehouse(Dice& dice, int detail) {
  Color wall = dice(0, 1) > 0.5f ? Rgb(0x9FA9AD) : Rgb(0xB9A58A);
  float length = dice(24, 40), depth = dice(14, 20), height = dice(7, 10);
  Shape hall = Shape::Box({length, height, depth}, wall);
  hall.Append(Shape::Box({length + 0.6f, 0.6f, depth + 0.6f}, Shade(wall, 0.75f)), {0, height, 0});
  // The gates are centred on the plane of the wall, so half of their thickness of 0.1 stands out.
  // A length of 24 gets three on each side, at -8, -1 and 6.
  if (detail < 2)
    for (float at = -length / 2 + 4; at < length / 2 - 2; at += 7)
      for (float side : {-1.0f, 1.0f})
        hall.Append(Shape::Box({4, 4.4f, 0.1f}, Rgb(0x4A5560)), {at, 0, side * depth / 2});
  return hall;
}
Shape Pylon(Dice&, int detail) {
  Shape pylon;
  Color steel = Rgb(0x8E979C);
  float height = 22;
  for (float x : {-1.0f, 1.0f})
    for (float z : {-1.0f, 1.0f}) {
      // Away from the finest detail only the two legs on one diagonal remain, where x and z have
      // the same sign. The dice aren't used, so every seed gives the same pylon.
      if (detail > 0 && x != z) continue;
      Vec3 foot{x * 2.2f, 0, z * 2.2f}, top{x * 0.35f, height, z * 0.35f};
      pylon.Place(Shape::Trunk(0.12f, 0.08f, Distance(foot, top), 3, steel),
                  Mat4::Pose(foot, Quat::FromTo({0, 1, 0}, (top - foot).Normalized())));
    }
  // The arms get shorter towards the top: 9 at a height of 14, 7.25 at 17.5 and 5.5 at 21.
  for (float at : {14.0f, 17.5f, 21.0f})
    pylon.Append(Shape::Box({9 - (at - 14) * 0.5f, 0.25f, 0.3f}, steel), {0, at, 0});
  return pylon;
}
Shape Rubble(Dice& dice, int detail) {
  Shape heap;
  int pieces = ByDetail(detail, 6, 3, 1);
  for (int i = 0; i < pieces; ++i) {
    // The lone slab seen from afar is larger than any single piece, as it stands for the whole
    // heap.
    float size = detail == 2 ? 1.2f : dice(0.3f, 0.9f);
    Shape slab = Shape::Box({size * 1.4f, size * 0.5f, size},
                            Shade(dice(0, 1) > 0.7f ? Rgb(0xA5563C) : Rgb(0xA8A59E), dice(0.8f, 1.1f)));
    heap.Place(slab, Mat4::Pose({dice(-0.9f, 0.9f), dice(-0.05f, 0.25f), dice(-0.9f, 0.9f)},
                                Quat::Euler(dice(-25, 25), dice(0, 360), dice(-25, 25))));
  }
  return heap;
}
Shape LampPost(Dice&, int detail) {
  Shape post = Shape::Trunk(0.11f, 0.07f, 7, detail == 0 ? 5 : 3, Rgb(0x6A7076));
  post.Append(Shape::Box({1.6f, 0.1f, 0.12f}, Rgb(0x6A7076)), {0.7f, 6.9f, 0});
  // The lamp is kept at every detail, so that a row of lights doesn't go out in the distance. It
  // overlaps the arm slightly from below, from 6.8 to 6.92 against 6.9.
  post.Append(Shape::Box({0.6f, 0.12f, 0.26f}, Lit(0xFFE9B0)), {1.3f, 6.8f, 0});
  return post;
}
Shape Post(Dice&, int detail) {
  Shape post = Shape::Box({0.09f, 1.05f, 0.09f}, Rgb(0xEDE6D6));
  if (detail == 0) post.Append(Shape::Box({0.1f, 0.2f, 0.1f}, Rgb(0xF26A1B)), {0, 0.72f, 0});
  return post;
}

// Ties a name to its maker. All makers share this signature, which is why some take dice they
// don't use.
struct Kind {
  std::string_view name;
  Shape (*make)(Dice&, int detail);
};
constexpr Kind kKinds[] = {
    {"red-rock", RedRock},
    {"grey-rock", GreyRock},
    {"hoodoo", Hoodoo},
    {"cactus", Cactus},
    {"dry-grass", DryGrass},
    {"grass", Grass},
    {"yucca", Yucca},
    {"fern", Fern},
    {"sagebrush", Sagebrush},
    {"fir", Fir},
    {"birch", Birch},
    {"oak", Oak},
    {"bush", Bush},
    {"stump", Stump},
    {"mangrove", Mangrove},
    {"dead-tree", DeadTree},
    {"reeds", Reeds},
    {"lily-pads", LilyPads},
    {"hut", Hut},
    {"log-pile", LogPile},
    {"tyres", Tyres},
    {"barrier", Barrier},
    {"container", Container},
    {"container-stack", ContainerStack},
    {"graffiti-wall", GraffitiWall},
    {"billboard", Billboard},
    {"water-tower", WaterTower},
    {"factory", Factory},
    {"old-car", OldCar},
    {"house", House},
    {"warehouse", Warehouse},
    {"pylon", Pylon},
    {"rubble", Rubble},
    {"lamp-post", LampPost},
    {"post", Post},
};

}  // namespace

// The search goes through the table in order, so of two equal names the first would win. For an
// unknown name the model is left as it was; otherwise all its details are replaced.
bool MakeSceneryShape(std::string_view name, uint32_t seed, SceneryModel& model) {
  const Kind* kind =
      std::find_if(std::begin(kKinds), std::end(kKinds), [&](const Kind& at) { return at.name == name; });
  if (kind == std::end(kKinds)) return false;
  for (int detail = 0; detail < kSceneryDetails; ++detail) {
    Dice dice(seed);  // the same again, so that a thing keeps its shape when it comes nearer
    model[static_cast<size_t>(detail)] = kind->make(dice, detail);
  }
  return true;
}

}  // namespace game
