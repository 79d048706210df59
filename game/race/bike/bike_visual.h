#pragma once

#include "game/data/races/bike_snapshot.h"
#include "game/data/riders/clothing_data.h"

namespace game {

struct AvatarAssembly;
struct BikeData;

// The visible bike and rider, as the race knows them. Presentation makes them from the templates
// "race/bike-visual" and "race/ghost-visual"; a race without pictures goes without.
class BikeVisual {
 public:
  using UpdateData = BikeSnapshot;

  // What to show; comes before Initialize.
  virtual void SetAvatarData(const AvatarAssembly* bike, const AvatarAssembly* rider,
                             ClothingData::Gender gender, int skinTone) = 0;
  virtual void Initialize() = 0;
  virtual void InitializeEngineSimulation(const BikeData*) {}
  virtual bool Initialized() const = 0;  // all its parts are there
  virtual void UpdateVisualization(const BikeSnapshot& snapshot) = 0;
  virtual const BikeSnapshot& LastUpdateData() const = 0;
  virtual void OnLand(float /*impactSpeed*/) {}  // m/s into the road
  virtual void FinishRace() {}
  virtual void SetHidden(bool hidden) = 0;
  virtual void SetRiderVisible(bool) {}
  virtual void SetFeedMotionBlurEffect(bool) {}
  virtual void SetParticleTrailObject(std::string /*templateName*/) {}  // of the rider's trail effect
  virtual Object& Node() = 0;                                           // stands where the bike is

 protected:
  virtual ~BikeVisual() = default;
};

}  // namespace game
