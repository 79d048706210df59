#pragma once

#include "game/devtools/trackbuilder/level_mesher.h"
#include "game/devtools/trackbuilder/scenery_shapes.h"

namespace game {

// Puts things on the land of a level and joins all that stand in one block into one mesh.
class Scenery {
 public:
  Scenery(const LevelLook& look, const LevelBlocks& blocks, SeenShapes& seen);

  // Plants and stones by the rules of the landscape.
  void Scatter(const TrackPlan& plan, int seed, std::vector<LevelProblem>& problems);
  // `details`: how many degrees of detail still show it. Small things vanish early; of the others the
  // coarsest shows some, and all that are kAlwaysShown.
  static constexpr int kAlwaysShown = kSceneryDetails + 1;
  void Add(const SceneryModel& model, const Mat4& pose, int details = kSceneryDetails, float brightness = 1);
  // Height of the land as it is seen, embankments and berms beside the road included.
  float Ground(float x, float z) const;

 private:
  Quat Turn(const SceneryRule& rule, float x, float z, Dice& dice) const;
  void MeasureGround(const SeenShapes::Surface& surface);

  const LevelLook& look_;
  const LevelBlocks& blocks_;
  SeenShapes& seen_;
  int columns_;
  std::vector<float> ground_;  // heights metre by metre
};

}  // namespace game
