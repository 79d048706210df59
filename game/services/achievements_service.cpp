/*
 * Fetches the achievement state, claims achievements and track rewards, and keeps the copy that
 * the data context points to. Fetched states and those from achievement claims are stored
 * directly, while the state that comes with a reward claim goes through `Track`, where a tracker
 * may take it instead. `claims_` numbers the reward claims, so that a state from before a claim
 * can be told from a newer one.
 */
#include "game/services/achievements_service.h"

#include "game/data/data_context.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

SERVICE(1, AchievementsService);

AchievementsService::~AchievementsService() {
  // The context points into the current service. If another one has taken over, the pointer is
  // that one's and must stay.
  if (Instance() == this) DataContext::Current().achievements = nullptr;
}

void AchievementsService::SetTracker(IAchievementTracking* tracker) {
  if (Instance()) Instance()->tracker_ = tracker;
}

AchievementTrack* AchievementsService::AchievementTrack() {
  return Instance() && Instance()->achievementTrack_ ? &*Instance()->achievementTrack_ : nullptr;
}

void AchievementsService::SetAchievementTrack(const game::AchievementTrack& state) {
  if (!Instance()) return;
  Instance()->achievementTrack_ = state;
  // `AchievementTrack()` is the static getter here, not the type's constructor: the context gets
  // the address of the stored copy.
  DataContext::Current().achievements = AchievementTrack();
}

void AchievementsService::Track(const game::AchievementTrack& state) {
  if (!claims_.AllAnswered()) return;
  Tracker() ? Tracker()->UpdateAchievementTracking(state) : SetAchievementTrack(state);
}

Routine AchievementsService::Async_GetAchievements(RunsOn) {
  AchievementsReady = false;
  // The claim number is taken before the request is made, so the answer counts for the last claim
  // known then, not for one begun while it was under way.
  auto take = [claim = claims_.Last()](const game::AchievementTrack& state) {
    claims_.Answered(claim);
    SetAchievementTrack(state);
  };
  Request request =
      Get<game::AchievementTrack>(Url("/api/achievements"), NetworkErrorCodes::AchievementsState, take);
  // Swallowing the exception lets `AchievementsReady` turn true after an abandoned fetch too, so
  // nobody waits for it forever.
  try {
    co_await Succeeded(request);
  } catch (const Abandoned&) {  // the state before stays
  }
  AchievementsReady = true;
}

Routine AchievementsService::Async_ClaimAchievement(RunsOn, std::string id, int level,
                                                    std::function<void()> cb_OnCollected) {
  auto take = [id, level](const AchievementsResponse& answer) {
    SetAchievementTrack(answer.achievementState.value());
    AnalyticsHit::AchievementClaim(id, level);
  };
  std::string url = Url("/api/achievements/claim", {{"achievementId", id}, {"level", std::to_string(level)}});
  Request request = Post<AchievementsResponse>(url, NetworkErrorCodes::AchievementItemClaim, take);
  co_await Succeeded(request);
  if (cb_OnCollected) cb_OnCollected();
}

Routine AchievementsService::Async_ClaimReward(RunsOn, const RewardTrackItemBase& item, int score,
                                               std::function<void()> cb_OnClaimed) {
  using Handler = LootboxRewardsHandler;
  // A claim that can't begin ends here, without a request, a claim number or a callback.
  if (!TrackClaim::Begin(item, ItemSource::Achievements)) co_return;
  const bool credited = !item.ClaimNeedsServerResponse();

  auto take = [credited, claim = claims_.Next()](const AchievementClaimResponse& answer) {
    claims_.Answered(claim);
    // Before it was answered, the state was dropped as an old one.
    if (answer.achievementState) Track(*answer.achievementState);
    credited ? Handler::ClearLastRewards() : Handler::Hook_AchievementClaim(answer);
  };
  std::string url = Url("/api/achievements/reward/claim", {{"score", std::to_string(score)}});
  Request request = Post<AchievementClaimResponse>(url, NetworkErrorCodes::AchievementRewardClaim, take);
  // The handler still books the answer, but this routine doesn't wait for it and `cb_OnClaimed`
  // isn't called.
  if (credited) co_return;
  co_await Succeeded(request);
  if (cb_OnClaimed) cb_OnClaimed();
}

}  // namespace game
