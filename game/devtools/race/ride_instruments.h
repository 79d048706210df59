#pragma once

#include <string>

#include "engine/core/only.h"
#include "engine/ui/text.h"
#include "game/race/bike/bike.h"

namespace game {

// Small instruments beside the race. Whoever tunes the bike switches them on in the panel of DebugRulesSet.

// Follows the player's bike: has it recorded, counts its runs on this track, and feeds the others.
class RideInstruments : public Only<RideInstruments>, public ActionTarget {
 public:
  FIELDS(RideInstruments, instruments, summaryButton)
  ACTIONS(ShowRideDebugData)
  Ref<Object> instruments;
  Ref<Object> summaryButton;  // after the finish

  static bool Shown();
  static void SetShown(bool shown);
  void ShowRideDebugData();

  void OnCreated() override;
  void OnFrame() override;

 private:
  void OnRideEnded(bool crashed);

  Ref<Bike> bike_;
  Bike::State state_ = Bike::State::Undefined;
};

class DebugHud : public Only<DebugHud> {
 public:
  FIELDS(DebugHud, labelCrashes, labelLastTime, labelBestTime)
  Ref<Text> labelCrashes, labelLastTime, labelBestTime;
  static void SetContent(int crashes, float lastTime, float bestTime);  // seconds; 0: none yet
};

// What the force model does right now.
class DebugTelemetryView : public Component {
 public:
  FIELDS(DebugTelemetryView, boostColor, penaltyColor, labelRevs, labelSpeed, labelAltitude, labelFrontWheel,
         labelRearWheel, labelCornerProgress, labelCornerDriveline, labelCornerDrift, labelCornerBoost,
         labelCornerPenalty, labelLandingBoost, labelLandingPenalty, labelScrub)
  Color boostColor, penaltyColor;
  Ref<Text> labelRevs, labelSpeed, labelAltitude, labelFrontWheel, labelRearWheel, labelCornerProgress,
      labelCornerDriveline, labelCornerDrift, labelCornerBoost, labelCornerPenalty, labelLandingBoost,
      labelLandingPenalty, labelScrub;

  static std::string WheelStateString(const DebugTelemetryData::WheelState& wheelState);
  void OnFrame() override;

 private:
  static void ShowBinaryState(float value, Text& label, Color color);  // blinks while it is above 0
};

// Which of the mentors' modifiers help this ride.
class UIDebugMentorSecondaryBoost : public Component {
 public:
  FIELDS(UIDebugMentorSecondaryBoost, landingText, startText, scrubText, corneringText, bigAirText)
  Ref<Text> landingText, startText, scrubText, corneringText, bigAirText;
  void OnCreated() override;

 private:
  Routine task_Initialize();
};

// Counts up in steps, a frame each, to see how numbers are drawn.
class DebugTickNumber : public Component {
 public:
  FIELDS(DebugTickNumber, text, startAmount, addAmount, increment)
  Ref<Text> text;
  int startAmount = 200, addAmount = 200, increment = 10;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  int count_ = 0;
};

}  // namespace game
