#include "game/services/lootbox_service.h"

#include "game/backend/progress_tracking.h"
#include "game/data/claim_answers.h"
#include "game/data/data_context.h"
#include "game/data/player_data.h"

namespace game {

SERVICE(13, LootboxService);

Routine LootboxService::Async_SendClaim_RepTrack(RunsOn, int reputation, const RewardTrackItemBase* item,
                                                 std::function<void()> onComplete) {
  using Handler = LootboxRewardsHandler;
  using Goal = RewardTrackItemBase::GoalType;
  PlayerData* player = DataContext::Current().player;
  if (!item || !player || !Instance()) co_return;
  const bool credited = !item->ClaimNeedsServerResponse();
  if (credited) {
    player->reputationTrack.LocalClaimReward(reputation);
    Handler::GiveSingleCurrencyRewards(Handler::CreateCurrencyReward(item->subItem ? *item->subItem : *item),
                                       ItemSource::RepTrack);
  } else if (item->Goal() >= Goal::Lootbox && item->Goal() <= Goal::LootboxCustom) {
    Handler::ClearLastRewards();  // a claim that fails shows nothing
    Handler::lastLootboxVisual = item->type;
  } else {
    co_return;
  }

  auto take = [credited](const ReputationTrackRewardData& answer) {
    ProgressTracking::Take(answer.seasonState);
    credited ? Handler::LocalSyncRepTrack(answer) : Handler::Hook_RepTrackLootboxReward(answer);
  };
  std::string url = Url("/api/reputationTrack/claim", {{"playerReputation", std::to_string(reputation)}});
  Request request = Post<ReputationTrackRewardData>(url, NetworkErrorCodes::ReputationTrackReward, take);
  if (credited) co_return;
  co_await Succeeded(request);
  if (onComplete) onComplete();
}

}  // namespace game
