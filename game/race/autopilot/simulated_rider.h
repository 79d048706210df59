#pragma once

#include "game/race/autopilot/flight_judge.h"
#include "game/race/bike/bike.h"

namespace game {

// A rider made of habits. All riders share the same code and see what a player sees, some metres of road
// ahead; none knows the level. They record ghosts and measure how tracks and bikes ride.
class SimulatedRider {
 public:
  enum class InCorners {
    Holds,
    Eases,   // lets go at the entry and presses again near the apex
    Slides,  // drifts nearly to the edge, then taps for the boost
  };
  enum class InTheAir { Holds, LetsGo, Aims };
  struct Habits {
    const char* name;
    InCorners corners;
    InTheAir air;
    bool scrubs, tricks;  // wherever a lip is marked for them
    float reaction;       // seconds between seeing and doing
    float launch;         // how well the start succeeds, 0..1
    float tiresAt;        // m; from there on he just holds, and runs wide in every bend. 0: never
    float dares;          // km/h; on the road he lets go above them. 0: none are too many
  };
  static constexpr Habits kCareless{"careless", InCorners::Holds, InTheAir::Holds, false, false, 0.2f, 0};
  static constexpr Habits kPlain{"plain", InCorners::Eases, InTheAir::LetsGo, false, false, 0.25f, 0};
  static constexpr Habits kGood{"good", InCorners::Slides, InTheAir::Aims, true, false, 0.12f, 0};
  static constexpr Habits kDaring{"daring", InCorners::Slides, InTheAir::Aims, true, true, 0.12f, 0};

  SimulatedRider(const Bike& bike, const Habits& habits) : bike_(bike), habits_(habits), judge_(bike) {}

  // Decides what the finger does in the coming physics step: true to hold.
  bool Think();
  bool Held() const { return held_; }
  float TimeSinceRelease() const { return sinceRelease_; }

 private:
  bool WantsToHold();
  bool Tired() const { return habits_.tiresAt > 0 && bike_.BodyPosition().x > habits_.tiresAt; }
  bool HoldsInCorner() const;
  bool HoldsInFlight();

  const Bike& bike_;
  Habits habits_;
  FlightJudge judge_;
  bool held_ = false, wanted_ = false;
  float sinceRelease_ = 1e9f, sinceChange_ = 0;
};

}  // namespace game
