/*
 * Measures frame lengths and the time cameras spend between their callbacks before and after
 * drawing, and keeps a maximum and a smoothed average of each. A routine feeds in a value at the
 * end of each frame; cameras fill their own windows and register when enabled. The analyzer must
 * exist by then, since registering without one does nothing. GetOutput puts both together on
 * request.
 */
#include "game/foundation/device/frametime_analyzer.h"

#include <algorithm>
#include <chrono>

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/render/camera.h"

namespace game {

COMPONENT(FrametimeAnalyzer);
COMPONENT(CameraRenderTimeAnalyzer);

namespace {

constexpr int kBlock = 10;
constexpr double kShortestFrame = 0.001;  // ms; below it a ratio says nothing

double Milliseconds() {
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch())
      .count();
}

}  // namespace

void TimeWindow::Add(double milliseconds) {
  if (first_) {
    first_ = false;
    maximum_ = average_ = milliseconds;
    sum_ = count_ = 0;
    return;
  }
  maximum_ = std::max(maximum_, milliseconds);
  sum_ += milliseconds;
  // The average moves only with each tenth value: after a first value of 16, ten values of 20
  // leave it at 16 until the tenth makes it 18.
  if (++count_ < kBlock) return;
  average_ = (sum_ / kBlock + average_) / 2;
  sum_ = count_ = 0;
}

FrametimeAnalyzer::Output FrametimeAnalyzer::GetOutput() {
  if (!instance_) return {};
  Output output{instance_->frames_.maximum(), instance_->frames_.average(), 0, 0, instance_->spikes_};
  for (const Ref<CameraRenderTimeAnalyzer>& camera : instance_->cameras_) {
    if (!camera) continue;
    output.maxGPUTime += camera->MaxRenderTime();
    output.averageGPUTime += camera->AverageRenderTime();
  }
  return output;
}

void FrametimeAnalyzer::RegisterCamera(CameraRenderTimeAnalyzer& cameraAnalyzer) {
  if (!instance_) return;
  std::erase_if(instance_->cameras_, [](const auto& camera) { return !camera; });  // of scenes that are gone
  // A camera registers each time it is enabled; a second entry would count its time twice.
  if (std::ranges::find(instance_->cameras_, &cameraAnalyzer) == instance_->cameras_.end())
    instance_->cameras_.emplace_back(cameraAnalyzer);
}

Routine FrametimeAnalyzer::Measure() {
  frames_.Restart();
  double previous = 0;
  while (true) {
    co_await EndOfFrame();
    double now = Time::unscaledDelta * 1000.0;
    frames_.Add(now);
    // The starting 0 fails the first test, so the first frame can't be a spike. 16 ms followed by
    // 40 gives 2.5 and counts; another 40 gives 1 and doesn't.
    if (previous > kShortestFrame && now / previous > 2) ++spikes_;
    previous = now;
  }
}

void CameraRenderTimeAnalyzer::OnCreated() {
  Camera* camera = object().Find<Camera>();
  if (!camera) return;
  camera->beforeRender.Add(*this, [this](Camera&) { begun_ = Milliseconds(); });
  camera->afterRender.Add(*this, [this](Camera&) {
    if (IsActive()) times_.Add(Milliseconds() - begun_);
  });
}

void CameraRenderTimeAnalyzer::OnEnabled() {
  times_.Restart();
  FrametimeAnalyzer::RegisterCamera(*this);
}

}  // namespace game
