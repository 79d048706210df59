/*
 * Hands loot bags, purchases and claims to the reward code and checks what becomes of the player
 * record. Bags tests pass JSON answers to LootboxRewardsHandler and then read the player, the
 * source last recorded and the log of reports, told. Tracks tests load small JSON tables and ask
 * reward items, seasons, achievements and tech trees for titles, colours and claim state. Those
 * objects look up the player's state when asked, so a test sets the state first and sees later
 * changes through references it already holds. Steps within a test build on one another and can't
 * be reordered freely.
 */
#include "game/data/player/league.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/data/shipped/data_manager.h"
#include "tests/data/small_world.h"

using namespace game;
using testing::ElementsAre;
using Handler = LootboxRewardsHandler;

namespace {

// Adds nothing to SmallWorld; it gives the handler tests a suite name of their own.
class Bags : public SmallWorld {};
class Tracks : public SmallWorld {
 protected:
  // Builds an item by hand, outside any loaded track. Fields other than type and parameter keep
  // their defaults, so it suits questions about looks and amounts but not about claims.
  static RewardTrackItemBase Item(const char* type, const char* parameter = "") {
    RewardTrackItemBase item;
    item.type = type;
    item.parameter = parameter;
    return item;
  }
};

}  // namespace

TEST_F(Bags, EveryPartReachesTheRecordAndIsReportedInOrder) {
  // The tank holds 10, has 10 in stock and needs 60 seconds a unit. The bag adds 2 as currencyFuel
  // and 3 as fuelTokens, which gives 15: gifts aren't cut off at the capacity.
  player.fuel = {10, 0, 10, 60};
  // A flag is set beforehand to show that handing out the bag also takes flags away: the list ends
  // as On alone, not as Off and On.
  player.gameFlags = {"Off"};
  // HELD is in the bag as well, and must not appear twice afterwards.
  player.unlocks = {"HELD"};
  // The first mentor reward has no convertedReward and brings 4 tokens. The second has one, so its
  // 20 HARD_CURRENCY is paid in place of the 9 tokens, and the count stays at 4 instead of 13. The
  // skin B1 is listed before its bike B, yet ends up selected on it, while A1 belongs to a bike
  // the player doesn't get.
  Handler::GiveLootboxRewards(Read<LootboxReward>(R"({"currencies":{"SOFT_CURRENCY":500,"currencyFuel":2},
    "techPoints":{"T":7},"boosters":{"oneShot":{"TECH_POINTS":2},"fuelTokens":3},
    "convertableRewards":{"mentorTokens":[{"defaultReward":{"id":"M","amount":4}},
        {"defaultReward":{"id":"M","amount":9},"convertedReward":{"id":"HARD_CURRENCY","amount":20}}],
      "bikeRankTokens":[{"defaultReward":{"id":"A","amount":6}}]},
    "gameEvents":["E"],"unlocks":["HELD","NEW"],"bikeSkins":["B1","A1"],"bikes":["B"],
    "newAlerts":[{"ordinal":1,"category":"Clothing"}],"victoryAnimations":["V1","V2"],"trailEffects":["R"]})"),
                              ItemSource::Season);
  // The whole map is compared, so fuel must not leave an entry here although it arrived among the
  // currencies.
  EXPECT_EQ(player.currencies, (PriceMap{{"SOFT_CURRENCY", 500}, {"HARD_CURRENCY", 20}}));
  EXPECT_EQ(Fuel::GetCurrentFuelValue().fuelLeft, 15) << "fuel goes into the tank under both its names";
  EXPECT_EQ(player.techTrees["T"].techPoints, 7);
  EXPECT_EQ(player.boosters.oneShot["TECH_POINTS"], 2);
  EXPECT_EQ(player.GetMentorTokenCount("M"), 4);
  EXPECT_EQ(player.GetMentorLevel("M"), 1);
  EXPECT_EQ(player.GetBikeTokens("A"), 6);
  EXPECT_EQ(player.bikes["B"].selectedSkin, "B1");
  EXPECT_FALSE(player.bikes.Contains("A")) << "a paint job brings no bike along";
  EXPECT_THAT(player.gameFlags, ElementsAre("On"));
  EXPECT_THAT(player.unlocks, ElementsAre("HELD", "NEW"));
  EXPECT_TRUE(player.HasAlert("Clothing"));
  EXPECT_THAT(player.victoryAnimationTrack.unlockedAnimations, ElementsAre("V1", "V2"));
  EXPECT_THAT(player.trailEffectTrack.unlockedEffects, ElementsAre("R"));
  // The match is exact in content and order, so a new, missing or moved report fails here. Reports
  // follow the order of handing out, not that of the JSON: techPoints stands before the
  // convertible rewards there but is told after them. A first mentor token is preceded by
  // MENTOR_UNLOCK, a first rank token by its own notice.
  EXPECT_THAT(told,
              ElementsAre("coming", "SOFT_CURRENCY 500", "currencyFuel 2", "MENTOR_UNLOCK", "Mentor 4",
                          "HARD_CURRENCY 20", "FIRST_BIKE_RANK_TOKENS", "BIKE_RANK_TOKEN 6", "TECH_POINTS 7",
                          "Booster 2", "FUEL 3", "TECH_POINTS 0", "VICTORY_ANIMATION_SELECTOR_RESET"));
}

TEST_F(Bags, EachKindOfAnswerHasItsSourceAndItsAftermath) {
  const auto bag = Read<LootboxReward>(R"({"currencies":{"SOFT_CURRENCY":5}})");
  PurchaseResponse purchase;
  purchase.rewards = bag;
  // One row per hook: the source it must record, whether lastRewards holds a value afterwards, and
  // whether "refresh" is the last thing told.
  struct Case {
    std::function<void()> hook;
    ItemSource source;
    bool shown, refreshed;
  };
  using enum ItemSource;
  // The same bag goes through each wrapper type. A purchase with an Undefined source is booked as
  // Shop, while a given one such as DailyDeal is kept. The two flags are independent: LoyaltyTrack
  // refreshes without leaving lastRewards, and TeamSeasonEndReward does the reverse.
  const Case cases[] = {
      {[&] { Handler::Hook_MapLootboxReward({bag}, false); }, Map, false, false},
      {[&] { Handler::Hook_GivePurchaseContents(bag, Undefined, "", ""); }, Shop, false, false},
      {[&] { Handler::Hook_GivePurchaseContents(bag, DailyDeal, "", ""); }, DailyDeal, false, false},
      {[&] { Handler::Hook_RepTrackLootboxReward({.rewards = bag}); }, RepTrack, true, true},
      {[&] { Handler::Hook_GiveEventRewards(bag); }, EventPhaseEnd, true, true},
      {[&] { Handler::Hook_EventRewardTrackLootboxReward({bag}); }, EventRewardTrack, true, true},
      {[&] { Handler::Hook_LoyaltyTrackLootboxReward({bag}); }, LoyaltyTrack, false, true},
      {[&] { Handler::Hook_SeasonClaim({bag}); }, Season, true, true},
      {[&] { Handler::Hook_AchievementClaim({bag}); }, Achievements, true, true},
      {[&] { Handler::Hook_CustomEventsClaim(bag); }, CustomEvent, true, true},
      {[&] { Handler::Hook_ChallengeRewardLootboxReward({.reward = bag}); }, Challenge, false, false},
      {[&] { Handler::Hook_CodeRedeemLootboxReward(bag); }, CodeRedeem, false, false},
      {[&] { Handler::Hook_RaceRewardAdLootbox(purchase); }, RaceRewardAd, false, false},
      {[&] { Handler::Hook_TeamsBoardLootboxReward({.lootbox = bag}); }, TeamsLootBox, false, false},
      {[&] { Handler::Hook_TeamsSeasonEndLootboxReward(bag); }, TeamSeasonEndReward, true, false}};
  for (const Case& each : cases) {
    // The loop variable is a reference into the array, so the pointer difference is the row's
    // index. With a copy it would be meaningless.
    SCOPED_TRACE(&each - cases);
    // Both must be reset for each row. Otherwise the second row would find 10 coins instead of 5,
    // and lastRewards from an earlier row could pass for this one's.
    player.currencies.clear();
    Handler::ClearLastRewards();
    each.hook();
    EXPECT_EQ(player.GetCurrency("SOFT_CURRENCY"), 5);
    EXPECT_EQ(lastSource, each.source);
    EXPECT_EQ(Handler::lastRewards.has_value(), each.shown);
    // The log isn't emptied between rows. Looking at its last entry still works because each bag
    // reports its coins, which pushes an earlier "refresh" off the end.
    EXPECT_EQ(told.back() == "refresh", each.refreshed);
  }

  // With true as the second argument the story in the answer goes to the storyline, and the main
  // story stays as it was. The answer carries no rewards, which is accepted.
  Handler::Hook_MapLootboxReward(Read<MapLootboxRewardData>(R"({"story":{"currentMission":"side"}})"), true);
  EXPECT_EQ(player.storyline.currentMission, "side");
  EXPECT_EQ(player.story.currentMission, "");
  // The loyalty state is taken over from the answer even when no bag comes with it.
  Handler::Hook_LoyaltyTrackLootboxReward(
      Read<LoyaltyTrackClaimResponse>(R"({"loyaltyState":{"trackIndex":3}})"));
  EXPECT_EQ(player.loyaltyTrackState.trackIndex, 3);
  // The sync moves claim state only. Score 10 is claimed in the answer and leaves the unclaimed
  // list, 20 stays, and the 9 coins are not paid: the balance is still the 5 from the last row.
  player.reputationTrack.unclaimed = {10, 20};
  Handler::LocalSyncRepTrack(Read<ReputationTrackRewardData>(
      R"({"reputationTrack":{"claimed":[10]},"rewards":{"currencies":{"SOFT_CURRENCY":9}}})"));
  EXPECT_THAT(player.reputationTrack.unclaimed, ElementsAre(20));
  EXPECT_EQ(player.GetCurrency("SOFT_CURRENCY"), 5);
}

TEST_F(Tracks, AnAmountIsAWholeNumberOrNothing) {
  EXPECT_EQ(Handler::CreateCurrencyReward(Item("SOFT_CURRENCY", "250")).currencies,
            (PriceMap{{"SOFT_CURRENCY", 250}}));
  // Nothing is rounded or read in part: "2.5" doesn't become 2, nor "25x" 25. The last amount is
  // beyond a 32-bit integer and is dropped rather than wrapped or capped.
  for (const char* amount : {"", "2.5", "25x", "99999999999"})
    EXPECT_TRUE(Handler::CreateCurrencyReward(Item("SOFT_CURRENCY", amount)).Empty()) << amount;
}

TEST_F(Tracks, EachKindOfRewardHasItsTitleColourAndPicture) {
  Load("clothing_1_1_0", R"({"clothing":[{"id":"C","name":"NAME_C"}]})");
  Load("trail_effects", R"({"trailEffects":[{"id":"R","title":"TITLE_R"}]})");
  // Expected titles below show the bare key where there is no entry here, as in
  // LEAGUE_GRANDMASTER. League names are put into LEAGUE_LINES, hence the line break.
  texts = {{"LOOTBOX_MENTOR_FIXED", "Box of {0}"},
           {"MENTOR_ODRIM_NAME", "Odrim"},
           {"LEAGUE_LINES", "{0}\nLeague"}};
  const engine::Color clear{0, 0, 0, 0};
  struct Case {
    RewardTrackItemBase item;
    std::string title, sprite;
    engine::Color color;
  };
  // GRANDMASTER_2 is split into league and tier: the picture keeps the tier, the colour drops it.
  // Custom items pack their fields into the parameter, parted by semicolons: title, picture
  // address, title colour, wide flag, badge text, badge colour. The badge is put before the title,
  // so "3x" in blue precedes "BOX" in red. An unknown mentor gives an empty title, an unknown box
  // "undefined". Types are matched by exact case, so "lootbox" gets nothing.
  const Case cases[] = {
      {Item("HARD_CURRENCY", "5"), "", "sprite:HARD_CURRENCY_PILE", FindColor("HARD_CURRENCY")},
      {Item("RANK", "GRANDMASTER_2"), "LEAGUE_GRANDMASTER LEAGUE_TIER_2\nLeague", "sprite:REP_GRANDMASTER_2",
       FindColor("REP_GRANDMASTER")},
      {Item("LOOTBOX_CASH"), "LOOTBOX_CASH",
       DataManager::LootboxVisualDefinitionDatabase().Find("LOOTBOX_CASH")->sprite, clear},
      {Item("LOOTBOX_NONE"), "undefined", "", clear},
      {Item("LOOTBOX_MENTOR_FIXED", "NOBODY"), "", "", clear},
      {Item("UNLOCK_TRICK"), "UNLOCK_TRICK", "sprite:UNLOCK_TRICK", FindColor("UNLOCK_TRICK")},
      {Item("UNLOCK_DAILY"), "UNLOCK_DAILY", "sprite:UNLOCK_DAILY", FindColor("DAILY_CHALLENGE")},
      {Item("UNLOCK_CLOTHING", "C"), "NAME_C", "", FindColor("UNLOCK_CLOTHING")},
      {Item("UNLOCK_CLOTHING_CUSTOM", "HAT;http://x/y"), "HAT", "", FindColor("UNLOCK_CLOTHING")},
      {Item("LOOTBOX_CUSTOM", "BOX;http://x/y;RED;;3x;BLUE"),
       Painted("3x", "BLUE") + " " + Painted("BOX", "RED"), "", clear},
      {Item("TRAIL_EFFECT", "R"), "TITLE_R", "", FindColor("TRAIL_EFFECT")},
      {Item("lootbox"), "", "", clear}};
  for (const Case& each : cases) {
    EXPECT_EQ(each.item.LocalizedTitle(), each.title) << each.item.type;
    EXPECT_EQ(each.item.Sprite(), each.sprite) << each.item.type;
    EXPECT_EQ(each.item.Color(), each.color) << each.item.type;
  }
  // The parameter plus "_NAME" is the text key of the mentor, whose name then fills the
  // placeholder of the box title.
  EXPECT_EQ(Item("LOOTBOX_MENTOR_FIXED", "MENTOR_ODRIM").LocalizedTitle(), "Box of Odrim");
  EXPECT_TRUE(Item("LOOTBOX_CUSTOM", "a;;c;True").WideItem());
  EXPECT_FALSE(Item("LOOTBOX_CUSTOM", "a;;c").NeedsDownloadedResource());
  EXPECT_EQ(Item("LOOTBOX_CUSTOM", "a;http://x/y").CustomImageUrl(), "http://x/y");
  EXPECT_EQ(League::Name("nothing"), "LEAGUE_UNRANKED");
}

TEST_F(Tracks, TheReputationTrackKnowsWhatWaits) {
  // Entries of equal score become one step: the HARD_CURRENCY at 300 turns into the subItem of
  // GOLD_1. Six entries thus give five items, and LOOTBOX sits at index 4.
  Load("reputation_track_rewards_1_1_0", R"([{"score":100,"type":"RANK","parameter":"SILVER_1"},
    {"score":200,"type":"SOFT_CURRENCY"},{"score":300,"type":"RANK","parameter":"GOLD_1"},
    {"score":300,"type":"HARD_CURRENCY"},{"score":400,"type":"RANK","parameter":"?"},{"score":500,"type":"LOOTBOX"}])");
  const ReputationTrackData& track = *data.tables->reputationTrack;
  const auto& items = track.rewardTrackItems;
  // The unclaimed scores are out of order on purpose of the search: it must go by score and not by
  // position. At 350 points 100 and 300 are reached and 500 isn't; 200 is already claimed.
  player.reputationTrack = {"", 350, 350, {500, 300, 100}, {200}};
  EXPECT_EQ(track.GetLowestUnclaimedReward(), &items[2]) << "a bare league is no reward";
  EXPECT_TRUE(items[2].subItem->CanCollect());
  // A subItem shares the index of the step that holds it, so its predecessor is the step before,
  // not its own parent.
  EXPECT_EQ(items[2].subItem->Index(), 2);
  EXPECT_TRUE(items[1].AlreadyClaimed());
  EXPECT_FALSE(items[1].CanCollect());
  EXPECT_EQ(track.GetPreviousReward(*items[2].subItem), &items[1]);
  EXPECT_EQ(track.GetPreviousReward(items[0]), nullptr);
  EXPECT_EQ(track.FindItemOfType("LOOTBOX"), &items[4]);
  player.reputationTrack.LocalClaimReward(300);
  EXPECT_EQ(track.GetLowestUnclaimedReward(), nullptr) << "500 isn't reached";

  // Below the first league bronze applies, and beyond the last score, 500, grandmaster. The
  // unreadable league at 400 doesn't end the gold stretch, so 450 is still gold. The first pair is
  // spelled out because the element type can't be deduced from bare braces.
  for (auto [score, color] : {std::pair(99, FindColor("REP_BRONZE")),
                              {250, {1, 1, 1, 1}},
                              {300, FindColor("REP_GOLD")},
                              {450, FindColor("REP_GOLD")},
                              {501, FindColor("REP_GRANDMASTER")}})
    EXPECT_EQ(RewardTrackItemBase::FindItemLeagueColor(items, score), color) << score;
}

TEST_F(Tracks, LoyaltyGivesOneRewardAWindow) {
  Load("custom_reward_tracks",
       R"({"customTracks":[{"id":"L","rewardTrack":[{"score":0},{"score":1},{"score":2}]}]})");
  EXPECT_EQ(CustomRewardTracksData::CurrentLoyaltyTrack(), nullptr);
  // Days 1 and 2 are both unclaimed, but just the one at trackIndex may be collected, and while
  // canClaim holds. Claiming it locally closes the window at once.
  player.loyaltyTrackState = Read<LoyaltyTrackState>(
      R"({"trackId":"L","trackIndex":1,"canClaim":true,"claimed":[0],"unclaimed":[1,2]})");
  const auto& days = CustomRewardTracksData::CurrentLoyaltyTrack()->rewardTrack;
  EXPECT_TRUE(days[0].AlreadyClaimed());
  EXPECT_TRUE(days[1].CanCollect());
  EXPECT_FALSE(days[2].CanCollect());
  player.loyaltyTrackState.LocalClaimReward(1);
  EXPECT_FALSE(days[1].CanCollect());
  EXPECT_TRUE(days[1].AlreadyClaimed());
}

TEST_F(Tracks, ASeasonStepHasAFreeAndAPremiumHalf) {
  auto season = Read<SeasonData>(R"({"seasonRewardTrack":{"rewardTrack":[{"score":100,"type":"free"},
    {"score":100,"type":"premium"},{"score":200,"type":"free"},{"score":300},{"score":300}]}})");
  auto state = Read<SeasonTrack>(R"({"rewardPoints":150,"freeTrackState":{"unclaimed":[100,200,300]},
    "paidTrackState":{"unclaimed":[100,200,300]}})");
  // The track needs the season's scores for these answers. Until data.season is set they come out
  // false or empty instead of failing.
  EXPECT_FALSE(state.CanCollectRewards() || state.AllPointsCollected() || state.NextScoreTarget())
      << "no season";
  SeasonRewardTrackData& track = season.seasonRewardTrack;
  // Joins entries of equal score into steps, five into three here, and must run before the steps
  // are counted or compared.
  track.PrepareData();
  // The context keeps plain pointers to these locals, so later changes to state are visible to the
  // steps without setting it again.
  data.season = &season;
  data.seasonTrack = &state;
  const auto& steps = track.rewardTrack;
  ASSERT_EQ(steps.size(), 3u);
  EXPECT_EQ(state.PrevScoreTarget(), 100);
  EXPECT_EQ(state.NextScoreTarget(), 200);
  EXPECT_TRUE(steps[0].CanCollect());
  EXPECT_FALSE(steps[1].CanCollect());
  EXPECT_EQ(track.GetPreviousReward(steps[2]), &steps[1]);
  // Where both halves wait, the premium one is offered first. After it is claimed the free half,
  // which is the step itself, comes next.
  EXPECT_EQ(track.GetLowestUnclaimedReward()->type, "premium");
  state.paidTrackState.LocalClaimReward(100);
  EXPECT_EQ(track.GetLowestUnclaimedReward(), &steps[0]);
  // A half-claimed step counts as neither collectable nor claimed. It takes the claim of the free
  // half as well to make it claimed.
  EXPECT_FALSE(steps[0].CanCollect() || steps[0].AlreadyClaimed());
  state.freeTrackState.LocalClaimReward(100);
  EXPECT_TRUE(steps[0].AlreadyClaimed());
  EXPECT_FALSE(state.CanCollectRewards());

  auto mission = Read<MissionData>(
      R"({"description":"D","target":7,"rewards":{"currencies":{"HARD_CURRENCY":3},"rewardPoints":150}})");
  texts["D"] = "Win {0}";
  EXPECT_EQ(mission.LocalizedDescription(), "Win 7");
  mission.GiveCurrencies_Local();
  // Adds 150 to the 150 points held. That reaches 300, the last step, so rewards wait again and
  // the flag is raised; the next target stays at 300 as there is nothing higher.
  mission.GiveRewardPoints_Local();
  EXPECT_EQ(player.GetCurrency("HARD_CURRENCY"), 3);
  EXPECT_THAT(player.gameFlags, ElementsAre("PersonalSeasonCanCollectRewards"));
  EXPECT_EQ(track.GetLowestUnclaimedReward(), &steps[1]) << "it has no premium half";
  EXPECT_TRUE(state.AllPointsCollected());
  EXPECT_EQ(state.NextScoreTarget(), 300);

  // The deadline's own second already counts as expired, and so does a deadline of 0.
  for (auto [deadline, expired] : {std::pair(0, true), {1000, true}, {1001, false}}) {
    state.missionsDeadline = deadline;
    EXPECT_EQ(state.MissionsExpired(), expired) << deadline;
  }
  player.alerts = {{1, "NewPersonalMissions", ""}};
  EXPECT_TRUE(state.NewMissionsAvailable());
}

TEST_F(Tracks, AchievementsAreCollectedLevelByLevel) {
  // A single level shows its bare title, several get a Roman numeral. Level indexes start at 0, so
  // 1 is "T II", and 3, past the end, falls back to the last level.
  Load("achievements", R"({"rewardTrackId":"P","achievements":[{"id":"one","levels":[{"title":"ONE"}]},
    {"id":"three","levels":[{},{"title":"T","description":"D","localizationVariables":["10"]},{"title":"LAST"}]}]})");
  Load("custom_reward_tracks",
       R"({"customTracks":[{"id":"P","rewardTrack":[{"score":10},{"score":20},{"score":30}]}]})");
  texts["D"] = "Win {0}";
  const AchievementItemData& three = *AchievementItemData::FindItemById("three");
  EXPECT_EQ(AchievementItemData::FindItemById("one")->GetLocalizedName(0), "ONE");
  EXPECT_EQ(three.GetLocalizedName(1), "T II");
  EXPECT_EQ(three.GetLocalizedName(3), "LAST III");
  EXPECT_EQ(three.GetLocalizedDescription(1), "Win 10");
  AchievementRewardItemRule rule;
  EXPECT_FALSE(three.IsCollectable() || three.Claimed() || rule.CanCollect(0)) << "no state yet";

  // Level 2 of three has its 9 of 9 points and can be collected. At level 3 no further level is
  // left, so the achievement is claimed. The reward rule is separate: it takes indexes into track
  // P and compares their scores with 20, which makes index 1 due and 30 out of reach.
  auto state = Read<AchievementTrack>(
      R"({"score":20,"claimed":[10],"progress":[{"id":"three","level":2,"score":9,"nextLevelScore":9}]})");
  data.achievements = &state;
  EXPECT_TRUE(three.IsCollectable());
  state.progress[0].level = 3;
  EXPECT_TRUE(three.Claimed());
  EXPECT_FALSE(three.IsCollectable());
  EXPECT_TRUE(rule.AlreadyClaimed(0) && rule.CanCollect(1));
  EXPECT_FALSE(rule.CanCollect(0) || rule.CanCollect(2) || rule.CanCollect(3) || rule.CanCollect(-1));
  // Claims by score, not by index, and works on the state set in data.
  AchievementTrack::LocalClaimReward(20);
  EXPECT_FALSE(rule.CanCollect(1));
}

TEST_F(Tracks, ANodeOfATreeIsInOneState) {
  const TechTreeData& tree = *TechTreeData::Find("T");
  // Works the states out afresh on each call, so the same check can be repeated after the player
  // has changed.
  auto states = [&tree] {
    std::vector<TechTreeData::NodeState> all;
    for (const TechTreeNode& node : tree.nodeData) all.push_back(tree.StateOf(node));
    return all;
  };
  using enum TechTreeData::NodeState;
  EXPECT_THAT(states(), ElementsAre(Purchasable, Unlockable, Locked, ComingSoon));
  // Unlockable speaks of the node's place in the tree; CanUnlockNow also asks for the tech points,
  // which the next line provides.
  EXPECT_FALSE(tree.CanUnlockNow(tree.nodeData[1]));
  player.AdjustTechPoints("T", 5);
  EXPECT_TRUE(tree.CanUnlockNow(tree.nodeData[1]));
  // Owning B makes its node Purchased and opens the neighbour that was Locked. The ComingSoon node
  // isn't affected.
  player.LocalGiveBike("B");
  EXPECT_THAT(states(), ElementsAre(Purchasable, Purchased, Unlockable, ComingSoon));
  EXPECT_EQ(tree.Color(), FindColor("TREE"));
  EXPECT_EQ(tree.ManufacturerSprite(), "sprite:LOGO_UNDEFINED");
}
