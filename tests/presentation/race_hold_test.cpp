/*
 * Runs complete races without a display and measures, frame by frame, how far the rider's hands
 * and feet are from the grips and pegs. The test fills a player, creates the race event, loads its
 * scene and leaves the riding to an Autopilot component. It then steps the engine until the bike
 * finishes, crashes or runs out of time. The level and the rider's gender come in as parameters.
 */
#include <gtest/gtest.h>

#include "game/data/shipped/shipped_tables.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/presentation/rider/rider_ik.h"
#include "tests/ride/quick_start.h"

namespace game {
namespace {

struct HoldCase {
  const char *level, *gender;
};
// GoogleTest calls this to name the parameter in its output, which would otherwise show the raw
// bytes of the struct.
void PrintTo(const HoldCase& race, std::ostream* out) { *out << race.level; }
class RaceHoldTest : public testing::TestWithParam<HoldCase> {};

// A simulated rider races a whole level; hands and feet are measured on the posed bones as they are drawn.
TEST_P(RaceHoldTest, NobodyLetsGoOfTheBikeWhileRiding) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  ASSERT_TRUE(ReadShippedTables());
  PlayerData player;
  player.recentBike = BikeData::FindByTier(2)->id;
  player.characterCustomization.selectedGender = GetParam().gender;
  player.characterCustomization.male.clothing =
      player.characterCustomization.female.clothing = {"CLOTHING_OUTFIT_SKARN", "CLOTHING_HELMET_CORVO"};
  // The context keeps the address of this local, so the player has to be filled in and alive while
  // frames run.
  DataContext::Current().player = &player;
  for (Flags::Flag flag : {Flags::Cornering, Flags::BigAir, Flags::LandingBoost, Flags::Scrubs})
    Flags::SetTemporaryFlag(flag, true);
  // Has to come before the scene is loaded, because the scene's name is read from the current
  // event.
  RaceEvent::CreateNewRaceEvent(GetParam().level, GameMode::PvpLadder, 0, false, "");
  BootState::allLoaded = true;
  Scenes::Load(RaceEvent::Current()->Level->scene);

  Scenes::Persistent("BackKey").Add<AndroidBackListener>();
  Scenes::Persistent("Autopilot").Add<Autopilot>();
  bool finished = false;
  int measured = 0;
  float worst = 0, freeUntil = 0;
  // 9000 frames are 150 simulated seconds. A crash or a timeout leaves finished false, so the
  // check after the loop fails.
  for (int frame = 0; frame < 60 * 150; ++frame) {
    engine.Frame(1 / 60.0f);
    auto* visual = dynamic_cast<BikeVisualization*>(PlayerSession::Visual());
    if (!visual || !visual->Initialized()) continue;
    const BikeSnapshot& now = visual->LastUpdateData();
    finished = now.finishLineCrossed;
    if (finished || now.isCrashed) break;
    if (now.scrubEngaged) continue;
    // The inner foot leaves its peg in corners, and takes half a second to come back.
    auto seconds = static_cast<float>(Time::now);
    // Such a frame pushes the limit forward again, so the feet count only once 0.6 s have passed
    // since the last one. The hands are still measured meanwhile.
    if (now.idle || now.linearVelocity.Length() < 1 || now.cornerBoostable) freeUntil = seconds + 0.6f;
    auto* ik = visual->RigTransform().FindInChildren<RiderIk>();
    ASSERT_TRUE(ik);
    for (int limb = 0; limb < RiderIk::LimbCount; ++limb) {
      if (limb >= RiderIk::FootRight && seconds < freeUntil) continue;
      auto which = static_cast<RiderIk::Limb>(limb);
      float off = Distance(ik->End(which)->Position(), ik->Effector(which)->Position());
      constexpr const char* places[] = {"GripRight", "GripLeft", "PegRight", "PegLeft"};
      // A small distance means little if the target itself has come off the bike, so its parent
      // must still be the right grip or peg.
      ASSERT_EQ(ik->Effector(which)->Parent()->name, places[limb]);
      if (off > worst) worst = off;
      ++measured;
      ASSERT_LT(off, 0.02f) << "limb " << limb << " at x = " << now.physicsPosition.x;
    }
  }
  EXPECT_TRUE(finished);
  // Keeps the test from passing because nearly everything was skipped: at four limbs a frame, this
  // takes more than 1000 measured frames.
  EXPECT_GT(measured, 4000);
  RecordProperty("worst", std::to_string(worst));
  DataContext::Current().player = nullptr;
}

INSTANTIATE_TEST_SUITE_P(Levels, RaceHoldTest,
                         testing::Values(HoldCase{"TRACK_DESERT_LOW_1", "male"},
                                         HoldCase{"TRACK_FOREST_HIGH_2", "female"}));

}  // namespace
}  // namespace game
