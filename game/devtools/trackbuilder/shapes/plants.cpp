/*
 * Builds small plants from painted triangles and offers them as a table of names and makers.
 * Blades makes the tufts that the grasses, the yucca and the fern consist of and that some other
 * plants use as a part; the rest pile up trunks, cones and blobs. Chance comes from the caller's
 * dice, fineness from `detail`, where 0 is the finest. Given dice that start alike, whatever is
 * thrown before `detail` changes the number of throws stays the same at each detail.
 */
#include "game/devtools/trackbuilder/shapes/shape_kinds.h"

namespace game {
namespace {

// Blades that spring from one root. They take the light as the ground does.
Shape Blades(Dice& dice, int count, float height, float spread, float width, Color root, Color tip) {
  Shape tuft;
  for (int i = 0; i < count; ++i) {
    // Each blade strays through at most 0.8 of its own slot in the circle, so that no two start at
    // the same angle. With 4 blades a slot is 90 degrees, and the second blade stands between 90
    // and 162.
    float angle = (static_cast<float>(i) + dice(0, 0.8f)) / static_cast<float>(count) * 2 * kPi;
    // `side` is level and square to `out`. The foot reaches from -side to +side, so a blade is
    // twice `width` across.
    Vec3 out{std::cos(angle), 0, std::sin(angle)}, side{-out.z * width, 0, out.x * width};
    Vec3 top = out * (spread * dice(0.6f, 1.1f)) + Vec3{0, height * dice(0.7f, 1.1f), 0};
    Vec3 foot = out * 0.06f, normal = (Vec3::Up() + out * 0.3f).Normalized();
    tuft.Leaf({foot - side, normal, root}, {top, normal, tip}, {foot + side, normal, root});
  }
  return tuft;
}

Shape DryGrass(Dice& dice, int detail) {
  return Blades(dice, ByDetail(detail, 7, 4, 2), 0.55f, 0.32f, 0.07f, Rgb(0x9B7A42), Rgb(0xE6C981));
}

Shape Grass(Dice& dice, int detail) {
  return Blades(dice, ByDetail(detail, 8, 4, 2), 0.5f, 0.34f, 0.08f, Rgb(0x55702E), Rgb(0xB0C862));
}

Shape Yucca(Dice& dice, int detail) {
  return Blades(dice, ByDetail(detail, 12, 7, 4), 0.85f, 0.8f, 0.07f, Rgb(0x5F6B3A), Rgb(0xAEB777));
}

Shape Fern(Dice& dice, int detail) {
  return Blades(dice, ByDetail(detail, 9, 5, 3), 0.45f, 0.85f, 0.13f, Rgb(0x2F4A22), Rgb(0x7C9F45));
}

Shape Flowers(Dice& dice, int detail) {
  const Color petals[] = {Rgb(0xFFD23E), Rgb(0xF7F3E8), Rgb(0xB07BE0), Rgb(0xF0603C)};
  Color color = dice.Pick(petals);
  Shape flowers = Blades(dice, ByDetail(detail, 5, 2, 1), 0.5f, 0.35f, 0.06f, Rgb(0x55702E), Rgb(0x8FB04E));
  // A head is an open cone of three sides. Turned by 120 degrees it looks the same, so a larger
  // turn would add nothing.
  for (int i = 0; i < ByDetail(detail, 6, 3, 1); ++i)
    flowers.Append(Shape::Lathe({{0.075f, 0}, {0, 0.09f}}, 3, color, color),
                   dice.Around() * dice(0.1f, 0.4f) + Vec3{0, dice(0.3f, 0.5f), 0}, dice(0, 120));
  return flowers;
}

Shape Sagebrush(Dice& dice, int detail) {
  Shape bush =
      Shape::Blob({0.55f, 0.4f, 0.5f}, detail < 2 ? 1 : 0, 0.5f, dice.Number(), Rgb(0x6B6A45), Rgb(0xA8AA78));
  Shape placed;
  placed.Append(bush, {0, 0.22f, 0}, dice(0, 360));
  // These throws come last, so the bush itself keeps its bumps and its turn at the details that go
  // without blades.
  if (detail == 0) placed.Append(Blades(dice, 6, 0.75f, 0.5f, 0.06f, Rgb(0x7B7A50), Rgb(0xC3C08F)));
  return placed;
}

Shape Cactus(Dice& dice, int detail) {
  Shape cactus;
  Color green = Lerp(Rgb(0x5E8A46), Rgb(0x7C9C4E), dice(0, 1));
  int sides = ByDetail(detail, 7, 5, 3);
  auto limb = [&](Vec3 at, float radius, float height) {
    cactus.Append(Shape::Trunk(radius, radius * 0.9f, height, sides, green), at, dice(0, 90));
    // The cone starts with the radius at which the limb ends, 0.9 of its foot, and closes the open
    // top.
    if (detail < 2)
      cactus.Append(Shape::Trunk(radius * 0.9f, 0, radius * 0.9f, sides, Shade(green, 1.15f)),
                    at + Vec3{0, height, 0});
  };
  float height = dice(2.6f, 4.2f);
  limb({}, 0.26f, height);
  // The cast drops the fraction: a throw below 3.99 gives 1, 2 or 3 arms and never 4.
  int arms = detail == 2 ? 1 : static_cast<int>(dice(1, 3.99f));
  for (int i = 0; i < arms; ++i) {
    float angle = dice(0, 2 * kPi), out = 0.62f, base = height * dice(0.35f, 0.6f);
    Vec3 side{std::cos(angle), 0, std::sin(angle)};
    // The arm leaves the stem rising by a quarter of its run, so its 0.62 m end about 0.60 out and
    // 0.15 up. The upright limb starts at 0.62 out and 0.1 up and so hides the joint.
    cactus.Place(Shape::Trunk(0.17f, 0.17f, out, sides, Shade(green, 0.9f)),
                 Mat4::Pose({0, base, 0}, Quat::FromTo({0, 1, 0}, (side + Vec3{0, 0.25f, 0}).Normalized())));
    limb(side * out + Vec3{0, base + 0.1f, 0}, 0.17f, dice(0.7f, 1.3f));
  }
  return cactus;
}

Shape PricklyPear(Dice& dice, int detail) {
  Shape plant;
  for (int i = 0; i < ByDetail(detail, 6, 3, 1); ++i) {
    // The first three pads stand near the ground, later ones sit above them. Only the finest
    // detail has more than three, so only there do the upper pads and their fruit appear.
    Vec3 at = dice.Around() * dice(0.1f, 0.45f) + Vec3{0, i < 3 ? 0.3f : 0.7f, 0};
    plant.Place(Shape::Blob({0.24f, 0.32f, 0.07f}, detail == 0 ? 1 : 0, 0, 1, Rgb(0x55804A), Rgb(0x93B566)),
                Mat4::Pose(at, Quat::Euler(0, dice(0, 180), dice(-25, 25))));
    if (i >= 3) plant.Append(Shape::Trunk(0.06f, 0, 0.13f, 3, Rgb(0xE8457A)), at + Vec3{0, 0.28f, 0});
  }
  return plant;
}

Shape Bush(Dice& dice, int detail) {
  Shape bush;
  // The number of lumps does not change the throws for the first one, so the coarser bushes keep
  // the first lump of the fine one.
  int lumps = detail == 0 ? 3 : 1;
  for (int i = 0; i < lumps; ++i)
    bush.Append(Shape::Blob({dice(0.5f, 0.8f), dice(0.4f, 0.65f), dice(0.5f, 0.8f)}, detail < 2 ? 1 : 0, 0.4f,
                            dice.Number(), Rgb(0x44602A), Rgb(0x86A049)),
                {dice(-0.5f, 0.5f), 0.3f, dice(-0.5f, 0.5f)}, dice(0, 360));
  return bush;
}

Shape Reeds(Dice& dice, int detail) {
  Shape reeds = Blades(dice, ByDetail(detail, 9, 5, 3), 1.7f, 0.45f, 0.07f, Rgb(0x5A6A30), Rgb(0xC4C470));
  for (int i = 0; i < ByDetail(detail, 3, 1, 0); ++i)
    reeds.Append(Shape::Trunk(0.05f, 0.03f, 0.28f, 3, Rgb(0x5A3A22)),
                 {dice(-0.3f, 0.3f), dice(1.2f, 1.6f), dice(-0.3f, 0.3f)});
  return reeds;
}

Shape LilyPads(Dice& dice, int detail) {
  Shape pads;
  // A pad takes the same throws at each detail, and its flower takes none. The coarser plants are
  // thus the first three pads of the fine one, in the same places.
  for (int i = 0; i < (detail == 0 ? 6 : 3); ++i) {
    float size = dice(0.25f, 0.5f);
    Shape pad =
        Shape::Trunk(size, 0, 0.04f, detail == 0 ? 7 : 5, Lerp(Rgb(0x4C7A3A), Rgb(0x7FA04A), dice(0, 1)));
    Vec3 at{dice(-1.6f, 1.6f), 0.03f, dice(-1.6f, 1.6f)};
    pads.Append(pad, at);
    if (detail == 0 && i % 3 == 0)
      pads.Append(Shape::Blob({0.11f, 0.1f, 0.11f}, 0, 0, 1, Rgb(0xE58AA8), Rgb(0xFFE3EC)),
                  at + Vec3{0, 0.1f, 0});
  }
  return pads;
}

}  // namespace

std::span<const ShapeKind> Plants() {
  // The array is static because the span that is returned only points at it.
  static constexpr ShapeKind kinds[] = {
      {"dry-grass", DryGrass}, {"grass", Grass},
      {"yucca", Yucca},        {"fern", Fern},
      {"flowers", Flowers},    {"sagebrush", Sagebrush},
      {"cactus", Cactus},      {"prickly-pear", PricklyPear},
      {"bush", Bush},          {"reeds", Reeds},
      {"lily-pads", LilyPads},
  };
  return kinds;
}

}  // namespace game
