/*
 * Declares the replayed opponent, which keeps the snapshots of the last two physics steps so that
 * frames can be drawn between them.
 */
#pragma once

#include <memory>

#include "engine/core/routine.h"
#include "game/race/bike/ghost_data.h"
#include "game/race/bike_visual.h"

namespace game {

struct OpponentData;

// An opponent: replays a recorded ride in step with the player's physics.
class GhostPlayer : public Component {
 public:
  FIELDS(GhostPlayer, visualTemplate)
  std::string visualTemplate = "race/ghost-visual";

  void Initialize(GhostData ghost, std::shared_ptr<const OpponentData> opponent);
  // A ghost without a visual counts as ready, so waiting for it can't last forever.
  bool Initialized() const { return !visual_ || visual_->Initialized(); }
  void Launch();
  void SetHidden(bool hidden);

  // The score is kept in thousandths: 83250 gives 83.25.
  float Score() const { return static_cast<float>(score_) / 1000; }  // seconds
  const std::shared_ptr<const OpponentData>& Opponent() const { return opponent_; }
  const BikeSnapshot& CurrentUpdateData() const { return current_; }
  bool Running() const { return running_; }

  void OnPhysicsStep() override;
  void OnFrame() override;

 private:
  void DressVisual();

  std::shared_ptr<const OpponentData> opponent_;
  std::vector<BikeSnapshot> keyframes_;
  int fps_ = 10, score_ = 0;
  BikeVisual* visual_ = nullptr;
  // Both are true while the ghost coasts beyond its last keyframe; running_ ends after that.
  bool running_ = false, finished_ = false;
  float timer_ = 0, finishTimer_ = 0;
  BikeSnapshot current_, last_;
};

}  // namespace game
