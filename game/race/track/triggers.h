#pragma once

#include <string>
#include <vector>

#include "game/race/track/track_root.h"

namespace game {

class CornerLeaningTrigger;
class KillTrigger;
class ScrubTrigger;
class TrickTrigger;
class TutorialSlowDownTrigger;

// Which moments a trigger answers to.
enum class TriggerInputMode { Undefined, Pressed, NotPressed };  // Undefined: always
ENUM_NAMES(TriggerInputMode, Undefined, Pressed, NotPressed)

// What triggers ask and tell the bike that rides through them, and through it the race around it. The
// player's bike implements it.
class TrackBike {
 public:
  virtual ~TrackBike() = default;

  virtual Vec3 BodyPosition() const = 0;
  virtual Vec3 Velocity() const = 0;
  virtual bool ControlHeld() const = 0;
  virtual bool TrickSelected() const = 0;

  virtual void OnEnterGoal() = 0;
  virtual void OnEnterKill(KillTrigger& trigger) = 0;
  virtual void OnEnterForceThrottleTrigger() = 0;
  virtual void OnEnterScrub(ScrubTrigger& trigger) = 0;
  virtual void OnExitScrub() = 0;
  virtual void OnEnterTrick(TrickTrigger& trigger) = 0;
  virtual void OnExitTrick() = 0;
  virtual void OnEnterCorner(CornerLeaningTrigger& trigger) = 0;
  virtual void OnEnterTutorialMidpoint() = 0;
  virtual void OnEnterSlowDownTrigger(TutorialSlowDownTrigger& trigger) = 0;
  virtual void TurnCamera(float duration, float pullback, float altitudeChange, float angleOffset) = 0;
  virtual void ToggleInterface(bool feedback, bool pauseMenu, bool controlButton) = 0;
  // Sets a game flag for this run of the game, by its name.
  virtual void SetTemporaryFlag(const std::string& flag, bool active) = 0;
};

// A stretch of the track that does something to the bike. It stands in track space on an object with a
// trigger collider; the bike's sensor calls it.
class TriggerBase : public Component {
 public:
  FIELDS(TriggerBase, worldSpaceOrigin, worldSpaceOriginSet, index, relativePositionOnSpline,
         protectOverwriteFromAutogeneration)
  // Set by the track builder.
  Vec3 worldSpaceOrigin;
  bool worldSpaceOriginSet = false;
  int index = 0;
  Vec2 relativePositionOnSpline;
  bool protectOverwriteFromAutogeneration = false;

  virtual void EnterTrigger(TrackBike& bike) = 0;
  virtual void ExitTrigger(TrackBike&) {}

  Vec3 WorldSpaceOrigin() const { return worldSpaceOriginSet ? worldSpaceOrigin : object().Position(); }
  void SetWorldSpaceOrigin(Vec3 position);
  Vec3 CenterOfVolume() const;
  // The road below the middle of the trigger.
  Vec3 ProjectToTrack() const;

 protected:
  float TrackX() const { return object().Position().x; }
};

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
  static constexpr float DEFAULT_UNIT_DISTANCE = 5;  // metres between them in a new corner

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
  float DistanceToApex(float bike_x) const { return std::abs(bike_x - (TrackX() + apexDistance)); }
  float GetLeanAngle(float progress) const;
  float GetLength() const { return endDistance; }

  void EnterTrigger(TrackBike& bike) override { bike.OnEnterCorner(*this); }
};
ENUM_NAMES(CornerLeaningTrigger::Direction, Leftwards, Rightwards)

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

class ToggleObjectsTrigger : public TriggerBase {
 public:
  FIELDS_OF(ToggleObjectsTrigger, TriggerBase, ObjectsToToggle, inputMode)
  std::vector<Ref<Object>> ObjectsToToggle;
  TriggerInputMode inputMode = TriggerInputMode::Undefined;
  void EnterTrigger(TrackBike& bike) override;
};

class ToggleUITrigger : public TriggerBase {
 public:
  FIELDS_OF(ToggleUITrigger, TriggerBase, toggleFeedback, togglePause, toggleControlButton, inputMode)
  bool toggleFeedback = false, togglePause = false, toggleControlButton = false;
  TriggerInputMode inputMode = TriggerInputMode::Undefined;
  void EnterTrigger(TrackBike& bike) override;
};

// The end of a lesson's stretch; the last one ends the ride too.
class TutorialMidpointTrigger : public TriggerBase {
 public:
  FIELDS_OF(TutorialMidpointTrigger, TriggerBase, tutorialFinish)
  bool tutorialFinish = false;
  void EnterTrigger(TrackBike& bike) override;
  void ExitTrigger(TrackBike&) override { object().SetActive(false); }
};

class TutorialSetFlagTrigger : public TriggerBase {
 public:
  FIELDS_OF(TutorialSetFlagTrigger, TriggerBase, flag, active)
  std::string flag;
  bool active = false;
  void EnterTrigger(TrackBike& bike) override { bike.SetTemporaryFlag(flag, active); }
};

// Slows time down and shows what the finger should do now. Fires once a level.
class TutorialSlowDownTrigger : public TriggerBase {
 public:
  enum class FingerMode { Undefined, Hidden, Up, Down, DoubleTap };

  FIELDS_OF(TutorialSlowDownTrigger, TriggerBase, objectsToActivate, slowDown, disableAfterRange,
            disableRange, bikeYposOffset, fingerMode, helperText)
  std::vector<Ref<Object>> objectsToActivate;  // the first one is the hint above the bike
  bool slowDown = true;
  bool disableAfterRange = true;
  float disableRange = 150;     // metres
  float bikeYposOffset = 6.5f;  // metres
  FingerMode fingerMode = FingerMode::Undefined;
  std::string helperText;

  void Disable();
  void ToggleObjects(bool active);

  void OnCreated() override { ToggleObjects(false); }
  void OnFrame() override;
  void EnterTrigger(TrackBike& bike) override;

 private:
  Ref<TrackBike> bike_;
  bool hasTriggered_ = false;
};
ENUM_NAMES(TutorialSlowDownTrigger::FingerMode, Undefined, Hidden, Up, Down, DoubleTap)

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
