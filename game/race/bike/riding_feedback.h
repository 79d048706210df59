#pragma once

namespace game {

// What the marks on the track know of the bike.
struct FeedbackRecord {
  float bike_x = 0;
  bool airborne = false, airControlApplied = false;
  bool inCorner = false, overshotCorner = false, cornerBoostEngaged = false;
  // The bike keeps bad landings to itself: triggeredLandingPenalty stays false.
  bool triggeredLandingBoost = false, triggeredLandingPenalty = false, triggeredScrub = false;
  bool triggeredCornerPenalty = false, triggeredTrick = false;
  float cornerOverflow = 0;  // 0..1: how far the wheels are out
};

// Whoever praises and scolds the rider. The bike feeds it once a frame; by itself it ignores everything.
class RidingFeedback {
 public:
  virtual ~RidingFeedback() = default;

  // Gauges: 0 while the move doesn't run. Canceled ones vanish at once.
  virtual void TickScrub(float /*progress*/, float /*failLimit*/, bool /*canceled*/) {}
  virtual void TickTrick(float /*progress*/, bool /*canceled*/) {}
  virtual void TickBigAir(float /*airTime*/, bool /*canceled*/) {}
  virtual void TickDrift(float /*fill*/, bool /*canceled*/) {}

  virtual void OnLandingBoost(float /*strength*/) {}  // 0..1
  virtual void OnTrickLanding() {}
  virtual void OnCornerOvershoot() {}
  virtual void Store(const FeedbackRecord&) {}  // the last call of a frame

  virtual bool IsFeedbackEnabled() const { return false; }  // perfect moves leave a trail
};

}  // namespace game
