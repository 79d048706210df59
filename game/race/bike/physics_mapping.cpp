/*
 * Maps four statistics to the forces, speeds and losses of a bike by way of the physics table.
 * PhysicsMapperInput normalizes and holds the statistics; MapValues looks each value up and writes
 * it both to the bike and to one static record. GhostData later appends that record to a recording
 * through VerificationData. The record holds the table's values before the mentors' factors, while
 * the bike gets them with the factors applied.
 */
#include "game/race/bike/physics_mapping.h"

#include "game/data/bikes/bike_data.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"

namespace game {
namespace {

// Dereferences the tables of the current DataContext, so they must be loaded before anything is
// mapped.
const PhysicsMapperData& Table() { return *DataContext::Current().tables->physicsMapper; }

}  // namespace

void PhysicsMapperInput::SetStats(const BikeStats& stats) {
  // All four are floats, so the compiler will not notice a swap: the order is speed, acceleration,
  // suspension, traction.
  SetValues(BikeData::NormalizeBikePower(stats.topSpeed), BikeData::NormalizeBikePower(stats.acceleration),
            BikeData::NormalizeBikePower(stats.suspension), BikeData::NormalizeBikePower(stats.traction));
}

void PhysicsMapperInput::SetValues(float speed, float accelerationValue, float suspensionValue,
                                   float tractionValue) {
  // Only the lower end is cut here: -0.2 becomes 0, but 1.3 stays 1.3.
  topSpeed = std::max(speed, 0.0f);
  acceleration = std::max(accelerationValue, 0.0f);
  suspension = std::max(suspensionValue, 0.0f);
  traction = std::max(tractionValue, 0.0f);
}

void PhysicsMapper::MapValues(BikeTuning& bike, const PhysicsMapperInput& inputData,
                              const MentorData::SecondaryStats& mentors) {
  const PhysicsMapperData& data = Table();
  // A reference to the shared record, not a copy: each mapping overwrites the last, also for
  // whoever holds the pointer from VerificationData.
  GhostVerificationData& v = verificationData_;
  // From now on VerificationData returns the record instead of null.
  mapped_ = true;
  v.base_TopSpeed = inputData.topSpeed;
  v.base_Acceleration = inputData.acceleration;
  v.base_Traction = inputData.traction;
  v.base_Suspension = inputData.suspension;

  // The chained assignment gives bike and record the same number.
  bike.maxSpeed = v.maxSpeed = data.maxSpeed.OutValue(inputData.topSpeed);
  bike.accelerationTime = v.accelerationTime = data.accelerationTime.OutValue(inputData.acceleration);
  bike.enginePower = v.enginePower = data.enginePower.OutValue(inputData.acceleration);

  bike.airControlDownforceMin = v.minDownforce = data.minDownforce.OutValue(inputData.suspension);
  bike.airControlDownforceMax = v.maxDownforce = data.maxDownforce.OutValue(inputData.suspension);
  bike.minLandingBoost = v.minLandingBoost = data.minLandingBoost.OutValue(inputData.suspension);
  // Recorded before the mentors' factor: a table value of 2 and a factor of 1.5 leave 2 in the
  // record and 3 on the bike. The minimum gets no factor.
  v.maxLandingBoost = data.maxLandingBoost.OutValue(inputData.suspension);
  bike.maxLandingBoost = v.maxLandingBoost * mentors.landing;
  bike.landingPenaltyForce = v.landingPenaltyForce = data.landingPenaltyForce.OutValue(inputData.suspension);
  v.scrubBoostForce = data.scrubBoostForce.OutValue(inputData.suspension);
  // CopyStaticValues replaces the bike's value if it runs later; the record keeps the mapped one.
  bike.scrubBoostForce = v.scrubBoostForce * mentors.scrubs;
  bike.trickBoostForce_Tier1 = v.trickBoostTier1 = data.trickBoostTier1.OutValue(inputData.suspension);
  bike.trickBoostForce_Tier2 = v.trickBoostTier2 = data.trickBoostTier2.OutValue(inputData.suspension);
  bike.trickBoostForce_Tier3 = v.trickBoostTier3 = data.trickBoostTier3.OutValue(inputData.suspension);

  bike.minCornerBoostForce = v.minCornerBoostForce = data.minCornerBoostForce.OutValue(inputData.traction);
  v.maxCornerBoostForce = data.maxCornerBoostForce.OutValue(inputData.traction);
  bike.maxCornerBoostForce = v.maxCornerBoostForce * mentors.cornering;
  bike.cornerPenaltyMin = v.cornerPenaltyMin = data.cornerPenaltyMin.OutValue(inputData.traction);
  bike.cornerPenaltyMax = v.cornerPenaltyMax = data.cornerPenaltyMax.OutValue(inputData.traction);
  bike.softTerrainEnginePowerLoss = v.softTerrainEnginePowerLoss =
      data.softTerrainEnginePowerLoss.OutValue(inputData.traction);
  bike.maxHillClimbEnginePowerLoss = v.hillClimbEnginePowerLoss =
      data.hillClimbEnginePowerLoss.OutValue(inputData.traction);
}

// Inside the class this method hides the struct of the same name, which is why the header writes
// game::StaticPhysicsData. The result refers into the table and lives no longer than it.
const StaticPhysicsData& PhysicsMapper::StaticPhysicsData() { return Table().staticPhysicsData; }

}  // namespace game
