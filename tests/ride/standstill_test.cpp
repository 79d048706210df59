/*
 * Puts a bike down at many places along each level and checks that an open throttle gets it going
 * again. The test walks from the spawn point to the goal and calls GetsAway with a place and a
 * speed; that builds a fresh bike, lets it settle, holds the throttle and watches its progress.
 * The fixture is the bike's host, so the bike reads its start and the finger from the fixture's
 * fields, which must be set before it asks.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/race/bike/bike.h"
#include "game/race/bike/physics_helpers.h"
#include "game/race/bike/player_spawn_point.h"
#include "game/race/bike/race_layers.h"
#include "tests/trackbuilder/all_levels.h"

namespace game {
namespace {

// Measures down from a height of 500: ground met after 480 lies at 20.
float Road(float x) { return 500 - PhysicsHelpers::DistanceToTerrain({x, 500, 0}, -Vec3::Up()); }

// The weakest bike there is, on a level.
class Standstill : public testing::TestWithParam<std::string>, public BikeHost {
 protected:
  bool FingerDown() const override { return held; }
  Vec3 StartPosition(const Object*) const override { return start; }

  // Lets the bike roll out from there and opens the throttle. Says whether the ride went on or ended.
  bool GetsAway(float x, float speed) {
    constexpr float kAway = 8;  // metres
    // The highest of three points, 0.7 to either side, keeps the bike out of the ground on a slope
    // or a lip.
    start = {x, std::max({Road(x - 0.7f), Road(x), Road(x + 0.7f)}), 0};
    Bike& bike = *Object::Instantiate("race/bike").Find<Bike>();
    bike.SetHost(*this);
    bike.SetPhysicsValues();
    bike.InitializeSimulation();
    bike.Launch();
    bike.SetSystemVelocity({speed, 0, 0});
    // A bike set down inside a corner never crosses its beginning, so the corner is entered by
    // hand.
    for (auto* corner : Scenes::FindComponents<CornerLeaningTrigger>())
      if (float into = x - corner->object().Position().x; into > 0 && into < corner->endDistance)
        corner->EnterTrigger(bike);

    held = false;
    for (int step = 0; step < 100 && !bike.bikeBody->isKinematic; ++step) engine.Frame(Time::fixedStep);
    held = true;
    // Counts from the place or from where the bike rolled to, whichever is farther: rolling back
    // earns nothing, and rolling ahead doesn't shorten the 8 metres.
    float beyond = std::max(x, bike.BodyPosition().x) + kAway;
    // A ride that ended, for instance in a crash, isn't stuck either. Only 20 seconds of racing
    // without getting there fail.
    auto stuck = [&] { return bike.BikeState() == Bike::State::Running && bike.BodyPosition().x < beyond; };
    while (stuck() && bike.RaceTime() < 20) engine.Frame(Time::fixedStep);
    bool away = !stuck();
    bike.object().DestroyNow();
    return away;
  }

  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  Vec3 start;
  bool held = false;
};

// Everywhere now and then, and closely on lips and in hollows, where a frame could hang.
TEST_P(Standstill, NeverLastsForGood) {
  ASSERT_TRUE(ReadShippedTables());
  SetRaceCollisions();
  Scenes::Load(GetParam());
  engine.Frame(Time::fixedStep);
  engine.Frame(Time::fixedStep);
  ASSERT_NE(TrackRoot::GoalTrigger(), nullptr);
  float goal = TrackRoot::GoalTrigger()->object().Position().x, last = 0;
  for (float x = PlayerSpawnPoint::StartPositionFor(PlayerSpawnPoint::SpawnPointTransform()).x; x < goal;
       x += 0.5f) {
    // How far the road bends over two metres. Heights of 10, 11, 12 give 0, an even slope; 10,
    // 10.5, 10 give 1, a lip.
    bool bent = std::abs(Road(x - 1) - 2 * Road(x) + Road(x + 1)) > 0.3f;
    if (!bent && x < last + 15) continue;
    last = x;
    EXPECT_TRUE(GetsAway(x, 0)) << "standing at " << x << " m";
    EXPECT_TRUE(!bent || GetsAway(x - 1, 3)) << "rolling to " << x << " m";
  }
}

INSTANTIATE_TEST_SUITE_P(Every, Standstill, testing::ValuesIn(AllLevels()),
                         [](const auto& level) { return level.param; });

}  // namespace
}  // namespace game
