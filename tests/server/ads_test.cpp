/*
 * Watches rewarded videos as one player, for fuel and for doubling what a race paid. A race is
 * announced, which brings the offer, then finished under the same uuid, and the doubling request
 * names that uuid. The tests move the clock `now` themselves, so rides and daily limits pass
 * without waiting.
 */
#include "game/data/player/fuel_for_video.h"
#include "game/data/races/ghosts.h"
#include "game/data/rewards/shop.h"
#include "server/storage/database.h"
#include "tests/server/running_server.h"

using namespace game;

namespace {

constexpr int kDay = 24 * 3600;

class Ads : public RunningServer {
 protected:
  std::string Race(const std::string& uuid) const {
    return PlayerClient::NewRace("PVP_LADDER", "TRACK_DESERT_MED_2", "BIKE_TIER_1_KTM_125XC", uuid);
  }
  RaceRewardsPvp Announce(const std::string& uuid) { return *client.Announce(Race(uuid)).raceRewards; }
  // The clock moves 200 s before a ride of 190 s is reported, so the ride fits into the time since
  // its announcement.
  void Finish(const std::string& uuid) {
    now += 200;
    ASSERT_EQ(client.Finish(Race(uuid), 190'000, 4).status, 200);
  }
  // An answer must hold either rewards or an error, never both or neither.
  bool Doubles(const std::string& uuid, const std::string& placement = "DoubleResults") {
    auto answer = PlayerClient::Read<PurchaseResponse>(
        client.Post("/api/ad/reward?location=RaceResults&adPlacement=" + placement + "&identifier=" + uuid));
    EXPECT_NE(answer.rewards.has_value(), answer.error.has_value());
    return answer.rewards.has_value();
  }
  int CansAfterVideo(int amount) {
    return PlayerClient::Read<Fuel>(client.Post("/api/ad/fuel?amount=" + std::to_string(amount)))
        .Compute(now)
        .fuelLeft;
  }
  int Cash() { return client.Player().GetCurrency("SOFT_CURRENCY"); }
  int TechPoints() { return client.Player().techTrees.begin()->second.techPoints; }
  void NextDay() {
    now += kDay;
    client.Refresh();
  }

  PlayerClient client = NewPlayer();
};

TEST_F(Ads, FuelIsLimitedByTheVideoAndByTheDay) {
  int full = client.Player().fuel.capacity;
  EXPECT_EQ(CansAfterVideo(-5), full);
  // A single video gives at most 3 cans, however many are asked for.
  EXPECT_EQ(CansAfterVideo(1000), full + 3);
  EXPECT_EQ(client.PostAgain("/api/ad/fuel?amount=1000").status, 200);
  // The repeated request above added nothing. Video 2 brings full + 4 and video 5 full + 7; videos
  // 6 and 7 stay there, as five a day is the limit.
  for (int video = 2; video <= 7; ++video) EXPECT_EQ(CansAfterVideo(1), full + 2 + std::min(video, 5));
  auto next = [this] {
    return PlayerClient::Read<FuelForVideo>(client.Post("/api/ad/fuel?amount=3")).nextVideo;
  };
  const int64_t midnight = next();
  EXPECT_GT(midnight, now) << "no device offers another one before";
  EXPECT_LE(midnight, now + kDay);
  NextDay();
  // Yesterday's full + 7 and 3 new cans.
  EXPECT_EQ(CansAfterVideo(3), full + 10);
  EXPECT_EQ(next(), 0);
}

TEST_F(Ads, OnlyAFinishedRaceWithAnOfferIsDoubledAndOnlyOnce) {
  RaceRewardsPvp promised = Announce("r");
  ASSERT_TRUE(promised.CanDoubleViaAd());
  EXPECT_EQ(promised.adPlacement->identifier, "r");
  EXPECT_FALSE(Doubles("r")) << "it is still being ridden";
  int cash = Cash(), points = TechPoints();
  Finish("r");
  int prize = Cash() - cash, pointsWon = TechPoints() - points,
      reputation = client.Player().GetPlayerReputation();
  ASSERT_GT(prize, 0);
  ASSERT_GT(pointsWon, 0);

  EXPECT_FALSE(Doubles("other"));
  // Neither a wrong uuid nor a wrong placement may use up the offer, which still works on the next
  // line.
  EXPECT_FALSE(Doubles("r", "FuelPrompt"));
  EXPECT_TRUE(Doubles("r"));
  // The new day lifts the daily limit, so the refusal after it must come from the race having been
  // doubled already.
  NextDay();
  EXPECT_FALSE(Doubles("r"));
  EXPECT_EQ(Cash(), cash + 2 * prize);
  EXPECT_EQ(TechPoints(), points + 2 * pointsWon);
  EXPECT_EQ(client.Player().GetPlayerReputation(), reputation);
}

TEST_F(Ads, ABoosterIsDoubledOnlyWhereItWasUsed) {
  // The account is edited in the database while the server is down; keeping the port lets the same
  // client go on afterwards.
  options.port = server->port();
  server.reset();
  server::Database(options.data / "players.sqlite")
      .Run("UPDATE players SET account = json_set(account, '$.player.boosters', json(?))",
           R"({"oneShot":{"SOFT_CURRENCY":1}})");
  Start();
  client.Refresh();
  // Both races are announced before either is finished, while there is one booster for the two.
  // Each must be doubled by its own prize, boosted or not.
  for (const char* uuid : {"first", "second"}) Announce(uuid);
  for (const char* uuid : {"first", "second"}) {
    const int before = Cash();
    Finish(uuid);
    const int prize = Cash() - before;
    EXPECT_TRUE(Doubles(uuid));
    EXPECT_EQ(Cash(), before + 2 * prize) << uuid;
  }
}

TEST_F(Ads, OffersThatWereSavedUpDoNotBeatTheDailyLimit) {
  for (const char* uuid : {"1", "2", "3", "4", "5", "6"}) {
    EXPECT_TRUE(Announce(uuid).CanDoubleViaAd());
    Finish(uuid);
  }
  for (const char* uuid : {"1", "2", "3", "4", "5"}) EXPECT_TRUE(Doubles(uuid));
  EXPECT_FALSE(Doubles("6"));
  EXPECT_FALSE(Announce("7").CanDoubleViaAd());
  NextDay();
  EXPECT_TRUE(Announce("8").CanDoubleViaAd());
}

}  // namespace
