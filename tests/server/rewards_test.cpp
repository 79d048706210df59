/*
 * Runs a real server on a content folder of the test's own and plays against it as a client, to
 * check that rewards are booked right. A test writes its tables first, then calls Begin or Track,
 * which start the server, make a player and load the same tables into the game's side. After that
 * Claim and Take send requests and let the game's handlers apply the answers to mine, the local
 * record that the DataContext points at. ExpectBothAgree compares that record with the server's.
 * Requests sent straight through the client do not go through those handlers.
 */
#include <gmock/gmock.h>

#include <set>

#include "game/data/data_context.h"
#include "game/data/goals/event_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/rewards/growth.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/tables.h"
#include "server/rewards/lootboxes.h"
#include "server/rewards/reward_book.h"
#include "tests/server/own_content.h"
#include "tests/server/running_server.h"

using namespace game;
using testing::ElementsAre;

namespace {

// A new player owns this one from the start: tests hand it rank tokens without ever offering the
// bike.
const std::string kBike = "BIKE_TIER_1_KTM_125XC";

// Gives away the offer in the body, as a shop would once it has been paid.
class FreeShop : public server::Subject {
 public:
  std::vector<server::Route> Routes() const override {
    // The offer is first turned into a concrete reward, with its crates and draws settled, and
    // then booked for the player. The answer is what was given, so the game's side can apply the
    // same.
    return {{"POST", "/api/take", [](server::Request& request) {
               return server::Json(Give(request, RewardOf(request, request.Body<LootboxPurchase>())));
             }}};
  }
};
SUBJECT(FreeShop);

// The game's side stands beside the server: it applies each answer to its own record, which must stay the
// server's.
class RewardBook : public RunningServer {
 protected:
  RewardBook() {
    // All of this has to be written before Start. A test may still overwrite any table until it
    // calls Begin.
    options.content = content.path();
    options.developer = true;
    // The list index is the level a mentor has: M pays 4 tokens to go from level 1 to 2 and 6 for
    // the next step, so from level 1 it can use 10 in all. N's limit of 500 is roomy enough that
    // no test here overflows it.
    content.Write("tables/mentors", R"({"mentors":[{"id":"M","levels":[{},{"tokenLimit":4},{"tokenLimit":6}]},
                                                   {"id":"N","levels":[{},{"tokenLimit":500}]}]})");
    content.Write("tables/trail_effects", R"({"trailEffects":[{"id":"BEAM"}]})");
    // Without these trails.
    content.Write("server/season", R"({"seasons":[{"id":"DUST"}]})");
    const std::string cup = R"([{"id":"CUP","phases":[{}],"parameters":{}}])";
    content.Write("server/events", R"({"menu":)" + cup + R"(,"map":)" + cup + "}");
  }
  // The context holds a pointer to mine and a clock that captures this fixture, so it is emptied
  // before the members go and the next test starts without them.
  ~RewardBook() override { DataContext::Current() = {}; }

  void Begin() {
    Start();
    client.emplace(NewPlayer());
    // The record starts as the server's own answer, so both sides begin equal. The 100000
    // reputation puts every row with a lower score within reach at once.
    mine = PlayerClient::Read<PlayerData>(client->Post("/api/dev/shop/reputation?change=100000"));
    DataContext& game = DataContext::Current();
    game.player = &mine;
    // Both sides read one clock, so a test that moves now moves it for the game as well.
    game.now = [this] { return now.load(); };
    // Read from the same folder as the server's, after the test's changes. A table written later
    // reaches the server at its next Start, but not the game's side.
    for (std::string_view type : Tables::AssetTypes())
      game.tables->Parse(type, *engine::ReadFile(content.path() / "tables" / (std::string(type) + ".json")));
  }
  // Takes the place of Begin; calling both would start everything twice.
  void Track(const std::string& items) {
    content.Write("tables/reputation_track_rewards_1_1_0", "[" + items + "]");
    Begin();
  }
  static std::string Target(int score) {
    return "/api/reputationTrack/claim?playerReputation=" + std::to_string(score);
  }
  // The hook must run on each successful answer, or mine falls behind the server. A refused claim
  // has no reward to read, so tests that expect one post to Target themselves.
  LootboxReward Claim(int score) {
    auto answer = PlayerClient::Read<ReputationTrackRewardData>(client->Post(Target(score)));
    LootboxRewardsHandler::Hook_RepTrackLootboxReward(answer);
    return answer.rewards;
  }
  LootboxReward Take(const std::string& offer) {
    auto bag = PlayerClient::Read<LootboxReward>(client->Post("/api/take", offer));
    LootboxRewardsHandler::GiveLootboxRewards(bag, ItemSource::Shop);
    return bag;
  }
  // Compares the whole JSON text, so one differing field anywhere in the player fails it.
  void ExpectBothAgree() { EXPECT_EQ(engine::ToJson(mine), client->Get("/api/game/data").body); }
  static std::vector<std::string> Cards(const std::vector<ConvertableReward>& tokens) {
    std::vector<std::string> cards;
    for (const ConvertableReward& card : tokens) cards.push_back(card.ToString());
    return cards;
  }

  OwnContent content;
  std::optional<PlayerClient> client;
  PlayerData mine;
};

}  // namespace

TEST_F(RewardBook, EveryRowOfTheGamesTrackGivesSomethingOnce) {
  // The shipped track names mentors and trails that the constructor's tiny tables lack, so the
  // shipped tables are put back before the start.
  for (const std::string table : {"tables/mentors", "tables/trail_effects"})
    content.Write(table, *engine::ReadFile(CONTENT_DIR "/" + table + ".json"));
  Begin();
  // A copy, because claiming changes the record while the loops run.
  const std::vector<int> waiting = mine.reputationTrack.unclaimed;
  // Without this an empty list would let both loops pass unseen.
  ASSERT_GT(waiting.size(), 50u);
  const std::string nothing = engine::ToJson(LootboxReward{});
  for (int score : waiting) EXPECT_NE(engine::ToJson(Claim(score)), nothing) << score;
  for (int score : waiting) EXPECT_EQ(engine::ToJson(Claim(score)), nothing) << score;
  ExpectBothAgree();
}

TEST_F(RewardBook, EveryKindOfRewardIsGiven) {
  // Scores 6 and 7 carry two rows each, to show that a single claim of a score books them
  // together.
  Track(R"({"score":1,"type":"UNLOCK_MENTOR","parameter":"M"}, {"score":2,"type":"UNLOCK_TRICK"},
    {"score":3,"type":"UNLOCK_DAILY"}, {"score":4,"type":"TRAIL_EFFECT","parameter":"BEAM"},
    {"score":5,"type":"UNLOCK_CLOTHING_CUSTOM","parameter":"TITLE;;;;;;CLOTHING_GOGGLES_VIOLET"},
    {"score":6,"type":"RANK","parameter":"GOLD_1"}, {"score":6,"type":"LOOTBOX_MENTOR_FIXED","parameter":"N","lootboxTier":3},
    {"score":7,"type":"LOOTBOX_CUSTOM","parameter":"TITLE;;;;;;LOOTBOX_FUEL"}, {"score":7,"type":"UNLOCK_SCRUB"})");
  for (int score = 1; score <= 7; ++score) Claim(score);
  // The flag is on the server after the first claim of 7, which showed the box. The second claim
  // brings only the event, and the third brings nothing.
  EXPECT_THAT(client->Player().gameFlags, testing::Contains("ScrubTutorial")) << "booked with its box";
  EXPECT_THAT(Claim(7).gameEvents, ElementsAre("REP_TRACK_SCRUBUNLOCK")) << "and shown after it";
  EXPECT_THAT(Claim(7).gameEvents, ElementsAre());

  ExpectBothAgree();
  EXPECT_EQ(mine.GetMentorLevel("M"), 1);
  EXPECT_EQ(mine.GetMentorTokenCount("N"), 15);
  EXPECT_THAT(mine.gameFlags, testing::IsSupersetOf({"Mentors", "TrickTutorial", "DailyChallenges"}));
  EXPECT_THAT(mine.trailEffectTrack.unlockedEffects, testing::Contains("BEAM"));
  EXPECT_THAT(mine.unlocks, testing::Contains(ClothingData::Find("CLOTHING_GOGGLES_VIOLET")->unlockGroup));
  // The fuel crate may fill beyond the tank's capacity; it is not cut off there.
  EXPECT_GT(Fuel::GetCurrentFuelValue().fuelLeft, Fuel::Capacity());
}

TEST_F(RewardBook, AnOldPlayerGetsWhatALaterTrackOpensBehindHim) {
  Track(
      R"({"score":1,"type":"SOFT_CURRENCY","parameter":"5"}, {"score":2,"type":"SOFT_CURRENCY","parameter":"5"},
    {"score":3,"type":"SOFT_CURRENCY","parameter":"5"}, {"score":4,"type":"UNLOCK_SCRUB"},
    {"score":7,"type":"TRAIL_EFFECT","parameter":"BEAM"}, {"score":8,"type":"UNLOCK_TRICK"})");
  // Every old row is claimed, so whatever the new track holds at these scores lies behind him.
  for (int score : {1, 2, 3, 4, 7, 8}) Claim(score);
  client->Post("/api/gameFlags?condition=SCRUBS_LESSON_DONE");

  // Rows 1 to 4 change under scores he has claimed, 5 and 6 are new, and the trail and the trick
  // move from 7 and 8 to 6 and 9.
  content.Write("tables/reputation_track_rewards_1_1_0",
                R"([{"score":1,"type":"UNLOCK_MENTOR","parameter":"M"},
    {"score":2,"type":"RANK","parameter":"GOLD_1"}, {"score":2,"type":"UNLOCK_DAILY"},
    {"score":3,"type":"HARD_CURRENCY","parameter":"900"}, {"score":4,"type":"UNLOCK_SCRUB"},
    {"score":5,"type":"UNLOCK_MENTOR","parameter":"N"}, {"score":6,"type":"TRAIL_EFFECT","parameter":"BEAM"},
    {"score":9,"type":"UNLOCK_TRICK"}])");
  Start();
  // The old refresh token brings back the same player, now under the new track.
  PlayerClient back = Returning(client->refreshToken);
  const PlayerData player = back.Player();
  EXPECT_THAT(player.gameFlags, testing::IsSupersetOf({"Mentors", "DailyChallenges", "DailyChallengeIntro"}));
  EXPECT_THAT(player.gameFlags, testing::Not(testing::Contains("ScrubTutorial"))) << "he has had that lesson";
  EXPECT_EQ(player.GetMentorLevel("M"), 1);
  // Here mine still holds the balance from before the restart, so the 900 at score 3 must not show
  // up in the server's.
  EXPECT_EQ(player.GetCurrency("HARD_CURRENCY"), mine.GetCurrency("HARD_CURRENCY")) << "money is paid once";
  EXPECT_EQ(player.reputationTrack.league, "GOLD_1");
  // Score 6 offers the trail he got at 7, and 9 the trick he got at 8, so only N at 5 is left to
  // collect.
  EXPECT_THAT(player.reputationTrack.unclaimed, ElementsAre(5)) << "what has moved ahead of him, he has";
  EXPECT_EQ(player.GetMentorLevel("N"), 0) << "that one he collects himself";

  back.Post("/api/gameFlags?condition=DAILY_INTRO_SHOWN");
  EXPECT_THAT(back.Player().gameFlags, testing::Not(testing::Contains("DailyChallengeIntro")));
}

TEST_F(RewardBook, OneBoosterDoublesOneRace) {
  Begin();
  Take(R"({"boosters":{"oneShot":{"SOFT_CURRENCY":1}}})");
  const std::string first = PlayerClient::NewRace(), second = PlayerClient::NewRace();
  // Both races are announced while the booster is there, so the second one must be paid plainly
  // although it began under it.
  for (const std::string& race : {first, second}) client->Announce(race);
  auto earned = [&](const std::string& race) {
    // Measured as a difference in the server's balance, so earlier money does not count.
    int before = client->Player().GetCurrency("SOFT_CURRENCY");
    client->Finish(race, 90000, 4);
    return client->Player().GetCurrency("SOFT_CURRENCY") - before;
  };
  const int boosted = earned(first);
  EXPECT_GT(boosted, 0);
  // Both finish with the same arguments, so only the booster sets them apart: a race worth 60
  // would pay 120 first and 60 after.
  EXPECT_EQ(earned(second), boosted / 2);
}

TEST_F(RewardBook, WhatNoTableKnowsStaysUnclaimed) {
  // Score 6 pairs a good crate with an unknown trail: the claim must fail as a whole, without
  // handing out the crate.
  Track(
      R"({"score":1,"type":"PONY"}, {"score":2,"type":"LOOTBOX_PONY"}, {"score":3,"type":"SOFT_CURRENCY","parameter":"lots"},
    {"score":4,"type":"UNLOCK_CLOTHING","parameter":"GONE"}, {"score":5,"type":"LOOTBOX_MENTOR_FIXED","parameter":"GONE"},
    {"score":6,"type":"LOOTBOX_CASH"}, {"score":6,"type":"TRAIL_EFFECT","parameter":"GONE"},
    {"score":7,"type":"SOFT_CURRENCY","parameter":"-5"})");
  for (int score = 1; score <= 7; ++score) EXPECT_EQ(client->Post(Target(score)).status, 500) << score;
  // The glacier skin is refused here because he lacks its bike, and the mentor draw because he has
  // no mentor to draw for.
  for (const char* offer :
       {R"({"currencies":{"GEMS":1}})", R"({"techPoints":{"GONE":1}})",
        R"({"boosters":{"oneShot":{"GONE":1}}})", R"({"bikes":["GONE"]})", R"({"unlocks":["GONE"]})",
        R"({"gameEvents":["GONE"]})", R"({"victoryAnimations":["GONE"]})",
        R"({"bikeSkin":{"id":"BIKE_TIER_1_KTM_85SX_GLACIER"}})", R"({"mentors":{"draw":{"count":3}}})"})
    EXPECT_EQ(client->Post("/api/take", offer).status, 500) << offer;
  // Nothing was applied to mine, so agreement means that no refused request left half a reward on
  // the server.
  ExpectBothAgree();
  // Seven scores for eight rows, since the two at 6 count as one.
  EXPECT_EQ(mine.reputationTrack.unclaimed.size(), 7u);

  content.Write("server/season",
                R"({"seasons":[{"id":"DUST"}],"levels":[{"score":1,"free":{"type":"LOOTBOX_PONY"}}]})");
  // Season levels are checked when the server starts, not when a player reaches them.
  EXPECT_THROW(Start(), server::UnknownReward);
  // Put right again and started once, so that the next throw can only come from what is written
  // after it.
  content.Write("server/season", R"({"seasons":[{"id":"DUST"}]})");
  Start();
  content.Write("tables/achievements", "{}");
  content.Write("server/lootboxes", R"({"boxes":[{"id":"B","always":[{"goods":"Trail","ids":["GONE"]}]}]})");
  EXPECT_THROW(Start(), server::UnknownReward);
}

// Both begin with a crate that holds nothing but a trail, and he has that one.
TEST_F(RewardBook, WhatASeasonAndAnEventOweHimComesWithoutTheCrateThatCantBeOpened) {
  content.Write("tables/achievements", "{}");
  content.Write("server/lootboxes", R"({"surplusMentorToken":{"id":"SOFT_CURRENCY"},
    "surplusBikeToken":{"id":"SOFT_CURRENCY"},"boxes":[{"id":"LOOTBOX_TRAIL","always":[{"goods":"Trail","ids":["BEAM"]}]}]})");
  content.Write("server/season", R"({"seasons":[{"id":"DUST"}],"levels":[{"score":1,
    "free":{"type":"LOOTBOX_TRAIL"},"premium":{"type":"HARD_CURRENCY","parameter":"7"}}]})");
  content.Write("server/events", R"({"menu":[{"id":"CUP","phases":[{}],"parameters":{},"rewardTrack":[
    {"score":1,"type":"LOOTBOX_TRAIL"},{"score":2,"type":"HARD_CURRENCY","parameter":"7"}]}],
    "map":[{"id":"DASH","phases":[{}],"parameters":{}}]})");
  Begin();
  // With BEAM owned the crate has nothing left to give, which sets up the case.
  Take(R"({"trailEffect":{"id":"BEAM"}})");
  // Five points carry him past the level at score 1.
  client->Order("set season points 5");
  const std::string event =
      PlayerClient::Read<std::vector<EventData>>(client->Get("/api/events/")).front().id;
  client->Post("/api/event/register?eventId=" + event);
  for (const char* score : {"1", "2"})
    EXPECT_EQ(
        client->Post("/api/event/purchaseRewardPoints?eventId=" + event + "&rewardPoints=" + score).status,
        200);

  // Sixty days on, 5,184,000 seconds, what he never collected turns into unfinished purchases.
  now += 60 * 86'400;
  const std::vector<UnfinishedPurchase> waiting = client->Player().unfinishedPurchases;
  // One for the season and one for the event, each with its 7 and no crate.
  ASSERT_EQ(waiting.size(), 2u);
  for (const UnfinishedPurchase& box : waiting)
    EXPECT_EQ(box.reward.currencies.Get("HARD_CURRENCY"), 7) << box.purchaseItemId;
}

TEST_F(RewardBook, AnOfferGivesAllThatItNames) {
  Begin();
  LootboxReward bag =
      Take(R"({"bikes":["BIKE_TIER_1_KTM_85SX"],"bikeSkin":{"id":"BIKE_TIER_1_KTM_85SX_GLACIER"},
    "gear":{"id":"CLOTHING_GOGGLES_VIOLET"},"trailEffect":{"id":"BEAM"},"victoryAnimation":{"id":"SALUTE"},
    "newAlerts":[{"category":"Clothing"},{"category":"NewStory"}],"lootboxId":"LOOTBOX_CASH","mentors":{"fixed":{"N":2}}})");
  // The skin goes on a bike from the same offer, so the bike has to be booked before it.
  EXPECT_EQ(mine.bikes["BIKE_TIER_1_KTM_85SX"].selectedSkin, "BIKE_TIER_1_KTM_85SX_GLACIER");
  // One each from the goggles, the trail, the animation and the cash crate.
  EXPECT_EQ(
      bag.unlocks.size() + bag.trailEffects.size() + bag.victoryAnimations.size() + bag.currencies.size(),
      4u);
  EXPECT_TRUE(mine.HasAlert("Clothing") && mine.HasAlert("NewStory"));
  // Three piles are asked for but he has two bikes, so the 5 tokens fall as 2 and 3. Which bike
  // gets more is left open, hence the set, which also sorts them.
  Take(R"({"bikeRankTokens":{"draw":{"count":5,"piles":3}}})");
  EXPECT_THAT((std::set{mine.GetBikeTokens(kBike), mine.GetBikeTokens("BIKE_TIER_1_KTM_85SX")}),
              ElementsAre(2, 3));
  ExpectBothAgree();
}

TEST_F(RewardBook, TokensBeyondTheLastLevelBecomeMoney) {
  Begin();
  auto tokens = [this](int count) {
    return Cards(
        Take(R"({"mentors":{"fixed":{"M":)" + std::to_string(count) + "}}}").convertableRewards.mentorTokens);
  };
  EXPECT_THAT(tokens(7), ElementsAre("M: 7"));
  client->Post("/api/mentors/upgrade?mentorId=M&toLevel=2");
  // The upgrade's answer is not applied to mine, so its result is written by hand: level 2, and 7
  // - 4 = 3 tokens left.
  mine.mentors["M"] = {2, 3};
  // The last step takes 6 and he holds 3, so 3 of the 5 fit and the other 2 become money at 25
  // apiece.
  EXPECT_THAT(tokens(5), ElementsAre("M: 3", "M: 2 Converts to -> SOFT_CURRENCY: 50"));
  EXPECT_THAT(tokens(1), ElementsAre("M: 1 Converts to -> SOFT_CURRENCY: 25"));

  int needed = 0;
  // A bike at its first rank has room for the tokens of all its ranks together; out of 100000 just
  // that sum stays as tokens.
  for (const BikeUpgrade& rank : BikeData::Find(kBike)->UpgradeData()->upgrades.rank)
    needed += rank.price.Get("BIKE_RANK_TOKEN");
  Take(R"({"bikeRankTokens":{"fixed":{")" + kBike + R"(":100000}}})");
  EXPECT_EQ(mine.GetBikeTokens(kBike), needed);
  ExpectBothAgree();
}

TEST_F(RewardBook, WhatHeHasAlreadyComesAsItsWorth) {
  const std::string bike = "BIKE_TIER_3_HALBREK_TRACKER";
  // The trail lies at 200000, beyond what Begin grants, so it opens only after the second
  // reputation change below.
  Track(
      R"({"score":1,"type":"UNLOCK_CLOTHING","parameter":"CLOTHING_GOGGLES_VIOLET"}, {"score":2,"type":"LOOTBOX_CHEETAH"},
    {"score":200000,"type":"TRAIL_EFFECT","parameter":"BEAM"})");
  Take(R"({"bikes":[")" + bike +
       R"("],"gear":{"id":"CLOTHING_GOGGLES_VIOLET"},"trailEffect":{"id":"BEAM"}})");
  EXPECT_EQ(mine.recentBike, bike) << "he goes on with the better one";
  ExpectBothAgree();

  client->Post("/api/dev/shop/reputation?change=200000");
  // A bike he owns is worth what its tech tree node costs, so the expected sum comes from the
  // tables rather than a fixed number.
  const auto [currency, price] =
      TechTreeData::Find("KTM_1")->FindNodeByUnlock(BikeData::Find(bike))->PurchasePrice();
  const std::pair<int, std::pair<std::string, int>> worths[] = {
      {1, {"TOKEN_STORE_CURRENCY", 25}}, {2, {currency, price}}, {200000, {"TOKEN_STORE_CURRENCY", 30}}};
  for (const auto& [score, worth] : worths) {
    const LootboxReward bag = Claim(score);
    EXPECT_EQ(bag.currencies.Get(worth.first), worth.second) << score;
    // The thing itself must be gone from the bag, not just paid for on top.
    EXPECT_EQ(bag.unlocks.size() + bag.bikes.size() + bag.trailEffects.size(), 0u) << score;
  }
  ExpectBothAgree();
}

// Thirty of them, because each is rolled.
TEST_F(RewardBook, ASmallCrateBringsWhatARaceOnHisBestBikeDoes) {
  Begin();
  // Bikes pile up from tier 1 to 5, so the one just given is his best each time.
  for (const char* bike : {"BIKE_TIER_1_KTM_85SX", "BIKE_TIER_3_HALBREK_250", "BIKE_TIER_5_HALBREK_450"}) {
    Take(R"({"bikes":[")" + std::string(bike) + R"("]})");
    int cash = 0;
    for (int box = 0; box < 30; ++box)
      cash += Take(R"({"lootboxId":"LOOTBOX_SMALL"})").currencies.Get("SOFT_CURRENCY");
    const int pay = PayOfTier(BikeData::Find(bike)->tier).cash;
    // The average of thirty rolls has to come within a quarter of the race's pay: for a pay of
    // 400, between 300 and 500.
    EXPECT_NEAR(cash / 30, pay, pay * 0.25) << bike;
  }
}

TEST_F(RewardBook, EveryBoxOfTheGameHasALookAndSomethingInside) {
  Begin();
  EXPECT_TRUE(mine.mentors.empty());
  // This needs a player without mentors: the box cannot add tokens to one he has, so it must bring
  // him M.
  Take(R"({"lootboxId":"LOOTBOX_MENTOR_FIXED"})");
  EXPECT_EQ(mine.GetMentorLevel("M"), 1) << "whose tokens else";
  // Goes through the table the server reads, so a box added there is tested too. Each is opened
  // ten times because its contents are rolled.
  for (const auto& box : server::ReadServerTable<server::LootboxTable>(content.path(), "lootboxes").boxes) {
    EXPECT_NE(DataManager::LootboxVisualDefinitionDatabase().Find(box.id), nullptr) << box.id;
    for (int opened = 0; opened < 10; ++opened)
      EXPECT_FALSE(Take(R"({"lootboxId":")" + box.id + "\"}").Empty()) << box.id;
  }
  ExpectBothAgree();
}

TEST_F(RewardBook, TechPointsLeadToABikeThatHeLacks) {
  content.Write("tables/achievements", "{}");
  // With the bikes owned, KTM_1 has only a node that is still to come, while UNBRANDED_2 has d
  // left to buy.
  content.Write("tables/tech_tree", R"({"techTrees":[
    {"id":"KTM_1","rootNodes":["a"],
     "nodeData":[{"id":"a","unlockBikeId":"BIKE_TIER_1_KTM_125XC"},{"id":"b","comingSoon":true}]},
    {"id":"UNBRANDED_2","rootNodes":["c"],
     "nodeData":[{"id":"c","unlockBikeId":"BIKE_TIER_1_UNBRANDED_125"},{"id":"d","unlockPrice":5}]}]})");
  content.Write("server/lootboxes",
                R"({"surplusMentorToken":{"id":"SOFT_CURRENCY"},"surplusBikeToken":{"id":"SOFT_CURRENCY"},
    "boxes":[{"id":"ANY","always":[{"goods":"TechPoints"}]},
      {"id":"ONE","always":[{"goods":"TechPoints","ids":["KTM_1"]}]}]})");
  Begin();
  client->Post("/api/dev/shop/bikes");
  // Twelve in a row, because an even pick between the two trees would pass by luck only once in
  // 4096 runs.
  for (int box = 0; box < 12; ++box)
    EXPECT_EQ(Take(R"({"lootboxId":"ANY"})").techPoints.Get("UNBRANDED_2"), 1);
  // A box that names its tree gives that point even when nothing there is left to buy.
  EXPECT_EQ(Take(R"({"lootboxId":"ONE"})").techPoints.Get("KTM_1"), 1) << "worth store tokens";
}

TEST_F(RewardBook, ABoxDealsByItsWeightsAndNothingThatIsOwned) {
  content.Write("tables/achievements", "{}");
  content.Write("server/lootboxes",
                R"({"surplusMentorToken":{"id":"SOFT_CURRENCY"},"surplusBikeToken":{"id":"SOFT_CURRENCY"},
    "boxes":[{"id":"B","draws":1,"cards":[{"goods":"Trail","ids":["BEAM"],"weight":1000000},
        {"goods":"Currency","ids":["HARD_CURRENCY"],"least":2,"most":4,"weight":3},{"goods":"Fuel"},{"goods":"MentorTokens"}]},
      {"id":"ALL","draws":9,"cards":[{"goods":"Fuel"},{"goods":"TechPoints"}]}]})");
  Begin();
  // The trail's weight of a million leaves other cards a chance of a few in a million.
  EXPECT_THAT(Take(R"({"lootboxId":"B"})").trailEffects, ElementsAre("BEAM"));
  std::multiset<int> gold;
  for (int opened = 0; opened < 400; ++opened) {
    LootboxReward bag = Take(R"({"lootboxId":"B"})");
    // Each opening deals one card, either money or fuel. The trail is out because he owns it, and
    // mentor tokens because he has no mentor; had either been dealt, this sum would be 0.
    EXPECT_EQ(bag.currencies.size() + bag.boosters.fuelTokens, 1u);
    gold.insert(bag.currencies.Get("HARD_CURRENCY"));
  }
  EXPECT_THAT(std::set(gold.begin(), gold.end()), ElementsAre(0, 2, 3, 4));
  // A 0 is a fuel card. With weight 3 for money and 1 for fuel that is a quarter of 400, or 100,
  // and 55 either way is over six standard deviations.
  EXPECT_NEAR(gold.count(0), 100, 55);
  // Nine draws from two cards stop after one of each.
  LootboxReward all = Take(R"({"lootboxId":"ALL"})");
  EXPECT_EQ(all.boosters.fuelTokens + all.techPoints.Get("KTM_1"), 2) << "no card twice";
}
