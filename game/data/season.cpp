/*
 * Applies a player's claims to the local season state and answers which missions can still be
 * collected. A claimed score moves from the unclaimed list to the claimed one.
 */
#include "game/data/season.h"

#include "game/data/find.h"

namespace game {

bool SeasonRewardTrackState::IsClaimed(int itemScore) const { return Contains(claimed, itemScore); }

void SeasonRewardTrackState::LocalClaimReward(int itemScore) {
  AddOnce(claimed, itemScore);
  std::erase(unclaimed, itemScore);
}

// A repeatable mission starts over instead of staying claimed, so it can be completed again.
void MissionData::OnCollected_Local() {
  if (repeatable)
    score = 0;
  else
    claimed = true;
}

bool SeasonTrack::HasCompletedMissions() const {
  return std::any_of(missions.begin(), missions.end(),
                     [](const MissionData& mission) { return !mission.claimed && mission.IsCompleted(); });
}

bool SeasonTrack::AllMissionsCompleted() const {
  // An empty mission list also gives true.
  return std::all_of(missions.begin(), missions.end(),
                     [](const MissionData& mission) { return mission.IsCompleted(); });
}

}  // namespace game
