#pragma once

#include "game/race/track/trigger_base.h"

// The triggers of every race: goal, jumps and corners.
namespace game {

class GoalTrigger : public TriggerBase {
 public:
  FIELDS_OF(GoalTrigger, TriggerBase)
  void OnStarted() override { TrackRoot::SetGoalTrigger(*this); }
  void EnterTrigger(TrackBike& bike) override { bike.OnEnterGoal(); }
};

class KillTrigger : public TriggerBase {
 public:
  FIELDS_OF(KillTrigger, TriggerBase)
  void EnterTrigger(TrackBike& bike) override { bike.OnEnterKill(*this); }
};

class StartTrigger : public TriggerBase {
 public:
  FIELDS_OF(StartTrigger, TriggerBase)
  void EnterTrigger(TrackBike&) override {}
};

// Full throttle until the next take-off.
class ForceThrottleTrigger : public TriggerBase {
 public:
  FIELDS_OF(ForceThrottleTrigger, TriggerBase)
  void EnterTrigger(TrackBike& bike) override { bike.OnEnterForceThrottleTrigger(); }
};

class ScrubTrigger : public TriggerBase {
 public:
  FIELDS_OF(ScrubTrigger, TriggerBase)
  void EnterTrigger(TrackBike& bike) override { bike.OnEnterScrub(*this); }
  void ExitTrigger(TrackBike& bike) override { bike.OnExitScrub(); }
};

// Works only for riders who have chosen a trick.
class TrickTrigger : public TriggerBase {
 public:
  FIELDS_OF(TrickTrigger, TriggerBase)
  void EnterTrigger(TrackBike& bike) override;
  void ExitTrigger(TrackBike& bike) override;
};

// A corner: the rider leans into it up to the apex and out of it until the end.
class CornerLeaningTrigger : public TriggerBase {
 public:
  enum class Direction { Leftwards, Rightwards };
  static constexpr const char *OBJECT_NAME_APEX = "Apex", *OBJECT_NAME_END = "End";  // the marks below it
  static constexpr float DEFAULT_UNIT_DISTANCE = 5;  // metres between them in a corner that is drawn by hand

  FIELDS_OF(CornerLeaningTrigger, TriggerBase, leaningOverPosition, maxLeanAngle, maxCornerPos, direction,
            apexDistance, endDistance, boostFillDistance, deformed, deviation)
  Curve leaningOverPosition;  // share of the lean over the corner's progress
  float maxLeanAngle = 0;     // degrees
  float maxCornerPos = 0;
  Direction direction = Direction::Leftwards;
  float apexDistance = 0;  // metres from the trigger's x
  float endDistance = 0;
  float boostFillDistance = 0.6f;  // metres of drift that fill the boost
  bool deformed = false;           // switched off
  float deviation = 0;

  // False once the corner is over.
  bool UpdateLeaning(float bike_x, float& leanAngle, float& progress) const;
  // Nothing calls it.
  float DistanceToApex(float bike_x) const { return std::abs(bike_x - (TrackX() + apexDistance)); }
  float GetLeanAngle(float progress) const;
  float GetLength() const { return endDistance; }

  void EnterTrigger(TrackBike& bike) override { bike.OnEnterCorner(*this); }
};
ENUM_NAMES(CornerLeaningTrigger::Direction, Leftwards, Rightwards)

// Tells the track builder that no landing zone may lie here. Races don't meet it.
class BlockLandingArea : public TriggerBase {
 public:
  FIELDS_OF(BlockLandingArea, TriggerBase)
  void OnCreated() override;
  void EnterTrigger(TrackBike&) override {}
};

// Marks inside a corner trigger, placed by the track builder.
class CornerPoint : public Component {
 public:
  FIELDS(CornerPoint)
  TriggerBase* Trigger() const { return object().FindInParents<TriggerBase>(); }
};
class CornerApex : public CornerPoint {
 public:
  FIELDS_OF(CornerApex, CornerPoint)
};
class CornerEnd : public CornerPoint {
 public:
  FIELDS_OF(CornerEnd, CornerPoint)
};

}  // namespace game
