#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "game/foundation/frametime_analyzer.h"

using namespace game;

TEST(FrametimeAnalyzer, CountsSpikesAndSmoothes) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  EXPECT_EQ(FrametimeAnalyzer::GetOutput().maxFrameTime, 0);
  engine::Object::Make("Analyzer").Add<FrametimeAnalyzer>();
  engine.Frame(0.05f);
  for (int i = 0; i < 10; ++i) engine.Frame(0.02f);
  FrametimeAnalyzer::Output output = FrametimeAnalyzer::GetOutput();
  EXPECT_NEAR(output.maxFrameTime, 50, 0.1);
  EXPECT_NEAR(output.averageFrameTime, 35, 0.1);
  EXPECT_EQ(output.spikes, 0);
  for (float seconds : {0.016f, 0.032f, 0.016f, 0.04f}) engine.Frame(seconds);
  EXPECT_EQ(FrametimeAnalyzer::GetOutput().spikes, 1);
}
