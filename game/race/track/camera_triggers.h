#pragma once

#include "game/race/track/trigger_base.h"

namespace game {

// Swings the race camera round, the faster the bike the quicker.
class CameraTurnTrigger : public TriggerBase {
 public:
  static constexpr const char* TARGETPOINT_NAME = "TargetPoint";
  static constexpr float DEFAULT_TARGETPOINT_DISTANCE = 30;                // metres
  static constexpr float MIN_CROSSING_SPEED = 5, MAX_CROSSING_SPEED = 20;  // metres a second

  FIELDS_OF(CameraTurnTrigger, TriggerBase, durationMin, durationMax, pullback, altitudeChange, angleOffset)
  float durationMin = 1, durationMax = 2;  // seconds
  float pullback = 0, altitudeChange = 0, angleOffset = 0;

  Vec2 Duration() const { return {durationMin, durationMax}; }
  Object* TargetPoint() const;
  // For triggers that are placed by hand. Only tests call these two.
  void AddTargetPoint();
  // Durations from the length of track between the trigger and its target point.
  void CalculateParameters(const QBSpline& trackSpline);

  void EnterTrigger(TrackBike& bike) override;
};

// Marks the place where a camera turn is over.
class CameraTarget : public Component {
 public:
  FIELDS(CameraTarget)
  CameraTurnTrigger* Trigger() const;
};

}  // namespace game
