#pragma once

#include <array>
#include <string>

#include "engine/core/type.h"
#include "game/race/bike/riding_feedback.h"

namespace game {
using namespace engine;

// A move under way.
struct FeedbackEffect {
  bool running = false;
  std::string text;
  float timer = 0;  // seconds since its last tick
  int starsEarned = 0;
};

// Turns what the rider does into praise: small messages whose stars fill while a move goes on, large ones
// when it ends, and the counters of SessionScore. Also keeps a record of each frame for the marks on the
// track.
class ControlFeedbackSystem {
 public:
  using UpdateData = FeedbackRecord;
  enum class Move { Undefined, Drift, Scrub, BigAir, Trick };

  static inline bool enabled = true;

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
  static void OnCrashed();
  static void OnFinish();

 private:
  using Effect = FeedbackEffect;
  static void TickEffect(Move move, const std::string& text, float fill);
  static void FadeOutEffect(Move move, const std::string& text, bool instant);
  static void CancelEffect(Move move);
  static void Reward(Move move, int stars);
  static Effect& Of(Move move) { return effects_[static_cast<size_t>(move)]; }

  static inline UpdateData lastUpdateData_;
  static inline std::array<Effect, 5> effects_;
  static inline std::string selectedTrickName_ = "NULL";
};

}  // namespace game
