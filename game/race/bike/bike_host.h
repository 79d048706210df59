#pragma once

#include <limits>
#include <string_view>

#include "engine/math/vector.h"
#include "game/race/bike/physics_mapping.h"
#include "game/race/bike/riding_feedback.h"

namespace engine {
class Object;
}

namespace game {

class TutorialSlowDownTrigger;

// What the hint on the screen says the finger does now.
enum class ControlHint { Undefined, Normal, Corner, Air, Other, Start, Finish };

// Large moments of a ride that are heard.
enum class RideSound { BoostLand, BoostSlide, BoostJump, BoostTrick };

// The race around a bike: the bike asks it for the rider's finger and the rules, and tells it the news. The
// player session is one; simulated riders are others. The defaults allow everything and ignore all news.
class BikeHost {
 public:
  virtual ~BikeHost() = default;

  virtual bool FingerDown() const { return false; }
  virtual float TimeSinceLastTouchUp() const { return std::numeric_limits<float>::infinity(); }
  // Real seconds that a running slow motion has lasted; it gives the rider as much more time for a gesture.
  virtual float SlowMotionDuration() const { return 0; }

  virtual bool AllowCornering() const { return true; }
  virtual bool AllowScrub() const { return true; }
  virtual bool AllowTricks() const { return true; }
  virtual bool AllowLandingBoost() const { return true; }
  virtual bool AllowBigAir() const { return true; }

  // In track space, 5 cm below the road. Without a spawn point of its own the level's is meant.
  virtual Vec3 StartPosition(const Object* spawn) const = 0;
  virtual PhysicsMapperInput PhysicsInput() const { return {}; }  // the statistics to ride with
  // How well the start minigame went, 0..1; 0 also without one.
  virtual float LaunchBonus() const { return 0; }

  virtual RidingFeedback& Feedback() {
    static RidingFeedback nobody;
    return nobody;
  }
  virtual void OnFinishLineCrossed(float /*seconds*/) {}
  virtual void OnCrashed(bool /*scram*/) {}
  // The speed is in m/s into the road, just before the wheels met it. After a hop `high` is false. A landing
  // that ends in a crash comes here too, after OnCrashed.
  virtual void OnLanded(float /*impactSpeed*/, bool /*high*/) {}
  virtual void OnTutorialMidpoint() {}
  virtual void OnSlowDown(TutorialSlowDownTrigger&) {}
  virtual void SetControlHint(ControlHint) {}
  virtual void Play(RideSound) {}
  virtual void KickFieldOfView(float /*amount*/) {}
  virtual void ShakeCamera() {}
  virtual void TurnCamera(float /*duration*/, float /*pullback*/, float /*altitudeChange*/,
                          float /*angleOffset*/) {}
  virtual void ToggleInterface(bool /*feedback*/, bool /*pauseMenu*/, bool /*controlButton*/) {}
  virtual void SetTemporaryFlag(std::string_view /*flag*/, bool /*on*/) {}
};

}  // namespace game
