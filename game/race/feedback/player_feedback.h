/*
 * Implements the riding feedback interface without any state of its own, by handing each event on
 * unchanged to a static function of ControlFeedbackSystem. Store keeps the latest record there in
 * the same way. Only IsFeedbackEnabled asks elsewhere, namely the particle effect provider.
 */
#pragma once

#include "game/race/bike/riding_feedback.h"
#include "game/race/feedback/control_feedback.h"
#include "game/race/feedback/feedback_particle_effect_provider.h"

namespace game {

// Leads the news of the player's bike to the messages on the screen.
class PlayerFeedback : public RidingFeedback {
  using System = ControlFeedbackSystem;

 public:
  void TickScrub(float progress, float failLimit, bool canceled) override {
    System::TickScrub(progress, failLimit, canceled);
  }
  void TickTrick(float progress, bool canceled) override { System::TickTrick(progress, canceled); }
  void TickBigAir(float airTime, bool canceled) override { System::TickBigAir(airTime, canceled); }
  void TickDrift(float fill, bool canceled) override { System::TickDrift(fill, canceled); }
  void OnLandingBoost(float strength) override { System::OnLandingBoost(strength); }
  void OnTrickLanding() override { System::OnTrickLanding(); }
  void OnCornerOvershoot() override { System::OnCornerOvershoot(); }
  void Store(const FeedbackRecord& record) override { System::SetLastUpdateData(record); }
  // False as long as there is no provider or it has not read its flag yet.
  bool IsFeedbackEnabled() const override { return FeedbackParticleEffectProvider::IsFeedbackEnabled(); }
};

}  // namespace game
