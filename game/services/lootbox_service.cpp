/*
 * Sends the claims for rewards of the tracks, missions, team boards and challenges, and passes the
 * answers to LootboxRewardsHandler. A claim for a box first tells the handler which look to
 * expect, then posts, and its `take` books the answer and leaves the contents for LastRewards. The
 * routine waits for success and only then calls `onComplete`, which can therefore read what has
 * come. Money from the reputation track goes another way: it is given before the server is asked.
 */
#include "game/services/lootbox_service.h"

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/services/challenge_service.h"
#include "game/services/teams_service.h"
#include "game/services/true_record.h"

namespace game {

SERVICE(13, LootboxService);

using Handler = LootboxRewardsHandler;

// Fills the same two fields of the handler that a box is shown from, without a request. An empty
// look becomes LOOTBOX_SMALL.
void LootboxService::SetupLocalLootbox(LootboxReward rewards, std::string lootboxVisual) {
  Handler::lastLootboxVisual = lootboxVisual.empty() ? "LOOTBOX_SMALL" : std::move(lootboxVisual);
  Handler::lastRewards = std::move(rewards);
}

// Takes one of three ways. A reward that needs no answer is given here and then confirmed; one
// whose goal is Lootbox or a later value of the enum is announced as a box and waits for the
// server; anything else ends the routine with nothing sent.
Routine LootboxService::Async_SendClaim_RepTrack(RunsOn, int reputation, const RewardTrackItemBase* item,
                                                 Callback onComplete, std::string lootboxOverride) {
  PlayerData* player = DataContext::Current().player;
  if (!item || !player || !Instance()) co_return;
  const bool credited = !item->ClaimNeedsServerResponse();
  if (credited) {
    // Marked as claimed on the local track along with the money, before the request, so the track
    // and the balance change together. An item with a `subItem` pays out that one instead of
    // itself.
    player->reputationTrack.LocalClaimReward(reputation);
    Handler::GiveSingleCurrencyRewards(Handler::CreateCurrencyReward(item->subItem ? *item->subItem : *item),
                                       ItemSource::RepTrack);
  } else if (item->Goal() >= RewardTrackItemBase::GoalType::Lootbox) {
    Handler::Expect(lootboxOverride.empty() ? item->type : std::move(lootboxOverride));
  } else {
    co_return;
  }

  // Captures a copy of the flag, since the answer can come when this routine has long ended. For
  // money it brings the track in line with the server and confirms the rewards already given;
  // giving them here again would pay twice.
  auto take = [credited](const ReputationTrackRewardData& answer) {
    if (!credited) return Handler::Hook_RepTrackLootboxReward(answer);
    Handler::LocalSyncRepTrack(answer);
    TrueRecord::Confirm(answer.rewards);
  };
  std::string url = Url("/api/reputationTrack/claim", {{"playerReputation", std::to_string(reputation)}});
  Request request = Post<ReputationTrackRewardData>(url, NetworkErrorCodes::ReputationTrackReward, take);
  // Money doesn't wait: the routine ends while the request is still out, and `onComplete` isn't
  // called.
  if (credited) co_return;
  co_await Succeeded(request);
  if (onComplete) onComplete();
}

Routine LootboxService::Async_SendClaim_LoyaltyRewardTrack(RunsOn, int index, const RewardTrackItemBase* item,
                                                           Callback onComplete) {
  if (!item || !Instance()) co_return;
  // Comes before the request, so that a box opened meanwhile already has its look. `item` isn't
  // used after the wait, so it needs to live only until then.
  Handler::Expect(item->type);
  auto take = [](const LoyaltyTrackClaimResponse& answer) {
    Handler::Hook_LoyaltyTrackLootboxReward(answer);
    Handler::lastRewards = answer.rewards;
  };
  std::string url = Url("/api/loyaltyTrack/claim", {{"index", std::to_string(index)}});
  Request request = Post<LoyaltyTrackClaimResponse>(url, NetworkErrorCodes::LoyaltyTrackReward, take);
  co_await Succeeded(request);
  if (onComplete) onComplete();
}

Routine LootboxService::Async_SendClaimLootbox_PveMission(RunsOn, std::string missionId, Callback onComplete,
                                                          std::string visualization,
                                                          std::string storylineId) {
  if (!Instance()) co_return;
  Handler::Expect(std::move(visualization));
  // One flag picks the address, the error code and the way the answer is booked; the three have to
  // agree. An empty `storylineId` means the main story.
  const bool isStoryline = !storylineId.empty();
  auto take = [isStoryline](const MapLootboxRewardData& answer) {
    Handler::Hook_MapLootboxReward(answer, isStoryline);
    Handler::lastRewards = answer.rewards;
  };
  std::string url =
      isStoryline ? Url("/api/storyline/claim", {{"storylineId", storylineId}, {"missionId", missionId}})
                  : Url("/api/story/claim", {{"missionId", missionId}});
  long code = isStoryline ? NetworkErrorCodes::StorylineReward : NetworkErrorCodes::StoryReward;
  Request request = Post<MapLootboxRewardData>(url, code, take);
  co_await Succeeded(request);
  if (onComplete) onComplete();
}

// A claim can also collect missions: those in `unclaimedMissions` go along in the same request, so
// the player needn't claim each of them first.
Routine LootboxService::Async_SendClaimLootbox_TeamsBoard(RunsOn, std::string lootboxId,
                                                          std::vector<std::string> unclaimedMissions,
                                                          Callback onComplete, std::string visualization) {
  if (!Instance()) co_return;
  Handler::Expect(std::move(visualization));
  auto take = [lootboxId](const BoardLootboxClaimResponse& answer) {
    // A team error ends the handling before anything is booked: the box stays unmarked, the board
    // stays as it is and no rewards are stored.
    if (TeamsService::Hook_CheckTeamError(answer.error ? &*answer.error : nullptr)) return;
    Handler::Hook_TeamsBoardLootboxReward(answer);
    // Marked before a next board, if the answer has one, is brought in: the id belongs to the
    // board that is being left.
    TeamsService::MarkLootboxClaimed_Local(lootboxId);
    if (answer.nextBoard) TeamsService::Hook_AdvanceBoard(*answer.nextBoard);
    Handler::lastRewards = answer.lootbox;
  };
  Query query{{"lootbox", lootboxId}};
  // The ids "m1" and "m2" go out as "m1,m2". Without any, the parameter is left out altogether.
  if (!unclaimedMissions.empty()) query.emplace_back("instant", Join(unclaimedMissions, ","));
  Request request = Post<BoardLootboxClaimResponse>(Url("/api/team/claim", query),
                                                    NetworkErrorCodes::TeamsBoardReward, take);
  co_await Succeeded(request);
  // Success of the request isn't enough here, because `take` may have returned on a team error
  // without storing rewards. The screen is called only when there is something to show.
  if (onComplete && LastRewards()) onComplete();
}

Routine LootboxService::Async_SendClaimLootbox_ChallengeMission(RunsOn, std::string challengeId,
                                                                const ChallengeMission& challengeMission,
                                                                Callback onComplete) {
  if (!Instance()) co_return;
  Handler::Expect(challengeMission.lootboxVisual);
  // Holds its own copy of the id and nothing of `challengeMission`, which is a reference and may
  // be gone when the answer comes. The progress is updated only if the answer carries one.
  auto take = [challengeId](const ChallengeRewardData& answer) {
    Handler::Hook_ChallengeRewardLootboxReward(answer);
    if (answer.progress) ChallengeService::UpdateChallengeProgress(challengeId, *answer.progress);
    Handler::lastRewards = answer.reward;
  };
  std::string url = Url("/api/challenge/reward/claim",
                        {{"id", challengeId}, {"mission", std::to_string(challengeMission.order)}});
  Request request = Post<ChallengeRewardData>(url, NetworkErrorCodes::ChallengeReward, take);
  co_await Succeeded(request);
  if (onComplete) onComplete();
}

}  // namespace game
