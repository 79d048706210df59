/*
 * Drives a whole GameServer over HTTP as the game would: registration and sessions, payments,
 * races, recordings for other players and accounts from a login service. The tests send requests
 * through PlayerClients and then often read the player again, because what the server has kept
 * counts more than the answer. The fixture starts a server with the default options. A test that
 * needs others changes `options` and calls Start before it makes its clients, since a client holds
 * the port of the server it was made for. The clock moves only when a test changes `now`.
 */
#include <gtest/gtest.h>
#include <httplib.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>

#include <set>

#include "engine/core/temporary_folder.h"
#include "engine/net/encoding.h"
#include "game/data/data_context.h"
#include "game/data/player/player_card.h"
#include "game/data/races/ghosts.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/tables.h"
#include "server/http/game_server.h"
#include "tests/server/career.h"
#include "tests/server/made_up_ride.h"
#include "tests/server/running_server.h"

using namespace game;

namespace {

constexpr const char* kLevel = "TRACK_DESERT_MED_2";
constexpr const char* kBike = "BIKE_TIER_1_KTM_125XC";

// The same uuid gives the same race again, and so Announce and Finish can each call this and still
// mean one race.
std::string Race(const std::string& uuid, const std::string& mode = "PVP_LADDER") {
  return PlayerClient::NewRace(mode, kLevel, kBike, uuid);
}

// Equal times must give equal bytes, since the tests compare downloads and checksums with a second
// call.
std::string Recording(int milliseconds) { return MadeUpRide(CourseLength(kLevel), milliseconds); }

// The race is built once and kept in a variable, because the finish has to name the race that was
// announced.
void Ride(PlayerClient& rider, int milliseconds, const std::string& mode = "PVP_LADDER") {
  const std::string race = PlayerClient::NewRace(mode, kLevel, kBike);
  rider.Announce(race);
  rider.Finish(race, milliseconds, 1, Recording(milliseconds));
}

// An entry of the list of tables that the game downloads at its start. The version is the SHA-256
// of the table's text.
struct ListedTable {
  FIELDS(ListedTable, type, jsonUrl, name, version)
  std::string type, jsonUrl, name, version;
};

class Server : public RunningServer {
 protected:
  // Started at once, so that a test may ask for the port without calling NewPlayer first.
  Server() { Start(); }
};

}  // namespace

TEST_F(Server, ANewPlayerBeginsWithTheTutorial) {
  PlayerClient client(server->port());
  client.Register();
  PlayerData player = client.Player();
  EXPECT_EQ(player.FtueProgress(), FTUEProgress::NotStarted);
  EXPECT_EQ(player.language, "");
  EXPECT_TRUE(player.bikes.empty());
  client.Post("/api/gameFlags?condition=FTUE_START");
  // Asks for the player again: the copy above was read before the tutorial began and is still used
  // below.
  EXPECT_THAT(client.Player().gameFlags, testing::IsSupersetOf({"Cornering", "LandingBoost", "BigAir"}))
      << "he rides his first races before the tutorial ends";
  EXPECT_FALSE(player.characterCustomization.male.clothing.empty());
  EXPECT_GT(player.fuel.value, 0);
  const ProfileDatabase& icons = DataManager::PlayerProfileDatabase();
  // An unknown id would get the fallback sprite, so a different sprite shows that the icon exists.
  EXPECT_NE(icons.FindSprite(player.icon.id), icons.fallbackSprite);
  // A colour is stored with both its key and its value, and the two have to agree.
  for (const ColorData& color : {player.icon.foregroundColor, player.icon.backgroundColor})
    EXPECT_EQ(engine::PrintText(icons.FindColor(color.key)), engine::PrintText(color.Color()));
}

TEST_F(Server, ADeviceWhoseAnswerGotLostIsRegisteredOnce) {
  PlayerClient device(server->port());
  // The answer is thrown away, as if it had been lost. The login after it must reach player 1 and
  // not make a second one, and the next client then becomes player 2.
  device.Post("/register", R"({"deviceId":"d"})");
  device.Login();
  EXPECT_EQ(device.Player().id, "1");
  EXPECT_EQ(NewPlayer().Player().id, "2") << "from now on the id alone opens nothing";
}

TEST_F(Server, SendsAnOutdatedGameToTheStore) {
  PlayerClient client = NewPlayer();
  client.token = client.refreshToken;
  EXPECT_EQ(client.Post("/access/refresh?clientVersion=7.10.3").status, 442);
  // Versions must be compared number by number: as text, "10.0" would sort before "7.10.3" and be
  // turned away.
  EXPECT_EQ(client.Post("/access/refresh?clientVersion=10.0").status, 200);
}

TEST_F(Server, TheTutorialGivesItsPresentsOnce) {
  options.developer = true;
  Start();
  PlayerClient client(server->port());
  client.Register();
  client.Post("/api/tutorial/ftue?stepCompleted=100");
  PlayerData before = client.Player();
  EXPECT_EQ(before.FtueProgress(), 100);

  // The coupon doesn't fit every bike, and a refusal doesn't use it up: the next claim still
  // succeeds. After that one it is spent, even for another bike of the first tier.
  EXPECT_EQ(client.Post("/api/bikes/claim?coupon=FTUE&bikeId=BIKE_TIER_5_HALBREK_450").status, 409);
  EXPECT_EQ(client.Post(std::string("/api/bikes/claim?coupon=FTUE&bikeId=") + kBike).status, 200);
  EXPECT_EQ(client.Post("/api/bikes/claim?coupon=FTUE&bikeId=BIKE_TIER_1_UNBRANDED_125").status, 409);
  std::string upgrade = std::string("/api/bikes/upgrades?coupon=FTUE&bikeId=") + kBike;
  // The first upgrade is a present and leaves all currencies as they were.
  client.Post(upgrade, R"({"engineLevel":1})");
  EXPECT_EQ(client.Player().currencies, before.currencies);
  // The body names the levels wanted and not the steps. The engine is already at 1, so only the
  // tires are new, and this time they cost money in spite of the coupon.
  client.Post(upgrade, R"({"engineLevel":1,"tiresLevel":1})");
  EXPECT_LT(client.Player().GetCurrency("SOFT_CURRENCY"), before.GetCurrency("SOFT_CURRENCY"));
}

// All that a start asks for, in its order.
TEST_F(Server, AnswersTheRequestsOfAGameStart) {
  PlayerClient client = NewPlayer();
  auto assets =
      PlayerClient::Read<std::vector<ListedTable>>(client.Get("/download/assets?clientVersion=8.0.0"));
  EXPECT_GE(assets.size(), 25u);
  Tables tables;
  for (const ListedTable& asset : assets) {
    // Drops the host from the address, as the client asks its own server by path.
    std::string path = asset.jsonUrl.substr(asset.jsonUrl.find("/storage"));
    std::string text = client.Get(path).body;
    EXPECT_EQ(engine::Sha256Hex(text), asset.version) << asset.type;
    // Parsed by the game's own code, so a table must not only arrive intact but also be readable
    // to the game.
    EXPECT_TRUE(tables.Parse(asset.type, text)) << asset.type;
  }
  EXPECT_FALSE(tables.levels->empty());
  for (const char* target : {"/ageCheck", "/api/team", "/api/events/", "/api/storyline", "/api/achievements"})
    EXPECT_EQ(client.Get(target).status, 200) << target;
  for (const char* target :
       {"/api/gameFlags?condition=PLAYERDATA_LOADED_FTUE_NOT_STARTED", "/api/game/socials", "/api/stores",
        "/api/custom-events/get-events", "/api/challenge/daily", "/api/season"})
    EXPECT_EQ(client.Post(target).status, 200) << target;
}

TEST_F(Server, LetsNobodyElseIn) {
  PlayerClient client = NewPlayer();
  // Kept for the last check, since the loop overwrites the client's token.
  std::string token = client.token;
  // Without the developer option the address answers as if it didn't exist.
  EXPECT_EQ(client.Post("/api/dev/shop/currencies").status, 404) << "only for developers";
  EXPECT_EQ(client.Post("/api/game/data").status, 405);
  EXPECT_EQ(client.Get("/api/nothing").status, 404);
  EXPECT_EQ(client.Post("/api/game/socials", "{\"a\":\"" + std::string(100000, 'x') + "\"}").status, 413);
  // The last two are genuine tokens of this player, but they serve to get a session and don't open
  // the game's data themselves.
  for (const std::string& wrong :
       {std::string(), std::string("guess"), client.refreshToken, client.permanentToken}) {
    client.token = wrong;
    EXPECT_EQ(client.Get("/api/game/data").status, 401);
  }
  // A bare HTTP client, because PlayerClient signs its requests. The token is valid here and the
  // Mac is not, hence 403 and not 401.
  httplib::Client unsigned_("http://127.0.0.1:" + std::to_string(server->port()));
  httplib::Headers headers{{"authorization", "Bearer " + token}, {"Seq", "1"}, {"Mac", std::string(64, '0')}};
  EXPECT_EQ(unsigned_.Get("/api/game/data", headers)->status, 403);
}

TEST_F(Server, ManyStartsEndTheOldSessionsOnly) {
  PlayerClient client = NewPlayer();
  const std::string first = client.token;
  // Puts the first token back into the client before it asks; the next Refresh replaces it again.
  auto statusOfFirst = [&client, &first] {
    client.token = first;
    return client.Get("/ageCheck").status;
  };
  // The clock stands still here, so all these sessions are equally old and none may push out the
  // first.
  for (int i = 0; i < 12; ++i) client.Refresh();
  EXPECT_EQ(statusOfFirst(), 200) << "it is as new as the others";
  // Now each start is one second later than the one before. The first session becomes the oldest
  // and gives way to the newer ones, although only twenty seconds have passed.
  for (int i = 0; i < 20; ++i, ++now) client.Refresh();
  EXPECT_EQ(statusOfFirst(), 401);
}

TEST_F(Server, GrantsToDevelopers) {
  options.developer = true;
  Start();
  PlayerClient client = NewPlayer();
  PlayerData before = client.Player();
  auto granted = PlayerClient::Read<PlayerData>(client.Post("/api/dev/shop/currencies"));
  EXPECT_GT(granted.GetCurrency("HARD_CURRENCY"), before.GetCurrency("HARD_CURRENCY"));
  granted = PlayerClient::Read<PlayerData>(client.Post("/api/dev/shop/reputation?change=500"));
  EXPECT_EQ(granted.GetPlayerReputation(), before.GetPlayerReputation() + 500);
  // The league has to follow the reputation in the same step.
  EXPECT_NE(granted.reputationTrack.league, before.reputationTrack.league);
  // Far more than he has: the reputation stops at 0 and doesn't become negative.
  granted = PlayerClient::Read<PlayerData>(client.Post("/api/dev/shop/reputation?change=-2000000000"));
  EXPECT_EQ(granted.GetPlayerReputation(), 0);
  // This number doesn't fit into 32 bits and is refused as malformed, not cut short.
  EXPECT_EQ(client.Post("/api/dev/shop/reputation?change=99999999999").status, 400);
}

TEST_F(Server, ARepeatedRequestIsBookedOnce) {
  PlayerClient client = NewPlayer();
  int cash = client.Player().GetCurrency("SOFT_CURRENCY");
  std::string upgrade = std::string("/api/bikes/upgrades?bikeId=") + kBike, levels = R"({"engineLevel":1})";
  client.Post(upgrade, levels);
  int left = client.Player().GetCurrency("SOFT_CURRENCY");
  EXPECT_LT(left, cash);

  client.Announce(Race("r1"));
  PlayerClient::Answer first = client.Finish(Race("r1"), 50000, 1);
  // With the same sequence number the server must repeat its first answer and not pay a second
  // time.
  --client.sequence;  // the same request again, as after a lost answer
  EXPECT_EQ(client.Finish(Race("r1"), 50000, 1).body, first.body);
  int won = client.Player().GetCurrency("SOFT_CURRENCY") - left;
  EXPECT_GT(won, 0);
  // These two are new requests with numbers of their own. The first names a race already paid, the
  // second one that was never announced, and neither may bring money, however good the time.
  client.Finish(Race("r1"), 49000, 1);
  client.Finish(Race("never announced"), 49000, 1);
  EXPECT_EQ(client.Player().GetCurrency("SOFT_CURRENCY"), left + won);

  // A new start counts from one again and must not get old answers.
  client.Refresh();
  // The next request is number 1 again, a number the earlier session has used as well. The tires
  // prove that it was really carried out and not answered from memory.
  client.sequence = 0;
  client.Post(upgrade, R"({"engineLevel":1,"tiresLevel":1})");
  EXPECT_EQ(client.Player().bikeUpgrades[kBike].tiresLevel, 1);
}

// The game credits a race itself before the server hears of it. Both must reach the same record.
TEST_F(Server, BooksARaceAsTheGameDoes) {
  PlayerClient client = NewPlayer();
  // The context is global to the process and is set up here as the game's side: tables, player and
  // clock.
  DataContext& game = DataContext::Current();
  for (std::string_view type : Tables::AssetTypes())
    game.tables->Parse(type, *engine::ReadFile(std::filesystem::path(CONTENT_DIR) / "tables" /
                                               (std::string(type) + ".json")));
  // The game's own copy. The code of the game changes it in place through the pointer, while the
  // server keeps its record separately.
  PlayerData mine = client.Player();
  game.player = &mine;
  game.now = [this] { return now.load(); };

  // Places count from zero: 0 is a win and 3 the last of four. The server is told the place
  // counted from one.
  for (int place : {0, 2, 0, 3, 0}) {
    RaceEvent::CreateNewRaceEvent(kLevel, GameMode::PvpLadder, 3, true, "");
    std::string uuid = RaceEvent::Current()->Uuid;
    // The game takes the fuel from its copy before it asks the server, and both must then have the
    // same amount left.
    Fuel::ConsumeFuel();
    auto opponents = client.Announce(Race(uuid));
    EXPECT_EQ(opponents.fuel.Compute(game.Now()).fuelLeft, Fuel::GetCurrentFuelValue().fuelLeft);
    EXPECT_EQ(opponents.raceRewards->placement.size(), 4u);
    // Only the computed amount was compared above; from here on the copy goes on with the server's
    // own record.
    mine.fuel = opponents.fuel;
    RaceEvent::Current()->RaceRewardsPvp = opponents.raceRewards;
    const std::vector<int> times = TimesOf(client, opponents.opponents);
    // A win is one millisecond faster than the first time. Place 2 is times[1] + 1, just behind
    // the second opponent, so that place and time agree.
    const int time = place == 0 ? times.front() - 1 : times[place - 1] + 1;

    // The game books the race on its own first, and only then takes in what the server answers.
    RaceEndHook::Hook_GetRaceRewards(place);
    mine.UpdateGamePlayStatistics(place == 0);
    mine.Hook_SentGhostDataResponse(
        PlayerClient::Read<SendGhostDataResponse>(client.Finish(Race(uuid), time, place + 1)));
    RaceEvent::Clear();
  }
  const PlayerData known = client.Player();  // calendar and events begin beside the races
  mine.SyncLoyaltyTrackState(known.loyaltyTrackState);
  mine.eventPromo = known.eventPromo;
  // The whole record is compared as text, so a difference in any field that is written out fails
  // the test.
  EXPECT_EQ(engine::ToJson(mine), client.Get("/api/game/data").body);
  // Equal records would prove little if the races had changed nothing.
  EXPECT_GT(mine.GetPlayerReputation(), 0);
}

TEST_F(Server, ARaceTakesItsFuelOnceAndAnEmptyTankStartsNone) {
  PlayerClient client = NewPlayer();
  auto begin = [&](const std::string& uuid) { return client.Announce(Race(uuid)); };
  const Fuel full = client.Player().fuel;
  // Each race has an id of its own and takes one unit, until the tank is empty.
  for (int i = 0; i < full.capacity; ++i)
    ASSERT_FALSE(begin(std::to_string(i)).raceRewards->placement.empty());
  // Race "0" has paid its fuel already, so it can be announced again with an empty tank and still
  // has its prize. An unknown race gets 409 at the same moment.
  EXPECT_FALSE(begin("0").raceRewards->placement.empty()) << "after a crash a race is still paid for";
  EXPECT_EQ(client.Post("/api/dev/opponents?" + Race("empty")).status, 409);

  // Just long enough for one unit to come back.
  now += full.timeOne;
  EXPECT_FALSE(begin("refilled").raceRewards->placement.empty());
  client.Finish(Race("refilled"), 50000, 1);
  EXPECT_EQ(client.Player().statistics.gameplay.racesWon, 1);
  EXPECT_TRUE(begin("refilled").raceRewards->placement.empty()) << "its prize has been paid";
}

TEST_F(Server, RefusesWhatCantBePaidAndBooksNothingOfIt) {
  PlayerClient client = NewPlayer();
  const std::string bike = kBike, before = client.Get("/api/game/data").body;
  // Each is well formed but can't be granted. The second asks for an engine level that he could
  // pay for together with a rank that he can't have, and must be refused as a whole.
  const std::pair<std::string, const char*> requests[] = {
      {"/api/bikes/upgrades?bikeId=" + bike, R"({"engineLevel":5})"},
      {"/api/bikes/upgrades?bikeId=" + bike, R"({"engineLevel":1,"bikeRank":1})"},
      {"/api/bikes/upgrades?bikeId=BIKE_TIER_1_KTM_85SX", R"({"engineLevel":1})"},
      {"/api/bikes/unlock?bikeId=BIKE_TIER_1_KTM_85SX", "{}"},
      {"/api/bikes/purchase?bikeId=BIKE_TIER_1_KTM_85SX", "{}"},
      {"/api/bikes/purchase?bikeId=BIKE_TIER_1_UNBRANDED_125", "{}"},
      {"/api/bikes/claim?bikeId=BIKE_TIER_1_KTM_85SX&coupon=FTUE", "{}"},
      {"/api/bikes/skins/purchase?purchaseMode=Currency&skinId=" + bike + "_NIGHTFALL", "{}"},
      {"/api/mentors/upgrade?mentorId=NOBODY&toLevel=2", "{}"}};
  for (const auto& [target, body] : requests)
    EXPECT_EQ(client.Post(target, body).status, 409) << target << body;
  // The player's data must be the same to the last character.
  EXPECT_EQ(client.Get("/api/game/data").body, before);
  // A bike that doesn't exist is a bad request, unlike one that he merely can't have yet.
  EXPECT_EQ(client.Post("/api/bikes/unlock?bikeId=none").status, 400);

  // He may not wear the goggles. They are left out, and the rest of the outfit is still taken
  // over.
  client.Post(
      "/api/game/characterCustomization",
      R"({"selectedGender":"female","female":{"clothing":["CLOTHING_GOGGLES_VIOLET","CLOTHING_HELMET_CORVO"]}})");
  EXPECT_EQ(client.Player().characterCustomization.female.clothing,
            std::vector<std::string>{"CLOTHING_HELMET_CORVO"});
}

TEST_F(Server, RewardsAreCollectedOnce) {
  PlayerClient client = NewPlayer();
  client.Announce(Race("r"));
  client.Finish(Race("r"), 50000, 1);
  PlayerData before = client.Player();
  // The win has brought him to the step at 10 points, which the claim below names.
  ASSERT_THAT(before.reputationTrack.unclaimed, testing::Contains(10));
  const std::string claim = "/api/reputationTrack/claim?playerReputation=10";  // money
  client.Post(claim);
  int cash = client.Player().GetCurrency("SOFT_CURRENCY");
  EXPECT_GT(cash, before.GetCurrency("SOFT_CURRENCY"));
  client.Post(claim);
  EXPECT_EQ(client.Player().GetCurrency("SOFT_CURRENCY"), cash);
}

// The build records them: target "ghosts".
TEST_F(Server, EveryLevelHasRidersToRaceAgainst) {
  PlayerClient client = NewPlayer();
  std::string text = *engine::ReadFile(std::filesystem::path(CONTENT_DIR) / "tables/levels.json");
  ASSERT_TRUE(DataContext::Current().tables->Parse("levels", text));
  for (const LevelData& level : *DataContext::Current().tables->levels) {
    // The request names the scene of the level and not its id; the id only labels the failures.
    const GhostDataResponseDev answer = client.Announce(PlayerClient::NewRace("PVP", level.scene));
    ASSERT_EQ(answer.opponents.size(), 3u) << level.id;
    std::set<std::string> names;
    for (const OpponentData& opponent : answer.opponents) {
      names.insert(opponent.playerName);
      EXPECT_EQ(engine::Sha256Hex(client.Download(opponent).body), opponent.checksum);
    }
    EXPECT_EQ(names.size(), 3u) << level.id;
  }
}

TEST_F(Server, KeepsTheBestRecordingForOthers) {
  PlayerClient fast = NewPlayer(), other = NewPlayer();
  fast.Post("/api/game/player", R"({"name":"Ada"})");
  fast.Post("/api/game/player", R"({"name":"<link=\"x\">Ada</link>"})");  // no markup on others' screens
  Ride(other, 46500);                                                     // about as good, so they meet
  // The best of the three rides is the middle one, so keeping the first or the last would be
  // noticed.
  Ride(fast, 52000);
  Ride(fast, 47000);
  Ride(fast, 60000);

  auto answer = other.Announce(Race("r", "PVP"));
  auto ada = std::find_if(answer.opponents.begin(), answer.opponents.end(),
                          [](const OpponentData& opponent) { return opponent.playerName == "Ada"; });
  ASSERT_NE(ada, answer.opponents.end());
  const std::string recording = other.Download(*ada).body;
  // The recording comes back byte for byte as it was sent.
  EXPECT_EQ(recording, Recording(47000));
  EXPECT_EQ(engine::Sha256Hex(recording), ada->checksum);
  EXPECT_EQ(
      PlayerClient::Read<PlayerCardData>(other.Get("/api/game/card?ghostId=" + ada->ghostId)).playerName,
      "Ada");
  EXPECT_EQ(
      PlayerClient::Read<PlayerCardData>(other.Get("/api/game/card?publicId=" + ada->publicId)).playerName,
      "Ada");
  EXPECT_EQ(other.Get("/api/game/card?publicId=nobody").status, 404);
  for (const OpponentData& opponent : fast.Announce(Race("r2", "PVP")).opponents)
    EXPECT_NE(opponent.playerName, "Ada") << "nobody races himself";
}

TEST_F(Server, ARecordingThatWasOfferedCanStillBeFetchedWhenItIsBeaten) {
  PlayerClient rider = NewPlayer(), other = NewPlayer();
  // Asks for opponents and leaves out the shipped recordings, so that only rides of players
  // remain.
  auto offered = [&] {
    auto answer = other.Announce(Race("", "PVP"));
    std::erase_if(answer.opponents,
                  [](const OpponentData& ghost) { return ghost.ghostId.starts_with("shipped"); });
    return answer.opponents;
  };
  Ride(other, 56000);
  Ride(rider, 57000);
  OpponentData first = offered().at(0);
  // Beats the 57000 that has just been offered. The ride after it is slower and in another mode,
  // and must not take its place.
  Ride(rider, 56400);
  Ride(rider, 56700, "PVP");
  EXPECT_EQ(engine::Sha256Hex(other.Download(first).body), first.checksum);
  EXPECT_EQ(other.Get("/api/game/card?ghostId=" + first.ghostId).status, 200);
  std::vector<OpponentData> again;
  // Collects the offers of twelve races. The rider may turn up only once among them, and with his
  // best ride, 56400.
  for (int race = 0; race < 12; ++race) std::ranges::move(offered(), std::back_inserter(again));
  ASSERT_EQ(again.size(), 1u) << "one ride a rider, and not race after race";
  EXPECT_EQ(again[0].checksum, engine::Sha256Hex(Recording(56400)));

  now += 2 * 86400;
  // After two days and one more ride the beaten recording is gone.
  Ride(rider, 50000);
  EXPECT_EQ(other.Download(first).status, 404) << "it isn't kept for ever";
}

// A login service of one's own: a key pair, and tokens signed with it.
class LoginService {
 public:
  LoginService() : key_(EVP_RSA_gen(2048)) {}
  ~LoginService() { EVP_PKEY_free(key_); }
  std::string PublicKey() const {
    BIO* memory = BIO_new(BIO_s_mem());
    PEM_write_bio_PUBKEY(memory, key_);
    char* text = nullptr;
    long length = BIO_get_mem_data(memory, &text);
    // The text belongs to the BIO, so it is copied before the BIO is freed.
    std::string pem(text, static_cast<size_t>(length));
    BIO_free(memory);
    return pem;
  }
  // Builds a JSON Web Token: header, claims and signature, each in base64url and joined by dots.
  // The signature is made with RSA and SHA-256 whatever algorithm the header names, so a test can
  // let the two disagree.
  std::string Token(const std::string& account, int64_t expires, const std::string& game = "q7wab3nxe",
                    const std::string& algorithm = "RS256") const {
    std::string text = engine::ToBase64Url("{\"alg\":\"" + algorithm + "\"}") + "." +
                       engine::ToBase64Url("{\"silo_user_id\":\"" + account + "\",\"application_id\":\"" +
                                           game + "\",\"exp\":" + std::to_string(expires) + "}");
    EVP_MD_CTX* context = EVP_MD_CTX_new();
    // An RSA key of 2048 bits signs with 256 bytes. The length goes in as the size of the buffer
    // and comes back as the size used.
    size_t length = 256;
    std::string signature(length, 0);
    EVP_DigestSignInit(context, nullptr, EVP_sha256(), nullptr, key_);
    EVP_DigestSign(context, reinterpret_cast<unsigned char*>(signature.data()), &length,
                   reinterpret_cast<const unsigned char*>(text.data()), text.size());
    EVP_MD_CTX_free(context);
    return text + "." + engine::ToBase64Url(signature);
  }

 private:
  EVP_PKEY* key_;
};

TEST_F(Server, AnAccountBringsItsPlayerToAnotherDevice) {
  LoginService login, forger;
  // The server is built from the options, so the key has to be there before Start.
  options.brandKey = login.PublicKey();
  Start();
  PlayerClient phone = NewPlayer(), tablet = NewPlayer();
  phone.Post("/api/game/player", R"({"name":"Ada"})");
  const int64_t future = now + 1000;
  // Connecting is asked for with the permanent token. On success the token from the answer
  // replaces the other two, and on a refusal the device can simply try again.
  auto link = [](PlayerClient& device, const std::string& token) {
    device.token = device.permanentToken;
    PlayerClient::Answer answer = device.Post("/access/connect", "{\"networkAuthToken\":\"" + token + "\"}");
    if (answer.status == 200)
      device.refreshToken = device.token =
          PlayerClient::Read<engine::OrderedMap<std::string, std::string>>(answer)["token"];
    return answer.status;
  };
  EXPECT_EQ(link(phone, forger.Token("a1", future)), 403);
  EXPECT_EQ(link(phone, login.Token("a1", 5)), 403) << "expired";
  EXPECT_EQ(link(phone, "a.b.c"), 403);
  EXPECT_EQ(link(phone, login.Token("a1", future, "othergame")), 403);
  EXPECT_EQ(link(phone, login.Token("", future)), 403);
  // Whoever lets the token say how it is to be checked believes the first two.
  const std::string none = login.Token("a1", future, "q7wab3nxe", "none");
  // Cut just behind the last dot, which leaves an empty signature, as the algorithm "none" has it.
  EXPECT_EQ(link(phone, none.substr(0, none.rfind('.') + 1)), 403);
  std::string secret = login.Token("a1", future, "q7wab3nxe", "HS256");
  secret.resize(secret.rfind('.'));
  // Signed with the public key as the secret of an HMAC. A server that followed the header would
  // compute the same value.
  EXPECT_EQ(link(phone, secret + "." + engine::ToBase64Url(engine::HmacSha256(login.PublicKey(), secret))),
            403);
  std::string own = login.Token("a2", future), other = login.Token("a1", future);
  // Both tokens are genuine, but the signature of one account's is put under the claims of the
  // other's.
  EXPECT_EQ(link(phone, other.substr(0, other.rfind('.')) + own.substr(own.rfind('.'))), 403);
  EXPECT_EQ(link(phone, std::string(30000, '.')), 403);
  EXPECT_EQ(link(phone, login.Token("a1", future)), 200);
  EXPECT_EQ(phone.Player().playerName, "Ada");
  // The tablet had a player of its own until now; from here on it plays the one that belongs to
  // the account.
  EXPECT_EQ(link(tablet, login.Token("a1", future)), 200);
  EXPECT_EQ(tablet.Player().playerName, "Ada");
  // The change must outlast a new start, which uses the refresh token that link has stored.
  tablet.Refresh();
  EXPECT_EQ(tablet.Player().playerName, "Ada");
}
