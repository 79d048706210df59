#pragma once

#include <string>

#include "engine/core/type.h"
#include "game/race/bike/riding_feedback.h"

namespace game {

// Turns what the rider does into praise: small messages whose stars fill while a move goes on, large ones
// when it ends, and the counters of SessionScore. Also keeps a record of each frame for the marks on the
// track.
class ControlFeedbackSystem {
 public:
  using UpdateData = FeedbackRecord;

  static inline bool enabled = true;
  // The words, in the language that the race began in.
  static inline std::string localization_BigAir, localization_Crashed, localization_Corner,
      localization_Drift, localization_Landing, localization_Nice, localization_Ok, localization_Overshot,
      localization_Perfect, localization_Scrub, localization_Trick, localization_SelectedTrick = "NULL";

  static void Initialize();  // for a new race
  static void SetSelectedTrickName();
  static void SetLastUpdateData(const UpdateData& record) { lastUpdateData_ = record; }
  static const UpdateData& LastUpdateData() { return lastUpdateData_; }

  // Gauges, ticked each frame; canceled ones vanish at once.
  static void TickDrift(float driftProgress, bool canceled);
  static void TickScrub(float scrubProgress, float failLimit, bool canceled);
  static void TickTrick(float trickProgress, bool canceled);
  static void TickBigAir(float airTime, bool canceled);

  static void OnLandingBoost(float boostForce);  // 0..1
  static void OnTrickLanding();
  static void OnCornerOvershoot();
  static void OnScrubFail();  // only tests call it
  static void OnCrashed();
  static void OnFinish();

 private:
  static inline UpdateData lastUpdateData_;
};

}  // namespace game
