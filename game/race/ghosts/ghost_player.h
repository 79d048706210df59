#pragma once

#include <memory>

#include "engine/core/routine.h"
#include "game/data/races/ghost_data.h"
#include "game/race/bike/bike_visual.h"

namespace game {

struct OpponentData;

// An opponent: replays a recorded ride in step with the player's physics.
class GhostPlayer : public Component {
 public:
  FIELDS(GhostPlayer, visualTemplate)
  std::string visualTemplate = "race/ghost-visual";

  void Initialize(GhostData ghost, std::shared_ptr<const OpponentData> opponent);
  bool Initialized() const { return !visual_ || visual_->Initialized(); }
  void Launch();
  void SetHidden(bool hidden);

  const std::vector<BikeSnapshot>& Ride() const { return keyframes_; }
  float Score() const { return static_cast<float>(score_) / 1000; }  // seconds
  const std::shared_ptr<const OpponentData>& Opponent() const { return opponent_; }
  const BikeSnapshot& CurrentUpdateData() const { return current_; }
  bool Running() const { return running_; }

  // The state between two snapshots, t = 0..1.
  static BikeSnapshot BlendKeyframes(const BikeSnapshot& a, const BikeSnapshot& b, float t);
  // Between two values of something that runs from 0 to 1 and starts again.
  static float Mix_Progress(float a, float b, float t);
  static void Extrapolate(BikeSnapshot& snapshot, Vec3 velocity);  // by one physics step

  void OnPhysicsStep() override;
  void OnFrame() override;

 private:
  void DressVisual();

  std::shared_ptr<const OpponentData> opponent_;
  std::vector<BikeSnapshot> keyframes_;
  int fps_ = 10, score_ = 0;
  BikeVisual* visual_ = nullptr;
  bool running_ = false, finished_ = false;
  double timer_ = 0;  // a float would be centimetres off after a minute
  float finishTimer_ = 0;
  BikeSnapshot current_, last_;
};

}  // namespace game
