#pragma once

#include <string>
#include <vector>

#include "engine/core/object.h"
#include "game/race/track/spline.h"

namespace game {

// Cars and trains in the background: they follow a route of their own at an even speed, while a race is on.
class VehicleSystemBase : public Component {
 public:
  // Where along the route, and how far from its start in metres.
  struct SubdivisionPoint {
    float t = 0, distance = 0;
  };
  // One moving object.
  class VehicleAgent {
   public:
    explicit VehicleAgent(Object& object) : transform_(object) {}
    bool Active() const { return transform_ && transform_->activeSelf(); }
    float TraversedDistance() const { return traversedDistance_; }
    void Spawn();
    void Despawn();
    // Drives on; true at the end of the route.
    bool Tick(float travelDistance, const QBSpline& route, const std::vector<SubdivisionPoint>& points);

   private:
    Ref<Object> transform_;
    float traversedDistance_ = 0;
    size_t subdivisionIndex_ = 0;
  };

  FIELDS(VehicleSystemBase, route)
  Ref<QBSpline> route;

  static bool UpdateVehicles();
  // Measures the route. False when it is too short to drive on; the object is switched off then.
  bool SubdivideSpline();

 protected:
  std::vector<SubdivisionPoint> splineSubdivision_;
};

class Traffic : public VehicleSystemBase {
 public:
  FIELDS_OF(Traffic, VehicleSystemBase, carPrefabs, poolSize, speed, probability)
  std::vector<std::string> carPrefabs;  // templates
  int poolSize = 6;
  float speed = 50;     // km/h; below 1 there is no traffic
  int probability = 3;  // in ten, that a gap for a car gets one

  void OnStarted() override;
  void OnFrame() override;

 private:
  void CreatePools();
  void SpawnCar();
  std::vector<VehicleAgent> carsPool_;
  std::vector<size_t> activeCars_;  // places in the pool, in the order of their start
  float carSpawnTimer_ = 0, carSpawnDuration_ = 1;
};

class Train : public VehicleSystemBase {
 public:
  FIELDS_OF(Train, VehicleSystemBase, trainPrefabs, speed, firstSpawnAt)
  std::vector<std::string> trainPrefabs;  // templates, from front to back
  float speed = 80;                       // km/h
  float firstSpawnAt = 2;                 // seconds

  int ActiveParts() const;
  void OnStarted() override;
  void OnFrame() override;

 private:
  struct TrainPart {
    VehicleAgent agent;
    Vec3 size;  // of everything that can be seen of it
  };
  std::vector<TrainPart> trainParts_;
  float timer_ = 0;
};

}  // namespace game
