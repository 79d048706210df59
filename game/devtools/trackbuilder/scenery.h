#pragma once

#include "game/devtools/trackbuilder/land/ground_probe.h"
#include "game/devtools/trackbuilder/level_mesher.h"
#include "game/devtools/trackbuilder/shapes/scenery_shapes.h"

namespace game {

// A template that a level's scene puts somewhere.
struct Placement {
  std::string templateName;
  Vec3 position;
  Quat rotation;
  Vec3 scale{1, 1, 1};
};

// Puts things on the land of a level and joins all that stand in one block into one mesh.
class Scenery {
 public:
  // How many degrees of detail show a thing. Small ones vanish early. Of those that all details show, the
  // coarsest has only some.
  static constexpr int kLandmark = kSceneryDetails + 1;  // but always these
  static constexpr int kAlwaysShown = kLandmark + 1;     // and these, which don't follow the ground either

  Scenery(const LevelLook& look, const LevelBlocks& blocks, SeenShapes& seen);

  void Add(const SceneryModel& model, const Mat4& pose, int details = kSceneryDetails, float brightness = 1);
  // What moves or shines, by the name of its template in content/race/life.
  void AddLife(const std::string& name, Vec3 position, Quat rotation = {}, Vec3 scale = {1, 1, 1}) {
    life_.push_back({"race/life/" + name, position, rotation, scale});
  }
  const std::vector<Placement>& Life() const { return life_; }
  // A light that faces the camera, by night.
  void AddMarkerLight(Vec3 place, Color color);
  // Height of the land as it is seen from near, embankments and berms beside the road included.
  float Ground(float x, float z, size_t detail = 0) const;
  bool IsUnderWater(Vec3 place) const { return place.y < look_.landscape.WaterLevel(); }
  // Keeps trees, buildings and fences away from a place.
  void Claim(Vec3 place, float radius) { claims_.push_back({place.x, radius, place.z}); }
  bool IsFree(Vec3 place, float radius) const;

  // Plants, stones and buildings by the rules of the landscape. Comes last.
  void Scatter(const TrackPlan& plan, int seed);

 private:
  void Scatter(const SceneryRule& rule, float roadWidth, uint32_t seed);
  // Nothing where the rule doesn't let a thing of that radius stand.
  std::optional<float> Footing(const SceneryRule& rule, float x, float z, float radius) const;
  Quat Turn(const SceneryRule& rule, float x, float z, Dice& dice) const;
  void AddCrown(const Shape& tree, const Mat4& pose);
  void AddShade(const Shape& shape, const Mat4& pose);
  void AddShadeOfBuilding(const Shape& building, const Mat4& pose, float edge);
  void KeepLooseShapes();
  size_t ShadeCell(Vec3 place) const;
  void ShadeGround();

  const LevelLook& look_;
  const LevelBlocks& blocks_;
  SeenShapes& seen_;
  GroundProbe land_, coarseLand_;
  std::vector<GroundProbe> roadside_;  // by degree of detail
  std::vector<Placement> life_;
  SeenShapes::Surface markerLights_;
  std::vector<Vec3> claims_;  // y is the radius
  std::vector<float> shade_;  // how much stands above each square of the land
};

}  // namespace game
