#include "game/services/lootbox_service.h"

#include <charconv>

#include "game/backend/progress_tracking.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player_data.h"
#include "game/data/season.h"

namespace game {

SERVICE(13, LootboxService);

namespace {

struct ReputationTrackRewardData {
  FIELDS(ReputationTrackRewardData, reputationTrack, lootbox, rewards, seasonState)
  std::optional<ReputationTrack> reputationTrack;
  bool lootbox = false;
  std::optional<LootboxReward> rewards;
  std::optional<SeasonTrack> seasonState;
};

// What a claim on the reputation track can bring besides money.
void Give(PlayerData& player, const LootboxReward& rewards) {
  for (const auto& [currency, amount] : rewards.currencies)
    player.AdjustCurrency(currency, amount, ItemSource::RepTrack);
  for (const std::string& unlock : rewards.unlocks) AddOnce(player.unlocks, unlock);
  player.AddAlerts(rewards.newAlerts);
  for (const std::string& event : rewards.gameEvents) DataContext::Current().calls->GameEvent(event);
}

}  // namespace

Routine LootboxService::Async_SendClaim_RepTrack(Component& host, int reputation,
                                                 const RewardTrackItemBase* item,
                                                 std::function<void()> onComplete) {
  (void)host;
  PlayerData* player = DataContext::Current().player;
  if (!item || !player || !Instance()) co_return;
  using Goal = RewardTrackItemBase::GoalType;
  Goal goal = item->Goal();
  if (!item->ClaimNeedsServerResponse()) {
    const RewardTrackItemBase& reward = item->subItem ? *item->subItem : *item;
    int amount = 0;
    std::from_chars(reward.parameter.data(), reward.parameter.data() + reward.parameter.size(), amount);
    player->AdjustCurrency(reward.type, amount, ItemSource::RepTrack);
    player->reputationTrack.LocalClaimReward(reputation);
    task_SendClaim_ReputationTrack(*Instance(), reputation, {}, true);
  } else if (goal >= Goal::Lootbox && goal <= Goal::LootboxCustom) {
    Instance()->lastRewards_.reset();  // a claim that fails shows nothing
    co_await task_SendClaim_ReputationTrack(*Instance(), reputation, std::move(onComplete), false);
  }
}

Routine LootboxService::task_SendClaim_ReputationTrack(LootboxService& service, int reputation,
                                                       std::function<void()> onComplete, bool background) {
  std::string url = Url("/api/reputationTrack/claim", {{"playerReputation", std::to_string(reputation)}});
  Request request = Network().SendPost(url);
  co_await Ended(request);
  ReputationTrackRewardData answer;
  if (!request->Succeeded() ||
      !ReadAnswer(request->answer, answer, NetworkErrorCodes::ReputationTrackReward, url))
    co_return;
  ProgressTracking::Take(answer.seasonState);
  PlayerData* player = DataContext::Current().player;
  if (player && answer.reputationTrack) player->SetReputationTrack(*answer.reputationTrack);
  if (background) co_return;
  if (player && answer.rewards) Give(*player, *answer.rewards);
  service.lastRewards_ = std::move(answer.rewards);
  if (onComplete) onComplete();
}

}  // namespace game
