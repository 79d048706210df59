#include "game/devtools/trackbuilder/track_plan.h"

#include <algorithm>
#include <array>
#include <functional>
#include <span>

#include "game/devtools/trackbuilder/checks/reference_rider.h"
#include "game/devtools/trackbuilder/road/paving.h"
#include "game/devtools/trackbuilder/road/track_pieces.h"

namespace game {
namespace {

constexpr float kStartX = 14;         // the bike waits here; the road behind it is for looks
constexpr float kStartStraight = 46;  // from the first key
constexpr float kGoalStraight = 24;   // from the last piece to the line
constexpr float kRunOut = 95;         // to brake and roll out
constexpr float kLongestCurve = 14;   // metres between key points, so that the land follows the road
constexpr float kLargestCurveAngle = 20 * kRadians;
constexpr float kSharpestRamp = 12;       // metres of radius
constexpr float kLipStraight = 1.6f;      // both wheels leave at the lip's angle
constexpr float kLift = 0.83f;            // of the lip's angle that a bike takes along into the air
constexpr float kKept = 0.92f;            // of the speed after a landing
constexpr float kCanyonMargin = 2;        // metres that the slowest bike comes down behind the edge
constexpr float kTouchdownShare = 0.15f;  // how far down the landing slope the slowest bike's flight ends
constexpr float kLongestSlide = 32;       // metres on both sides of an apex
constexpr float kLandingRadius = 20;      // metres, from the landing slope into the flat

float Tan(float degrees) { return std::tan(degrees * kRadians); }

class Planner {
 public:
  Planner(TrackPlan& plan, std::vector<LevelProblem>& problems) : plan_(plan), problems_(problems) {
    key_.forward = {1, 0, 0};
    plan_.keys.push_back(key_);
  }

  void Lay(const LevelRecipe& recipe);

 private:
  // --- pieces
  void Straight(const LevelPiece& piece);
  void Turn(const LevelPiece& piece);
  void Bumps(const LevelPiece& piece);
  void Jump(const LevelPiece& piece);
  void TutorialZone(const LevelPiece& piece);
  void Library(const LevelPiece& piece);
  void Lesson(const LevelPiece& piece) {
    plan_.lessons.push_back({key_.x > kStartStraight ? key_.x : plan_.startX, piece.name});
  }

  struct Flight {
    float lipX, lipY, speed, angle;
    float time = 0, touchdownX = 0, descent = 0;
  };
  void Ramp(const LevelPiece& piece);
  bool Fly(const LevelPiece& piece, Flight& flight, float landingTop, float newGround, float& slope,
           float& topX);
  void Gap(const LevelPiece& piece, float topX, float landingTop);
  void Land(float slope, float newGround, const Flight& flight);
  void AddCorner(LevelPiece piece, float start, float end, float side);
  void AddMoveZone(const LevelPiece& piece, const Flight& flight);
  void AddTutorialZone(const LevelPiece& piece, float x);
  // Lays the triggers that have waited for this moment of a jump or turn.
  void LayWaiting(TriggerPlace place, float x);

  // --- moving on
  // To `distance` metres further, arriving at that height with that slope. `ground` is the land's new height.
  void Go(float distance, float height, float slope, float ground);
  void GoFlat(float distance) { Go(distance, key_.position.y, 0, key_.ground); }
  // The road breaks here: from now on it has another slope.
  void Kink(float slope) { plan_.keys.back().slopeOut = key_.slopeOut = slope; }
  void Fail(const LevelPiece& piece, std::string text) {
    problems_.push_back({piece.line, key_.x, std::move(text)});
  }

  struct Kind {
    const char* name;
    void (Planner::*lay)(const LevelPiece&);
  };
  static const Kind kKinds[];

  TrackPlan& plan_;
  std::vector<LevelProblem>& problems_;
  ReferenceRider rider_;
  PlanKey key_;                      // where the road ends so far, and how it goes on
  float heading_ = 0;                // radians from +x, to the right
  bool riding_ = true;               // the reference rider is on the ground
  std::vector<LevelPiece> waiting_;  // triggers that stand at a moment of the coming piece
};

const Planner::Kind Planner::kKinds[] = {
    {"straight", &Planner::Straight},
    {"turn", &Planner::Turn},
    {"whoops", &Planner::Bumps},
    {"rollers", &Planner::Bumps},
    {"jump", &Planner::Jump},
    {"table", &Planner::Jump},
    {"canyon", &Planner::Jump},
    {"kicker", &Planner::Jump},
    {"midpoint", &Planner::TutorialZone},
    {"flag", &Planner::TutorialZone},
    {"slow-down", &Planner::TutorialZone},
    {"throttle", &Planner::TutorialZone},
    {"piece", &Planner::Library},
    {"lesson", &Planner::Lesson},
};

void Planner::Go(float distance, float height, float slope, float ground) {
  if (distance <= 0) return;
  int pieces = std::max({1, static_cast<int>(std::ceil(distance / kLongestCurve)),
                         static_cast<int>(std::ceil(std::abs(key_.bend) * distance / kLargestCurveAngle))});
  float step = distance / static_cast<float>(pieces);
  PlanKey from = key_;
  float slopeFrom = from.slopeOut * distance, slopeTo = slope * distance;
  for (int i = 1; i <= pieces; ++i) {
    // Cubic through both ends with their slopes.
    float u = static_cast<float>(i) / static_cast<float>(pieces), v = 1 - u;
    float y = from.position.y * (1 + 2 * u) * v * v + slopeFrom * u * v * v + height * u * u * (3 - 2 * u) -
              slopeTo * u * u * v;
    float dy =
        6 * u * v * (height - from.position.y) + slopeFrom * v * (1 - 3 * u) + slopeTo * u * (3 * u - 2);

    float turned = key_.bend * step;
    float handle = std::abs(turned) < 1e-4f ? step / 3 : 4.0f / 3 * std::tan(turned / 4) / key_.bend;
    float next = heading_ + turned;
    Vec3 moved = std::abs(turned) < 1e-4f ? key_.forward * step
                                          : Vec3{(std::sin(next) - std::sin(heading_)) / key_.bend, 0,
                                                 (std::cos(next) - std::cos(heading_)) / key_.bend};
    heading_ = next;
    plan_.keys.back().handleOut = handle;

    key_.x += step;
    key_.position = {key_.position.x + moved.x, y, key_.position.z + moved.z};
    key_.forward = {std::cos(heading_), 0, -std::sin(heading_)};
    key_.slopeIn = key_.slopeOut = i == pieces ? slope : dy / distance;
    key_.handleIn = handle;
    key_.ground = Lerp(from.ground, ground, u * u * (3 - 2 * u));
    plan_.keys.push_back(key_);
    if (riding_) rider_.Ride(step, (y - plan_.keys[plan_.keys.size() - 2].position.y) / step);
  }
}

void Planner::Straight(const LevelPiece& piece) {
  if (piece.length <= 0) return Fail(piece, "a straight needs a length");
  // Deep ground fades in and out at the ends.
  key_.softTerrain = piece.soft;
  float ground = key_.ground + piece.rise;
  float ease = std::min(piece.length / 3, 12.0f);
  float slope = piece.rise / (piece.length - ease);  // the eased ends climb half as much
  if (piece.rise != 0) {
    Go(ease, key_.position.y + slope * ease / 2, slope, key_.ground + slope * ease / 2);
    Go(piece.length - 2 * ease, key_.position.y + slope * (piece.length - 2 * ease), slope,
       key_.ground + slope * (piece.length - 2 * ease));
    Go(ease, ground, 0, ground);
  } else {
    GoFlat(piece.length);
  }
  key_.softTerrain = 0;
  plan_.keys.back().softTerrain = 0;
}

void Planner::Turn(const LevelPiece& piece) {
  if (piece.angle == 0) return Fail(piece, "a turn needs an angle");
  if (piece.radius < 25)
    return Fail(piece, "a turn's radius must be at least 25 m, or the land beside it folds");
  float side = piece.angle > 0 ? 1.0f : -1.0f;
  float angle = std::abs(piece.angle) * kRadians;
  float entrance = 0.15f * angle * 2 * piece.radius;  // at twice the radius, into the turn and out of it
  float middle = 0.7f * angle * piece.radius;
  float length = 2 * entrance + middle;
  float rise = piece.rise / length;
  float startX = key_.x;

  auto part = [&](float distance, float radius, float tilt, float berm) {
    key_.bend = side / radius;
    plan_.keys.back().bend = key_.bend;
    key_.tilt = tilt;
    key_.berm = berm;
    Go(distance, key_.position.y + rise * distance, piece.rise == 0 ? 0 : rise,
       key_.ground + rise * distance);
  };
  if (rise != 0) {
    // The slope begins before the bend, so that the road stays smooth.
    key_.bend = 0;
    Go(6, key_.position.y + rise * 3, rise, key_.ground + rise * 3);
    startX = key_.x;
  }
  part(entrance, piece.radius * 2, side * piece.bank, 1);
  part(middle / 2, piece.radius, side * piece.bank, 1);
  rider_.TakeBend();
  part(middle / 2, piece.radius, side * piece.bank, 1);
  part(entrance, piece.radius * 2, 0, 0);
  key_.bend = 0;
  plan_.keys.back().bend = 0;
  if (rise != 0) Go(6, key_.position.y + rise * 3, 0, key_.ground + rise * 3);

  AddCorner(piece, startX, startX + length, side);
}

// The rider leans and slides in the middle part; a long sweep is easy before and after it.
void Planner::AddCorner(LevelPiece piece, float start, float end, float side) {
  float apex = (start + end) / 2, reach = std::min((end - start) / 2, kLongestSlide);
  piece.angle = side;  // its sign tells where the turn leads
  plan_.zones.push_back({PlanZone::Kind::Corner, apex - reach, apex + reach, 0, apex, piece});
  LayWaiting(TriggerPlace::Entry, apex - reach + 1);
  LayWaiting(TriggerPlace::Apex, apex - 0.3f * reach);
}

void Planner::Bumps(const LevelPiece& piece) {
  float spacing = piece.spacing > 0 ? piece.spacing : 7;
  if (piece.count < 1 || piece.height <= 0) return Fail(piece, "bumps need a count and a height");
  if (kPi * piece.height / spacing > Tan(36))
    return Fail(piece, "these bumps are steeper than wheels can climb");
  for (int i = 0; i < piece.count; ++i) {
    Go(spacing / 2, key_.ground + piece.height, 0, key_.ground);
    Go(spacing / 2, key_.ground, 0, key_.ground);
  }
}

void Planner::Ramp(const LevelPiece& piece) {
  float angle = piece.lip * kRadians;
  float straight = kLipStraight * std::sin(angle);
  float radius = (piece.height - straight) / (1 - std::cos(angle));
  if (radius < kSharpestRamp)
    Fail(piece, "the ramp bends too sharply: a lip of " + PrintText(Vec2{piece.lip, piece.height}) +
                    " (degrees, metres) needs more height or a flatter lip");
  radius = std::max(radius, kSharpestRamp);
  float slope = std::tan(angle);
  float bend = radius * std::sin(angle), rest = kLipStraight * std::cos(angle);
  if (piece.kind == "kicker") {  // made of wood; the ground stays as it is
    plan_.ramps.push_back({key_.x, key_.x + bend + rest, piece.height, slope});
    GoFlat(bend + rest);
    return;
  }
  Go(bend, key_.position.y + radius * (1 - std::cos(angle)), slope, key_.ground);
  Go(rest, key_.position.y + straight, slope, key_.ground);
}

// Finds where the flight meets a slope that falls from landingTop to newGround, and with it the slope and the
// place of its upper end.
bool Planner::Fly(const LevelPiece& piece, Flight& flight, float landingTop, float newGround, float& slope,
                  float& topX) {
  constexpr float g = ReferenceRider::kGravity;
  float up = flight.speed * std::sin(flight.angle) * kLift, along = flight.speed * std::cos(flight.angle);
  float fall = landingTop - newGround;
  float touchdownY = landingTop - kTouchdownShare * fall;
  float under = up * up + 2 * g * (flight.lipY - touchdownY);
  if (under <= 0) return false;
  flight.time = (up + std::sqrt(under)) / g;
  flight.touchdownX = flight.lipX + along * flight.time;
  flight.descent = std::atan2(g * flight.time - up, along);
  slope = piece.landing > 0 ? Tan(piece.landing)
                            : Tan(std::clamp(flight.descent / kRadians * 0.85f, 15.5f, 25.0f));
  topX = flight.touchdownX - kTouchdownShare * fall / slope - (piece.kind == "canyon" ? kCanyonMargin : 0);
  return topX > flight.lipX + 2.5f;
}

// The road between the lip and the top of the landing.
void Planner::Gap(const LevelPiece& piece, float topX, float landingTop) {
  float gap = topX - key_.x;
  if (piece.kind == "table") {
    float slope = (landingTop - key_.position.y) / gap;
    Kink(slope);
    Go(gap - 1.5f, landingTop - 1.5f * slope, slope, key_.ground);
    return;
  }
  // Down from the lip to a floor and up to the landing. In a canyon the floor kills; elsewhere a bike that
  // came up short can climb out again.
  bool deadly = piece.kind == "canyon";
  float lipY = key_.position.y;
  float farGround = key_.ground + piece.rise;
  float floor = deadly ? key_.ground - std::max(7.0f, piece.height + 5) : std::min(key_.ground, farGround);
  float wall = Tan(deadly ? 62 : 26);
  float down = piece.kind == "kicker" ? 0 : std::min((lipY - floor) / wall, gap * 0.45f);
  float faceTop = landingTop - 0.45f;  // the rounded top begins here
  float up = std::min(std::max((faceTop - floor) / wall, 1.0f), gap * 0.45f);
  float downSlope = down > 0 ? (lipY - floor) / down : 0, upSlope = (faceTop - floor) / up;
  if (deadly) {
    PlanZone kill{PlanZone::Kind::Kill, key_.x + 1, topX - 1};
    kill.top = std::min(lipY, landingTop) - 2.5f;
    kill.piece = piece;
    plan_.zones.push_back(kill);
    plan_.keys.back().opacity = key_.opacity = 0;
  }
  Kink(-downSlope);
  Go(down, floor, -downSlope * 0.2f, deadly ? floor : key_.ground);
  Go(gap - down - up - 1.5f, floor, upSlope * 0.2f, deadly ? floor : farGround);
  Kink(upSlope);
  Go(up, faceTop, 0.35f, deadly ? landingTop - 1 : farGround);
  key_.opacity = 1;
  plan_.keys.back().opacity = 1;
}

void Planner::Land(float slope, float newGround, const Flight& flight) {
  // Over the rounded top onto the slope, down, and out of it in a wide curve.
  Go(3, key_.position.y + 1.5f * (key_.slopeOut - slope), -slope, Lerp(key_.ground, newGround, 0.3f));
  float angle = std::atan(slope);
  float curveHeight = kLandingRadius * (1 - std::cos(angle));
  float straight = key_.position.y - newGround - curveHeight;
  if (straight > 0) Go(straight / slope, newGround + curveHeight, -slope, newGround);
  float left = key_.position.y - newGround;
  riding_ = true;
  rider_.time += flight.time;
  rider_.speed = kKept * flight.speed * std::cos(flight.angle) / std::cos(flight.descent) *
                 std::cos(flight.descent - angle);  // what points into the ground is lost
  Go(std::max(kLandingRadius * std::sin(angle), 2 * left / slope), newGround, 0, newGround);
}

void Planner::AddMoveZone(const LevelPiece& piece, const Flight& flight) {
  constexpr float kBeforeLip = 14, kBehindLip = 3;         // metres; half a second for the finger
  constexpr float kScrubTime = 0.75f, kTrickTime = 1.08f;  // seconds that the slowest bike flies
  MoveZone zone = piece.zone;
  if (zone == MoveZone::Auto)
    zone = flight.time >= kTrickTime   ? MoveZone::Trick
           : flight.time >= kScrubTime ? MoveZone::Scrub
                                       : MoveZone::None;
  if (zone == MoveZone::None) return;
  PlanZone::Kind kind = zone == MoveZone::Trick ? PlanZone::Kind::Trick : PlanZone::Kind::Scrub;
  plan_.zones.push_back({kind, flight.lipX - kBeforeLip, flight.lipX + kBehindLip, 0, 0, piece});
}

void Planner::Jump(const LevelPiece& piece) {
  for (int i = 0; i < std::max(1, piece.count); ++i) {
    Ramp(piece);
    bool wood = piece.kind == "kicker";
    Flight flight{key_.x, key_.position.y + (wood ? piece.height : 0), rider_.speed, piece.lip * kRadians};
    float newGround = key_.ground + piece.rise - piece.drop;
    float landingTop = key_.ground + piece.rise + piece.height * (piece.kind == "table" ? 1.0f : 0.9f);
    float slope = 0, topX = 0;
    if (!Fly(piece, flight, landingTop, newGround, slope, topX)) {
      Fail(piece, "no bike clears this jump: it is taken at " +
                      std::to_string(static_cast<int>(flight.speed * 3.6f)) + " km/h");
      return;
    }
    AddMoveZone(piece, flight);
    LayWaiting(TriggerPlace::Lip, flight.lipX - 2);
    LayWaiting(TriggerPlace::Descent, Lerp(flight.lipX, flight.touchdownX, 0.6f));
    plan_.jumps.push_back({flight.lipX, flight.touchdownX, flight.time, flight.speed, piece.line});
    riding_ = false;
    // The camera swings round the big ones.
    if (piece.kind == "canyon")
      plan_.zones.push_back({PlanZone::Kind::CameraTurn, flight.lipX - 4, flight.lipX - 1});
    // The slopes inside the gap are no place to land.
    plan_.zones.push_back({PlanZone::Kind::LandingBlocker, flight.lipX, topX - 0.5f});
    Gap(piece, topX, landingTop);
    Land(slope, newGround, flight);
    if (i + 1 < piece.count) GoFlat(std::max(piece.spacing, 2.0f));
  }
}

void Planner::TutorialZone(const LevelPiece& piece) {
  if (piece.at == TriggerPlace::Here) return AddTutorialZone(piece, key_.x);
  waiting_.push_back(piece);
}

void Planner::LayWaiting(TriggerPlace place, float x) {
  for (const LevelPiece& piece : waiting_)
    if (piece.at == place) AddTutorialZone(piece, x);
  std::erase_if(waiting_, [place](const LevelPiece& piece) { return piece.at == place; });
}

void Planner::AddTutorialZone(const LevelPiece& piece, float x) {
  PlanZone::Kind kind = piece.kind == "midpoint"   ? PlanZone::Kind::Midpoint
                        : piece.kind == "flag"     ? PlanZone::Kind::SetFlag
                        : piece.kind == "throttle" ? PlanZone::Kind::ForceThrottle
                                                   : PlanZone::Kind::SlowDown;
  plan_.zones.push_back({kind, x, x + 2, 0, 0, piece});
}

// A stretch of another track, as it was there.
void Planner::Library(const LevelPiece& piece) {
  const TrackRootPrefabs::Prefab* stored = TrackRootPrefabs::Find(piece.name);
  if (!stored || stored->nodes.size() < 2)
    return Fail(piece, "the library has no piece \"" + piece.name + "\"");
  Quat frame = Quat::Look(key_.forward);
  Vec3 origin = key_.position;
  auto place = [&](Vec3 point) {
    if (piece.mirrored) point.x = -point.x;
    return origin + frame * point;
  };
  auto level = [](Vec3 way) { return Vec3{way.x, 0, way.z}; };
  float startGround = key_.ground, rise = stored->nodes.back().key.y;
  size_t first = plan_.keys.size() - 1;
  for (size_t i = 1; i < stored->nodes.size(); ++i) {
    const TrackRootPrefabs::Prefab::Node &from = stored->nodes[i - 1], &to = stored->nodes[i];
    Vec3 a = place(from.key), b = place(from.rightTangent), c = place(to.leftTangent), d = place(to.key);
    float length = 0;
    Vec3 last = a;
    for (float u = 0.05f; u < 1.01f; u += 0.05f) {
      float v = 1 - u;
      Vec3 at = a * (v * v * v) + b * (3 * v * v * u) + c * (3 * v * u * u) + d * (u * u * u);
      length += level(at - last).Length();
      last = at;
    }
    PlanKey& before = plan_.keys.back();
    before.handleOut = level(b - a).Length();
    before.slopeOut = (b.y - a.y) / (length / 3);
    key_.x += length;
    key_.position = d;
    key_.forward = level(d - c).Normalized();
    key_.handleIn = level(d - c).Length();
    key_.slopeIn = key_.slopeOut = (d.y - c.y) / (length / 3);
    key_.ground = startGround + rise * static_cast<float>(i) / static_cast<float>(stored->nodes.size() - 1);
    auto channel = [&](std::string_view name, float usual) {
      const auto& names = stored->metadataChannels;
      for (size_t n = 0; names && to.metadataValues && n < std::min(names->size(), to.metadataValues->size());
           ++n)
        if ((*names)[n] == name) return (*to.metadataValues)[n];
      return usual;
    };
    key_.tilt = channel("Tilt", 0) * (piece.mirrored ? -1.0f : 1.0f);
    key_.softTerrain = channel("SoftTerrain", 0);
    key_.berm = channel("BermTexture", 0);
    plan_.keys.push_back(key_);
    rider_.Ride(length, (d.y - a.y) / length);
  }
  heading_ = std::atan2(-key_.forward.z, key_.forward.x);

  // Its turns are where it is banked.
  for (size_t i = first + 1; i < plan_.keys.size(); ++i) {
    if (plan_.keys[i].berm < 0.5f) continue;
    size_t end = i;
    while (end + 1 < plan_.keys.size() && plan_.keys[end + 1].berm >= 0.5f) ++end;
    AddCorner(piece, plan_.keys[i - 1].x, plan_.keys[std::min(end + 1, plan_.keys.size() - 1)].x,
              plan_.keys[i].tilt);
    rider_.TakeBend();
    i = end;
  }
  key_.tilt = key_.softTerrain = key_.berm = 0;
}

void Planner::Lay(const LevelRecipe& recipe) {
  riding_ = false;
  GoFlat(kStartX);
  plan_.startX = key_.x;
  riding_ = true;
  GoFlat(kStartStraight - kStartX);
  for (const LevelPiece& piece : recipe.pieces) {
    const Kind* kind = std::find_if(std::begin(kKinds), std::end(kKinds),
                                    [&](const Kind& known) { return piece.kind == known.name; });
    if (kind == std::end(kKinds)) {
      Fail(piece, "there is no piece called <" + piece.kind + ">");
      continue;
    }
    Vec3 from = key_.position;
    (this->*kind->lay)(piece);
    if (piece.surface == SurfaceMaterialType::Undefined) continue;
    if (kind->lay != &Planner::Straight && kind->lay != &Planner::Bumps)
      Fail(piece, "only straights and bumps can have a surface of their own");
    else if (!PavingOf(piece.surface))
      Fail(piece, "no road is paved with that");
    plan_.pavings.push_back({piece.surface, from, key_.position});
  }
  for (const LevelPiece& trigger : waiting_)
    Fail(trigger, "no jump or turn follows that this could stand at");
  GoFlat(kGoalStraight);
  plan_.goalX = key_.x;
  plan_.rideTime = rider_.time;
  GoFlat(kRunOut);
  plan_.zones.push_back({PlanZone::Kind::Start, plan_.startX + 2, plan_.startX + 4});
  plan_.zones.push_back({PlanZone::Kind::Goal, plan_.goalX, plan_.goalX + 3});
}

}  // namespace

bool PlannedPaving::Covers(Vec3 place) const {
  constexpr float kAside = 2;  // metres
  Vec3 way = (to - from) * Vec3{1, 0, 1}, off = (place - from) * Vec3{1, 0, 1};
  float share = Dot(off, way) / way.LengthSquared();
  return share > 0 && share < 1 && Distance(off, way * share) < kAside;
}

TrackPlan PlanTrack(const LevelRecipe& recipe, std::vector<LevelProblem>& problems) {
  TrackPlan plan;
  Planner(plan, problems).Lay(recipe);
  return plan;
}

}  // namespace game
