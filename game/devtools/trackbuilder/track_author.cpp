/*
 * Turns a finished plan into objects of the scene. AuthorTrack makes the track's object, fills its
 * spline from the plan's keys and then hangs triggers and ramps below it, which it places by
 * reading that spline at distances along the road. AddSurfaces lays invisible boxes over the land
 * that tell what it is made of. It finds the ramps by searching the scene, so AuthorTrack has to
 * run first.
 */
#include "game/devtools/trackbuilder/track_author.h"

#include "engine/core/scene.h"
#include "engine/physics/collider.h"
#include "game/devtools/trackbuilder/control_feedback_generator.h"
#include "game/devtools/trackbuilder/parametric_collider.h"
#include "game/devtools/trackbuilder/track_mesh_generator.h"
#include "game/devtools/trackbuilder/xml_fields.h"
#include "game/race/track/camera_triggers.h"
#include "game/race/track/lesson_triggers.h"
#include "game/race/track/riding_triggers.h"
#include "game/race/track/spline_follower.h"

namespace game {
COMPONENT(NamedObjects);

namespace {

constexpr float kAboveAnyJump = 200, kBelowAnyRoad = 200;  // metres from the road
constexpr float kTriggerWidth = 4;

// A trigger's object stands on the road where its stretch begins, with x along the track.
template <class Trigger>
Trigger& AddTrigger(Object& parent, const SplineFollower& track, const PlanZone& zone,
                    std::optional<float> entrance = {}) {
  // `entrance` shortens only the box; the stretch recorded on the spline below still runs to the
  // zone's end.
  const float length = entrance.value_or(zone.end - zone.start);
  SplineFollower::SplineReadout at;
  track.Read({zone.start, 0, 0}, at);
  Object& holder = Object::Make(Trigger::TypeName(), &parent);
  // Without its rise the direction is level, so the box stands upright on slopes too.
  Vec3 level{at.direction.x, 0, at.direction.z};
  holder.SetPose(at.point, Quat::Look(level.Normalized()) * Quat::Euler(0, -90, 0));
  auto& box = holder.Add<BoxCollider>();
  box.isTrigger = true;
  // A kill zone's top is a height in the world and is made relative to the road here. With the
  // road at 30 and the top at 25 it becomes -5, and the box reaches from 200 m below the road up
  // to 5 m below it. Other boxes reach 200 m both ways.
  float top = zone.kind == PlanZone::Kind::Kill ? zone.top - at.point.y : kAboveAnyJump;
  // The holder stands at the start of the stretch, so the box is moved forward by half its length.
  box.center = {length / 2, (top - kBelowAnyRoad) / 2, 0};
  box.size = {length, top + kBelowAnyRoad, kTriggerWidth};
  auto& trigger = holder.Add<Trigger>();
  trigger.SetWorldSpaceOrigin(at.point);
  // The index is the place among the parent's children, so it follows the order in which zones are
  // added.
  trigger.index = holder.SiblingIndex();
  trigger.relativePositionOnSpline = {at.t, track.SplineParameter(zone.end)};
  return trigger;
}

// AddTrigger does what all kinds share and returns the trigger, so a case only fills in what is
// its own. A kind without a case adds nothing.
void AddZone(Object& parent, const SplineFollower& track, const PlanZone& zone) {
  switch (zone.kind) {
    case PlanZone::Kind::Start:
      AddTrigger<StartTrigger>(parent, track, zone);
      break;
    case PlanZone::Kind::Goal:
      AddTrigger<GoalTrigger>(parent, track, zone);
      break;
    case PlanZone::Kind::Kill:
      AddTrigger<KillTrigger>(parent, track, zone);
      break;
    case PlanZone::Kind::Scrub:
      AddTrigger<ScrubTrigger>(parent, track, zone);
      break;
    case PlanZone::Kind::Trick:
      AddTrigger<TrickTrigger>(parent, track, zone);
      break;
    case PlanZone::Kind::ForceThrottle:
      AddTrigger<ForceThrottleTrigger>(parent, track, zone);
      break;
    case PlanZone::Kind::LandingBlocker:
      AddTrigger<BlockLandingArea>(parent, track, zone);
      break;
    case PlanZone::Kind::Midpoint:
      AddTrigger<TutorialMidpointTrigger>(parent, track, zone).tutorialFinish = zone.piece.finish;
      break;
    case PlanZone::Kind::SetFlag: {
      auto& trigger = AddTrigger<TutorialSetFlagTrigger>(parent, track, zone);
      trigger.flag = zone.piece.FlagName();
      trigger.active = !zone.piece.SwitchesOff();
      break;
    }
    case PlanZone::Kind::ToggleObjects: {
      auto& trigger = AddTrigger<ToggleObjectsTrigger>(parent, track, zone);
      trigger.inputMode = zone.piece.input;
      // The names are kept as plain text in a component beside the trigger, on the same object.
      trigger.object().Add<NamedObjects>().names = zone.piece.objects;
      break;
    }
    case PlanZone::Kind::ToggleInterface: {
      auto& trigger = AddTrigger<ToggleUITrigger>(parent, track, zone);
      trigger.toggleFeedback = zone.piece.feedback;
      trigger.togglePause = zone.piece.pause;
      trigger.toggleControlButton = zone.piece.control;
      trigger.inputMode = zone.piece.input;
      break;
    }
    case PlanZone::Kind::CameraTurn: {
      auto& trigger = AddTrigger<CameraTurnTrigger>(parent, track, zone);
      trigger.durationMin = 2.2f;
      trigger.durationMax = 3;
      trigger.pullback = 3.5f;
      trigger.altitudeChange = 1.2f;
      trigger.angleOffset = 38;
      break;
    }
    case PlanZone::Kind::SlowDown: {
      auto& trigger = AddTrigger<TutorialSlowDownTrigger>(parent, track, zone);
      trigger.fingerMode = zone.piece.finger;
      trigger.helperText = zone.piece.text;
      break;
    }
    case PlanZone::Kind::Corner: {
      constexpr float kEntrance = 3;  // metres: a corner is entered, not left
      auto& trigger = AddTrigger<CornerLeaningTrigger>(parent, track, zone, kEntrance);
      // The lean grows from nothing to full at the middle and goes back to nothing.
      trigger.leaningOverPosition = Curve::Linear({{0, 0}, {0.5f, 1}, {1, 0}});
      trigger.maxLeanAngle = 30;
      // A positive angle bends to the right; zero would count as left.
      trigger.direction = zone.piece.angle > 0 ? CornerLeaningTrigger::Direction::Rightwards
                                               : CornerLeaningTrigger::Direction::Leftwards;
      trigger.apexDistance = zone.apex - zone.start;
      trigger.endDistance = zone.end - zone.start;
      // The marks are children of the trigger's object and stand on its x axis, at the given
      // distance straight ahead from the entrance and not along the bend.
      auto mark = [&](const char* name, float distance) -> Object& {
        Object& point = Object::Make(name, &trigger.object());
        point.SetLocalPosition({distance, 0, 0});
        return point;
      };
      mark(CornerLeaningTrigger::OBJECT_NAME_APEX, trigger.apexDistance).Add<CornerApex>();
      mark(CornerLeaningTrigger::OBJECT_NAME_END, trigger.endDistance).Add<CornerEnd>();
      break;
    }
  }
}

// A wooden ramp on the road: a spline that climbs in its bend and leaves at the lip's angle.
void AddRamp(Object& parent, const SplineFollower& track, const PlannedRamp& ramp) {
  SplineFollower::SplineReadout foot, lip;
  track.Read({ramp.start, 0, 0}, foot);
  track.Read({ramp.lip, 0, 0}, lip);
  Object& holder = Object::Make("Ramp", &parent);
  holder.SetPosition(foot.point);
  auto& collider = holder.Add<ParametricBezierCollider>();
  collider.CreateBezier();
  // `way` holds the road's own rise between foot and lip, and the ramp's height is added to it.
  // The holder is not turned, so the points are offsets along the world's axes.
  Vec3 way = lip.point - foot.point, third = way / 3;
  // A cubic curve leaves its end in the direction from the third point to the fourth. For a level
  // ramp 6 m long, 1.5 m high and with slope 0.5 these are (4, 0.5) and (6, 1.5): 1 m up over 2 m.
  // The second point lies on the road's line, so the ramp starts without a bump.
  collider.points = {{},
                     third,
                     way + Vec3{0, ramp.height, 0} - third - Vec3{0, ramp.slope * third.Length(), 0},
                     way + Vec3{0, ramp.height, 0}};
  collider.metadataChannels[1].dataPoints = {PlannedRamp::kWidth, PlannedRamp::kWidth};
}

// All that lies below the water's surface.
void AddPools(Object& surfaces, const Landscape& landscape) {
  constexpr float kDepth = 20;  // metres
  const Rect& area = landscape.Area();
  Object& holder = Object::Make("Pools", &surfaces);
  holder.SetLayer("Water");
  // The middle lies half the depth below the water, so the top is level with it: water at 4 gives
  // a box from -16 to 4. The area's height is its extent along z.
  holder.SetPosition({area.Center().x, landscape.WaterLevel() - kDepth / 2, area.Center().y});
  auto& box = holder.Add<BoxCollider>();
  box.isTrigger = true;
  box.size = {area.width, kDepth, area.height};
  holder.Add<SurfaceMaterial>().material = SurfaceMaterialType::Water;
}

void SetProperties(TrackProperties& properties, const LevelRecipe& recipe, const LandscapeStyle& style) {
  properties.erosion.randomSeed = recipe.seed;
  properties.erosion.groundErosionDepth = 0.5f;
  properties.roadMaterial = Material::Load(recipe.landscape + "Road");
  properties.terrainMaterial = properties.terrainMaterial_LodLevel_1 =
      Material::Load(recipe.landscape + "Ground");
  // From afar pictures would be a blur, and what shares a material is drawn at one go.
  properties.roadMaterial_LodLevel_1 = properties.terrainMaterial_LodLevel_2 = Material::Load(kPlainMaterial);
  properties.terrainColor_Ground = style.ground;
  properties.terrainColor_Vertical = style.steep;
  properties.defaultSurfaceMaterial = style.surface;
  // The recipe's own values come after the defaults above and so replace them.
  for (const LevelRecipe::Property& own : recipe.properties)
    own.ofErosion ? SetField(properties.erosion, own.name, own.value)
                  : SetField(properties, own.name, own.value);
  // Last, so that it also covers what the recipe has set.
  properties.erosion.Limit();
}

}  // namespace

void FillSpline(const TrackPlan& plan, TrackRootSpline& spline) {
  spline.CreateInitial(Vec3::Right(), 1);  // for its channels
  // Points and modes of the initial curve go, but the channels themselves stay and are only
  // emptied.
  spline.points.clear();
  spline.modes.clear();
  for (QBSpline::MetadataChannel& channel : spline.metadataChannels) channel.dataPoints.clear();
  // Each key gives its point with a handle before and after it, except at the two ends: 3 keys
  // make 7 points, 3 modes and 3 values in each channel.
  for (size_t i = 0; i < plan.keys.size(); ++i) {
    const PlanKey& key = plan.keys[i];
    if (i > 0) {
      // A handle's length along the road comes from the plan, its rise from the slope over a third
      // of the way to the neighbour. Keys 12 m apart with a slope of 0.2 put the handle 0.8 m
      // higher or lower.
      float third = (key.x - plan.keys[i - 1].x) / 3;
      spline.points.push_back(key.position - key.forward * key.handleIn - Vec3{0, key.slopeIn * third, 0});
    }
    spline.points.push_back(key.position);
    if (i + 1 < plan.keys.size()) {
      float third = (plan.keys[i + 1].x - key.x) / 3;
      spline.points.push_back(key.position + key.forward * key.handleOut + Vec3{0, key.slopeOut * third, 0});
    }
    // Different slopes on both sides make a kink, as at a lip; aligned handles would not allow it.
    spline.modes.push_back(key.slopeIn == key.slopeOut ? BezierControlPointMode::Aligned
                                                       : BezierControlPointMode::Free);
    // The order decides which channel a value goes to, so it must match what readers of the spline
    // expect; width is channel 1, as for the ramps.
    float values[] = {key.tilt, key.width, key.softTerrain, key.berm, key.opacity};
    for (size_t c = 0; c < std::size(values); ++c) spline.metadataChannels[c].dataPoints.push_back(values[c]);
  }
  // Distances depend on all points, so this has to follow the loop and come before anything is
  // placed by distance.
  spline.RecalculateSplineDistance();
}

Object& AuthorTrack(const TrackPlan& plan, const LevelRecipe& recipe, const LandscapeStyle& style) {
  Object& editor = Object::Make("TrackEditor");
  editor.tag = "TrackEditor";
  // The spline is filled before the follower is added and used, as zones and ramps are placed by
  // reading it.
  FillSpline(plan, editor.Add<TrackRootSpline>());
  auto& track = editor.Add<SplineFollower>();
  editor.Add<TrackTerrainContour>();
  SetProperties(editor.Add<TrackProperties>(), recipe, style);
  editor.Add<TrackMeshGenerator>().terrainBlockLength = 60;
  using Mark = ControlFeedbackGenerator::MarkType;
  editor.Add<ControlFeedbackGenerator>().materials = {{Mark::Landing, "race/mark-landing"},
                                                      {Mark::Scrub, "race/mark-scrub"},
                                                      {Mark::Corner, "race/mark-corner"},
                                                      {Mark::Trick, "race/mark-trick"}};

  Object& triggers = Object::Make("Triggers", &editor);
  triggers.tag = "Triggers";
  // Zones go before ramps: both are children of the same object, and ramps made first would shift
  // the triggers' indices.
  for (const PlanZone& zone : plan.zones) AddZone(triggers, track, zone);
  for (const PlannedRamp& ramp : plan.ramps) AddRamp(triggers, track, ramp);
  return editor;
}

void AddSurfaces(Object& level, const TrackPlan& plan, const LandscapeStyle& style,
                 const Landscape& landscape) {
  Object& surfaces = Object::Make("Surfaces", &level);
  // A box from one place on the road to another, in the world.
  auto add = [&](SurfaceMaterialType material, Vec3 from, Vec3 to, float width) {
    Object& holder = Object::Make("Surface", &surfaces);
    holder.SetLayer("SurfaceMaterialOverrides");
    Vec3 way{to.x - from.x, 0, to.z - from.z};
    holder.SetPose((from + to) / 2, Quat::Look(way.Normalized()));
    auto& box = holder.Add<BoxCollider>();
    box.isTrigger = true;
    // Half a metre more than the way makes neighbouring boxes overlap, so no gap is left between
    // them. The height leaves 3 m above the higher end and 3 m below the lower: a drop of 2 m
    // gives a box 8 m high.
    box.size = {width, std::abs(to.y - from.y) + 6, way.Length() + 0.5f};
    holder.Add<SurfaceMaterial>().material = material;
  };
  constexpr float kRoadside = 8;  // metres across that count as road
  for (size_t i = 0; i + 1 < plan.keys.size(); ++i) {
    const PlanKey &a = plan.keys[i], &b = plan.keys[i + 1];
    // One soft end is enough to make the whole stretch soft.
    bool soft = std::max(a.softTerrain, b.softTerrain) > 0.1f;
    // Gravel gets its volumes too: outside all of them a bike would stay on what it last rode on.
    if (a.opacity > 0.5f) add(soft ? style.softSurface : style.surface, a.position, b.position, kRoadside);
  }
  for (const PlannedPaving& paving : plan.pavings) add(paving.material, paving.from, paving.to, kRoadside);
  // These are all ramps in the scene, taken from the foot to the lip of their curve, with 0.2 m to
  // spare on each side.
  for (const auto* ramp : Scenes::FindComponents<ParametricBezierCollider>(true))
    add(SurfaceMaterialType::PlywoodRamp, ramp->GetPoint(0), ramp->GetPoint(1), PlannedRamp::kWidth + 0.4f);
  if (landscape.WaterLevel() != Landscape::kDry) AddPools(surfaces, landscape);
}

}  // namespace game
