#pragma once

#include <vector>

#include "engine/core/only.h"
#include "game/race/track/spline_follower.h"

namespace game {

class TriggerBase;

// A hill of the track, as a range of the track spline's parameter. Downhill ones are the landing zones of
// jumps.
struct TrackFeature {
  enum class Type { Undefined, Uphill, Downhill };

  FIELDS(TrackFeature, type, startPoint, endPoint)
  Type type = Type::Undefined;
  float startPoint = 0;
  float endPoint = 0;
};
ENUM_NAMES(TrackFeature::Type, Undefined, Uphill, Downhill)

// The anchor of a level: answers what the track is like at a position in track space (see SplineFollower).
class TrackRoot : public Only<TrackRoot> {
 public:
  FIELDS(TrackRoot, features, lodColor_Ground, lodColor_Vertical, hasKillPlane, killPlane_y,
         collideCameraToTerrain)
  std::vector<TrackFeature> features;
  Color lodColor_Ground, lodColor_Vertical;  // far terrain
  bool hasKillPlane = false;
  float killPlane_y = 0;
  bool collideCameraToTerrain = false;

  // All of these ask the level that is loaded. Without one they answer 0, false or nothing.
  static bool HasTrackRoot() { return static_cast<bool>(instance_); }
  static TrackRoot* Instance() { return instance_.Get(); }
  static TrackRootSpline* TrackSpline();
  static Object* TriggersRoot();  // nothing asks for it
  static TriggerBase* GoalTrigger();
  static void SetGoalTrigger(TriggerBase& trigger);  // the first one wins
  static bool HasCameraCollision();
  static bool IsBelowKillPlane(float y);
  static const TrackFeature* FindTrackFeature(Vec3 physicsPos);
  static float RelativePositionOnFeature(Vec3 physicsPos, const TrackFeature& feature);
  static float GetTrackWidth(Vec3 physicsPos);  // -1 where there is no track
  static float GetSoftTerrain(Vec3 physicsPos);
  static void SetLODColors();  // tells all shaders the colours of far terrain

  void OnCreated() override;

 private:
  static bool Read(Vec3 physicsPos, SplineFollower::SplineReadout& readout);

  Ref<SplineFollower> splineFollower_;
  Ref<TrackRootSpline> trackSpline_;
  const QBSpline::MetadataChannel *trackMetadata_width_ = nullptr, *trackMetadata_softTerrain_ = nullptr;
  Ref<TriggerBase> goalTrigger_;
};

}  // namespace game
