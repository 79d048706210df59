/*
 * Runs the engine simulation of a bike from the bikes table and checks its gears and revs together
 * with the sound and exhaust that follow them. Race() has to come first in a test, because it
 * chooses the bike, finds the sound and starts the session. After that a test changes the ride
 * state and lets time pass.
 */
#include "game/presentation/bike/engine_simulation.h"

#include "engine/core/resources.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"
#include "game/presentation/bike/exhaust_particles.h"
#include "game/presentation/sound/engine_sound.h"
#include "game/race/game_session.h"
#include "tests/presentation/visual_fixture.h"

namespace game {
namespace {

class EngineSimulationTest : public VisualFixture {
 protected:
  EngineSimulation& motor = Part<EngineSimulation>();
  EngineSound* sound = nullptr;
  ExhaustParticles& exhaust = Part<ExhaustParticles>();

  void Race(BikeData::EngineClass engineClass = BikeData::EngineClass::FourStrokeLarge) {
    Tables& tables = *DataContext::Current().tables;
    ASSERT_TRUE(tables.Parse("bikes_2_3_2", Resources::ReadText("tables/bikes_2_3_2.json").value()));
    // Takes the first bike of the wanted class. The simulation is given a pointer into the loaded
    // table, not a bike made for the test.
    auto bike = std::ranges::find(tables.bikes->bikes, engineClass, &BikeData::Engine);
    ASSERT_NE(bike, tables.bikes->bikes.end());
    visual.InitializeEngineSimulation(&*bike);
    sound = visual.object().FindInChildren<EngineSound>();
    Frames(3);
    EXPECT_FALSE(sound->IsPlaying()) << "off until the race begins";
    GameSession::SetSessionState(GameSession::State::Race);
    ride.linearVelocity = {15, 0, 0};
  }
  // The session state is static and would otherwise still say Race in the next test.
  void TearDown() override { GameSession::SetSessionState(GameSession::State::Undefined); }
};

TEST_F(EngineSimulationTest, ShiftsUpUnderThrottleAndDownWhenCoasting) {
  Race();
  ride.throttleEngaged = true;
  Run(0.5f);
  EXPECT_NEAR(motor.Rpm(), 1500 + 3000 * sound->rpmClimbRate * 0.5f, 1);
  EXPECT_NEAR(sound->EngineRpm(), motor.Rpm(), 1);
  EXPECT_GT(sound->EngineLoad(), 0.9f);
  Run(12);
  EXPECT_EQ(motor.Gear(), 5);
  ride.throttleEngaged = false;
  ride.rearWheelAirborne = true;
  Run(4);
  EXPECT_EQ(motor.Gear(), 5) << "nobody shifts in the air";
  // With the throttle shut in the air the revs settle at 1500 + 1425 = 2925, above the 1500 they
  // reach on the ground in first gear.
  EXPECT_FLOAT_EQ(motor.Rpm(), 1500 + 0.15f * 9500);
  ride.rearWheelAirborne = false;
  Run(0.8f);
  EXPECT_EQ(motor.Gear(), 4);
  Run(3);
  EXPECT_EQ(motor.Gear(), 1);
  EXPECT_EQ(motor.Rpm(), 1500);
}

TEST_F(EngineSimulationTest, AnElectricBikeNeitherShiftsNorSmokes) {
  Race(BikeData::EngineClass::Electric);
  ride.throttleEngaged = true;
  Run(5);
  EXPECT_EQ(motor.Gear(), 1);
  EXPECT_GE(motor.Rpm(), 0.99f * sound->maxRpm);
  EXPECT_FALSE(exhaust.idleParticles->IsPlaying());
}

TEST_F(EngineSimulationTest, DiesInACrashAndComesBackWithTheBike) {
  Race();
  ride.throttleEngaged = true;
  Run(0.5f);
  float revs = motor.Rpm();
  // After 1.5 s the sound is off and the revs stand where the crash caught them. After 0.3 s it is
  // still fading. The revs are compared only in the first round, since the two seconds of riding
  // in between change them.
  for (float down : {1.5f, 0.3f}) {  // the second time it is back before the sound has faded
    ride.isCrashed = true;
    Run(down);
    EXPECT_EQ(sound->IsPlaying(), down < 1);
    if (down > 1) {
      EXPECT_EQ(motor.Rpm(), revs);
    }
    ride.isCrashed = false;
    Run(2);
    EXPECT_TRUE(sound->IsPlaying());
  }
}

TEST_F(EngineSimulationTest, PuffsAtRestAndRunsOutAfterTheFinish) {
  Race();
  auto puffs = [&] { return exhaust.idleParticles->bursts.front().high; };
  Run(0.2f);
  EXPECT_EQ(puffs(), 0) << "at speed";
  ride.finishLineCrossed = true;
  ride.linearVelocity = {};
  // Counted from the finish, the sound still plays at 1.4 s and is off by 2.8 s, while the exhaust
  // stays active until some time before 4.4 s.
  Run(1.4f);
  EXPECT_GT(puffs(), 0);
  EXPECT_TRUE(sound->IsPlaying());
  Run(1.4f);
  EXPECT_FALSE(sound->IsPlaying());
  EXPECT_TRUE(exhaust.IsActive());
  Run(1.6f);
  EXPECT_FALSE(exhaust.IsActive());
}

}  // namespace
}  // namespace game
