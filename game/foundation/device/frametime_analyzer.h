#pragma once

#include <vector>

#include "engine/core/only.h"
#include "engine/core/routine.h"

namespace game {

class CameraRenderTimeAnalyzer;

// The largest and the smoothed length of something that happens again and again, in milliseconds. Each block
// of ten counts half, everything before it the other half.
class TimeWindow {
 public:
  void Add(double milliseconds);
  void Restart() { first_ = true; }  // the next value begins anew
  double maximum() const { return maximum_; }
  double average() const { return average_; }

 private:
  bool first_ = true;
  int count_ = 0;
  double sum_ = 0, maximum_ = 0, average_ = 0;
};

// Measures frames, for the statistics about how the game runs on players' devices.
class FrametimeAnalyzer : public Only<FrametimeAnalyzer> {
 public:
  FIELDS(FrametimeAnalyzer)

  struct Output {
    double maxFrameTime = 0, averageFrameTime = 0;  // ms
    double maxGPUTime = 0, averageGPUTime = 0;      // ms, of all measured cameras together
    int spikes = 0;                                 // frames more than twice as long as the one before
  };
  static Output GetOutput();  // all zero without an analyzer
  static void RegisterCamera(CameraRenderTimeAnalyzer& cameraAnalyzer);

  void OnEnabled() override { Measure(); }
  void OnDisabled() override { StopRoutines(); }

 private:
  engine::Routine Measure();

  TimeWindow frames_;
  int spikes_ = 0;
  std::vector<Ref<CameraRenderTimeAnalyzer>> cameras_;
};

// On a camera: how long drawing its picture takes.
class CameraRenderTimeAnalyzer : public engine::Component {
 public:
  FIELDS(CameraRenderTimeAnalyzer)
  double MaxRenderTime() const { return times_.maximum(); }  // ms
  double AverageRenderTime() const { return times_.average(); }
  void OnCreated() override;
  void OnEnabled() override;

 private:
  TimeWindow times_;
  double begun_ = 0;
};

}  // namespace game
