/*
 * Loads the scene of the trail editor and uses it through its own buttons and slider: it picks
 * trails from the list, sets the speed and measures how far the bike rides.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/preferences.h"
#include "engine/core/scene.h"
#include "engine/ui/test_driver.h"
#include "game/garage/wardrobe/trail_effect_editor.h"

namespace game {
namespace {

TEST(TrailEffectEditor, PutsEachTrailBehindABikeThatRidesOnAndOn) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Scenes::Load("TrailEffects");
  TestDriver player(engine);
  player.Step(5);
  auto& editor = TestDriver::Get<TrailEffectEditor>("Editor");
  EXPECT_EQ(editor.effectProvider->GetAllEffects().size(), 20u);
  // Nothing is chosen until a button is pressed.
  EXPECT_EQ(editor.ParticleTrailEffect(), nullptr);

  player.Press("Content/COMET_ORANGE");
  ASSERT_TRUE(editor.ParticleTrailEffect());
  EXPECT_EQ(editor.ParticleTrailEffect()->object().name, "COMET_ORANGE");
  player.Press("Content/COSMOS_BLUE");
  EXPECT_EQ(editor.effectParent->Children().size(), 1u) << "one trail at a time";
  EXPECT_TRUE(TestDriver::Exists("COSMOS_BLUE/Chosen"));
  EXPECT_FALSE(TestDriver::Exists("COMET_ORANGE/Chosen"));

  editor.speedSlider->Set(0.5f);
  EXPECT_EQ(editor.Speed(), 35);
  // What is remembered is the place of the slider, 0.5, and not the speed of 35 that follows from
  // it.
  EXPECT_EQ(Preferences::GetFloat(TrailEffectEditor::PREFS_KEY_SPEED), 0.5f);
  float before = editor.bikeRig->Position().z;
  // Sixty steps make one second, so the distance equals the speed.
  player.Step(60);
  EXPECT_NEAR(editor.bikeRig->Position().z - before, 35, 1);
}

}  // namespace
}  // namespace game
