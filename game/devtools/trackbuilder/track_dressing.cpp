/*
 * Turns a planned track into placed scenery: gates, lamps, crowds, arrows, fences and lights along
 * the road, and pieces of road or railway along the passing route. DressTrack runs one Dresser
 * over the plan. Its methods name places by track x and side, At turns these into world positions,
 * and Scenery collects the result. Claims tie the steps together: PutLine and IsCalm keep off
 * claimed ground, Put ignores claims, so whatever reserves ground must run before whatever has to
 * avoid it. Random choices share one dice sequence, so an added draw changes those that follow.
 */
#include "game/devtools/trackbuilder/track_dressing.h"

#include <algorithm>

#include "game/devtools/trackbuilder/road/paving.h"
#include "game/race/track/spline_follower.h"

namespace game {
namespace {

constexpr Color kStakeLight = Rgb(0xFFB04A), kLipLight = Rgb(0x8CF0FF);

// Puts things up in the course of the track, as riders see it. Places are a track x and a `side`: metres to
// the right of the road's edge when positive, to the left of it when negative, 0 on the road.
class Dresser {
 public:
  Dresser(const TrackPlan& plan, const TrackRootSpline& spline, int seed, Scenery& scenery)
      : plan_(plan), spline_(spline), scenery_(scenery), dice_(static_cast<uint32_t>(seed) + 77) {}

  void StartAndGoal();
  void LessonsEnd(float x);
  void Corner(const PlanZone& zone);
  void Jump(const PlannedJump& jump);
  void Spans(const std::vector<std::string>& models);
  void Fences(const FenceRule& rule);
  void PavedEdges();
  void Stakes();

 private:
  struct Spot {
    Vec3 position, forward;
  };
  Spot At(float x, float side) const;
  const SceneryModel& Any(const std::string& model);
  // Turned so that the model's z runs along the track. False where it would drown.
  bool Put(const std::string& model, float x, float side, int details = kSceneryDetails, float turn = 0,
           float scale = 1);
  void PutLamp(float x, float side);
  void PutBanner(float x, float side);
  void PutAirShow();
  void PutTent(float x, float side);
  void PutCrowd(float from, float to, float side, int count);
  // Pieces from post to post, as far as nothing is in their way.
  void PutLine(const std::string& model, float from, float to, float side, float length, int details);
  void PutPiece(const std::string& model, float x, float side, float length, int details);
  bool IsCalm(float x) const;

  const TrackPlan& plan_;
  const TrackRootSpline& spline_;
  Scenery& scenery_;
  Dice dice_;
  std::map<std::string, std::vector<SceneryModel>> models_;
};

// Off the road, the place moves at right angles to the level heading by half the road's width plus
// `side`, then drops to the ground. On a road 6 m wide, a side of 2 lies 5 m right of the middle
// and -2 lies 5 m left. The spline's object must carry a SplineFollower.
Dresser::Spot Dresser::At(float x, float side) const {
  SplineFollower::SplineReadout at;
  spline_.object().Find<SplineFollower>()->Read({x, 0, 0}, at);
  Vec3 forward = Vec3{at.direction.x, 0, at.direction.z}.Normalized();
  if (side == 0) return {at.point, forward};
  Vec3 place =
      at.point + Vec3{forward.z, 0, -forward.x} * (std::copysign(spline_.GetWidth(at.t) / 2, side) + side);
  place.y = scenery_.Ground(place.x, place.z) - 0.03f;
  return {place, forward};
}

// Builds a model's variants at first use and keeps them. MakeSceneryShapes must return at least
// one, as the pick divides by their number. Even a single variant costs a draw from the dice.
const SceneryModel& Dresser::Any(const std::string& model) {
  std::vector<SceneryModel>& kinds = models_[model];
  if (kinds.empty()) kinds = MakeSceneryShapes(model);
  return kinds[dice_.Number() % kinds.size()];
}

bool Dresser::Put(const std::string& model, float x, float side, int details, float turn, float scale) {
  Spot spot = At(x, side);
  if (scenery_.IsUnderWater(spot.position)) return false;
  scenery_.Add(
      Any(model),
      Mat4::Pose(spot.position, Quat::Look(spot.forward) * Quat::Euler(0, turn, 0), {scale, scale, scale}),
      details);
  return true;
}

void Dresser::PutLamp(float x, float side) {
  if (!Put("mast", x, side, kSceneryDetails, side > 0 ? 180 : 0)) return;
  Vec3 lamp = At(x, side).position + Vec3{0, kMastHeight, 0};
  scenery_.AddLife("track-lamp", lamp, Quat::Look(At(x, 0).position - lamp));
}

void Dresser::PutBanner(float x, float side) {
  Spot spot = At(x, side);
  if (Put("pole", x, side)) scenery_.AddLife("banner", spot.position, Quat::Look(spot.forward));
}

// Where riders look while they wait, and above the highest ground under its circle.
void Dresser::PutAirShow() {
  constexpr float kAhead = 105, kReach = 28, kHeight = 24;  // metres
  Spot start = At(plan_.startX, 0);
  Vec3 middle = start.position + start.forward * kAhead;
  // Twelve samples, 30 degrees apart. Only the height of `middle` changes, so the circle stays put
  // while it rises. With the road at 2 m and the highest sample at 10 m, the show hangs at 34 m.
  for (float angle = 0; angle < 360; angle += 30) {
    Vec3 below = middle + Quat::Euler(0, angle, 0) * Vec3{0, 0, kReach};
    middle.y = std::max(middle.y, scenery_.Ground(below.x, below.z));
  }
  scenery_.AddLife("air-show", middle + Vec3{0, kHeight, 0}, Quat::Look(start.forward));
}

void Dresser::PutTent(float x, float side) {
  Vec3 place = At(x, side).position;
  // Compares the ground 1.5 m to either side. `side` must be further than that from 0, or one
  // sample would jump to the road's other edge.
  bool level = std::abs(At(x, side - 1.5f).position.y - At(x, side + 1.5f).position.y) < 0.9f;
  if (level && Put("tent", x, side, kSceneryDetails, side > 0 ? 90 : -90)) scenery_.Claim(place, 3.5f);
}

void Dresser::PutCrowd(float from, float to, float side, int count) {
  for (int i = 0; i < count; ++i)
    Put("person", dice_(from, to), side * dice_(2.3f, 4.8f), kSceneryDetails, side * dice_(-110, -60),
        dice_(0.92f, 1.06f));
  // Circles of 3 m, set every 4 m, overlap into a closed strip.
  for (float x = from; x < to; x += 4) scenery_.Claim(At(x, side * 3.5f).position, 3);
}

// Lays whole pieces only: from 0 to 30 with a length of 4 gives seven, and the last 2 m stay
// empty. A piece that is too steep, drowned or on claimed ground is left out, and the line resumes
// behind it. Claims and water are tested at the piece's start alone.
void Dresser::PutLine(const std::string& model, float from, float to, float side, float length, int details) {
  for (float x = from; x + length <= to; x += length) {
    Vec3 start = At(x, side).position, way = At(x + length, side).position - start;
    bool steep = std::abs(way.y) > 0.5f * length;
    if (steep || scenery_.IsUnderWater(start + Vec3{0, 0.5f, 0}) || !scenery_.IsFree(start, 0)) continue;
    PutPiece(model, x, side, length, details);
  }
}

// Stretches the model's z axis from the ground at one post to the ground at the next, so a model
// must be 1 m long in z. `length` is measured along the track; outside a bend the real distance is
// longer, and the piece grows to close it.
void Dresser::PutPiece(const std::string& model, float x, float side, float length, int details) {
  Vec3 start = At(x, side).position, way = At(x + length, side).position - start;
  // Posts stay upright on a slope.
  Mat4 pose = Mat4::Pose(start, Quat::Look({way.x, 0, way.z}));
  pose.m[0][2] = way.x;
  pose.m[1][2] = way.y;
  pose.m[2][2] = way.z;
  scenery_.Add(Any(model), pose, details);
}

void Dresser::StartAndGoal() {
  float start = plan_.startX, goal = plan_.goalX;
  Put("start-gate", start + 12, 0, Scenery::kAlwaysShown);
  Put("start-ramp", start + 1.2f, 0, 1);
  Put("goal-gate", goal + 1, 0, Scenery::kAlwaysShown);
  PutLamp(start + 16, 7);
  PutLamp(goal - 9, -7);
  PutBanner(start + 34, 2.6f);
  PutBanner(goal - 6, 2.6f);
  PutAirShow();
  if (Put("pole", start + 42, -4)) scenery_.AddLife("turning-sign", At(start + 42, -4).position);
  for (float side : {-1.0f, 1.0f}) {
    // Banners go up before the crowd, whose 3 m circles at side 3.5 reach in to 0.5 and would blot
    // out a line at 1.5.
    PutLine("banner", start - 6, start + 26, side * 1.5f, 4, kSceneryDetails);
    PutLine("banner", goal - 28, goal + 20, side * 1.5f, 4, kSceneryDetails);
    for (float x : {start + 22, start + 30, goal - 36, goal - 26, goal - 16})
      Put("feather", x, side * 2.1f, kSceneryDetails, side > 0 ? 0 : -20);
    for (float x : {start + 24 + 3 * side, goal - 8, goal + 10}) PutTent(x, side * 7);
    PutCrowd(start, start + 26, side, 12);
    PutCrowd(goal - 24, goal + 16, side, 18);
  }
}

// Lessons end at this gate, in the middle of the track.
void Dresser::LessonsEnd(float x) {
  Put("goal-gate", x + 1, 0, Scenery::kAlwaysShown);
  for (float side : {-1.0f, 1.0f}) {
    PutLine("banner", x - 16, x + 12, side * 1.5f, 4, kSceneryDetails);
    PutCrowd(x - 14, x + 10, side, 12);
  }
  // IsCalm wants 5 m of free ground, so these claims keep Spans from building over the gate.
  for (float way = -24; way <= 24; way += 4) scenery_.Claim(At(x + way, 0).position, 9);
}

void Dresser::Corner(const PlanZone& zone) {
  bool right = zone.piece.angle > 0;
  // A right turn has its outside on the left, hence -1. Factors of `outside` place things there,
  // and its negative puts the bales on the inside.
  float outside = right ? -1.0f : 1.0f;
  auto along = [&](float share) { return Lerp(zone.start, zone.end, share); };
  PutLamp(along(0.45f), outside * 6);
  PutLine("tape", zone.start, zone.end, outside * 2.6f, 4, 2);
  Spot display = At(along(0.32f), outside * 2.3f);
  if (Put("arrow-frame", along(0.32f), outside * 2.3f, Scenery::kAlwaysShown, outside * 25))
    scenery_.AddLife(right ? "arrows-right" : "arrows-left", display.position,
                     Quat::Look(display.forward) * Quat::Euler(0, outside * 25, 0));
  for (float share : {0.12f, 0.52f})
    Put(right ? "arrow-right" : "arrow-left", along(share), outside * 2.1f, kSceneryDetails, outside * 25,
        1.1f);
  for (float share : {0.66f, 0.74f, 0.82f}) Put("feather", along(share), outside * 3);
  for (int bale = -4; bale <= 4; ++bale) {
    float x = zone.apex + 2.2f * static_cast<float>(bale);
    Put("bale", x, -outside * 1.1f, 2);
    scenery_.Claim(At(x, -outside * 1.5f).position, 2);  // no fence runs through them
  }
  // Claimed after the tape is laid, because the tape stands within these circles.
  for (float x = zone.start; x < zone.end; x += 4) scenery_.Claim(At(x, outside * 2).position, 2.6f);
}

void Dresser::Jump(const PlannedJump& jump) {
  for (float side : {-0.35f, 0.35f}) {
    if (!Put("flag", jump.lip - 0.4f, side)) continue;
    for (float height : {0.3f, 0.9f, 1.55f})
      scenery_.AddMarkerLight(At(jump.lip - 0.4f, side).position + Vec3{0, height, 0}, kLipLight);
  }
  if (jump.airTime < 1) return;
  float side = dice_(0, 1) > 0.5f ? 1.0f : -1.0f;
  PutLamp(jump.touchdown + 4, -side * 4);
  // Has to precede the crowd and the camera's room, since both claim ground that this tape
  // crosses.
  PutLine("tape", jump.touchdown, jump.touchdown + 28, side * 1.8f, 4, 2);
  PutCrowd(jump.touchdown + 2, jump.touchdown + 26, side, 12);
  PutTent(jump.touchdown + 30, side * 6.5f);
  PutBanner(jump.touchdown + 22, 5.5f);
  // Room for the camera, which swings out during a flight.
  for (float x = jump.lip - 4; x < jump.touchdown + 8; x += 4) scenery_.Claim(At(x, 0).position, 9);
}

// No bike is in the air here, and the road is straight enough to be seen through an arch.
bool Dresser::IsCalm(float x) const {
  constexpr float kBefore = 12, kLongestFlight = 90, kLongestHop = 45;  // metres, of the fastest bikes
  constexpr float kThrows = 0.11f;  // a slope that lifts them off at its end
  // A lip at 200 rules out x from 188 to 290.
  for (const PlannedJump& jump : plan_.jumps)
    if (x > jump.lip - kBefore && x < jump.lip + kLongestFlight) return false;
  // A key also counts as a take-off when the road stands more than 0.3 m above the ground there,
  // however flat it runs in.
  for (const PlanKey& key : plan_.keys)
    if (x > key.x && x < key.x + kLongestHop && (key.slopeIn > kThrows || key.position.y > key.ground + 0.3f))
      return false;
  // 0.95 is the cosine of about 18 degrees: the heading may turn no further within 12 m, and the
  // road must fall by less than 2 m.
  Spot here = At(x, 0), before = At(x - 12, 0);
  return Dot(here.forward, before.forward) > 0.95f && before.position.y < here.position.y + 2 &&
         scenery_.IsFree(here.position, 5);
}

void Dresser::Spans(const std::vector<std::string>& models) {
  constexpr float kApart = 130;  // metres
  size_t next = dice_.Number();
  for (float x = plan_.startX + 70; !models.empty() && x < plan_.goalX - 60; x += 4) {
    if (!IsCalm(x)) continue;
    Put(models[next++ % models.size()], x, 0, Scenery::kAlwaysShown);
    for (float side : {-16.0f, -10.0f, -4.0f, 4.0f, 10.0f, 16.0f}) scenery_.Claim(At(x, side).position, 4);
    // Together with the loop's own step, the next try comes 134 m on; without a span it comes
    // after 4 m.
    x += kApart;
  }
}

void Dresser::Fences(const FenceRule& rule) {
  float end = plan_.keys.back().x;
  // A stretch of 50 with a gap of 20 gives 30 to 70 m of fence, then 6 to 34 m of opening. x moves
  // on by these two alone, so they mustn't both be 0.
  for (float x = dice_(0, rule.gap); x < end;) {
    float stretch = rule.stretch * dice_(0.6f, 1.4f);
    PutLine(rule.model, x, std::min(x + stretch, end), dice_(0, 1) > 0.5f ? rule.away : -rule.away,
            rule.length, rule.details);
    x += stretch + rule.gap * dice_(0.3f, 1.7f);
  }
}

// Kerbs and beams, which show that a road lies on the ground and isn't painted on it.
void Dresser::PavedEdges() {
  constexpr float kAside = 0.12f;  // metres
  // The middle of each piece decides for its whole length. PutPiece is called directly, so claims,
  // water and steep ground don't interrupt an edge as they would in PutLine.
  for (float x = 0; x + kPavedEdge < plan_.keys.back().x; x += kPavedEdge) {
    Vec3 middle = At(x + kPavedEdge / 2, 0).position;
    for (const PlannedPaving& paved : plan_.pavings) {
      const char* edge = PavingOf(paved.material)->edge;
      if (!edge || !paved.Covers(middle)) continue;
      for (float side : {-kAside, kAside}) PutPiece(edge, x, side, kPavedEdge, kSceneryDetails);
    }
  }
}

// Two strings of lights that draw the road into the night.
void Dresser::Stakes() {
  constexpr float kApart = 9;  // metres
  const SplineFollower& track = *spline_.object().Find<SplineFollower>();
  for (float x = plan_.startX + 30; x < plan_.goalX; x += kApart) {
    // Opacity is looked up by spline parameter, so x is converted first. Stakes stand only where
    // the road is practically opaque.
    if (spline_.GetOpacity(track.SplineParameter(x)) < 0.99f) continue;
    for (float side : {-0.45f, 0.45f})
      if (Put("stake", x, side, 2))
        scenery_.AddMarkerLight(At(x, side).position + Vec3{0, kStakeHeight, 0}, kStakeLight);
  }
}

}  // namespace

void DressTrack(const TrackPlan& plan, const TrackRootSpline& spline, const LandscapeStyle& style, int seed,
                Scenery& scenery) {
  Dresser dresser(plan, spline, seed, scenery);
  // Lesson gates claim their ground before Spans looks for calm places. Fences follow all the
  // steps that claim, so they break off at crowds, tents, bales and flights.
  for (const PlanZone& zone : plan.zones)
    if (zone.kind == PlanZone::Kind::Midpoint && zone.piece.finish) dresser.LessonsEnd(zone.start);
  dresser.Spans(style.spans);
  dresser.StartAndGoal();
  for (const PlanZone& zone : plan.zones)
    if (zone.kind == PlanZone::Kind::Corner) dresser.Corner(zone);
  for (const PlannedJump& jump : plan.jumps) dresser.Jump(jump);
  for (const FenceRule& rule : style.fences) dresser.Fences(rule);
  dresser.PavedEdges();
  dresser.Stakes();
}

// One shape is stretched from each route point to the next: points 8 m apart scale its z by 8.
// Unlike PutPiece, this tilts the piece with the slope. A route of fewer than two points gives
// nothing, and comparing `i + 1` avoids the wrap of `size() - 1` on an empty one.
void DressRoute(PassingTraffic traffic, const Landscape& landscape, Scenery& scenery) {
  SceneryModel piece =
      MakeSceneryShapes(traffic == PassingTraffic::Train ? "rail-piece" : "road-piece").front();
  const std::vector<Vec3>& route = landscape.Route();
  for (size_t i = 0; i + 1 < route.size(); ++i) {
    Vec3 way = route[i + 1] - route[i];
    scenery.Add(piece, Mat4::Pose(route[i], Quat::Look(way), {1, 1, way.Length()}), Scenery::kAlwaysShown);
  }
}

}  // namespace game
