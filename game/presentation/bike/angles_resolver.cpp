/*
 * Finds the track's heading by reading the road a little behind and ahead of a place and taking
 * the rotation halfway between, with slopes left out.
 */
#include "game/presentation/bike/angles_resolver.h"

#include "game/race/track/spline_follower.h"

namespace game {

bool AnglesResolver::DerivateTrackSpline(Vec3 physicsPosition, float derivateAmount, Quat& rotation) {
  rotation = {};
  const SplineFollower* track = SplineFollower::Instance();
  if (!track) return false;
  // Half of the amount each way: 0.5 reads 0.25 metres behind and 0.25 ahead.
  Vec3 reach{derivateAmount / 2, 0, 0};
  SplineFollower::SplineReadout behind, ahead;
  track->Read(physicsPosition - reach, behind);
  track->Read(physicsPosition + reach, ahead);
  if (!behind.Valid() || !ahead.Valid()) return false;
  auto flat = [](Vec3 direction) { return Quat::Look(Vec3{direction.x, 0, direction.z}.Normalized()); };
  rotation = Slerp(flat(behind.direction), flat(ahead.direction), 0.5f);
  return true;
}

}  // namespace game
