/*
 * Builds models that are scattered or that move: tufts and flowers, the turning parts of a
 * windpump and a crane, and things that fly or float. The origin of a moving part suits its
 * movement, so the wheel lies about its hub, the jib about the mast and a flock about the centre
 * of its circle. No builder looks at the detail, so every level gets the same model from the same
 * seed. LooseShapes() lists them by name.
 */
#include "engine/math/angles.h"
#include "game/devtools/trackbuilder/shapes/shape_kinds.h"

namespace game {
namespace {

// Single triangles: grass is drawn from both sides.
Shape Tuft(Dice& dice, int count, float height, float spread, float width, Color root, Color tip) {
  Shape tuft;
  for (int i = 0; i < count; ++i) {
    // Steps of 137.5 degrees, the golden angle, spread the blades fairly evenly whatever their
    // count.
    Vec3 out = Quat::Euler(0, 137.5f * static_cast<float>(i), 0) * Vec3::Forward();
    Vec3 foot = out * (spread * dice(0.1f, 0.8f)) - Vec3{0, 0.04f, 0}, side = dice.Around() * width;
    Vec3 top = foot + out * (spread * dice(0.25f, 0.6f)) + Vec3{0, height * dice(0.55f, 1.1f), 0};
    tuft.Triangle(foot - side, foot + side, top, root, Vec3::Up());
    // Triangle adds its corners in the order given, so the last one is the top; Blossoms counts on
    // that order, too.
    tuft.vertices.back().color = Shade(tip, dice(0.85f, 1.1f));
  }
  return tuft;
}

Shape Blossoms(Dice& dice, Color petals) {
  Shape plant = Tuft(dice, 4, 0.5f, 0.3f, 0.03f, Rgb(0x55702E), Rgb(0x8FB04E));
  // Has to match the four blades asked for above. The first 12 vertices belong to the blades,
  // three each, so blade 2 has its top at index 8; the flowers are added behind them.
  for (size_t blade = 0; blade < 4; ++blade) {
    Vec3 top = plant.vertices[3 * blade + 2].position, side = dice.Around() * 0.075f;
    // At right angles to `side` and lifted a little, which makes the flower a tilted diamond round
    // the top of the blade.
    Vec3 up = Vec3{side.z, 0.09f, -side.x} * 0.65f;
    plant.Quad(top - side, top + up, top + side, top - up, petals, Vec3::Up());
  }
  return plant;
}

// About its hub, facing -z.
Shape WindpumpWheel(Dice&, int) {
  constexpr int kBlades = 14;
  Shape wheel;
  for (int i = 0; i < kBlades; ++i) {
    Quat turn = Quat::Euler(0, 0, 360 * static_cast<float>(i) / kBlades);
    auto corner = [&](float x, float y) {
      // Blades 0 and 7 are red, opposite each other, which makes the turning easy to see.
      return Shape::Vertex{turn * Vec3{x, y, 0}, Vec3::Up(), Rgb(i % 7 == 0 ? 0xC8452E : 0xDAD6CC)};
    };
    wheel.Leaf(corner(0, 0.2f), corner(-0.36f, 2.1f), corner(0.36f, 2.1f));
  }
  return wheel;
}

Shape CraneJib(Dice&, int) {
  constexpr Color kCable = Rgb(0x50565C);
  Shape jib;
  // x = 0 is the axis of the mast, with 8 behind it for the counterweight and 24 ahead for the
  // load.
  jib.Beam({-8, 0, 0}, {24, 0, 0}, 0.55f, 3, Rgb(0xF2B62E));
  jib.Append(Shape::Box({3, 2.2f, 1.6f}, Rgb(0x8E9296)), {-7, -2, 0});
  jib.Append(Shape::Box({0.6f, 0.6f, 0.6f}, Lit(0xD8502E)), {24, 0.4f, 0});
  for (float x : {-7.0f, 17.0f}) jib.Beam({0, 5, 0}, {x, 0, 0}, 0.13f, 3, kCable);
  jib.Beam({15, -8, 0}, {15, 0, 0}, 0.07f, 3, kCable);
  jib.Append(Shape::Box({4, 1, 1.5f}, Rgb(0xA5563C)), {15, -9, 0});
  // The load hangs overhead, so its underside shows.
  jib.Quad({13, -9, -0.75f}, {17, -9, -0.75f}, {17, -9, 0.75f}, {13, -9, 0.75f}, Rgb(0x74402E));
  return jib;
}

// From its basket up. By night the burner shines through the pale gores.
Shape Balloon(Color cloth) {
  constexpr int kGores = 12;
  Shape skin =
      Shape::Lathe({{1.1f, 3}, {6, 10}, {7, 14}, {5, 18.2f}, {0, 20}}, kGores, cloth, cloth).Faceted();
  // Relies on Faceted() to leave three vertices in a row for each triangle, so that a triangle
  // changes colour as a whole.
  for (size_t i = 0; i < skin.vertices.size(); i += 3) {
    Vec3 middle = skin.vertices[i].position + skin.vertices[i + 1].position + skin.vertices[i + 2].position;
    // With 12 gores the sine changes sign every 30 degrees: a middle at 15 degrees gives sin 90
    // and turns pale, one at 45 gives sin 270 and keeps its cloth. The sum of the corners serves
    // as well as their mean, as only the direction counts.
    if (std::sin(ArcTangent(middle.z, middle.x) * (kGores / 2)) < 0) continue;
    for (size_t corner = i; corner < i + 3; ++corner)
      skin.vertices[corner].color = Rgb(0xFAF0DC).WithAlpha(0.4f);
  }
  skin.Append(Shape::Box({1.5f, 1.3f, 1.5f}, Lit(0x8A6238)), {0, 0.6f, 0});
  return skin;
}

// On a circle, heading clockwise. Their bodies are level with the origin, so that a change of the whole
// flock's height beats all wings.
Shape Flock(Dice& dice, Color feathers) {
  Shape bird, flock;
  auto corner = [](Vec3 place, Color color) { return Shape::Vertex{place, Vec3::Up(), color}; };
  Color dark = Shade(feathers, 0.6f);
  bird.Leaf(corner({0, 0, 0.65f}, feathers), corner({0.13f, 0, -0.6f}, dark),
            corner({-0.13f, 0, -0.6f}, dark));
  for (float side : {-1.0f, 1.0f}) {
    Shape::Vertex front = corner({0, 0, 0.28f}, feathers), back = corner({0, 0, -0.16f}, feathers),
                  elbow = corner({side * 0.65f, 0.42f, 0.3f}, feathers),
                  tip = corner({side * 1.6f, 0.5f, -0.25f}, dark);
    bird.Leaf(front, elbow, back);
    bird.Leaf(elbow, tip, corner({side * 0.45f, 0.29f, 0}, feathers));
  }
  // Each bird starts at -x, looking along z, and its place and heading turn by the same angle, so
  // it flies at right angles to the radius.
  for (float angle : {0.0f, 16.0f, 27.0f, 49.0f, 150.0f, 171.0f})
    flock.Append(bird, Quat::Euler(0, angle, 0) * Vec3{-dice(11, 19), 0, 0}, angle, dice(0.8f, 1.15f));
  return flock;
}

Shape Boat(Dice&, int) {
  constexpr Color kHull = Rgb(0xC8552E), kInside = Rgb(0xB89468);
  Shape boat;
  Vec3 bow{0, 0.55f, 2.3f}, keel{0, -0.1f, 1.3f};
  // Two mirrored halves that meet in bow and keel, both at x = 0.
  for (float side : {-1.0f, 1.0f}) {
    Vec3 waist{side * 0.75f, 0.4f, 0.5f}, stern{side * 0.6f, 0.4f, -1.9f}, heel{side * 0.35f, -0.1f, -1.8f};
    boat.Sheet(bow, waist, {side * 0.45f, -0.1f, 0.4f}, keel, kHull);
    boat.Sheet(waist, stern, heel, {side * 0.45f, -0.1f, 0.4f}, kHull);
  }
  boat.Append(Shape::Box({1.1f, 0.4f, 2.5f}, kInside), {0, -0.1f, -0.65f});
  boat.Beam({0, 0.3f, 1.7f}, {0, 1.5f, 2}, 0.04f, 3, kInside);
  boat.Append(Shape::Box({0.26f, 0.34f, 0.26f}, Lit(0xF2EDE0)), {0, 1.2f, 2.15f});
  return boat;
}

// It flies along z. By night its wing tips shine.
Shape Plane(Dice&, int) {
  constexpr Color kBody = Rgb(0xF0582E), kWings = Rgb(0xFAF0DC);
  Shape plane;
  plane.Beam({0, 0, -3}, {0, 0, 2.2f}, 0.48f, 5, kBody);
  // Seen from below, too.
  plane.Sheet({-3.5f, -0.1f, 0}, {-3.5f, -0.1f, 1.2f}, {3.5f, -0.1f, 1.2f}, {3.5f, -0.1f, 0}, kWings);
  plane.Sheet({-1.3f, 0.15f, -3}, {-1.3f, 0.15f, -2.4f}, {1.3f, 0.15f, -2.4f}, {1.3f, 0.15f, -3}, kWings);
  plane.Append(Shape::Box({0.12f, 1.4f, 0.9f}, kBody), {0, 0.2f, -2.7f});
  // The lights reach in to 3.45 and so cover the ends of the wings at 3.5.
  for (float x : {-3.7f, 3.7f})
    plane.Append(Shape::Box({0.5f, 0.22f, 1.4f}, Lit(0xF0582E)), {x, -0.2f, 0.6f});
  return plane;
}

// A board that is read from both sides.
Shape TurningSign(Dice&, int) {
  Shape sign;
  // Lowered by half its height, so that the sign turns about its middle.
  sign.Append(Shape::Box({3.2f, 1.3f, 0.25f}, Rgb(0xF56B1A)), {0, -0.65f, 0});
  // The word lies 0.16 out, in front of the board's face at 0.125, and the second copy is turned,
  // not mirrored.
  for (float turn : {0.0f, 180.0f})
    sign.Append(Lettering("ZELT", 0.8f, Lit(0xF7F1E4)), Quat::Euler(0, turn, 0) * Vec3{0, 0, -0.16f}, turn);
  return sign;
}

}  // namespace

// The lambdas fix sizes and colours, so that one builder serves several kinds.
std::span<const ShapeKind> LooseShapes() {
  static constexpr ShapeKind kinds[] = {
      {"green-tuft",
       [](Dice& dice, int) { return Tuft(dice, 9, 0.55f, 0.42f, 0.045f, Rgb(0x6A8A36), Rgb(0xBCD468)); }},
      {"dry-tuft",
       [](Dice& dice, int) { return Tuft(dice, 9, 0.55f, 0.3f, 0.035f, Rgb(0xA8853F), Rgb(0xF4DC94)); }},
      {"sedge",
       [](Dice& dice, int) { return Tuft(dice, 9, 0.85f, 0.4f, 0.04f, Rgb(0x5A7A38), Rgb(0xC8D27A)); }},
      {"poppies", [](Dice& dice, int) { return Blossoms(dice, Rgb(0xF8482A)); }},
      {"buttercups", [](Dice& dice, int) { return Blossoms(dice, Rgb(0xFFD83A)); }},
      {"irises", [](Dice& dice, int) { return Blossoms(dice, Rgb(0xA880F4)); }},
      {"windpump-wheel", WindpumpWheel},
      {"crane-jib", CraneJib},
      {"red-balloon", [](Dice&, int) { return Balloon(Rgb(0xF0582E)); }},
      {"blue-balloon", [](Dice&, int) { return Balloon(Rgb(0x2FA7C5)); }},
      {"dark-birds", [](Dice& dice, int) { return Flock(dice, Rgb(0x3A3230)); }},
      {"white-birds", [](Dice& dice, int) { return Flock(dice, Rgb(0xFFFFFF)); }},
      {"boat", Boat},
      {"plane", Plane},
      {"turning-sign", TurningSign},
  };
  return kinds;
}

}  // namespace game
