/*
 * Turns a recipe into a plan of keys, zones, ramps and pavings, and times the ride to the goal.
 * Lay finds the method for a piece in kKinds, and the methods that build road move its end on with
 * Go, which adds keys and lets the reference rider ride them, so that a later jump knows its
 * speed. key_ is the road's end and plan_.keys.back() its laid copy, so a change at a joint often
 * has to go into both. Problems are collected and don't stop the planning.
 */
#include <algorithm>

#include "engine/math/angles.h"
#include "game/devtools/trackbuilder/plan/planner.h"
#include "game/devtools/trackbuilder/road/paving.h"
#include "game/foundation/flags.h"

namespace game {
namespace {

constexpr float kStartX = 14;         // the bike waits here; the road behind it is for looks
constexpr float kStartStraight = 46;  // from the first key
constexpr float kGoalStraight = 24;   // from the last piece to the line
constexpr float kRunOut = 95;         // to brake and roll out
constexpr float kLongestCurve = 14;   // metres between key points, so that the land follows the road
constexpr float kLargestCurveAngle = 20 * kRadians;
constexpr float kLongestSlide = 32;  // metres on both sides of an apex
// Across the road. The drift gauge is full at a bend's edge. The narrower the bend, the more time a rider has
// between the third star and the place, the same on every road, where he slips off.
constexpr float kRoadWidth = 4, kBendWidth = 3.35f;

}  // namespace

// Names that share a method are told apart there by piece.kind, where it matters. Lay reports a
// kind that isn't listed here.
const Planner::Kind Planner::kKinds[] = {
    {"straight", &Planner::Straight},
    {"turn", &Planner::Turn},
    {"whoops", &Planner::Bumps},
    {"rollers", &Planner::Bumps},
    {"jump", &Planner::Jump},
    {"table", &Planner::Jump},
    {"canyon", &Planner::Jump},
    {"kicker", &Planner::Jump},
    {"midpoint", &Planner::Trigger},
    {"flag", &Planner::Trigger},
    {"slow-down", &Planner::Trigger},
    {"throttle", &Planner::Trigger},
    {"toggle-objects", &Planner::Trigger},
    {"toggle-interface", &Planner::Trigger},
    {"piece", &Planner::Library},
    {"lesson", &Planner::Lesson},
};

// The first key is laid at once, so plan_.keys.back() is valid from the start. The plan and the
// problems are held by reference and must outlive the planner.
Planner::Planner(TrackPlan& plan, std::vector<LevelProblem>& problems) : plan_(plan), problems_(problems) {
  key_.forward = {1, 0, 0};
  key_.width = kRoadWidth;
  plan_.keys.push_back(key_);
}

void Planner::Go(float distance, float height, float slope, float ground) {
  if (distance <= 0) return;
  // The larger count wins: 20 m at a radius of 25 m make 2 pieces by length, but turn by 46
  // degrees, so 3 are laid.
  int pieces = std::max({1, static_cast<int>(std::ceil(distance / kLongestCurve)),
                         static_cast<int>(std::ceil(std::abs(key_.bend) * distance / kLargestCurveAngle))});
  float step = distance / static_cast<float>(pieces);
  PlanKey from = key_;
  // u runs from 0 to 1 over the whole distance, so slopes are multiplied by it here, and dy is
  // divided by it below.
  float slopeFrom = from.slopeOut * distance, slopeTo = slope * distance;
  for (int i = 1; i <= pieces; ++i) {
    // Cubic through both ends with their slopes.
    float u = static_cast<float>(i) / static_cast<float>(pieces), v = 1 - u;
    float y = from.position.y * (1 + 2 * u) * v * v + slopeFrom * u * v * v + height * u * u * (3 - 2 * u) -
              slopeTo * u * u * v;
    float dy =
        6 * u * v * (height - from.position.y) + slopeFrom * v * (1 - 3 * u) + slopeTo * u * (3 * u - 2);

    float turned = key_.bend * step;
    // The handle length with which a cubic follows a circular arc. On a straight it is a third of
    // the step, as the other formula would divide by a bend of 0.
    float handle = std::abs(turned) < 1e-4f ? step / 3 : 4.0f / 3 * Tangent(turned / 4) / key_.bend;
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
    // The rider meets the step's mean slope. Over a gap riding_ is false, because TouchDown
    // accounts for the flight as a whole.
    if (riding_) rider_.Ride(step, (y - plan_.keys[plan_.keys.size() - 2].position.y) / step);
  }
}

void Planner::Straight(const LevelPiece& piece) {
  if (piece.length <= 0) return Fail(piece, "a straight needs a length");
  // Deep ground fades in and out at the ends.
  key_.softTerrain = piece.soft;
  float ground = key_.ground + piece.rise;
  float ease = std::min(piece.length / 3, 12.0f);
  // With 60 m and a rise of 6 m, ease is 12 and the slope 6 / 48 = 0.125, so the three parts climb
  // 0.75, 4.5 and 0.75 m.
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
  // Both ends take 15 % of the angle and the middle 70 %: 90 degrees at 30 m make about 14.1 + 33
  // + 14.1 m.
  float entrance = 0.15f * angle * 2 * piece.radius;  // at twice the radius, into the turn and out of it
  float middle = 0.7f * angle * piece.radius;
  float length = 2 * entrance + middle;
  float rise = piece.rise / length;
  float startX = key_.x;

  auto part = [&](float distance, float radius, float tilt, float berm) {
    key_.bend = side / radius;
    // The key at the joint was laid with the old bend, but the new arc begins there.
    plan_.keys.back().bend = key_.bend;
    key_.tilt = tilt;
    key_.berm = berm;
    key_.width = berm > 0 ? kBendWidth : kRoadWidth;
    Go(distance, key_.position.y + rise * distance, piece.rise == 0 ? 0 : rise,
       key_.ground + rise * distance);
  };
  if (rise != 0) {
    // The slope begins before the bend, so that the road stays smooth.
    key_.bend = 0;
    Go(6, key_.position.y + rise * 3, rise, key_.ground + rise * 3);
    // The corner is measured without this eased stretch, as length doesn't contain it.
    startX = key_.x;
  }
  part(entrance, piece.radius * 2, side * piece.bank, 1);
  part(middle / 2, piece.radius, side * piece.bank, 1);
  // Halfway, so that the rider is slowed at the apex and can gather speed again in the second
  // half.
  rider_.TakeBend();
  part(middle / 2, piece.radius, side * piece.bank, 1);
  // Still bending, but no longer banked; AddCornersFrom looks for such a way out when the turn
  // comes back in a library piece.
  part(entrance, piece.radius * 2, 0, 0);
  key_.bend = 0;
  plan_.keys.back().bend = 0;
  if (rise != 0) Go(6, key_.position.y + rise * 3, 0, key_.ground + rise * 3);

  AddCorner(piece, startX, startX + length, side);
}

// The rider leans and slides in the middle part; a long sweep is easy before and after it.
void Planner::AddCorner(LevelPiece piece, float start, float end, float side) {
  // A corner from 100 to 200 has its apex at 150 and a reach of 32, so its zone is 118 to 182 and
  // an Edge trigger stands at about 138.5.
  float apex = (start + end) / 2, reach = std::min((end - start) / 2, kLongestSlide);
  constexpr float kRed = 0.36f, kBoost = 0.19f;  // of the way from the apex back to the entry
  piece.angle = side;                            // its sign tells where the turn leads
  plan_.zones.push_back({PlanZone::Kind::Corner, apex - reach, apex + reach, 0, apex, piece});
  LayWaiting(TriggerPlace::Entry, apex - reach + 1);
  LayWaiting(TriggerPlace::Edge, apex - kRed * reach);
  LayWaiting(TriggerPlace::Apex, apex - kBoost * reach);
}

void Planner::Bumps(const LevelPiece& piece) {
  float spacing = piece.spacing > 0 ? piece.spacing : 7;
  if (piece.count < 1 || piece.height <= 0) return Fail(piece, "bumps need a count and a height");
  // The steepest slope of a sine wave with that height and spacing. At 7 m, a height of 1 m gives
  // 0.45 and passes; 1.7 m gives 0.76, above the limit of 0.73.
  if (kPi * piece.height / spacing > Tangent(36 * kRadians))
    return Fail(piece, "these bumps are steeper than wheels can climb");
  for (int i = 0; i < piece.count; ++i) {
    Go(spacing / 2, key_.ground + piece.height, 0, key_.ground);
    Go(spacing / 2, key_.ground, 0, key_.ground);
  }
}

void Planner::Trigger(const LevelPiece& piece) {
  if (piece.kind == "flag" && !Flags::Parse(piece.FlagName()))
    return Fail(piece, "there is no flag \"" + piece.FlagName() + "\"");
  if (piece.kind == "toggle-objects" && piece.objects.empty())
    return Fail(piece, "which objects should it switch?");
  if (piece.at == TriggerPlace::Here) return AddTrigger(piece, key_.x);
  waiting_.push_back(piece);
}

void Planner::LayWaiting(TriggerPlace place, float x) {
  for (const LevelPiece& piece : waiting_)
    if (piece.at == place) AddTrigger(piece, x);
  // A trigger is laid once, at the first jump or turn that offers its place; those for other
  // places keep waiting.
  std::erase_if(waiting_, [place](const LevelPiece& piece) { return piece.at == place; });
}

void Planner::AddTrigger(const LevelPiece& piece, float x) {
  constexpr float kLength = 2;  // metres; no bike steps over it
  using Zone = PlanZone::Kind;
  // Whatever isn't named here becomes a slow-down, so a new trigger kind needs a case here as well
  // as an entry in kKinds.
  Zone kind = piece.kind == "midpoint"           ? Zone::Midpoint
              : piece.kind == "flag"             ? Zone::SetFlag
              : piece.kind == "throttle"         ? Zone::ForceThrottle
              : piece.kind == "toggle-objects"   ? Zone::ToggleObjects
              : piece.kind == "toggle-interface" ? Zone::ToggleInterface
                                                 : Zone::SlowDown;
  plan_.zones.push_back({kind, x, x + kLength, 0, 0, piece});
}

void Planner::Lesson(const LevelPiece& piece) {
  plan_.lessons.push_back({key_.x > kStartStraight ? key_.x : plan_.startX, piece.name});
}

void Planner::Lay(const LevelRecipe& recipe) {
  // The stretch behind the bike isn't ridden, so speed and time still are 0 at startX.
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
    // A paving is kept as the straight line between its two ends, which a turn would leave.
    if (kind->lay != &Planner::Straight && kind->lay != &Planner::Bumps)
      Fail(piece, "only straights and bumps can have a surface of their own");
    else if (!PavingOf(piece.surface))
      Fail(piece, "no road is paved with that");
    plan_.pavings.push_back({piece.surface, from, key_.position});
  }
  for (const LevelPiece& trigger : waiting_)
    Fail(trigger, "no jump or turn follows that this could stand at");
  GoFlat(kGoalStraight);
  // Goal and time are taken before the run-out, as GoFlat moves key_ on and keeps the rider's
  // clock going.
  plan_.goalX = key_.x;
  plan_.rideTime = rider_.time;
  GoFlat(kRunOut);
  plan_.zones.push_back({PlanZone::Kind::Start, plan_.startX + 2, plan_.startX + 4});
  plan_.zones.push_back({PlanZone::Kind::Goal, plan_.goalX, plan_.goalX + 3});
}

bool PlannedPaving::Covers(Vec3 place) const {
  constexpr float kAside = 2;  // metres
  Vec3 way = (to - from) * Vec3{1, 0, 1}, off = (place - from) * Vec3{1, 0, 1};
  // How far along the stretch the place is. From x = 0 to 40, a place at x = 10 and 1.5 m aside
  // has a share of 0.25 and is covered. A stretch without length gives NaN, which fails the
  // comparisons, so it covers nothing.
  float share = Dot(off, way) / way.LengthSquared();
  return share > 0 && share < 1 && Distance(off, way * share) < kAside;
}

TrackPlan PlanTrack(const LevelRecipe& recipe, std::vector<LevelProblem>& problems) {
  TrackPlan plan;
  // The plan comes back even when pieces failed, so the caller has to look at the problems.
  Planner(plan, problems).Lay(recipe);
  return plan;
}

}  // namespace game
