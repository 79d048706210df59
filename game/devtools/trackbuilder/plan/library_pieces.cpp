/*
 * Cuts a stretch out of a planned road into a stored piece, and lays such a piece again where the
 * planner's road ends. CutPiece writes the land's height, wooden ramps and move zones into extra
 * channels with a value per key, and Library reads them back by the same names. Library adds keys
 * and ramps first, then corners, and rides last: the ride slows at corner zones and takes off at
 * lips, so both must be in place.
 */
#include <algorithm>

#include "engine/math/angles.h"
#include "game/devtools/trackbuilder/plan/planner.h"
#include "game/devtools/trackbuilder/track_author.h"
#include "game/devtools/trackbuilder/trigger_replacer.h"

// Stretches of a track that are kept for others: cut out with their jumps, and laid again.
namespace game {
namespace {

// What a piece knows of each key point, besides the channels of every road.
constexpr const char* kGround = "Ground";  // the land's height above the road, as if the jumps weren't built
constexpr const char *kRampHeight = "RampHeight", *kRampSlope = "RampSlope";  // at the lip of a wooden ramp
constexpr const char* kMove = "Move";  // at a lip: the MoveZone that stands there

// The 0.1 m of play covers rounding, as x is measured anew when a piece is laid. The pointer leads
// into plan.ramps, so adding a ramp can invalidate it.
const PlannedRamp* RampWithLipAt(const TrackPlan& plan, float x) {
  auto found = std::ranges::find_if(plan.ramps,
                                    [x](const PlannedRamp& ramp) { return std::abs(ramp.lip - x) < 0.1f; });
  return found == plan.ramps.end() ? nullptr : &*found;
}

// The first scrub or trick zone in plan order wins. Keys on the run-up lie in it, too, but
// RideFrom uses the value at lips alone.
MoveZone MoveAt(const TrackPlan& plan, float x) {
  for (const PlanZone& zone : plan.zones) {
    if (x < zone.start || x > zone.end) continue;
    if (zone.kind == PlanZone::Kind::Scrub) return MoveZone::Scrub;
    if (zone.kind == PlanZone::Kind::Trick) return MoveZone::Trick;
  }
  return MoveZone::None;
}

// Whoops and hilltops are round; a jump breaks off.
bool IsLip(const PlanKey& key) {
  // Arriving at 0.5 and leaving at -0.3 is a break of 0.8, so a lip; a key whose two slopes are
  // equal is none.
  constexpr float kBreak = 0.1f;  // height per metre
  return key.slopeIn > kBreak && key.slopeIn - key.slopeOut > kBreak;
}

Vec3 FromAbove(Vec3 way) { return {way.x, 0, way.z}; }

}  // namespace

std::optional<TrackRootPrefabs::Prefab> CutPiece(const TrackPlan& plan, float from, float to,
                                                 std::string name, std::string author) {
  Object& table = Object::Make("Piece");
  auto& road = table.Add<TrackRootSpline>();
  FillSpline(plan, road);
  auto note = [&](const char* channel, auto valueAt) {
    std::vector<float> values;
    for (const PlanKey& key : plan.keys) values.push_back(valueAt(key));
    road.metadataChannels.push_back({channel, {}, std::move(values)});
  };
  // Kept relative to the road, so that it still holds at another height; Library adds the new
  // height back.
  note(kGround, [](const PlanKey& key) { return key.ground - key.position.y; });
  note(kRampHeight, [&](const PlanKey& key) {
    const PlannedRamp* ramp = RampWithLipAt(plan, key.x);
    return ramp ? ramp->height : 0;
  });
  note(kRampSlope, [&](const PlanKey& key) {
    const PlannedRamp* ramp = RampWithLipAt(plan, key.x);
    return ramp ? ramp->slope : 0;
  });
  note(kMove, [&](const PlanKey& key) { return static_cast<float>(MoveAt(plan, key.x)); });

  std::vector<int> keys;
  // Key i is control point 3 * i, with two handles between neighbours: key 4 is point 12.
  for (size_t i = 0; i < plan.keys.size(); ++i)
    if (from <= plan.keys[i].x && plan.keys[i].x <= to) keys.push_back(3 * static_cast<int>(i));
  auto piece = TrackRootPrefabs::ConvertSelectionToPrefab(keys, road, std::move(name), std::move(author));
  table.DestroyNow();
  return piece;
}

void Planner::Library(const LevelPiece& piece) {
  const TrackRootPrefabs::Prefab* stored = TrackRootPrefabs::Find(piece.name);
  if (!stored || stored->nodes.size() < 2)
    return Fail(piece, "the library has no piece \"" + piece.name + "\"");
  const TrackRootSpline& road = TrackRootPrefabs::LayAlone(*stored, key_.forward, piece.mirrored);
  const PlanKey start = key_;
  // The piece's first point falls on the last key so far, so the loop starts at point 3. The
  // padding keeps moves[i] in step with plan_.keys[i]: with 10 keys laid, the first new one has
  // index 10 in both.
  const size_t first = plan_.keys.size() - 1;
  std::vector<MoveZone> moves(first + 1);
  for (int i = 3; i < road.ControlPointCount(); i += 3) {
    auto noted = [&](const char* name) {
      const QBSpline::MetadataChannel* channel = road.GetMetadataChannel(name);
      return channel ? channel->dataPoints[static_cast<size_t>(i / 3)] : 0;
    };
    const Vec3 leaving = road.points[i - 2] - road.points[i - 3],
               arriving = road.points[i] - road.points[i - 1];
    PlanKey& before = plan_.keys.back();
    key_.x = start.x + TriggerReplacer::GetTrack_x(road, road.GetRelativePoint(i));
    // A handle spans a third of the way, so its rise over that third is the slope: 0.8 m up in a
    // 12 m stretch gives 0.8 / 4 = 0.2.
    const float third = (key_.x - before.x) / 3;
    before.handleOut = FromAbove(leaving).Length();
    before.slopeOut = leaving.y / third;
    key_.position = start.position + road.points[i];
    key_.forward = FromAbove(arriving).Normalized();
    key_.handleIn = FromAbove(arriving).Length();
    // slopeOut is provisional: the next pass sets it from its own handle, which brings back the
    // break at a lip. At the last key it stays, and the road goes on smoothly.
    key_.slopeIn = key_.slopeOut = arriving.y / third;
    key_.ground = key_.position.y + noted(kGround);
    key_.tilt = noted(EditorConstants::CHANNEL_NAME_TILT);
    key_.width = noted(EditorConstants::CHANNEL_NAME_WIDTH);
    key_.softTerrain = noted(EditorConstants::CHANNEL_NAME_SOFT_TERRAIN);
    key_.berm = noted(EditorConstants::CHANNEL_NAME_BERM_TEXTURE);
    key_.opacity = noted(EditorConstants::CHANNEL_NAME_TRACK_OPACITY);
    // A key that was put in behind a lip has its values, too.
    if (float height = noted(kRampHeight); height > 0 && !RampWithLipAt(plan_, before.x))
      plan_.ramps.push_back({before.x, key_.x, height, noted(kRampSlope)});
    moves.push_back(static_cast<MoveZone>(std::lround(noted(kMove))));
    plan_.keys.push_back(key_);
  }
  road.object().DestroyNow();
  // The inverse of forward = {cos, 0, -sin} in Go, which carries on from heading_.
  heading_ = ArcTangent(-key_.forward.z, key_.forward.x);
  key_.tilt = key_.softTerrain = key_.berm = 0;
  key_.width = start.width;
  key_.opacity = 1;
  AddCornersFrom(piece, first);
  RideFrom(piece, first, moves);
}

// The turns of a piece are where it is banked.
void Planner::AddCornersFrom(const LevelPiece& piece, size_t first) {
  const std::vector<PlanKey>& keys = plan_.keys;
  for (size_t i = first + 1; i < keys.size(); ++i) {
    if (keys[i].berm < 0.5f) continue;
    size_t end = i;
    while (end + 1 < keys.size() && keys[end + 1].berm >= 0.5f) ++end;
    // The way out of it still bends, but isn't banked any more.
    while (end + 2 < keys.size() && keys[end + 2].berm < 0.5f &&
           Distance(keys[end + 1].forward, keys[end + 2].forward) > 0.01f)
      ++end;
    // A berm belongs to the stretch that leads up to its key, hence the start one key earlier.
    // With keys 5 to 8 banked and the road still turning between 9 and 10, the corner runs from
    // key 4 to key 10.
    AddCorner(piece, keys[i - 1].x, keys[std::min(end + 1, keys.size() - 1)].x, keys[i].tilt);
    i = end;
  }
}

void Planner::RideFrom(const LevelPiece& piece, size_t first, const std::vector<MoveZone>& moves) {
  float landedAt = 0;
  for (size_t i = first + 1; i < plan_.keys.size(); ++i) {
    const PlanKey &from = plan_.keys[i - 1], &to = plan_.keys[i];
    const float slope = (to.position.y - from.position.y) / (to.x - from.x);
    // Metres in the air aren't ridden: if the last jump ended at 130, a stretch from 124 to 136
    // counts for 6 m.
    if (to.x > landedAt) rider_.Ride(to.x - std::max(from.x, landedAt), slope);
    for (const PlanZone& zone : plan_.zones)
      if (zone.kind == PlanZone::Kind::Corner && from.x < zone.apex && zone.apex <= to.x) rider_.TakeBend();

    const PlannedRamp* wood = RampWithLipAt(plan_, to.x);
    if (!wood && !IsLip(to)) continue;
    LevelPiece jump = piece;
    if (jump.zone == MoveZone::Auto) jump.zone = moves[i];
    landedAt = JumpAt(jump, to, wood);
  }
}

// Over a jump that lies already; returns where the bike rides on.
float Planner::JumpAt(const LevelPiece& piece, const PlanKey& lip, const PlannedRamp* wood) {
  constexpr float kRounded = 1.5f;  // metres from the last key on top to where the landing slope begins
  constexpr float kLeastSlope = 0.1f;
  const Flight flight = FlyFrom(lip, wood);
  const PlanKey *top = &lip, *foot = &lip;
  // top becomes the last key before touchdown that doesn't lead clearly downhill. foot moves on
  // down the landing slope until it flattens: if foot leaves at -0.4 and the next key arrives at
  // 0, it stays.
  for (const PlanKey& key : plan_.keys) {
    if (key.x <= lip.x) continue;
    const bool passed = key.x >= flight.touchdownX;
    if (!passed && key.slopeOut > -kLeastSlope) top = &key;
    if (passed && key.slopeIn > foot->slopeOut + 0.01f) break;  // the slope runs out
    foot = &key;
  }
  if (foot->slopeOut > -kLeastSlope)
    Fail(piece, "no bike lands on the slope behind the jump at " + std::to_string(std::lround(lip.x)) +
                    " m: it is taken at " + std::to_string(std::lround(flight.speed * 3.6f)) + " km/h");
  // Gap sets the opacity of a canyon's lip to 0, which tells it from other jumps here.
  const bool deadly = lip.opacity < 0.5f;
  MarkFlight(piece, flight, top->x + kRounded, deadly);
  if (deadly) AddKillZone(piece, lip.x, top->x + kRounded, std::min(lip.position.y, top->position.y));
  // TouchDown counts a downhill angle as positive, while slopes count it as negative.
  TouchDown(flight, -ArcTangent(foot->slopeOut));
  return foot->x;
}

}  // namespace game
