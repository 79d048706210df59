#pragma once

#include "game/presentation/bike/bike_visualization.h"

namespace game {

// An opponent's bike: translucent, and faded so that overlapping bikes never clutter the view.
class GhostVisualization : public BikeVisualization {
 public:
  static constexpr float GHOST_PARTICLE_DENSITY = 0.33f;
  static constexpr float OVERLAP_DISTANCE = 1.5f;  // metres
  static constexpr float FADE_DURATION = 0.5f;     // seconds

  FIELDS_OF(GhostVisualization, BikeVisualization, ghostMaterial, beacons)
  std::string ghostMaterial = "Ghost";  // the look that its materials take; their paint stays
  std::vector<Ref<Renderer>> beacons;   // show from afar where he is, and fade with him

  bool UseFullVisualization() const override { return false; }
  bool IsLocalPlayer() const override { return false; }  // its crash must not take the camera
  void Initialize() override;
  void UpdateVisualization(const UpdateData& snapshot) override;
  void FinishRace() override { raceFinished_ = true; }
  void SetHidden(bool hidden) override;
  float Opacity() const { return opacity_; }

  float DistanceToPlayer() const;
  bool BehindPlayer() const;
  float DistanceToNearestVisual() const;
  bool ShouldHaveFullVisibility() const;
  // Whom it keeps out of the way of; without one, the player of the race.
  void SetPlayerVisualization(BikeVisualization* player) { playerVisualization_ = player; }

  void OnCreated() override;
  void OnDestroyed() override;

 protected:
  void OnStreamed() override { task_OnStreamComplete(); }

 private:
  Routine task_OnStreamComplete();
  float TargetOpacity() const;
  void ApplyOpacity();

  static inline std::vector<GhostVisualization*> activeVisualizations_;
  Ref<BikeVisualization> playerVisualization_;
  bool raceFinished_ = false;
  float opacity_ = 0, finishTimer_ = 0;
};

}  // namespace game
