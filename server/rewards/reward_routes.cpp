/*
 * Answers the claim of a single reputation track row, found by its score. An open row is marked as
 * claimed and booked on the account, and the answer carries the bag together with the track. A
 * score that has no row or isn't open gets the same kind of answer with an empty bag, not an
 * error.
 */
#include "server/rewards/reward_routes.h"

#include <charconv>

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/lootbox.h"
#include "game/data/season.h"
#include "game/data/tables.h"
#include "server/storage/account.h"

// Rewards that are collected one by one.
namespace server {

namespace {

struct ReputationTrackRewardData {
  FIELDS(ReputationTrackRewardData, reputationTrack, lootbox, rewards, seasonState)
  game::ReputationTrack reputationTrack;
  bool lootbox = false;
  std::optional<game::LootboxReward> rewards;
  std::optional<game::SeasonTrack> seasonState;
};

// Books one item. Currencies are credited by the game itself, so they don't go into the bag.
void Give(Account& account, const game::RewardTrackItemBase& item, game::LootboxReward& bag) {
  game::PlayerData& player = account.player;
  if (item.IsCurrency()) {
    int amount = 0;
    // Leaves the amount at 0 when the text doesn't start with a number.
    std::from_chars(item.parameter.data(), item.parameter.data() + item.parameter.size(), amount);
    player.AdjustCurrency(item.type, amount);
  } else if (item.type == "UNLOCK_CLOTHING") {
    const game::ClothingData* clothing = game::ClothingData::Find(item.parameter);
    if (!clothing) return;
    game::AddOnce(player.unlocks, clothing->unlockGroup);
    bag.unlocks.push_back(clothing->unlockGroup);
  } else if (item.type == "UNLOCK_SCRUB") {
    bag.gameEvents.push_back("REP_TRACK_SCRUBUNLOCK");
  }
}

Answer ClaimReputation(Request& request) {
  int score = request.Number("playerReputation");
  game::ReputationTrack& track = request.account->player.reputationTrack;
  ReputationTrackRewardData answer;
  // Set before the claim is tested, so the answer has a bag even when nothing is given.
  answer.rewards.emplace();
  const auto* item =
      game::RewardTrackItemBase::FindItem(*game::DataContext::Current().tables->reputationTrack, score);
  if (item && game::Contains(track.unclaimed, score)) {
    track.LocalClaimReward(score);
    // A sub-item takes the place of its row: one of the two is booked, not both.
    Give(*request.account, item->subItem ? *item->subItem : *item, *answer.rewards);
  }
  // Copied after the claim, so the game sees the new state.
  answer.reputationTrack = track;
  return Json(answer);
}

}  // namespace

std::vector<Route> RewardRoutes() { return {{"POST", "/api/reputationTrack/claim", ClaimReputation}}; }

}  // namespace server
