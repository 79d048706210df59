#include "game/devtools/trackbuilder/track_dressing.h"

#include <algorithm>

#include "game/race/track/spline_follower.h"

namespace game {
namespace {

constexpr Color kWhite{0.95f, 0.93f, 0.88f, 1}, kBlack{0.12f, 0.12f, 0.13f, 1},
    kOrange{0.96f, 0.42f, 0.1f, 1}, kSteel{0.62f, 0.65f, 0.68f, 1}, kRed{0.85f, 0.2f, 0.14f, 1},
    kBlue{0.16f, 0.42f, 0.7f, 1};

using MakeDetail = Shape (*)(int detail, Dice& dice);

SceneryModel Model(MakeDetail make, uint32_t seed = 1) {
  SceneryModel model;
  for (int detail = 0; detail < kSceneryDetails; ++detail) {
    Dice dice(seed);
    model[static_cast<size_t>(detail)] = make(detail, dice);
  }
  return model;
}

// A triangle of cloth that is seen from both sides.
void AddPennant(Shape& shape, Vec3 foot, Vec3 size, Color color) {
  Vec3 top = foot + Vec3{0, size.y, 0}, tip = foot + Vec3{size.x, size.y / 2, 0};
  shape.Triangle(foot, top, tip, color, {0, 0.4f, -1});
  shape.Triangle(foot, tip, top, color, {0, 0.4f, 1});
}

// x across the road, z along it.
Shape Tower(int detail) {
  Shape tower;
  if (detail > 0) return Shape::Box({0.6f, 5.6f, 0.6f}, kSteel);
  for (float x : {-0.3f, 0.3f})
    for (float z : {-0.3f, 0.3f}) tower.Append(Shape::Box({0.08f, 5.6f, 0.08f}, kSteel), {x, 0, z});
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

// A banner across the road. The goal's is chequered.
Shape Gate(int detail, bool goal) {
  Shape gate;
  constexpr float kReach = 3.9f, kBottom = 4.3f, kHeight = 1.2f;
  for (float side : {-1.0f, 1.0f}) gate.Append(Tower(detail), {side * kReach, 0, 0});
  Color color = goal ? kWhite : kOrange;
  gate.Append(Shape::Box({2 * kReach, kHeight, 0.3f}, color), {0, kBottom, 0});
  if (goal) {
    int columns = detail == 0 ? 18 : 9, rows = detail == 0 ? 3 : 2;
    float width = 2 * kReach / static_cast<float>(columns), height = kHeight / static_cast<float>(rows);
    for (int row = 0; row < rows; ++row)
      for (int column = 0; column < columns; ++column)
        if ((row + column) % 2 == 0) {
          float x = -kReach + (static_cast<float>(column) + 0.5f) * width,
                y = kBottom + static_cast<float>(row) * height;
          for (float face : {-1.0f, 1.0f}) {
            float l = x - face * width / 2, r = x + face * width / 2, z = -face * 0.16f;
            gate.Quad({l, y, z}, {l, y + height, z}, {r, y + height, z}, {r, y, z}, kBlack);
          }
        }
  } else {
    // Chevrons that point ahead.
    for (int i = -2; i <= 2; ++i)
      for (float face : {-1.0f, 1.0f}) {
        float x = static_cast<float>(i) * 1.3f, z = -face * 0.16f, w = face * 0.34f;
        float low = kBottom + 0.2f, high = kBottom + 0.6f, thick = 0.32f;
        gate.Quad({x - w, low, z}, {x - w, low + thick, z}, {x, high + thick, z}, {x, high, z}, kWhite);
        gate.Quad({x, high, z}, {x, high + thick, z}, {x + w, low + thick, z}, {x + w, low, z}, kWhite);
      }
  }
  for (float side : {-1.0f, 1.0f}) {  // pennants on the towers
    gate.Append(Shape::Box({0.05f, 1.6f, 0.05f}, kSteel), {side * kReach, 5.6f, 0});
    AddPennant(gate, {side * kReach, 6.6f, 0}, {side * 1.1f, 0.6f, 0}, goal ? kRed : kBlue);
  }
  return gate;
}

// A row of boards that drops when the race begins; it lies open.
Shape StartRamp(int detail, Dice&) {
  Shape ramp;
  for (int i = 0; i < (detail == 0 ? 6 : 1); ++i)
    ramp.Append(Shape::Box({detail == 0 ? 0.6f : 3.9f, 0.03f, 0.5f}, i % 2 == 0 ? kSteel : kOrange),
                {detail == 0 ? -1.65f + 0.66f * static_cast<float>(i) : 0, 0, 0});
  return ramp;
}

// `side` 1 points to the right of the riders who come towards it.
Shape ArrowBoard(int detail, float side) {
  Shape board;
  board.Append(Shape::Box({0.08f, 1.3f, 0.08f}, kSteel), {-0.7f, 0, 0});
  board.Append(Shape::Box({0.08f, 1.3f, 0.08f}, kSteel), {0.7f, 0, 0});
  board.Append(Shape::Box({1.9f, 0.8f, 0.06f}, kOrange), {0, 0.8f, 0});
  if (detail < 2)
    for (float x : {-0.55f, 0.05f, 0.65f}) {
      auto point = [&](float across, float y) { return Vec3{side * (x + across), y, -0.04f}; };
      auto stripe = [&](Vec3 a, Vec3 b, Vec3 c, Vec3 d) {
        side > 0 ? board.Quad(a, b, c, d, kWhite) : board.Quad(d, c, b, a, kWhite);
      };
      stripe(point(-0.3f, 0.88f), point(0, 1.2f), point(0.22f, 1.2f), point(-0.08f, 0.88f));
      stripe(point(0, 1.2f), point(-0.3f, 1.52f), point(-0.08f, 1.52f), point(0.22f, 1.2f));
    }
  return board;
}

Shape Flag(int detail, Dice&) {
  Shape flag = Shape::Box({0.05f, 1.5f, 0.05f}, kWhite);
  if (detail < 2) AddPennant(flag, {0, 1, 0}, {0.55f, 0.5f, 0}, kOrange);
  return flag;
}

// A post with a length of tape to the next one, 4 m along z.
Shape Tape(int detail, Dice&) {
  Shape tape;
  if (detail < 2) tape.Append(Shape::Box({0.07f, 0.95f, 0.07f}, kWhite));
  for (float face : {-1.0f, 1.0f}) {
    int pieces = detail == 0 ? 4 : 1;
    for (int i = 0; i < pieces; ++i) {
      float from = 4.0f * static_cast<float>(i) / static_cast<float>(pieces),
            to = from + 4.0f / static_cast<float>(pieces);
      auto sag = [](float z) { return 0.82f - 0.12f * (1 - (z / 2 - 1) * (z / 2 - 1)); };
      Vec3 a{0, sag(from), from}, b{0, sag(from) + 0.13f, from}, c{0, sag(to) + 0.13f, to}, d{0, sag(to), to};
      Color color = i % 2 == 0 ? kRed : kWhite;
      if (face > 0) tape.Quad(a, b, c, d, color, {1, 0.4f, 0});
      if (face < 0) tape.Quad(d, c, b, a, color, {-1, 0.4f, 0});
    }
  }
  return tape;
}

Shape Person(int detail, Dice& dice) {
  const Color shirts[] = {kOrange, kBlue, kRed, kWhite, {0.9f, 0.75f, 0.25f, 1}, {0.3f, 0.5f, 0.35f, 1}};
  Color shirt = shirts[dice.Number() % std::size(shirts)],
        skin = Lerp(Color{0.45f, 0.3f, 0.22f, 1}, Color{0.9f, 0.72f, 0.58f, 1}, dice(0, 1));
  Color trousers = Lerp(Color{0.2f, 0.24f, 0.32f, 1}, Color{0.5f, 0.42f, 0.32f, 1}, dice(0, 1));
  bool cheering = dice(0, 1) > 0.45f;
  Shape person;
  if (detail == 2) {
    person.Append(Shape::Box({0.42f, 1.6f, 0.3f}, shirt));
    return person;
  }
  int sides = detail == 0 ? 6 : 4;
  person.Append(Shape::Trunk(0.15f, 0.18f, 0.82f, sides, trousers));
  person.Append(Shape::Trunk(0.18f, 0.22f, 0.58f, sides, shirt, true), {0, 0.82f, 0});
  person.Append(Shape::Blob({0.12f, 0.15f, 0.13f}, detail == 0 ? 1 : 0, 0, 1, skin,
                            dice(0, 1) > 0.5f ? shirt : Color{0.25f, 0.17f, 0.12f, 1}),
                {0, 1.56f, 0});
  for (float side : {-1.0f, 1.0f}) {
    float angle = cheering ? side * -dice(15, 40) : side * 165;
    person.Place(Shape::Trunk(0.055f, 0.05f, 0.6f, 3, cheering ? skin : shirt),
                 Mat4::Pose({side * 0.22f, 1.32f, 0}, Quat::Euler(0, 0, angle)));
  }
  return person;
}

constexpr float kMastHeight = 7.5f;

// Its lamps look along x, down to the road.
Shape Mast(int detail, Dice&) {
  Shape mast = Shape::Trunk(0.12f, 0.08f, kMastHeight, detail == 0 ? 6 : 3, kSteel);
  if (detail == 2) return mast;
  constexpr Color kLamp{1, 0.93f, 0.75f, 0};  // shines by night
  for (float z : {-0.45f, 0.45f}) {
    Mat4 pose = Mat4::Pose({0.12f, kMastHeight - 0.25f, z}, Quat::Euler(0, 0, -35));
    mast.Place(Shape::Box({0.22f, 0.45f, 0.7f}, kBlack), pose);
    Shape glass;
    glass.Quad({0.13f, 0.04f, -0.3f}, {0.13f, 0.41f, -0.3f}, {0.13f, 0.41f, 0.3f}, {0.13f, 0.04f, 0.3f},
               kLamp);
    mast.Place(glass, pose);
  }
  return mast;
}

// A stretch of road or railway, 1 m long and to be stretched. It lies a little above the ground.
Shape RoadPiece(int detail, Dice&) {
  Shape road;
  auto strip = [&](float left, float right, float from, float to, float y, Color color) {
    road.Quad({left, y, from}, {left, y, to}, {right, y, to}, {right, y, from}, color, {0, 1, 0});
  };
  constexpr Color kAsphalt{0.36f, 0.36f, 0.38f, 1}, kGravel{0.6f, 0.55f, 0.46f, 1};
  strip(-5, 5, 0, 1, 0.12f, kGravel);
  strip(-3.8f, 3.8f, 0, 1, 0.2f, kAsphalt);
  if (detail < 2) strip(-0.12f, 0.12f, 0.2f, 0.6f, 0.25f, kWhite);
  return road;
}
Shape RailPiece(int detail, Dice&) {
  Shape rails;
  constexpr Color kBallast{0.52f, 0.47f, 0.42f, 1}, kSleeper{0.33f, 0.25f, 0.2f, 1};
  auto strip = [&](float left, float right, float from, float to, float y, Color color) {
    rails.Quad({left, y, from}, {left, y, to}, {right, y, to}, {right, y, from}, color, {0, 1, 0});
  };
  strip(-1.9f, 1.9f, 0, 1, 0.4f, kBallast);
  for (float side : {-1.0f, 1.0f}) {  // the bank's slopes
    Vec3 a{side * 3, -0.2f, 0}, b{side * 1.9f, 0.4f, 0}, on{0, 0, 1};
    side > 0 ? rails.Quad(b, b + on, a + on, a, kBallast) : rails.Quad(a, a + on, b + on, b, kBallast);
  }
  constexpr int kSleepers = 12;
  for (int i = 0; detail == 0 && i < kSleepers; ++i) {
    float at = static_cast<float>(i) / kSleepers;
    strip(-1.3f, 1.3f, at, at + 0.4f / kSleepers, 0.45f, kSleeper);
  }
  for (float side : {-0.78f, 0.78f}) strip(side - 0.06f, side + 0.06f, 0, 1, 0.56f, kSteel);
  return rails;
}

// Places in the course of the track, as riders see them.
class Roadside {
 public:
  Roadside(const SplineFollower& follower, const TrackRootSpline& spline, Scenery& scenery)
      : follower_(follower), spline_(spline), scenery_(scenery) {}

  // `side` metres to the right of the road's edge when positive, to the left of it when negative, 0 on the
  // road. Turned so that the model's z runs along the track.
  Vec3 Put(const SceneryModel& model, float x, float side, int details = kSceneryDetails, float turn = 0,
           float scale = 1) {
    SplineFollower::SplineReadout at;
    follower_.Read({x, 0, 0}, at);
    Vec3 forward = Vec3{at.direction.x, 0, at.direction.z}.Normalized();
    Vec3 right{forward.z, 0, -forward.x};
    float edge = side == 0 ? 0 : (spline_.GetWidth(at.t) / 2) * (side > 0 ? 1.0f : -1.0f) + side;
    Vec3 place = at.point + right * edge;
    if (side != 0) place.y = scenery_.Ground(place.x, place.z) - 0.05f;
    scenery_.Add(model,
                 Mat4::Pose(place, Quat::Look(forward) * Quat::Euler(0, turn, 0), {scale, scale, scale}),
                 details);
    return place;
  }
  TrackLamp PutLamp(const SceneryModel& mast, float x, float side) {
    SplineFollower::SplineReadout road;
    follower_.Read({x, 0, 0}, road);
    Vec3 lamp = Put(mast, x, side, kSceneryDetails, side > 0 ? 180 : 0) + Vec3{0, kMastHeight, 0};
    return {lamp, Quat::Look(road.point - lamp).EulerAngles()};
  }

 private:
  const SplineFollower& follower_;
  const TrackRootSpline& spline_;
  Scenery& scenery_;
};

}  // namespace

std::vector<TrackLamp> DressTrack(const TrackPlan& plan, const TrackRootSpline& spline, int seed,
                                  Scenery& scenery) {
  Roadside roadside(*spline.object().Find<SplineFollower>(), spline, scenery);
  Dice dice(static_cast<uint32_t>(seed) + 77);

  roadside.Put(Model([](int detail, Dice&) { return Gate(detail, false); }), plan.startX + 6, 0,
               Scenery::kAlwaysShown);
  roadside.Put(Model(StartRamp), plan.startX + 1.2f, 0, 1);
  roadside.Put(Model([](int detail, Dice&) { return Gate(detail, true); }), plan.goalX + 1, 0,
               Scenery::kAlwaysShown);

  SceneryModel tape = Model(Tape), flag = Model(Flag), mast = Model(Mast);
  std::vector<TrackLamp> lamps{roadside.PutLamp(mast, plan.startX + 12, 7),
                               roadside.PutLamp(mast, plan.goalX - 9, -7)};
  SceneryModel rightBoard = Model([](int detail, Dice&) { return ArrowBoard(detail, 1); });
  SceneryModel leftBoard = Model([](int detail, Dice&) { return ArrowBoard(detail, -1); });
  std::vector<SceneryModel> people;
  for (uint32_t i = 1; i <= 10; ++i) people.push_back(Model(Person, i));
  auto crowd = [&](float from, float to, float side, int count) {
    for (int i = 0; i < count; ++i)
      roadside.Put(people[dice.Number() % people.size()], dice(from, to), side * dice(3.4f, 6.5f),
                   kSceneryDetails, side * dice(-110, -60), dice(0.92f, 1.06f));
  };

  for (float side : {-1.0f, 1.0f}) {  // a lane of tape and people at start and goal
    for (float x = plan.startX - 6; x < plan.startX + 22; x += 4) roadside.Put(tape, x, side * 2.2f, 2);
    for (float x = plan.goalX - 24; x < plan.goalX + 20; x += 4) roadside.Put(tape, x, side * 2.2f, 2);
    crowd(plan.startX - 4, plan.startX + 20, side, 9);
    crowd(plan.goalX - 20, plan.goalX + 16, side, 14);
  }
  for (const PlanZone& zone : plan.zones) {
    if (zone.kind != PlanZone::Kind::Corner) continue;
    float outside = zone.piece.angle > 0 ? -1.0f : 1.0f;
    lamps.push_back(roadside.PutLamp(mast, Lerp(zone.start, zone.end, 0.45f), outside * 6));
    for (float x = zone.start; x < zone.end; x += 4) roadside.Put(tape, x, outside * 5.2f, 2);
    for (float share : {0.12f, 0.32f, 0.52f})
      roadside.Put(zone.piece.angle > 0 ? rightBoard : leftBoard, Lerp(zone.start, zone.end, share),
                   outside * 2.1f, kSceneryDetails, outside * 25, 1.1f);
  }
  for (const PlannedJump& jump : plan.jumps) {
    for (float side : {-1.0f, 1.0f}) roadside.Put(flag, jump.lip - 0.4f, side * 0.35f, 2);
    if (jump.airTime < 1) continue;
    float side = dice(0, 1) > 0.5f ? 1.0f : -1.0f;
    lamps.push_back(roadside.PutLamp(mast, jump.touchdown + 4, -side * 4));
    crowd(jump.lip + 4, jump.touchdown + 8, side, 12);
    for (float x = jump.lip + 2; x < jump.touchdown + 10; x += 4) roadside.Put(tape, x, side * 2.9f, 2);
  }
  return lamps;
}

void DressRoute(PassingTraffic traffic, const Landscape& landscape, Scenery& scenery) {
  SceneryModel piece = Model(traffic == PassingTraffic::Train ? RailPiece : RoadPiece);
  const std::vector<Vec3>& route = landscape.Route();
  for (size_t i = 0; i + 1 < route.size(); ++i) {
    Vec3 way = route[i + 1] - route[i];
    scenery.Add(piece, Mat4::Pose(route[i], Quat::Look(way), {1, 1, way.Length()}), Scenery::kAlwaysShown);
  }
}

}  // namespace game
