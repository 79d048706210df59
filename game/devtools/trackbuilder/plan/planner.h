#pragma once

#include <string>
#include <vector>

#include "game/devtools/trackbuilder/plan/reference_rider.h"
#include "game/devtools/trackbuilder/plan/track_plan.h"

namespace game {

// Lays the pieces of a recipe end to end, and rides them with the slowest bike as it goes. Its jumps are in
// planned_jumps.cpp, pieces of the library in library_pieces.cpp.
class Planner {
 public:
  Planner(TrackPlan& plan, std::vector<LevelProblem>& problems);
  void Lay(const LevelRecipe& recipe);

 private:
  // --- pieces
  void Straight(const LevelPiece& piece);
  void Turn(const LevelPiece& piece);
  void Bumps(const LevelPiece& piece);
  void Jump(const LevelPiece& piece);
  void Library(const LevelPiece& piece);
  void Trigger(const LevelPiece& piece);
  void Lesson(const LevelPiece& piece);

  void AddCorner(LevelPiece piece, float start, float end, float side);
  void AddTrigger(const LevelPiece& piece, float x);
  // Lays the triggers that have waited for this moment of a jump or turn.
  void LayWaiting(TriggerPlace place, float x);

  // --- jumps
  struct Flight {
    float lipX, lipY, speed, angle;
    float time = 0, touchdownX = 0, descent = 0;
  };
  void Ramp(const LevelPiece& piece);
  bool Fly(const LevelPiece& piece, Flight& flight, float landingTop, float newGround, float& slope,
           float& topX);
  void Gap(const LevelPiece& piece, float topX, float landingTop);
  void Land(float slope, float newGround, const Flight& flight);
  // What the ride meets at a jump whose landing slope begins at `topX`.
  void MarkFlight(const LevelPiece& piece, const Flight& flight, float topX, bool deadly);
  void AddMoveZone(const LevelPiece& piece, const Flight& flight);
  void AddKillZone(const LevelPiece& piece, float lipX, float topX, float lowerRim);
  // The rider comes down on ground of that angle, and rides on.
  void TouchDown(const Flight& flight, float angle);

  // --- over a road that lies already, behind that key
  void AddCornersFrom(const LevelPiece& piece, size_t first);
  void RideFrom(const LevelPiece& piece, size_t first, const std::vector<MoveZone>& moves);
  float JumpAt(const LevelPiece& piece, const PlanKey& lip, const PlannedRamp* wood);
  Flight FlyFrom(const PlanKey& lip, const PlannedRamp* wood) const;
  float HeightAt(float x) const;

  // --- moving on
  // To `distance` metres further, arriving at that height with that slope. `ground` is the land's new height.
  void Go(float distance, float height, float slope, float ground);
  void GoFlat(float distance) { Go(distance, key_.position.y, 0, key_.ground); }
  // The road breaks here: from now on it has another slope.
  void Kink(float slope) { plan_.keys.back().slopeOut = key_.slopeOut = slope; }
  void Fail(const LevelPiece& piece, std::string text) {
    problems_.push_back({piece.line, key_.x, std::move(text)});
  }

  struct Kind {
    const char* name;
    void (Planner::*lay)(const LevelPiece&);
  };
  static const Kind kKinds[];

  TrackPlan& plan_;
  std::vector<LevelProblem>& problems_;
  ReferenceRider rider_;
  PlanKey key_;                      // where the road ends so far, and how it goes on
  float heading_ = 0;                // radians from +x, to the right
  bool riding_ = true;               // the reference rider is on the ground
  std::vector<LevelPiece> waiting_;  // triggers that stand at a moment of the coming piece
};

}  // namespace game
