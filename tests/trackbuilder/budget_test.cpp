#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/math/numbers.h"
#include "engine/render/pictures/picture_maker.h"
#include "engine/render/render_quality.h"
#include "game/devtools/trackbuilder/command/rider_view.h"
#include "game/foundation/device/graphics_detail.h"
#include "game/presentation/weather/weather.h"
#include "game/race/game_session.h"
#include "tests/render/virtual_display.h"
#include "tests/trackbuilder/all_levels.h"

namespace game {
namespace {

// Counts what the real renderer draws, in a small window of a phone's shape.
class Budget : public testing::TestWithParam<std::string> {
 protected:
  struct Cost {
    int drawCalls = 0, triangles = 0;
  };
  // The dearest of the pictures along the whole track: straight on, and swung round as in turns and flights.
  Cost Most(DetailLevel level, float step) {
    GraphicsDetailManager::SetDetailLevel(level);
    // By night lamps and stars come on top.
    Weather& weather = *Scenes::FindComponent<Weather>();
    weather.ActivateVariant(static_cast<int>(weather.weatherVariants.size()) - 1);
    Weather::PostWeatherChangedMessage();
    Random::Seed(1);  // the same traffic every time, whichever weather the clock has chosen first
    RenderQuality::shadows = RenderQuality::effects = false;
    Cost most;
    int picture = 0;
    for (float x = 10; x < SplineFollower::Instance()->Length() - 40; x += step, ++picture) {
      constexpr float kTurns[] = {0, -25, 0, 25};
      LookAlongTrack(*camera, x, picture % 3 == 0 ? 5 : 2, kTurns[picture % std::size(kTurns)]);
      engine->Frame(0.02f);
      const PictureMaker::Counts& counts = PictureMaker::Get().counts;
      most = {std::max(most.drawCalls, counts.drawCalls), std::max(most.triangles, counts.triangles)};
    }
    std::printf("at most %d draw calls, %d triangles\n", most.drawCalls, most.triangles);
    return most;
  }

  void SetUp() override {
    ASSERT_TRUE(display.IsOpen()) << "Xvfb is missing";
    engine.emplace(EngineOptions{.width = 45, .height = 80, .content = CONTENT_DIR});
    Scenes::Persistent("Details").Add<GraphicsDetailManager>().details = {
        {.detailLevel = DetailLevel::Low, .qualityLevel_Base = 0},
        {.detailLevel = DetailLevel::High, .qualityLevel_Base = 4, .qualityLevel_CloseupShadows = 4}};
    GraphicsDetailManager::SetDetailLevel(DetailLevel::Low);
    Random::Seed(1);
    Scenes::Load(GetParam());
    engine->Frame(0.02f);
    ASSERT_TRUE(SplineFollower::Instance());
    camera = Object::Make("Camera").Add<Camera>();
    GameSession::SetSessionState(GameSession::State::Race);  // scenery changes its detail only then
  }

  VirtualDisplay display;
  std::optional<Engine> engine;
  Ref<Camera> camera;
};

TEST_P(Budget, HoldsAlongTheWholeTrack) {
  Cost lowest = Most(DetailLevel::Low, 8), highest = Most(DetailLevel::High, 32);
  EXPECT_LT(lowest.drawCalls, 40);
  EXPECT_LT(lowest.triangles, 15'000);
  EXPECT_LT(highest.drawCalls, 100);
  EXPECT_LT(highest.triangles, 150'000);
  EXPECT_GT(lowest.triangles, 1000) << "the level wasn't drawn";
  EXPECT_GT(highest.triangles, 2 * lowest.triangles) << "the level didn't follow the change of detail";
}

INSTANTIATE_TEST_SUITE_P(Every, Budget, testing::ValuesIn(AllLevels()),
                         [](const auto& level) { return level.param; });

}  // namespace
}  // namespace game
