/*
 * Turns the resolver's answers into local flags and then has the markers refresh themselves.
 * Refresh starts a routine on the one registered helper, among other times when a helper starts
 * and when the analytics variables change. The routine waits first for the player and the assets,
 * then for the teams, and after each wait sets the flags that depend on it.
 */
#include "game/widgets/markers/attention_markers_helper.h"

#include "game/services/challenge_service.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/widgets/markers/attention_marker.h"
#include "game/widgets/markers/simple_ui_states_resolver.h"

namespace game {

COMPONENT(AttentionMarkersHelper);

using States = SimpleUIStatesResolver;

void AttentionMarkersHelper::OnCreated() {
  // A second helper neither takes over nor subscribes, so a change starts one routine.
  if (instance_) return;
  instance_ = this;
  AnalyticsService::OnVariablesChanged.Add(*this, &Refresh);
}

void AttentionMarkersHelper::Refresh() {
  if (instance_ && instance_->IsActive()) instance_->task_Refresh();
}

Routine AttentionMarkersHelper::task_Refresh() {
  // These are lowered by the screens that they lead to.
  auto raise = [](Flags::Flag flag, bool when) {
    // A false answer leaves the flag as it is, while the direct calls below also clear theirs.
    if (when) Flags::SetLocalFlag(flag, true);
  };
  auto tablesReady = [] { return States::CheckReady(true, false); };
  co_await Until(tablesReady);
  Flags::SetLocalFlag(Flags::NewRepTrackItem, States::HasUnclaimedReputationTrackItems());
  Flags::SetLocalFlag(Flags::NewBikesAvailable, States::CanUnlockNewBikes());
  bool challengeCalls = States::HasUnclaimedDailyChallengeRewards() || States::NewChallengeAvailable() ||
                        Flags::IsFlagEnabled(Flags::DailyChallengeIntro);
  // No marker without a challenge still running, even if rewards wait.
  Flags::SetLocalFlag(Flags::DailyChallengeMarker,
                      challengeCalls && ChallengeService::DailyChallengeOngoing());
  Flags::SetLocalFlag(Flags::MentorLevelUpAvailable, States::IsMentorLevelUpAvailable());
  raise(Flags::NewMapItem,
        States::HasFTUEChallengeIntro() || States::HasNewStoryContent() || States::HasNewStorylineContent());
  raise(Flags::NewStoryContent, States::HasNewStoryContent());
  raise(Flags::NewStorylineContent, States::HasNewStorylineContent());

  auto teamsReady = [] { return States::CheckReady(true, true); };
  co_await Until(teamsReady);
  Flags::SetLocalFlag(Flags::TeamMissionsClaimable, States::CanCollectMissionBoards());
  raise(Flags::UnclaimedTeamBadges, States::HasUnclaimedTeamBadges());
  AttentionMarker::RefreshMarkers();
}

// Works from the flags as they stand; EvaluateMarkers finds them out anew.
void WidgetAnswers::RefreshMarkers() { AttentionMarker::RefreshMarkers(); }

}  // namespace game
