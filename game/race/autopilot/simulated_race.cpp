/*
 * Rides a level with a simulated rider, one fixed step after the other, and returns what happened.
 * RacingRider stands on both sides of the bike: as its host it supplies finger, stats and start
 * position, and as receiver of its feedback it counts boosts, drifts and tricks. In each step the
 * mind thinks, the engine advances, and UpdateControlFeedback then reports to the rider.
 */
#include "game/race/autopilot/simulated_race.h"

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "game/race/bike/move_stars.h"
#include "game/race/bike/player_spawn_point.h"
#include "game/race/bike/race_layers.h"

namespace game {
namespace {

constexpr float kPatience = 180;                                                     // seconds
constexpr BikeTrick kSimpleTrick{.animationIndex = 1, .tier = 1, .duration = 0.7f};  // the one everybody has

// Gives a bike the simulated rider's finger, and counts what it does.
class RacingRider : public BikeHost, public RidingFeedback {
 public:
  RacingRider(Bike& bike, const PhysicsMapperInput& stats, const SimulatedRider::Habits& habits)
      : mind(bike, habits), bike_(bike), stats_(stats), launch_(habits.launch) {
    // The bike now refers to this very object, so a rider must stay in place for as long as its
    // bike lives.
    bike.SetHost(*this);
  }
  bool FingerDown() const override { return mind.Held(); }
  float TimeSinceLastTouchUp() const override { return mind.TimeSinceRelease(); }
  Vec3 StartPosition(const Object* spawn) const override {
    return PlayerSpawnPoint::StartPositionFor(spawn ? spawn : PlayerSpawnPoint::SpawnPointTransform());
  }
  PhysicsMapperInput PhysicsInput() const override { return stats_; }
  float LaunchBonus() const override { return launch_; }
  void OnFinishLineCrossed(float seconds) override { race.time = seconds; }
  void Play(RideSound sound) override { race.cornerBoosts += sound == RideSound::BoostSlide; }
  void TickDrift(float fill, bool /*canceled*/) override {
    // Keeps the last fill for just the one tick that ends a drift: fills of 0.6, 0 and 0 make
    // ended_ 0, 0.6 and 0.
    ended_ = fill == 0 ? drift_ : 0;
    drift_ = fill;
  }
  void Store(const FeedbackRecord& record) override {
    // Outside a corner progress counts as 1, so a drop means that a new corner has begun, be it
    // from 1 to 0.1 or from 0.9 to 0.1 where two corners touch.
    const float progress = record.inCorner ? bike_.CornerProgress() : 1;
    race.corners += progress < progress_;  // one may follow another at once
    progress_ = progress;
    // A drift has its stars when it ends, unless that is beside the track.
    race.threeStarDrifts +=
        Bike::IsStarAmountMaxed(MoveStars::FillOfDrift(ended_)) && !record.triggeredCornerPenalty;
    race.landingBoosts += record.triggeredLandingBoost;
    race.overshoots += record.triggeredCornerPenalty;
    race.scrubs += record.triggeredScrub;
    race.tricks += record.triggeredTrick;
  }

  SimulatedRider mind;
  SimulatedRace race;

 private:
  const Bike& bike_;
  PhysicsMapperInput stats_;
  float launch_;
  float drift_ = 0, ended_ = 0;  // fills of its gauge
  float progress_ = 1;           // in the corner
};

}  // namespace

SimulatedRace SimulatedRace::Run(const std::string& level, const PhysicsMapperInput& stats,
                                 const SimulatedRider::Habits& habits,
                                 const std::function<void(const Bike&)>& watch) {
  Engine& engine = Engine::Get();
  SetRaceCollisions();
  Scenes::Load(level);
  engine.Frame(Time::fixedStep);
  engine.Frame(Time::fixedStep);

  Bike& bike = *Object::Instantiate("race/bike").Find<Bike>();
  RacingRider rider(bike, stats, habits);
  bike.SetPhysicsValues();
  if (habits.tricks) bike.SelectTrick(&kSimpleTrick);
  bike.InitializeSimulation();
  bike.Launch();

  SimulatedRace& race = rider.race;
  float flight = 0;
  while (bike.RaceTime() < kPatience && bike.BikeState() == Bike::State::Running) {
    // Thinking comes before the frame, so that FingerDown answers with this step's decision.
    rider.mind.Think();
    engine.Frame(Time::fixedStep);
    // Adds up unbroken time in the air; a step on the ground sets it back to 0.
    flight = bike.Airborne() ? flight + Time::fixedStep : 0;
    race.longestFlight = std::max(race.longestFlight, flight);
    race.topSpeed = std::max(race.topSpeed, bike.Speed());
    bike.UpdateControlFeedback(rider);
    if (watch) watch(bike);
  }
  if (!race.Arrived()) {
    race.crash = std::to_string(std::lround(bike.BodyPosition().x)) + " m";
    // Neither arrived nor dead, as when kPatience has run out.
    if (!bike.IsDead()) race.crash = "stuck at " + race.crash;
  }
  // The bike goes while its host still lives. The result lies in the rider, so it can be returned
  // afterwards.
  bike.object().DestroyNow();
  return race;
}

}  // namespace game
