/*
 * Each collecting method finds out what is claimable, from record_ or from an answer it has just
 * fetched, and posts one request for each claim. Rewards go through ClaimReward, which decides
 * whether an opened box is counted in boxes_, and claims end in Ask, which counts a refusal and
 * lets the next claim go on. Claims do not write to record_ themselves, so Look has to follow
 * before anything that depends on the new balance. Offers from the shop take another way, through
 * Buy.
 */
#include "game/data/data_context.h"
#include "game/data/rewards/claim_answers.h"
#include "tests/career/plain_player.h"

// What a player collects without paying. Whatever the server refuses is left alone.

using game::DataContext;

// Look comes last, once for all the claims, so the steps before it still work with the record as
// it was when he began to collect.
void PlainPlayer::Collect() {
  CollectTracks();
  CollectStoryBoxes();
  CollectSeason();
  CollectAchievements();
  CollectFromTeam();
  Look();
}

// A rank's reward may wrap another one in subItem, and then that inner reward decides whether a
// box is counted. The request is the same either way.
void PlainPlayer::ClaimReward(const game::RewardTrackItemBase& reward, const std::string& address) {
  using enum game::RewardTrackItemBase::GoalType;
  const game::RewardTrackItemBase& first = reward.Goal() == Rank && reward.subItem ? *reward.subItem : reward;
  const bool isBox = first.Goal() == Lootbox || first.Goal() == LootboxCustom;
  isBox ? ClaimBox(address) : void(Ask(address));
}

void PlainPlayer::CollectTracks() {
  const game::Tables& tables = *DataContext::Current().tables;
  // The list holds scores, not positions, so each is looked up in the table; a score without a row
  // is passed over.
  for (int score : record_.reputationTrack.unclaimed)
    if (const auto* row =
            game::FindBy(tables.reputationTrack->rewardTrackItems, &game::RewardTrackItemBase::score, score))
      ClaimReward(*row, "/api/reputationTrack/claim?playerReputation=" + std::to_string(score));
  const game::LoyaltyTrackState& presents = record_.loyaltyTrackState;
  const auto* calendar = game::FindById(tables.customRewardTracks->customTracks, presents.trackId);
  // Here trackIndex is a position in the calendar's rewards, and at() throws if it lies outside
  // them. An unknown trackId leaves calendar null, and nothing is claimed.
  if (calendar && presents.canClaim)
    ClaimReward(calendar->rewardTrack.at(static_cast<size_t>(presents.trackIndex)),
                "/api/loyaltyTrack/claim?index=" + std::to_string(presents.trackIndex));
}

void PlainPlayer::CollectStoryBoxes() {
  // Both places are looked up before either claim is sent. A mission that is rewardOnly is claimed
  // here, and any other is left alone.
  const auto main = PlaceIn(story_), side = PlaceIn(sideStory_);
  if (main && main->Mission->rewardOnly) ClaimBox("/api/story/claim?missionId=" + main->Mission->id);
  if (side && side->Mission->rewardOnly)
    ClaimBox("/api/storyline/claim?storylineId=" + side->storylineId + "&missionId=" + side->Mission->id);
}

void PlainPlayer::CollectSeason() {
  const auto season = PlayerClient::Read<game::SeasonData>(client_.Get("/api/season/data"));
  const std::string id = "seasonId=" + season.id;
  auto state = PlayerClient::Read<game::SeasonResponse>(client_.Post("/api/season")).seasonState;
  for (const game::MissionData& mission : state.missions)
    if (mission.IsCompleted() && !mission.claimed)
      Ask("/api/season/mission/claim?" + id + "&missionId=" + mission.id);

  // Read anew, so that rewardPoints below includes whatever the missions just claimed have
  // brought.
  state = PlayerClient::Read<game::SeasonResponse>(client_.Post("/api/season")).seasonState;
  for (const auto& [half, track] :
       {std::pair{"free", &state.freeTrackState}, std::pair{"paid", &state.paidTrackState}})
    for (int score : track->unclaimed)
      if (score <= state.rewardPoints) {
        // The free and the paid reward of a step share a score and stand next to each other, the
        // free one first. For score 100 the search stops at the free row, and the paid track moves
        // one row on. This counts on the table having both rows for each unclaimed score.
        auto reward =
            std::ranges::find(season.seasonRewardTrack.rewardTrack, score, &game::RewardTrackItemBase::score);
        if (track == &state.paidTrackState) ++reward;
        ClaimReward(*reward,
                    "/api/season/claim?" + id + "&trackId=" + half + "&score=" + std::to_string(score));
      }
}

void PlainPlayer::CollectAchievements() {
  auto state = PlayerClient::Read<game::AchievementTrack>(client_.Get("/api/achievements"));
  for (const auto& item : state.progress)
    if (item.IsClaimable())
      Ask("/api/achievements/claim?achievementId=" + item.id + "&level=" + std::to_string(item.level));
  const game::Tables& tables = *DataContext::Current().tables;
  const auto* rewards =
      game::FindById(tables.customRewardTracks->customTracks, tables.achievements->rewardTrackId);
  // The second reading takes in the score after the claims above, which decides how far along the
  // reward track he may collect.
  state = PlayerClient::Read<game::AchievementTrack>(client_.Get("/api/achievements"));
  for (const game::RewardTrackItemBase& reward : rewards->rewardTrack)
    if (reward.score <= state.score && !game::Contains(state.claimed, reward.score))
      ClaimReward(reward, "/api/achievements/reward/claim?score=" + std::to_string(reward.score));
}

void PlainPlayer::CollectFromTeam() {
  auto track = PlayerClient::Read<game::TeamsTrack>(client_.Get("/api/team"));
  // The context points to a local variable while the board is examined, so it must be cleared
  // before this method returns. What is claimable is copied into strings first, and the requests
  // need neither the board nor the context.
  DataContext::Current().teams = &track;
  std::vector<std::string> missions, boxes;
  if (const game::Board* board = track.CurrentBoard()) {
    for (const game::Mission& mission : board->missions)
      if (mission.Claimable()) missions.push_back("instant=" + mission.reward);
    for (const game::RewardLootbox& box : board->rewardLootboxes)
      if (box.Claimable()) boxes.push_back("lootbox=" + box.reward);
  }
  DataContext::Current().teams = nullptr;
  for (const std::string& mission : missions) Ask("/api/team/claim?" + mission);
  for (const std::string& box : boxes) ClaimBox("/api/team/claim?" + box);
}

void PlainPlayer::TakeFreeOffers() {
  using Price = game::PurchasesItem::PriceTypeEnum;
  for (int boxes = 0; boxes < 4; ++boxes) {  // a sponsor's box hides the next one
    auto shop = PlayerClient::Read<game::PurchasesData>(client_.Post("/api/stores"));
    for (const game::PurchasesBlock& block : shop.blocks)
      for (const game::PurchasesItem& item : block.items) {
        // An offer for a video counts as free only if his habits include watching them. Buy stands
        // last in the condition below, so it is tried only for offers that are visible and still
        // to be had.
        const bool free =
            item.PriceType() == Price::Free || (habits_.watchesVideos && item.PriceType() == Price::Ad);
        if (free && !block.hidden && !item.purchased && !item.maxedOut && Buy(item.id))
          boxes_ += !item.contents.lootboxId.empty();
      }
  }
  Look();
}

// Store tokens buy nothing else, nor do the points of a tree without another bike for him.
void PlainPlayer::SpendInTokenStore() {
  using Price = game::PurchasesItem::PriceTypeEnum;
  // Wishes are worked out again for the second round, since the first may have spent tech points.
  for (Price price : {Price::TechPoints, Price::Currency}) {
    const std::vector<Wish> wishes = Wishes();
    // For offers priced in tech points, the currency key is compared with a tree's id. If he wants
    // a bike that costs 50 points in a tree, offers paid with that tree's points are skipped; a
    // wish that needs 0 points holds nothing back.
    auto saves = [&wishes](const std::string& tree) {
      return std::ranges::any_of(
          wishes, [&tree](const Wish& wish) { return wish.tree->id == tree && wish.points > 0; });
    };
    auto shop = PlayerClient::Read<game::PurchasesData>(client_.Post("/api/stores"));
    for (const game::PurchasesItem* item : shop.FindAllItems(game::SHOP_TAB_TOKEN_STORE)) {
      const std::string& currency = item->priceData.currencyKey;
      if (item->PriceType() != price || item->purchased || saves(currency)) continue;
      // What passes is bought again and again, with a fresh look at his record after each
      // purchase, until he cannot afford it or the server refuses.
      if (price == Price::Currency && currency != game::KEY_CURRENCY_STORE_TOKENS) continue;
      while (item->CanAfford() && Buy(item->id)) Look();
    }
  }
}

// The claim must carry the same transaction id as the purchase it belongs to. A purchase that
// fails gives false and is not counted in refusals; a refused claim is counted there, but the
// purchase still gives true.
bool PlainPlayer::Buy(const std::string& offer) {
  const std::string transaction = "uniqueTransactionId=" + engine::NewGuid();
  const auto answer = PlayerClient::Read<game::PurchaseResponse>(
      client_.Post("/api/purchases?purchaseItemId=" + offer + "&" + transaction));
  if (answer.error) return false;
  if (answer.mustCallClaimEndpoint) Ask("/api/claim?" + transaction);
  return true;
}

bool PlainPlayer::Ask(const std::string& address, const std::string& body) {
  const int status = client_.Post(address, body).status;
  // The query is cut off, so claims that differ only in their ids are counted together, as in
  // "/api/season/claim 403". An address without a question mark is kept whole.
  if (status != 200) ++refusals[address.substr(0, address.find('?')) + " " + std::to_string(status)];
  return status == 200;
}
