/*
 * Feeds frames of known length to the frame time analyzer and checks its maximum, average, spike
 * count and summed camera time. The output is read through a static call that also answers, with
 * zero, before an analyzer exists. Each test has its own engine.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/render/camera.h"
#include "game/foundation/device/frametime_analyzer.h"

using namespace game;

TEST(FrametimeAnalyzer, CountsSpikesAndSmoothes) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  EXPECT_EQ(FrametimeAnalyzer::GetOutput().maxFrameTime, 0);
  engine::Object::Make("Analyzer").Add<FrametimeAnalyzer>();
  engine.Frame(0.05f);
  for (int i = 0; i < 10; ++i) engine.Frame(0.02f);
  FrametimeAnalyzer::Output output = FrametimeAnalyzer::GetOutput();
  EXPECT_NEAR(output.maxFrameTime, 50, 0.1);
  // Not the plain mean, which would be 250 / 11 or about 22.7 ms: 35 lies midway between the long
  // frame of 50 and the short ones of 20.
  EXPECT_NEAR(output.averageFrameTime, 35, 0.1);
  EXPECT_EQ(output.spikes, 0);
  // Both long frames follow one of 16 ms. One is twice as long, the other 2.5 times, and only one
  // spike is counted.
  for (float seconds : {0.016f, 0.032f, 0.016f, 0.04f}) engine.Frame(seconds);
  EXPECT_EQ(FrametimeAnalyzer::GetOutput().spikes, 1);
}

TEST(FrametimeAnalyzer, AddsUpTheCamerasThatStillStand) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  engine::Object::Make("Analyzer").Add<FrametimeAnalyzer>();
  std::vector<Ref<Camera>> cameras;
  for (int i = 0; i < 2; ++i) {
    Camera& camera = engine::Object::Make("Camera").Add<Camera>();
    camera.object().Add<CameraRenderTimeAnalyzer>();
    cameras.emplace_back(camera);
  }
  engine.Frame(0.02f);
  for (const Ref<Camera>& camera : cameras) {
    // The render hooks are called by hand with a sleep of 3 ms between them, so two cameras add up
    // to at least 6.
    camera->beforeRender(*camera);
    std::this_thread::sleep_for(std::chrono::milliseconds(3));
    camera->afterRender(*camera);
  }
  EXPECT_GE(FrametimeAnalyzer::GetOutput().maxGPUTime, 6);
  for (const Ref<Camera>& camera : cameras) camera->object().DestroyNow();
  EXPECT_EQ(FrametimeAnalyzer::GetOutput().maxGPUTime, 0);
}
