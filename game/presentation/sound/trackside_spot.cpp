/*
 * Places its object beside the road once, at the start, by reading the track at a fraction of the
 * way to the goal.
 */
#include "game/presentation/sound/trackside_spot.h"

#include "engine/core/object.h"
#include "game/race/track/track_root.h"
#include "game/race/track/trigger_base.h"

namespace game {

COMPONENT(TracksideSpot);

void TracksideSpot::OnStarted() {
  const SplineFollower* track = SplineFollower::Instance();
  if (!track) return;
  const TriggerBase* goal = TrackRoot::GoalTrigger();
  float finish = goal ? goal->object().Position().x : track->RootX() + track->Length();
  SplineFollower::SplineReadout road;
  track->Read({Lerp(track->RootX(), finish, along), 0, 0}, road);
  // The road's slope is left out, so the sideways step stays level; a road along +x gives -z.
  Vec3 side = Vec3{road.direction.z, 0, -road.direction.x}.Normalized();
  object().SetPosition(road.point + side * right + Vec3{0, height, 0});
}

}  // namespace game
