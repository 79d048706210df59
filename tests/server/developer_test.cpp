/*
 * Drives the developer requests and bot commands of a running server from a client, and compares
 * the account and the clock before and after. The fixture turns the developer option on before a
 * server starts; a test that needs other options changes them and calls Start again, which keeps
 * the stored data. Much of it shows refusals: malformed commands, other people's accounts, and
 * players for whom these requests must seem not to exist.
 */
#include <gmock/gmock.h>
#include <httplib.h>

#include "game/data/tables.h"
#include "server/developer/bot.h"
#include "server/http/routes.h"
#include "server/subjects/subject.h"
#include "tests/server/running_server.h"

using namespace game;

namespace {

struct Parrot : server::Subject, server::TeachesTheBot {
  std::vector<server::BotCommand> BotCommands() const override {
    return {{"say", [](server::Request&, const server::BotArguments& said) { return said.target; }}};
  }
};
// No test names Parrot itself, so its command reaches the bot through this line.
SUBJECT(Parrot);

class Developer : public RunningServer {
 protected:
  Developer() { options.developer = true; }

  // The command goes into the JSON as it stands, so it must hold no quote or backslash.
  static PlayerClient::Answer Bot(PlayerClient& client, const std::string& command) {
    return client.Post("/api/dev/bot/run?simulate=false", "{\"command\":\"" + command + "\"}");
  }
  // Reads the header of a request that needs no account. Without the header, stoll throws and the
  // test fails.
  int64_t ServerTime() {
    return std::stoll(
        httplib::Client("127.0.0.1", server->port()).Get("/variables")->get_header_value("Server-Time"));
  }
  // Parses a table from the content folder without asking the server, so that an account can be
  // compared with what the table itself lists.
  static Tables Shipped(const std::string& type) {
    Tables tables;
    tables.Parse(type, *engine::ReadFile(std::string(CONTENT_DIR) + "/tables/" + type + ".json"));
    return tables;
  }
};

}  // namespace

// On his own machine; or as a friend, whom it takes for a stranger because he calls it by another address
// than his own.
enum class From { Here, Elsewhere };
// `what` becomes part of the test's name, so it may hold only letters, digits and underscores.
struct Ordinary {
  const char* what;
  bool developer, proxy;
  From from;
};
class OrdinaryPlayer : public Developer, public testing::WithParamInterface<Ordinary> {};

TEST_P(OrdinaryPlayer, KnowsNoneOfIt) {
  const Ordinary& way = GetParam();
  options.developer = way.developer;
  options.listen = "0.0.0.0";
  Start();
  const std::string host = way.from == From::Here ? "127.0.0.1" : "127.0.0.2";
  // The public address has to name the port, which is known only when a server has run. So the
  // first start finds a port, and the second takes it again with the address set.
  if (way.proxy) {
    options.port = server->port();
    options.address = "http://" + host + ":" + std::to_string(options.port);
    Start();
  }
  PlayerClient client(server->port(), 0, host);
  client.Login();
  const std::string before = client.Get("/api/game/data").body;
  int asked = 0;
  // Goes through the server's own list, so a new developer route is tested here without being
  // added by hand.
  for (const server::Route& route : server::AllRoutes()) {
    // The two requests of a race have kept their path from the early days.
    if (!route.path.starts_with("/api/dev/") || route.path == "/api/dev/opponents" ||
        route.path == "/api/dev/record")
      continue;
    // One request fits all routes: each picks the parameters that it knows. A route that did
    // answer would give another status, or leave a trace in the account or the clock, which are
    // compared below.
    std::string target = std::string(route.path) + "?change=5&advance=5&code=403";
    auto answer =
        route.method == "GET" ? client.Get(target) : client.Post(target, R"({"command":"1 add cash 5"})");
    EXPECT_EQ(answer.status, 404) << route.path;
    ++asked;
  }
  // Without this, the test would also pass if the loop had skipped all routes.
  EXPECT_GT(asked, 5);
  EXPECT_EQ(client.Get("/api/game/data").body, before);
  // The clock stands still between the announcement and a finish after 500 ms, and an ordinary
  // player gets 409 for that.
  const std::string race = PlayerClient::NewRace();
  client.Announce(race);
  EXPECT_EQ(client.Finish(race, 500, 1).status, 409);
  EXPECT_EQ(ServerTime(), now);
}
// Only the first has the option off. The other two have it on, and differ in how the server is
// reached and which address it has been given.
INSTANTIATE_TEST_SUITE_P(, OrdinaryPlayer,
                         testing::Values(Ordinary{"PlainServer", false, false, From::Here},
                                         Ordinary{"FriendsMachine", true, false, From::Elsewhere},
                                         Ordinary{"BehindAProxy", true, true, From::Here}),
                         [](const auto& info) { return info.param.what; });

TEST_F(Developer, ASubjectBringsItsOwnCommands) {
  PlayerClient client = NewPlayer();
  // The number in front names the account that the command is for; this client has the first one.
  EXPECT_EQ(Bot(client, "1 say hello").body, "hello");
}

TEST_F(Developer, TheClockGoesAheadForGood) {
  PlayerClient client = NewPlayer();
  EXPECT_EQ(client.Post("/api/dev/clock?advance=90").status, 200);
  // The same request sent once more is answered again but not carried out again: the lead below
  // counts 90 seconds once, 86,490 in all, and not 86,580.
  EXPECT_EQ(client.PostAgain("/api/dev/clock?advance=90").status, 200);
  EXPECT_EQ(Bot(client, "1 increment game day 1").status, 200);
  const int64_t lead = 86400 + 90;
  EXPECT_EQ(ServerTime(), now + lead);
  EXPECT_EQ(client.Post("/api/dev/clock?advance=-5").status, 400);
  EXPECT_EQ(Bot(client, "1 increment game day 2000000000").status, 400);

  // The lead has to outlast both the restart and the developer option. The 7 seconds show that the
  // clock runs on from there and doesn't stand at a stored time.
  options.developer = false;
  Start();
  now += 7;
  EXPECT_EQ(ServerTime(), now + lead);
  EXPECT_EQ(NewPlayer().Player().dateJoined, now + lead) << "the rules go by the same clock";
}

TEST_F(Developer, TheBotGivesWhatItIsAskedFor) {
  PlayerClient client = NewPlayer();
  const PlayerData before = client.Player();
  for (const char* command : {"1 add cash 500", "1 add gold -100000", "1 add store tokens 100",
                              "1 add tech points 7", "1 add tech points KTM_1 3", "1 add flag FreeCamera",
                              "1 add flag FreeCamera", "1 unlock clothes", "1 unlock trail effects"})
    EXPECT_EQ(Bot(client, command).status, 200) << command;

  PlayerData after = client.Player();
  EXPECT_EQ(after.GetCurrency("SOFT_CURRENCY"), before.GetCurrency("SOFT_CURRENCY") + 500);
  // Taking away more than he has ends at zero, not in debt.
  EXPECT_EQ(after.GetCurrency("HARD_CURRENCY"), 0);
  EXPECT_EQ(after.GetCurrency("TOKEN_STORE_CURRENCY"), 100);
  // Points without a tree's name go to both trees that are looked at here, and the named one gets
  // three more: 7 + 3 = 10.
  EXPECT_EQ(after.techTrees["KTM_1"].techPoints, 10);
  EXPECT_EQ(after.techTrees["UNBRANDED_2"].techPoints, 7);
  EXPECT_EQ(std::ranges::count(after.gameFlags, "FreeCamera"), 1);
  const Tables clothes = Shipped("clothing_1_1_0"), trails = Shipped("trail_effects");
  for (const ClothingData& item : clothes.clothing->clothing)
    EXPECT_THAT(after.unlocks, testing::Contains(item.unlockGroup));
  EXPECT_EQ(after.trailEffectTrack.unlockedEffects.size(), trails.trailEffects->trailEffects.size());
}

TEST_F(Developer, TheBotRefusesWhatItCantDo) {
  PlayerClient client = NewPlayer(), other = NewPlayer();
  const std::string before = client.Get("/api/game/data").body + other.Get("/api/game/data").body;
  // The account is checked before the command, so a wrong or absent number gives 403. The 11 shows
  // that the whole number counts and not its first digit. The rest are for his own account, but
  // have no such command, too large an amount, or too many or too few words.
  const std::pair<const char*, int> cases[] = {{"2 add cash 5", 403},
                                               {"11 add cash 5", 403},
                                               {"", 403},
                                               {"1", 400},
                                               {"1 add cashews 5", 400},
                                               {"1 add cash 99999999999", 400},
                                               {"1 add cash a b 5", 400},
                                               {"1 add flag", 400},
                                               {"1 add tech points NO_TREE 5", 400}};
  for (auto [command, status] : cases) EXPECT_EQ(Bot(client, command).status, status) << command;
  EXPECT_EQ(client.Get("/api/game/data").body + other.Get("/api/game/data").body, before);
}

TEST_F(Developer, MakesASeasonedPlayerAndANewOneAgain) {
  Start();
  PlayerClient client(server->port());
  client.Register();
  // Taken right after the registration, because the reset must lead back to exactly these bytes.
  const std::string newcomer = client.Get("/api/game/data").body;
  auto seasoned = PlayerClient::Read<PlayerData>(client.Post("/api/dev/shop/bikes"));
  EXPECT_TRUE(seasoned.bikes.Contains("BIKE_TIER_5_HALBREK_450"));
  EXPECT_FALSE(seasoned.bikes.Contains("TUTORIAL_BIKE_BRESKO"));
  EXPECT_EQ(client.Post("/api/dev/resetAll").status, 200);
  EXPECT_EQ(client.Get("/api/game/data").body, newcomer);
}

TEST_F(Developer, ARiderWithoutABikeCollectsHisRewards) {
  Start();
  PlayerClient client(server->port());
  client.Register();
  client.Post("/api/dev/resetAll");
  client.Post("/api/dev/shop/reputation?change=5000");
  // A copy from before the first claim, since claiming changes the account's own list.
  const std::vector<int> rewards = client.Player().reputationTrack.unclaimed;
  EXPECT_GT(rewards.size(), 10u);
  for (int reward : rewards)
    EXPECT_EQ(client.Post("/api/reputationTrack/claim?playerReputation=" + std::to_string(reward)).status,
              200)
        << reward;
}

TEST_F(Developer, FailsOnRequest) {
  PlayerClient client = NewPlayer();
  // 100 is no error status, so the request itself is refused with 400; the other three come back
  // as asked.
  for (auto [code, status] : {std::pair{401, 401}, {403, 403}, {404, 404}, {100, 400}})
    EXPECT_EQ(client.Get("/api/dev/error?code=" + std::to_string(code)).status, status);
}
