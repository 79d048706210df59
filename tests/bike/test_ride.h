/*
 * Lets a test ride a bike headless over a strip of any height profile. TestRide builds engine,
 * road and bike in its constructor and is itself the host that answers the bike's questions and
 * takes its crash, landing and finish calls. A test sets the public fields, calls Go and then Step
 * or Until. Each step runs one engine frame and then has the bike report into Told, where the test
 * reads the results. MakeTrack separately builds a level with a spline track.
 */
#pragma once

#include <functional>

#include "engine/core/engine.h"
#include "engine/core/layers.h"
#include "engine/physics/rigid_body.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/race/bike/bike.h"
#include "game/race/bike/physics_mapping.h"
#include "game/race/bike/race_layers.h"
#include "tests/physics/strip.h"

namespace game {

// A straight track, 4 m wide, on which a range may be a landing zone.
inline void MakeTrack(float length, float landingFrom, float landingTo) {
  Object& root = Object::Make("Level", nullptr, false);
  Object& line = Object::Make("Line", &root);
  auto& spline = line.Add<TrackRootSpline>();
  // Four evenly spaced points along x: a length of 300 gives 0, 100, 200 and 300.
  for (int i = 0; i < 4; ++i) spline.points.push_back({length * static_cast<float>(i) / 3, 0, 0});
  spline.modes.resize(2);
  spline.metadataChannels = {{"Width", QBSpline::MetadataChannel::BlendMode::Linear, {4, 4}}};
  line.Add<SplineFollower>();
  auto& track = root.Add<TrackRoot>();
  // The landing zone is stored as fractions of the length, so 250 to 500 on a track of 1000
  // becomes 0.25 to 0.5. The length must not be zero.
  track.features = {{TrackFeature::Type::Downhill, landingFrom / length, landingTo / length}};
  root.SetActive(true);
}

// Remembers what a bike has told about its ride.
struct Told : RidingFeedback {
  // Keeps the highest progress, so a gauge that falls back to zero loses nothing, and a single
  // cancellation stays on record.
  void TickScrub(float progress, float, bool canceled) override {
    scrub = std::max(scrub, progress);
    scrubCanceled |= canceled;
  }
  void TickTrick(float progress, bool) override { trick = std::max(trick, progress); }
  void TickBigAir(float airTime, bool) override { bigAir = std::max(bigAir, airTime); }
  void TickDrift(float fill, bool canceled) override {
    drift = std::max(drift, fill);
    driftCanceled |= canceled;
  }
  void OnLandingBoost(float strength) override { landings.push_back(strength); }
  void OnTrickLanding() override { ++trickLandings; }
  void OnCornerOvershoot() override { ++overshoots; }
  void Store(const FeedbackRecord& record) override {
    scrubs += record.triggeredScrub;
    tricks += record.triggeredTrick;
  }
  bool IsFeedbackEnabled() const override { return true; }

  float scrub = 0, trick = 0, bigAir = 0, drift = 0;  // the most that each gauge has shown
  bool scrubCanceled = false, driftCanceled = false;
  std::vector<float> landings;
  int scrubs = 0, tricks = 0, trickLandings = 0, overshoots = 0, trails = 0;
};

// A bike on a straight strip with any height profile, and a rider that a test can be.
class TestRide : public BikeHost {
 public:
  using Profile = std::function<float(float)>;

  explicit TestRide(
      Profile height = [](float) { return 0.0f; }, float length = 1000, float statistics = 0.5f)
      : engine_({.headless = true, .content = CONTENT_DIR}) {
    SetRaceCollisions();
    Object& road = Object::Make("Road");
    road.SetLayer(Layers::Find("Road"));
    AddStrip(road, -20, length, 1, height);
    start_ = {0, height(0) - 0.05f, 0};

    if (!ReadShippedTables()) throw std::runtime_error("the tables can't be read");
    stats.SetValues(statistics, statistics, statistics, statistics);
    bike = Object::Instantiate("race/bike").Find<Bike>();
    bike->SetHost(*this);
    bike->SetPhysicsValues();
    bike->InitializeSimulation();
  }

  // Rides until the predicate holds; gives the seconds it took, or -1 after `limit`.
  float Until(const std::function<bool()>& predicate, float limit = 60) {
    // The predicate is asked before each step, so one that already holds gives 0. It isn't asked
    // again after the last step.
    for (float time = 0; time < limit; time += Time::fixedStep) {
      if (predicate()) return time;
      Step();
    }
    return -1;
  }
  void Step(int count = 1) {
    for (int i = 0; i < count; ++i) {
      // A release is noticed as the change from held to free and is timed before the frame runs.
      // Control that is set and cleared between two steps leaves no trace.
      if (control && !held_) held_ = true;
      if (!control && held_) {
        held_ = false;
        releasedAt_ = Time::physicsNow;
      }
      engine_.Frame(Time::fixedStep);
      bike->UpdateControlFeedback(told);
      told.trails += bike->CurrentUpdateData().trailEffectTriggered;
    }
  }
  void Go(float speed = 0) {  // km/h
    bike->Launch();
    if (speed <= 0) return;
    // 36 km/h becomes 10 m/s along x.
    bike->SetSystemVelocity({speed / 3.6f, 0, 0});
  }

  bool FingerDown() const override { return control; }
  float TimeSinceLastTouchUp() const override { return static_cast<float>(Time::physicsNow - releasedAt_); }
  Vec3 StartPosition(const Object*) const override { return start_; }
  PhysicsMapperInput PhysicsInput() const override { return stats; }
  float LaunchBonus() const override { return launchBonus; }
  bool AllowLandingBoost() const override { return landingBoosts; }
  void OnCrashed(bool scram) override {
    ++crashes;
    fellOff = scram;
  }
  void OnFinishLineCrossed(float time) override { finishTime = time; }
  void OnLanded(float speed, bool high) override {
    highLandings += high;
    if (high) impactSpeed = speed;
  }
  bool AllowCornering() const override { return cornering; }

  PhysicsMapperInput stats;
  Told told;
  float launchBonus = 0;
  bool control = false, landingBoosts = true, cornering = true, fellOff = false;
  int crashes = 0, highLandings = 0;
  float finishTime = 0, impactSpeed = 0;
  Bike* bike = nullptr;

 private:
  // Declared after the public members, so it is destroyed before them: told and stats outlive the
  // engine and its objects.
  Engine engine_;
  Vec3 start_;
  bool held_ = false;
  // So far back that, before the first release, the last touch counts as long ago.
  double releasedAt_ = -1e9;
};

}  // namespace game
