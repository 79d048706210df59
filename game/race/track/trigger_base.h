#pragma once

#include <string>

#include "game/race/track/track_root.h"

namespace game {

class CornerLeaningTrigger;
class KillTrigger;
class ScrubTrigger;
class TrickTrigger;
class TutorialSlowDownTrigger;

// What triggers ask and tell the bike that rides through them, and through it the race around it. The
// player's bike implements it.
class TrackBike {
 public:
  virtual ~TrackBike() = default;

  virtual Vec3 BodyPosition() const = 0;
  virtual Vec3 Velocity() const = 0;
  virtual bool FingerDown() const = 0;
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

  // Where it stands, for whoever places triggers by hand. Only SetWorldSpaceOrigin is called.
  Vec3 WorldSpaceOrigin() const { return worldSpaceOriginSet ? worldSpaceOrigin : object().Position(); }
  void SetWorldSpaceOrigin(Vec3 position);
  Vec3 CenterOfVolume() const;
  // The road below the middle of the trigger.
  Vec3 ProjectToTrack() const;

 protected:
  float TrackX() const { return object().Position().x; }
};

}  // namespace game
