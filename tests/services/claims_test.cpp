/*
 * Checks how the client's services for claims, achievements, ads and player cards deal with what a
 * scripted server answers. A test sets the answers with server.On, starts an Async_ call and lets
 * Settle carry it out, which returns the requests that were made. What changes before Settle is
 * the client's own doing, what changes after it comes from the answer. Results are then read from
 * the player's record, from the services' static state and from the callbacks that the fixture
 * counts.
 */
#include <gmock/gmock.h>

#include "game/backend/player_card_service.h"
#include "game/backend/player_data_service.h"
#include "game/data/player/player_card.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/foundation/flags.h"
#include "game/services/achievements_service.h"
#include "game/services/ad_service.h"
#include "game/services/event_service.h"
#include "game/services/lootbox_service.h"
#include "game/services/service_answers.h"
#include "tests/backend/backend_fixture.h"

using namespace game;
using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;

namespace {

// Puts its own player into the global context and is itself the achievement tracker that tests
// hand over as `this`. Protected inheritance is enough for that, since the body of a TEST_F
// belongs to a class derived from this one.
class Claims : public Backend, protected IAchievementTracking {
 protected:
  Claims() { DataContext::Current().player = &player; }
  // The player dies with the fixture, so the context may not go on pointing to it.
  ~Claims() override { DataContext::Current().player = nullptr; }

  // Keeps the scores in the order of their announcement, so tests see how often one was made as
  // well as its value.
  void UpdateAchievementTracking(const AchievementTrack& state) override { tracked.push_back(state.score); }

  static RewardTrackItemBase Item(const char* type, const char* parameter = "") {
    RewardTrackItemBase item;
    item.type = type;
    item.parameter = parameter;
    return item;
  }
  int Gold() const { return player.GetCurrency("HARD_CURRENCY"); }

  Connected<ServiceCalls, ServiceAnswers> services;
  PlayerData player;
  std::vector<int> tracked;
  int completed = 0;
  // Handed to the claims as their callback. A test compares `completed` to see whether the service
  // called back or kept silent.
  std::function<void()> count = [this] { ++completed; };
};

}  // namespace

// The raffle's crate lies in the same box as the prize of the phase.
TEST_F(Claims, APhasesBoxLooksAsTheServerSaysAndElseLikeItsTier) {
  for (const char* look : {"LOOTBOX_RAFFLE", ""}) {
    server.On("/api/event/claim/v2", 200,
              R"({"lootboxReward":{},"lootboxVisual":")" + std::string(look) +
                  R"(","state":{"id":"E","phases":[{"id":"P","bestTimeMillis":9,)"
                  R"("rewardTiers":{"tiers":[{"time":10,"lootboxVisual":"LOOTBOX_SMALL"}]}}]}})");
    // The event passed in has nothing but its id, so the phase and its tier come from the answer.
    // The best time of 9 lies within the tier's 10, and the tier's LOOTBOX_SMALL is what the box
    // falls back to.
    EventService::Async_ClaimPhase(*client, {.id = "E"}, "P");
    Settle();
    ASSERT_TRUE(EventService::LastEventClaimResponse());
    EXPECT_EQ(EventService::LastEventClaimResponse()->lootboxVisual, *look ? look : "LOOTBOX_SMALL");
  }
}

// Two claims of 5 make 10 before anything is sent. The answers name the same 5 each, and crediting
// them again would make 20.
TEST_F(Claims, MoneyIsCreditedAtOnceAndNotAgainWithTheAnswer) {
  const char* answer = R"({"rewards":{"currencies":{"HARD_CURRENCY":5}},"achievementState":{"score":9}})";
  server.On("/api/reputationTrack/claim", 200, answer);
  server.On("/api/achievements/reward/claim", 200, answer);
  const RewardTrackItemBase gold = Item("HARD_CURRENCY", "5");
  LootboxService::Async_SendClaim_RepTrack(*client, 60, &gold, count);
  AchievementsService::Async_ClaimReward(*client, gold, 30, count);
  AchievementsService::Async_ClaimReward(*client, Item("UNLOCK_TRICK"), 40, count);
  EXPECT_EQ(Gold(), 10);
  // Two requests for three claims: that for UNLOCK_TRICK isn't sent at all.
  EXPECT_THAT(Settle(), ElementsAre("/api/reputationTrack/claim?playerReputation=60",
                                    "/api/achievements/reward/claim?score=30"));
  EXPECT_EQ(Gold(), 10);
  EXPECT_EQ(completed, 0);
  // The achievement state in the answer is still taken over, although its currencies are not
  // credited a second time.
  EXPECT_EQ(AchievementsService::AchievementTrack()->score, 9);
  EXPECT_FALSE(LootboxService::LastRewards());
}

// Each device knows only what it has collected itself.
TEST_F(Claims, MoneyThatAnotherDeviceHasCollectedIsTakenBack) {
  // Takes the fixture's player out, because this test works on the record that the fetch brings.
  DataContext::Current().player = nullptr;
  server.On("/api/game/data", 200, R"({"playerName":"Ada","currencies":{"HARD_CURRENCY":7}})");
  for (const char* claim : {"/api/reputationTrack/claim", "/api/event/rewardTrack/claim"})
    server.On(claim, 200, R"({"rewards":{}})");
  PlayerDataService::Async_GetPlayerData(*client);
  Settle();
  auto gold = [] { return PlayerDataService::PlayerData()->GetCurrency("HARD_CURRENCY"); };
  EventRewardTrackItemData prize;
  // Assigns just the base part; the event's own fields keep their defaults.
  static_cast<RewardTrackItemBase&>(prize) = Item("HARD_CURRENCY", "5");
  const RewardTrackItemBase row = prize;
  const std::function<void()> claims[] = {
      [&] { LootboxService::Async_SendClaim_RepTrack(*client, 60, &row); },
      [&] { EventService::Async_ClaimEventRewardTrack(*client, prize, {}); }};
  for (const auto& claim : claims) {
    // Credits at once, 7 + 5 = 12. The answer's rewards are empty, so nothing was paid for this
    // claim, and after a second request the balance is the server's 7 again.
    claim();
    EXPECT_EQ(gold(), 12);
    EXPECT_EQ(Settle().size(), 2u);
    EXPECT_EQ(gold(), 7);
  }
  DataContext::Current().player = nullptr;
}

// The first answer doesn't know of what he has done while it was under way.
TEST_F(Claims, ARecordIsAskedForAgainWhenThePlayerHasDoneSomethingMeanwhile) {
  DataContext::Current().player = nullptr;
  server.On("/api/game/data", 200, R"({"playerName":"Ada"})");
  PlayerDataService::Async_GetPlayerData(*client);
  // Has to come before Settle, while the fetch is still open; otherwise there would be no reason
  // for a second one.
  PlayerDataService::SendSetPlayerName("Bea");
  // Contains and not ElementsAre, because requests other than those for the record may be in the
  // list.
  EXPECT_THAT(Settle(), Contains("/api/game/data").Times(2));
  DataContext::Current().player = nullptr;
}

TEST_F(Claims, ABoxReachesTheRecordAlthoughItsPageHasClosed) {
  const char* answer =
      R"({"rewards":{"currencies":{"HARD_CURRENCY":5},"gameEvents":["E"]},"achievementState":{"score":9}})";
  server.On("/api/reputationTrack/claim", 200, answer);
  server.On("/api/achievements/reward/claim", 200, answer);
  // Must be in the tables before the answer arrives, whose game event E then unlocks the Gear
  // flag.
  DataContext::Current().tables->Parse("game_flag_conditions",
                                       R"([{"condition":"E","unlockGameFlags":"Gear"}])");
  const RewardTrackItemBase box = Item("LOOTBOX_SMALL");
  // Stop ends the call that the page would be waiting for. The contents are credited nevertheless,
  // but `count` isn't called.
  LootboxService::Async_SendClaim_RepTrack(*client, 60, &box, count).Stop();
  EXPECT_EQ(Settle().size(), 1u) << "the server knows of the game event already";
  EXPECT_EQ(Gold(), 5);
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::Gear));
  EXPECT_EQ(completed, 0);

  AchievementsService::SetTracker(this);
  AchievementsService::Async_ClaimReward(*client, Item("LOOTBOX_EPIC"), 30, count);
  Settle();
  // Unlike money, a box is credited when the answer comes: 5 from the first and 5 from this one.
  EXPECT_EQ(Gold(), 10);
  EXPECT_EQ(completed, 1);
  // The first answer carried a score as well, but no tracker was set at that time.
  EXPECT_THAT(tracked, ElementsAre(9));
  EXPECT_EQ(LootboxRewardsHandler::lastLootboxVisual, "LOOTBOX_EPIC");
  EXPECT_TRUE(LootboxService::LastRewards());
}

TEST_F(Claims, AnAchievementsLevelIsClaimedByItsNumber) {
  // The ampersand in the id would split the query if it weren't escaped, which the request below
  // shows as %26.
  server.On("/api/achievements", 200, R"({"score":1,"progress":[{"id":"a&b","level":2}]})");
  server.On("/api/achievements/claim", 200, R"({"achievementState":{"score":11}})");
  Flags::SetFlags({"Achievements"});
  AchievementsService::SetTracker(this);
  AchievementsService::Async_GetAchievements(*client);
  // The call returns before its answer is there, so readers have to wait for this flag.
  EXPECT_FALSE(AchievementsService::AchievementsReady);
  Settle();
  EXPECT_TRUE(AchievementsService::AchievementsReady);
  EXPECT_EQ(AchievementTrack::GetAchievementProgressById("a&b")->level, 2);

  AchievementsService::Async_ClaimAchievement(*client, "a&b", 2, count);
  EXPECT_THAT(Settle(), ElementsAre("/api/achievements/claim?achievementId=a%26b&level=2"));
  // The fetched score of 1 goes into the state without reaching the tracker; the 11 of the claim
  // reaches it.
  EXPECT_THAT(tracked, ElementsAre(11)) << "a fetch announces nothing";
  EXPECT_EQ(AchievementsService::AchievementTrack()->score, 11);
  EXPECT_EQ(completed, 1);
}

// The answer for an ad may carry an achievement state too, and it reaches the tracker just as that
// of a claim does.
TEST_F(Claims, AVideoCountsForAchievementsAtOnce) {
  server.On("/api/ad/reward", 200, R"({"achievementState":{"score":3}})");
  Flags::SetFlags({"Achievements"});
  AchievementsService::SetTracker(this);
  AdService::Async_GetRewardsForAd(*client, {}, {});
  Settle();
  EXPECT_THAT(tracked, ElementsAre(3));
}

TEST_F(Claims, AStateFromBeforeTheLastClaimDoesntOfferItsRewardAgain) {
  server.On("/api/achievements", 200, R"({"score":50})");
  server.On("/api/achievements/reward/claim", 200, R"({"achievementState":{"score":50,"claimed":[30]}})");
  AchievementsService::Async_GetAchievements(*client);
  Settle();
  // Set after the fetch, so `tracked` can only hold what the claims bring.
  AchievementsService::SetTracker(this);
  // Both claims are under way together. An answer that lists 30 alone would offer 40 again if it
  // were applied while the second is still open, so one announcement is expected for the two.
  for (int score : {30, 40})
    AchievementsService::Async_ClaimReward(*client, Item("HARD_CURRENCY", "5"), score, {});
  EXPECT_EQ(Settle().size(), 2u);
  EXPECT_EQ(tracked.size(), 1u) << "only the last answer knows of both";
}

class UselessAnswers : public Claims, public testing::WithParamInterface<const char*> {};
// Three bodies that arrive with status 200 and are still no use: one is no JSON, one is JSON
// without an object, and one is an object without the state.
INSTANTIATE_TEST_SUITE_P(Each, UselessAnswers, testing::Values("<html>", "null", "{}"));

TEST_P(UselessAnswers, AreReportedWithTheOperationsCode) {
  server.On("/api/achievements/claim", 200, GetParam());
  AchievementsService::Async_ClaimAchievement(*client, "a", 0, count);
  Settle();
  EXPECT_THAT(errors, ElementsAre(EndsWith(" 6510")));
  // The callback stands for success, so a useless answer must not trigger it.
  EXPECT_EQ(completed, 0);
}

TEST_F(Claims, AFailedFetchOfAchievementsStillEnds) {
  server.On("/api/achievements", 400, "");
  AchievementsService::Async_GetAchievements(*client);
  // Ready means that the fetch is over, not that it succeeded. Otherwise whoever waits for it
  // would wait forever after an error.
  EXPECT_TRUE(RunUntil([] { return AchievementsService::AchievementsReady; }));
  // Code that runs once the flag is set must therefore still expect a null track.
  EXPECT_EQ(AchievementsService::AchievementTrack(), nullptr);
}

TEST_F(Claims, ACardIsFetchedMadeOrNotFound) {
  server.On("/api/game/card", [](const ScriptedServer::Seen& request, httplib::Response& response) {
    // The body is the same in both cases, so it is the status alone that tells a missing card from
    // a found one.
    response.status = request.target.ends_with("membershipId=2") ? 404 : 200;
    response.set_content(R"({"playerName":"Ada"})", "application/json");
  });
  PlayerCardService::Async_GetPlayerCard_PublicId(*client, "a b");
  EXPECT_THAT(Settle(), ElementsAre("/api/game/card?publicId=a%20b"));
  EXPECT_EQ(PlayerCardService::LastCardData()->playerName, "Ada");

  // No request goes out here. The card from before is dropped all the same, and that doesn't count
  // as not found.
  PlayerCardService::Async_GetPlayerCard_Ghost(*client, "");
  EXPECT_THAT(Settle(), ElementsAre());
  EXPECT_FALSE(PlayerCardService::LastCardData() || PlayerCardService::CardNotFound());

  PlayerCardService::Async_GetPlayerCard_TeamMember(*client, 1, 2);
  EXPECT_THAT(Settle(), ElementsAre("/api/game/card?teamId=1&membershipId=2"));
  EXPECT_TRUE(PlayerCardService::CardNotFound());
  // A 404 is an ordinary result for a card and isn't reported as an error.
  EXPECT_THAT(errors, ElementsAre());

  player.playerName = "Me";
  // Makes the card from the player's own record without Settle, and so also has to reset the
  // not-found state that the last fetch left.
  PlayerCardService::GetPlayerCard_PlayerData();
  EXPECT_FALSE(PlayerCardService::CardNotFound());
  EXPECT_EQ(PlayerCardService::LastCardData()->playerName, "Me");
}
