#include "game/data/data_context.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/tables.h"
#include "server/rewards/goods.h"
#include "server/rewards/reward_book.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

// Rewards of the reputation track, collected one by one.
namespace server {

namespace {

using Item = game::RewardTrackItemBase;

// After a box, the game asks for the same score again to show what hangs under it. That is booked already.
struct SecondReward {
  FIELDS(SecondReward, score, bag)
  int score = -1;
  game::LootboxReward bag;
};

// A row is booked as a whole, whatever the game goes on to ask for.
void GiveRow(Request& request, const Item& row, game::ReputationTrackRewardData& answer) {
  bool carriesReward = row.subItem && row.Goal() == Item::GoalType::Rank;
  const Item& first = carriesReward ? *row.subItem : row;
  answer.lootbox = first.IsLootbox();
  answer.rewards = Give(request, RewardOf(request, first));
  if (carriesReward || !row.subItem) return;
  request.account->State<SecondReward>() = {row.score, Give(request, RewardOf(request, *row.subItem))};
}

Answer Claim(Request& request) {
  int score = request.Number("playerReputation");
  game::ReputationTrack& track = request.account->player.reputationTrack;
  SecondReward second = std::exchange(request.account->State<SecondReward>(), {});
  const Item* row =
      Item::FindItem(game::DataContext::Current().tables->reputationTrack->rewardTrackItems, score);
  game::ReputationTrackRewardData answer;
  if (row && row->CanCollect()) {
    track.LocalClaimReward(score);
    GiveRow(request, *row, answer);
  } else if (second.score == score) {
    answer.rewards = std::move(second.bag);
  }
  answer.reputationTrack = track;
  return WithStates(request, std::move(answer));
}

// Mentors, moves and the daily challenge are nowhere else to be had. An event's first flag is its feature.
bool OpensMissingFeature(const Item& item) {
  const game::DataContext& context = game::DataContext::Current();
  if (item.Goal() == Item::GoalType::UnlockMentors)
    return IsKnown(Goods::MentorTokens, item.parameter) && !context.player->mentors.Contains(item.parameter);
  const game::FlagData* event = context.tables->gameFlags->Find(GameEventOf(item));
  if (!event || event->unlocks.empty()) return false;
  const auto& [feature, on] = *event->unlocks.begin();
  return on && !context.IsFlagEnabled(feature);
}

class ReputationClaims : public Subject {
 public:
  std::vector<Route> Routes() const override { return {{"POST", "/api/reputationTrack/claim", Claim}}; }

  // He may have collected a row while an earlier game had something else there.
  void CatchUp(Request& request) override {
    for (const Item& row : *game::DataContext::Current().tables->reputationTrack) {
      if (!row.AlreadyClaimed()) continue;
      for (const Item* item : {&row, static_cast<const Item*>(row.subItem.get())})
        if (item && OpensMissingFeature(*item)) Give(request, RewardOf(request, *item));
    }
  }
};

}  // namespace

SUBJECT(ReputationClaims);

}  // namespace server
