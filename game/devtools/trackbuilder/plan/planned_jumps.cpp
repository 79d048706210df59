#include <algorithm>

#include "engine/math/angles.h"
#include "game/devtools/trackbuilder/plan/planner.h"

// Jumps, cut so that the slowest bike comes down on the landing slope.
namespace game {
namespace {

constexpr float kSharpestRamp = 12;       // metres of radius
constexpr float kLipStraight = 1.6f;      // both wheels leave at the lip's angle
constexpr float kLift = 0.83f;            // of the lip's angle that a bike takes along into the air
constexpr float kCanyonMargin = 2;        // metres that the slowest bike comes down behind the edge
constexpr float kTouchdownShare = 0.15f;  // how far down the landing slope the slowest bike's flight ends
constexpr float kLandingRadius = 20;      // metres, from the landing slope into the flat

float Tan(float degrees) { return Tangent(degrees * kRadians); }

}  // namespace

void Planner::Ramp(const LevelPiece& piece) {
  float angle = piece.lip * kRadians;
  float straight = kLipStraight * std::sin(angle);
  float radius = (piece.height - straight) / (1 - std::cos(angle));
  if (radius < kSharpestRamp)
    Fail(piece, "the ramp bends too sharply: a lip of " + PrintText(Vec2{piece.lip, piece.height}) +
                    " (degrees, metres) needs more height or a flatter lip");
  radius = std::max(radius, kSharpestRamp);
  float slope = Tangent(angle);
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
  flight.descent = ArcTangent(g * flight.time - up, along);
  slope = piece.landing > 0 ? Tan(piece.landing)
                            : Tan(std::clamp(flight.descent / kRadians * 0.85f, 15.5f, 25.0f));
  topX = flight.touchdownX - kTouchdownShare * fall / slope - (piece.kind == "canyon" ? kCanyonMargin : 0);
  return topX > flight.lipX + 2.5f;
}

float Planner::HeightAt(float x) const {
  auto to = std::ranges::find_if(plan_.keys, [x](const PlanKey& key) { return key.x > x; });
  if (to == plan_.keys.end()) return plan_.keys.back().position.y;
  const PlanKey &a = to[-1], &b = *to;
  const float length = b.x - a.x, u = (x - a.x) / length, v = 1 - u;
  return a.position.y * (1 + 2 * u) * v * v + a.slopeOut * length * u * v * v +
         b.position.y * u * u * (3 - 2 * u) - b.slopeIn * length * u * u * v;
}

// From the lip of a jump that lies already to where the road comes up to meet the bike.
Planner::Flight Planner::FlyFrom(const PlanKey& lip, const PlannedRamp* wood) const {
  constexpr float g = ReferenceRider::kGravity, kStep = 0.01f;
  const float slope = wood ? wood->slope : lip.slopeIn;
  Flight flight{lip.x, lip.position.y + (wood ? wood->height : 0), rider_.speed, ArcTangent(slope)};
  const float up = flight.speed * std::sin(flight.angle) * kLift,
              along = flight.speed * std::cos(flight.angle);
  float y;
  do {
    flight.time += kStep;
    flight.touchdownX = flight.lipX + along * flight.time;
    y = flight.lipY + (up - g * flight.time / 2) * flight.time;
  } while (y > HeightAt(flight.touchdownX));
  flight.descent = ArcTangent(g * flight.time - up, along);
  return flight;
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
    AddKillZone(piece, key_.x, topX, std::min(lipY, landingTop));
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

void Planner::TouchDown(const Flight& flight, float angle) {
  constexpr float kKept = 0.92f;
  rider_.time += flight.time;
  rider_.speed = kKept * flight.speed * std::cos(flight.angle) / std::cos(flight.descent) *
                 std::cos(flight.descent - angle);  // what points into the ground is lost
}

void Planner::Land(float slope, float newGround, const Flight& flight) {
  // Over the rounded top onto the slope, down, and out of it in a wide curve.
  Go(3, key_.position.y + 1.5f * (key_.slopeOut - slope), -slope, Lerp(key_.ground, newGround, 0.3f));
  float angle = ArcTangent(slope);
  float curveHeight = kLandingRadius * (1 - std::cos(angle));
  float straight = key_.position.y - newGround - curveHeight;
  if (straight > 0) Go(straight / slope, newGround + curveHeight, -slope, newGround);
  float left = key_.position.y - newGround;
  riding_ = true;
  TouchDown(flight, angle);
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

void Planner::AddKillZone(const LevelPiece& piece, float lipX, float topX, float lowerRim) {
  plan_.zones.push_back({PlanZone::Kind::Kill, lipX + 1, topX - 1, lowerRim - 2.5f, 0, piece});
}

void Planner::MarkFlight(const LevelPiece& piece, const Flight& flight, float topX, bool deadly) {
  AddMoveZone(piece, flight);
  LayWaiting(TriggerPlace::Lip, flight.lipX - 2);
  LayWaiting(TriggerPlace::Descent, Lerp(flight.lipX, flight.touchdownX, 0.6f));
  plan_.jumps.push_back({flight.lipX, flight.touchdownX, flight.time, flight.speed, piece.line});
  // The camera swings round the big ones.
  if (deadly) plan_.zones.push_back({PlanZone::Kind::CameraTurn, flight.lipX - 4, flight.lipX - 1});
  // The slopes inside the gap are no place to land.
  plan_.zones.push_back({PlanZone::Kind::LandingBlocker, flight.lipX, topX - 0.5f});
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
    MarkFlight(piece, flight, topX, piece.kind == "canyon");
    riding_ = false;
    Gap(piece, topX, landingTop);
    Land(slope, newGround, flight);
    if (i + 1 < piece.count) GoFlat(std::max(piece.spacing, 2.0f));
  }
}

}  // namespace game
