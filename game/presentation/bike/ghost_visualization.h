#pragma once

#include "game/presentation/bike/bike_visualization.h"

namespace game {

// An opponent's bike: translucent, and faded so that overlapping bikes never clutter the view.
class GhostVisualization : public BikeVisualization {
 public:
  FIELDS_OF(GhostVisualization, BikeVisualization)

  bool UseFullVisualization() const override { return false; }
  void UpdateVisualization(const BikeSnapshot& snapshot) override;
  void FinishRace() override { raceFinished_ = true; }
  void SetHidden(bool hidden) override;

  void OnCreated() override;
  void OnDestroyed() override;

 protected:
  void OnStreamed() override;

 private:
  float DistanceToPlayer() const;
  bool BehindPlayer() const;
  float DistanceToNearestVisual() const;
  bool ShouldHaveFullVisibility() const;
  float TargetOpacity() const;

  static inline std::vector<GhostVisualization*> all_;
  bool hidden_ = true, raceFinished_ = false;
  float opacity_ = 0;
};

}  // namespace game
