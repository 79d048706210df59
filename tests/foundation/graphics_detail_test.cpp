/*
 * Checks how the graphics level is chosen and what follows from it for shaders, shadows, frame
 * rate and listeners. Start creates the manager with a small table of levels and runs a frame. It
 * is a separate call because some tests must store a preference or register listeners before the
 * manager exists. The level comes from the player's stored choice or else from a name in the
 * database, and the battery saver can lower it for a time.
 */
#include "game/foundation/device/graphics_detail.h"

#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/render/render_quality.h"
#include "game/data/data_constants.h"
#include "game/foundation/device/framerate_limiter.h"
#include "game/foundation/device/player_pref_utils.h"
#include "game/foundation/settings.h"

namespace game {
namespace {

using engine::Object;
using Manager = GraphicsDetailManager;

class GraphicsDetail : public testing::Test {
 protected:
  void Start() {
    Manager& manager = Object::Make("Detail").Add<Manager>();
    manager.details = {{DetailLevel::Low, ShaderLODLevel::Minimal, 0},
                       {DetailLevel::MediumLow, ShaderLODLevel::Minimal, 1},
                       {DetailLevel::Medium, ShaderLODLevel::Medium, 2},
                       {DetailLevel::High, ShaderLODLevel::Full, 4, 3, 5}};
    engine.Frame(0.02f);
  }
  static DetailLevel WithBatterySaver(bool on) {
    Settings::SetFlag(Settings::PREFS_KEY_BATTERY_SAVER, on);
    Manager::OnToggleBatterySaver();
    return Manager::CurrentDetailLevel();
  }
  engine::Engine engine{{.headless = true, .content = CONTENT_DIR}};
};

TEST_F(GraphicsDetail, ThePlayersChoiceBeatsTheTable) {
  Start();
  struct Case {
    int stored;
    const char* table;
    DetailLevel level;
    // A stored value of -1 means that the player has chosen nothing, and only then does the table
    // count. Its names are case-sensitive: "high" falls back to Medium. So does the stored 7,
    // which matches no level and doesn't let "High" from the table through.
    int shaders;
  } cases[] = {{-1, "High", DetailLevel::High, 500},
               {-1, "high", DetailLevel::Medium, 300},
               {-1, "", DetailLevel::Medium, 300},
               {0, "High", DetailLevel::Low, 200},
               {7, "High", DetailLevel::Medium, 300}};
  for (const Case& each : cases) {
    // The choice saved by the previous case would otherwise beat the table in this one.
    Manager::ClearGraphicDetailFromPreferences();
    if (each.stored >= 0) PlayerPrefUtils::SaveInt(KEY_GRAPHICS_QUALITY, each.stored);
    Manager::SetDefaultDetailLevelFromDatabase(each.table);
    EXPECT_EQ(Manager::CurrentDetailLevel(), each.level) << each.stored << each.table;
    EXPECT_EQ(engine::RenderQuality::shaderDetail, each.shaders);
  }
}

TEST_F(GraphicsDetail, WhoIsDestroyedDuringACallIsNotCalledAnyMore) {
  struct View : IDetailChangeListener {
    std::unique_ptr<View> below;
    View() { Manager::AddChangeListener(this); }
    ~View() override { Manager::RemoveChangeListener(this); }
    void OnGraphicsDetailChanged(DetailLevel) override {
      // Destroys the next listener in the middle of the round, which takes it off the list through
      // its destructor, and then throws. Neither may keep the last listener from being told.
      below = nullptr;
      throw std::runtime_error("broken");
    }
  };
  struct Last : IDetailChangeListener {
    DetailLevel heard = DetailLevel::Undefined;
    void OnGraphicsDetailChanged(DetailLevel level) override { heard = level; }
  } last;
  // Registers after nobody and before the view below and last, so its call comes while both are
  // still waiting for theirs.
  View above;
  above.below = std::make_unique<View>();
  Manager::AddChangeListener(&last);
  Start();
  Manager::SetDetailLevel(DetailLevel::Low);
  Manager::RemoveChangeListener(&last);
  EXPECT_EQ(last.heard, DetailLevel::Low);
}

TEST_F(GraphicsDetail, TheBatterySaverLowersDetailAndFrameRateForAWhile) {
  PlayerPrefUtils::SaveInt(KEY_GRAPHICS_QUALITY, 4);
  Start();
  Object::Make("Limiter").Add<FramerateLimiterBatterySaver>();
  // The saver caps level and frame rate but leaves the stored choice alone, so switching it off
  // leads back to High and 60.
  EXPECT_EQ(WithBatterySaver(true), DetailLevel::MediumLow);
  EXPECT_EQ(engine.frameRate, 30);
  EXPECT_EQ(WithBatterySaver(false), DetailLevel::High);
  EXPECT_EQ(engine.frameRate, 60);
}

TEST_F(GraphicsDetail, TheBatterySaverNeverRaisesTheLowestLevel) {
  PlayerPrefUtils::SaveInt(KEY_GRAPHICS_QUALITY, 0);
  Start();
  Manager::SetDefaultDetailLevelFromDatabase("");
  // The saver's own level, MediumLow, would be a step up from here, so Low has to stay.
  EXPECT_EQ(WithBatterySaver(true), DetailLevel::Low);
}

TEST_F(GraphicsDetail, CloseShadowsAreForTheHighestLevel) {
  Start();
  for (DetailLevel level : {DetailLevel::Medium, DetailLevel::High}) {
    Manager::SetDetailLevel(level);
    // Read anew for each level, since SetDetailLevel may change it.
    float reach = engine::RenderQuality::shadowDistanceScale;
    Manager::SetCloseupShadows(true);
    // Close shadows must shorten the reach at High and must not do so at Medium.
    EXPECT_EQ(engine::RenderQuality::shadowDistanceScale < reach, level == DetailLevel::High);
  }
}

}  // namespace
}  // namespace game
