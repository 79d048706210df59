#pragma once

#include <string>
#include <vector>

#include "game/race/track/trigger_base.h"

// The triggers that lessons lay on their tracks.
namespace game {

// Which moments a trigger answers to.
enum class TriggerInputMode { Undefined, Pressed, NotPressed };  // Undefined: always
ENUM_NAMES(TriggerInputMode, Undefined, Pressed, NotPressed)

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

// Slows time down and shows what the finger should do now. Fires once a level, and not for riders who do it
// by themselves.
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
  bool IsFollowed(const TrackBike& bike) const;

  Ref<TrackBike> bike_;
  bool hasTriggered_ = false;
};
ENUM_NAMES(TutorialSlowDownTrigger::FingerMode, Undefined, Hidden, Up, Down, DoubleTap)

}  // namespace game
