/*
 * Moves pooled cars and the parts of a train along a spline at an even speed. SubdivideSpline
 * first builds a table that pairs spline parameters with metres, and Tick looks up the travelled
 * metres in it to place an agent. Agents are switched on and off rather than created anew, and
 * their Tick returns true when they should be despawned. Outside a race the frame methods return
 * early, so vehicles and timers stand still.
 */
#include "game/presentation/scenery/vehicle_system.h"

#include <algorithm>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/data/find.h"
#include "game/foundation/algorithms.h"
#include "game/race/game_session.h"

namespace game {
COMPONENT(Traffic);
COMPONENT(Train);

void VehicleSystemBase::VehicleAgent::Spawn() {
  // Agents are used again, so the last trip has to be wiped before the object shows.
  traversedDistance_ = 0;
  subdivisionIndex_ = 0;
  if (transform_) transform_->SetActive(true);
}

void VehicleSystemBase::VehicleAgent::Despawn() {
  if (transform_) transform_->SetActive(false);
}

bool VehicleSystemBase::VehicleAgent::Tick(float travelDistance, const QBSpline& route,
                                           const std::vector<SubdivisionPoint>& points) {
  if (subdivisionIndex_ + 1 >= points.size() || !transform_) return true;
  traversedDistance_ += travelDistance;
  size_t next = subdivisionIndex_ + 1;
  // A loop, because a long frame can pass several points at once.
  while (traversedDistance_ >= points[next].distance) {
    subdivisionIndex_ = next;
    if (++next >= points.size()) return true;
  }
  const SubdivisionPoint &from = points[next - 1], &to = points[next];
  // Equal steps of t aren't equal metres, so t comes from the distance. Between 4 m at t 0.1 and 8
  // m at t 0.2, 5 m gives 0.125.
  float t = Lerp(from.t, to.t, InverseLerp(from.distance, to.distance, traversedDistance_));
  Vec3 direction = route.GetVelocity(t);
  direction = direction.LengthSquared() > 0.001f ? direction / direction.Length() : Vec3{};
  // Where the spline has almost no velocity there is no direction to look in, so the old rotation
  // stays.
  transform_->SetPose(route.GetPoint(t),
                      direction == Vec3{} ? transform_->Rotation() : Quat::Look(direction));
  return false;
}

bool VehicleSystemBase::UpdateVehicles() { return GameSession::IsRacing(); }

bool VehicleSystemBase::SubdivideSpline() {
  constexpr float kResolution = 4, kShortest = 10;  // metres
  route->RecalculateSplineDistance();
  if (route->splineDistance < kShortest) {
    object().SetActive(false);
    return false;
  }
  // A route of 100 metres asks for 25 places.
  int count = static_cast<int>(std::max(route->splineDistance / kResolution, 2.0f));
  std::vector<float> places = route->GetEvenlySpacedPoints(count, 0, 1, 100);
  // The first entry is t 0 at 0 metres; each later one adds its segment to the distance before it.
  splineSubdivision_.assign(1, {});
  for (size_t i = 1; i < places.size(); ++i)
    splineSubdivision_.push_back(
        {places[i],
         splineSubdivision_.back().distance + route->CalculateSegmentDistance(places[i - 1], places[i], 10)});
  return true;
}

void Traffic::OnStarted() {
  constexpr float kSpacing = 10;  // metres between two cars
  if (!route || carPrefabs.empty() || speed < 1) return object().SetActive(false);
  CreatePools();
  if (!SubdivideSpline()) return;
  // At 50 km/h, or 13.9 m/s, a car gets 10 metres ahead in 0.72 seconds.
  carSpawnDuration_ = kSpacing / (speed / 3.6f);
}

void Traffic::CreatePools() {
  std::vector<std::string> looks;
  for (int i = 0; i < poolSize; ++i) {
    if (looks.empty()) {  // every look once, in a new order each time
      looks = carPrefabs;
      Algorithms::Shuffle(looks);
      std::reverse(looks.begin(), looks.end());
    }
    Object& car = Object::Instantiate(looks.back(), &object());
    looks.pop_back();
    car.SetActive(false);
    carsPool_.emplace_back(car);
  }
}

void Traffic::SpawnCar() {
  // With the whole pool on the road, this gap simply stays empty.
  for (size_t i = 0; i < carsPool_.size(); ++i) {
    if (carsPool_[i].Active()) continue;
    carsPool_[i].Spawn();
    activeCars_.push_back(i);
    return;
  }
}

void Traffic::OnFrame() {
  if (!UpdateVehicles() || !route) return;
  if (carSpawnTimer_ <= 0) {
    // The overrun shortens the next wait: -0.02 + 0.72 gives 0.70. The floor of 0 stops a long
    // frame from leaving a debt of cars.
    carSpawnTimer_ = std::max(carSpawnTimer_ + carSpawnDuration_, 0.0f);
    if (Random::Range(0, 10) < probability) SpawnCar();
  }
  carSpawnTimer_ -= Time::delta;
  // Backwards, so that erasing doesn't shift entries still to be visited.
  for (size_t i = activeCars_.size(); i-- > 0;) {
    VehicleAgent& car = carsPool_[activeCars_[i]];
    if (!car.Tick(Time::delta * speed / 3.6f, *route, splineSubdivision_)) continue;
    car.Despawn();
    activeCars_.erase(activeCars_.begin() + static_cast<ptrdiff_t>(i));
  }
}

void Train::OnStarted() {
  if (!route || trainPrefabs.empty()) return object().SetActive(false);
  for (const std::string& prefab : trainPrefabs) {
    Object& part = Object::Instantiate(prefab, &object());
    part.SetParent(nullptr);
    const Vec3 size = Algorithms::FindCompoundRendererBounds(part).Size();
    part.SetActive(false);
    trainParts_.push_back({VehicleAgent(part), size});
  }
  SubdivideSpline();
}

int Train::ActiveParts() const {
  return static_cast<int>(std::count_if(trainParts_.begin(), trainParts_.end(),
                                        [](const TrainPart& part) { return part.agent.Active(); }));
}

void Train::OnFrame() {
  constexpr float kCoupling = 0.885f;  // the share of its length after which the next part follows
  if (trainParts_.empty() || !UpdateVehicles() || !route) return;
  timer_ += Time::delta;
  if (timer_ < firstSpawnAt) return;
  // Searched from the rear, this finds the hindmost part under way. With none active, the front
  // one starts, which also sends the train round again after its last part has arrived.
  auto last = std::find_if(trainParts_.rbegin(), trainParts_.rend(),
                           [](const TrainPart& part) { return part.agent.Active(); });
  if (last == trainParts_.rend()) {
    trainParts_.front().agent.Spawn();
  } else if (last != trainParts_.rbegin() && last->agent.TraversedDistance() >= last->size.z * kCoupling) {
    // In reverse order, the previous element is the next part towards the rear. Behind a part 20
    // metres long it starts after 17.7 metres.
    std::prev(last)->agent.Spawn();
  }
  for (TrainPart& part : trainParts_)
    if (part.agent.Active() && part.agent.Tick(Time::delta * speed / 3.6f, *route, splineSubdivision_))
      part.agent.Despawn();
}

}  // namespace game
