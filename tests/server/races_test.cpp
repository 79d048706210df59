/*
 * Announces races, finishes them and checks what the server pays, counts and keeps. An
 * announcement fixes opponents, rewards and bike under the race's uuid, and the finish is judged
 * by these and not by what it claims. Three views are used: the player's record, the deeds that
 * Listener notes, and the ghosts table, which is opened after the server has ended. Finish moves
 * the server's clock on by the claimed time, unless a test takes the clock away.
 */
#include <gmock/gmock.h>

#include "game/data/data_context.h"
#include "game/data/races/ghosts.h"
#include "game/data/rewards/claim_answers.h"
#include "server/races/announced_race.h"
#include "server/riders/ghosts.h"
#include "server/storage/account.h"
#include "server/storage/database.h"
#include "server/subjects/subject.h"
#include "tests/server/made_up_ride.h"
#include "tests/server/own_content.h"
#include "tests/server/running_server.h"

using namespace game;
using testing::ElementsAre;

namespace {

const std::string kLevel = "TRACK_DESERT_MED_2", kBike = "BIKE_TIER_1_KTM_125XC",
                  kFastBike = "BIKE_TIER_5_HALBREK_450";

// A subject as others are written: it notes every deed, and holds the races of an event on a lent bike.
class Listener : public server::Subject, public server::RaceHost {
 public:
  // Static, because the tests never hold the instance. The flag keeps the listener out of tests
  // that don't belong to Races, whose constructor and destructor switch it.
  static inline bool on = false;
  static inline std::vector<std::string> deeds;

  void Count(server::Request&, const server::Deed& deed) override {
    if (!on) return;
    // The kind by name, the amount and, if there is one, the item: "Stars 12" or "Tricks 3
    // TRICK_FLYER".
    deeds.push_back(engine::TextOf(engine::TypeOf<server::Deed::Kind>(), &deed.kind) + " " +
                    std::to_string(deed.amount) + (deed.itemId.empty() ? "" : " " + deed.itemId));
  }

  bool Hosts(GameMode mode) const override { return on && mode == GameMode::Event; }
  server::Field Announce(server::Request& request, server::Race& race) override {
    // Stands for an event that has ended: a parameter such as "old" is refused with 410, while
    // "phase" and "phase1" are let in.
    if (!race.gameModeParam.starts_with("phase")) throw server::Refusal(410, "over");
    // From here on the race is ridden on this bike, whatever bike the request names.
    race.Lend(kFastBike, BikeUpgradeProgress{5, 5, 5, 5, 0});
    request.states->eventStates = {{.id = "event", .ticketCount = 4}};
    return {.count = 2};
  }
  // Notes the parameter and the bike that the race was announced with, so a test can see whether a
  // finish has altered them.
  void Book(server::Request&, const server::RaceResult& result) override {
    deeds.push_back("booked " + result.race.gameModeParam + " on " + result.race.bikeId);
  }
};
SUBJECT(Listener);

class Races : public RunningServer {
 protected:
  Races() {
    Listener::on = true;
    Listener::deeds.clear();
  }
  ~Races() override { Listener::on = false; }

  static std::string Race(const std::string& uuid, const std::string& mode = "PVP_LADDER") {
    return PlayerClient::NewRace(mode, kLevel, kBike, uuid);
  }
  // The opponent's time comes out of the recording that a game would download, so it is the one
  // that a player really races against.
  static int TimeOf(PlayerClient& client, const OpponentData& opponent) {
    return server::RecordedRide::Read(client.Download(opponent).body)->time;
  }
  static int Cash(PlayerClient& client) { return client.Player().GetCurrency("SOFT_CURRENCY"); }
  // What the server has kept of players' rides.
  std::vector<OpponentData> Kept() {
    // Ends the server before its database is opened here. Tests that go on afterwards have to call
    // Start again.
    server.reset();
    std::vector<OpponentData> kept;
    server::Database database(options.data / "players.sqlite");
    for (auto rows = database.Query("SELECT rider FROM ghosts"); rows.Next();)
      engine::FromJson(rows.Text(0), kept.emplace_back());
    return kept;
  }
};

TEST_F(Races, TheTutorialsOpponentsAreKindToWhoeverLoses) {
  PlayerClient client = NewPlayer();
  // Rides against the one opponent of a duel, a second faster for place 1 and a second slower
  // otherwise, and returns the opponent's time.
  auto ride = [&](const char* uuid, const std::string& duel, int place) {
    const std::string race =
        PlayerClient::NewRace("FTUE&gameModeParam=" + duel, "Desert_low_04_FTUE1", kBike, uuid);
    const std::vector<OpponentData> rivals = client.Announce(race).opponents;
    EXPECT_EQ(rivals.size(), 1u);
    EXPECT_EQ(rivals.at(0).playerName, duel == "RACE_1" ? "The Dog" : "Dalen");
    const int time = TimeOf(client, rivals.at(0));
    EXPECT_EQ(client.Finish(race, place == 1 ? time - 1000 : time + 1000, place).status, 200);
    return time;
  };
  // The order of these rides is the point: the loss in "a" gives "b" a slower opponent, and the
  // win in "b" leaves the one of "c" as it was.
  const int first = ride("a", "RACE_1", 2), second = ride("b", "RACE_1", 1), third = ride("c", "RACE_1", 1);
  EXPECT_GT(second, first);
  EXPECT_EQ(third, second) << "only lost races count";
  EXPECT_EQ(ride("d", "RACE_2", 2), ride("e", "RACE_2", 2)) << "this one is meant to be lost";
}

}  // namespace

TEST_F(Races, ATimeThatTheBikeDoesNotAllowPaysNothing) {
  PlayerClient client = NewPlayer();
  client.Announce(Race("r"));
  // The whole record as text, so that any change at all, not just one in money, shows up in the
  // comparison below.
  const std::string before = client.Get("/api/game/data").body;
  // 85 km/h are 23.6 m/s, and twice that is 47.2 m/s: a course of 1000 m would give 21176 ms.
  const int atTwiceItsTopSpeed = static_cast<int>(CourseLength(kLevel) / (2 * 85 / 3.6f) * 1000);
  for (int time : {-1, 0, 1, 10000, atTwiceItsTopSpeed})
    EXPECT_EQ(client.Finish(Race("r"), time, 1).status, 409) << time;
  // A place below 1 and an unknown mode are malformed and give 400, unlike the impossible times
  // above.
  EXPECT_EQ(client.Finish(Race("r"), 50000, 0).status, 400);
  EXPECT_EQ(client.Finish(Race("r", "JUNK"), 50000, 1).status, 400);
  // The race was announced as PVP_LADDER. Under another mode, or under a uuid that nobody
  // announced, the finish is accepted but pays nothing, which the unchanged record shows.
  for (const char* other : {"CHALLENGE", "PVP"})
    EXPECT_EQ(client.Finish(Race("r", other), 50000, 1).status, 200) << other;
  EXPECT_EQ(client.Finish(Race("unannounced"), 50000, 1).status, 200);
  EXPECT_EQ(client.Get("/api/game/data").body, before);
  EXPECT_THAT(Listener::deeds, ElementsAre());

  client.Announce(Race("lent", "EVENT&gameModeParam=phase"));
  // The request names the slow bike, but the time is held against the one that was lent when the
  // race was announced.
  EXPECT_EQ(client.Finish(Race("lent", "EVENT"), atTwiceItsTopSpeed, 1).status, 200) << "a faster bike does";
}

TEST_F(Races, EveryRecordedRideOfTheGameIsBelieved) {
  // Only a developer's server gives all those bikes away. It is then started again as an ordinary
  // one, because a developer's finish is booked even with a time that others are refused.
  options.developer = true;
  PlayerClient rich = NewPlayer();
  rich.Post("/api/dev/shop/bikes");
  options.developer = false;
  Start();
  PlayerClient client = Returning(rich.refreshToken);
  for (const auto& file : std::filesystem::recursive_directory_iterator(CONTENT_DIR "/generated/ghosts")) {
    if (file.path().extension() != ".ghost") continue;
    // The folder names the level, and the file name up to its first '-' names the bike.
    std::string name = file.path().stem(), recording = *engine::ReadFile(file.path());
    const std::string race =
        PlayerClient::NewRace("PVP", file.path().parent_path().filename(), name.substr(0, name.find('-')));
    if (client.Post("/api/dev/opponents?" + race).status == 400) continue;  // a course that is no level
    // The claimed time is read from the recording itself, since the two have to agree for the ride
    // to be kept.
    EXPECT_EQ(client.Finish(race, server::RecordedRide::Read(recording)->time, 1, recording).status, 200)
        << file;
  }
  EXPECT_GE(Kept().size(), 12u) << "the best of each level";
}

TEST_F(Races, ThePlaceFollowsFromTheAnnouncedOpponents) {
  PlayerClient client = NewPlayer();
  // With opponents at 45000, 46000 and 47000, `behind` = 2 sends 46003, which is slower than two
  // of them and so third. The request claims place 1 each time; the reward must be the one for the
  // real place.
  for (int behind = 0; behind <= 3; ++behind) {
    std::string race = Race(std::to_string(behind));
    // An id that nobody has must not cost an opponent: there are still three.
    GhostDataResponseDev field = client.Announce(race + "&ghostIds=nobody");
    std::vector<int> times;
    for (const OpponentData& opponent : field.opponents) times.push_back(TimeOf(client, opponent));
    ASSERT_EQ(times.size(), 3u);
    std::ranges::sort(times);
    int cash = Cash(client);
    // For `behind` = 0 the time equals the best opponent's, which counts as a win.
    client.Finish(race, behind == 0 ? times[0] : times[behind - 1] + 3, 1);
    EXPECT_EQ(Cash(client) - cash,
              field.raceRewards->placement[behind].currencyGain[0].baseValue.TotalGain());
  }
  EXPECT_EQ(client.Player().statistics.gameplay.racesWon, 1) << "a dead heat is the player's";
}

TEST_F(Races, ARaceIsTheSameRaceAfterARestart) {
  PlayerClient client = NewPlayer();
  GhostDataResponseDev first = client.Announce(Race("r"));
  // A ride stored in between could change the choice of opponents. The field of "r" was fixed
  // before it and has to come back the same.
  client.Announce(Race("better"));
  client.Finish(Race("better"), 45000, 1, MadeUpRide(CourseLength(kLevel), 45000));
  Start();
  PlayerClient back = Returning(client.refreshToken);
  GhostDataResponseDev again = back.Announce(Race("r"));
  ASSERT_EQ(again.opponents.size(), 3u);
  for (size_t i = 0; i < 3; ++i) {
    EXPECT_EQ(again.opponents[i].checksum + again.opponents[i].playerName,
              first.opponents[i].checksum + first.opponents[i].playerName);
    // The stored race can't keep whole addresses, because the server may come back on another
    // port.
    EXPECT_THAT(again.opponents[i].url,
                testing::StartsWith("http://127.0.0.1:" + std::to_string(server->port())));
  }
  // Only the race "better" lies between the two answers. Announcing "r" again costs no fuel.
  EXPECT_EQ(again.fuel.Compute(now).fuelLeft, first.fuel.Compute(now).fuelLeft - 1);

  // A second later, so that "asleep" is clearly the last race announced.
  ++now;
  back.Announce(Race("asleep"));
  now += 8 * 86400;
  int cash = Cash(back);
  back.Finish(Race("r"), 45000, 1);
  EXPECT_EQ(Cash(back), cash) << "after a week it is forgotten";
  back.Finish(Race("asleep"), 45000, 1);
  EXPECT_GT(Cash(back), cash) << "but not the last one, in which the phone may have slept";
}

TEST_F(Races, OnlyARealRideOfAnAnnouncedRaceIsKept) {
  PlayerClient client = NewPlayer();
  const float length = CourseLength(kLevel);
  std::string leap = MadeUpRide(length, 50000);
  // Offset 8623: after a head of 20 bytes, byte 3 of the piece of 86 bytes with index 100. One
  // changed byte is enough to spoil the ride, while its length and time stay as they were.
  leap[20 + 86 * 100 + 3] = '\x10';
  std::string stuffed = MadeUpRide(length, 50000);
  // Byte 14 is the third of a count whose lowest byte comes first, so 8 adds 524288 checkpoints.
  // The bytes inserted below, 4 for each, make the file as long as it says, so it can't be turned
  // away for being short.
  stuffed[14] = 8;  // so many times 65536 checkpoints
  stuffed.insert(16, 8 * 65536 * sizeof(int32_t), 0);
  std::string upsideNowhere = MadeUpRide(length, 50000);  // the game shows no bike without an orientation
  std::fill_n(upsideNowhere.begin() + 20 + 86 * 100 + 12, 8, '\0');
  // In order: a ride of 50 minutes, no way at all, half of the way, a recording ten seconds longer
  // than the claimed time, one cut short, and the three spoiled above.
  const std::pair<int, std::string> rides[] = {{3000000, MadeUpRide(length, 3000000)},
                                               {50000, MadeUpRide(0, 50000)},
                                               {50000, MadeUpRide(length / 2, 50000)},
                                               {50000, MadeUpRide(length, 60000)},
                                               {50000, MadeUpRide(length, 50000).substr(0, 500)},
                                               {50000, stuffed},
                                               {50000, upsideNowhere},
                                               {50000, leap}};
  for (const auto& ride : rides) {
    // The index in the list serves as uuid, so the races are "0" to "7".
    std::string race = Race(std::to_string(&ride - rides));
    client.Announce(race);
    EXPECT_EQ(client.Finish(race, ride.first, 4, ride.second).status, 200);
  }
  EXPECT_EQ(client.Player().statistics.gameplay.racesFinished, 8) << "their results count all the same";
  // A proper ride doesn't help if its race was never announced, or if the race has been finished
  // before, as "0" has.
  client.Finish(Race("unannounced"), 50000, 1, MadeUpRide(length, 50000));
  client.Finish(Race("0"), 50000, 1, MadeUpRide(length, 50000));

  EXPECT_EQ(client.Post("/api/dev/opponents?" + Race("over", "EVENT&gameModeParam=old")).status, 410);
  GhostDataResponseDev event = client.Announce(Race("lent", "EVENT&gameModeParam=phase"));
  EXPECT_EQ(event.opponents.size(), 2u);
  EXPECT_EQ(event.eventState->ticketCount, 4);
  // The finish names another parameter and a far too long animation. The booking keeps to the
  // announced "phase", and the animation is stored as empty.
  client.Finish(Race("lent", "EVENT&gameModeParam=other&victoryAnimation=" + std::string(2000, 'x')), 50000,
                1, MadeUpRide(length, 50000));
  EXPECT_THAT(Listener::deeds, testing::Contains("booked phase on " + kFastBike));
  // The lent bike was ridden last, but it isn't his and must not become his recent one.
  EXPECT_EQ(client.Player().recentBike, kBike);

  std::vector<OpponentData> kept = Kept();
  // Of ten recordings sent before it and this one, only the ride of the event remains.
  ASSERT_EQ(kept.size(), 1u);
  EXPECT_EQ(kept[0].bikeId, kFastBike);
  EXPECT_THAT(kept[0].skinId, testing::StartsWith(kFastBike));
  EXPECT_EQ(kept[0].victoryAnimation, "");
}

TEST_F(Races, AStoredRideThatNobodyCanSeeIsDropped) {
  PlayerClient ada = NewPlayer();
  ada.Announce(Race("r"));
  ada.Finish(Race("r"), 50000, 1, MadeUpRide(CourseLength(kLevel), 50000));
  // Reading the id ends the server; `meets` starts it again before it asks for that very ghost.
  const std::string id = Kept().at(0).ghostId;
  auto meets = [&] {
    Start();
    PlayerClient other = NewPlayer();
    // The ghost is asked for by id, so its absence can't be due to chance. Another opponent has to
    // take its place: the field is never empty.
    const std::vector<OpponentData> field = other.Announce(Race("r", "PVP&ghostIds=" + id)).opponents;
    EXPECT_FALSE(field.empty());
    return field.at(0).ghostId == id;
  };
  EXPECT_TRUE(meets());
  server.reset();
  // Replaces the character at position 1001 and leaves the length alone, so the damage can't be
  // told by size. The database is closed again at the end of the statement.
  server::Database(options.data / "players.sqlite")
      .Run("UPDATE ghosts SET recording = substr(recording, 1, 1000) || 'x' || substr(recording, 1002)");
  EXPECT_FALSE(meets());
  // The damaged ride isn't just passed over, its row is removed.
  EXPECT_TRUE(Kept().empty());
}

TEST_F(Races, ARaceTakesItsTime) {
  PlayerClient client = NewPlayer();
  // Without a clock Finish doesn't move `now`, so the time that passes is set by hand.
  client.clock = nullptr;  // it stands still
  client.Announce(Race("r"));
  // 0 and then 40 seconds after the start a ride of 50 is too early. At 48 it is accepted, so the
  // two refusals have not used up the race.
  for (int passed : {0, 40}) {
    now += passed;
    EXPECT_EQ(client.Finish(Race("r"), 50000, 1).status, 409) << passed;
  }
  now += 8;
  EXPECT_EQ(client.Finish(Race("r"), 50000, 1).status, 200) << "clocks differ a little";
  EXPECT_EQ(client.Player().statistics.gameplay.racesFinished, 1);
}

TEST_F(Races, APracticeRaceHasAsManyOpponentsAsAnyOther) {
  PlayerClient client = NewPlayer();
  std::string ids;
  // A list of 100 ids, joined by the encoded comma and with one left over at the end. However many
  // are named, the field stays at three.
  for (int i = 0; i < 100; ++i) ids += client.Announce(Race("scout", "PVP")).opponents.at(0).ghostId + "%2C";
  EXPECT_EQ(client.Announce(Race("r", "PVP&ghostIds=" + ids)).opponents.size(), 3u);
}

TEST_F(Races, ADeveloperNamesOpponentsThatHeHasMet) {
  options.developer = true;
  PlayerClient client = NewPlayer();
  std::vector<std::string> met;
  for (const OpponentData& rider : client.Announce(Race("r", "PVP")).opponents) met.push_back(rider.publicId);
  ASSERT_EQ(met.size(), 3u);
  // Turned round, so that the server's own order can't pass for the one that was asked for.
  std::ranges::reverse(met);
  for (const std::string& id : met) EXPECT_EQ(id.size(), 36u) << id;
  const std::string named = "PVP&ghostIds=" + met[0] + "%2C" + met[1] + "%2C" + met[2];
  std::vector<std::string> again;
  for (const OpponentData& rider : client.Announce(Race("s", named)).opponents)
    again.push_back(rider.publicId);
  EXPECT_EQ(again, met);
}

TEST_F(Races, EachPhaseOfAnEventKeepsItsOwnBestRide) {
  PlayerClient client = NewPlayer();
  // The time serves as uuid too, so the times within this test have to differ.
  auto ride = [&](const std::string& mode, int time) {
    const std::string race = Race(std::to_string(time), mode);
    client.Announce(race);
    client.Finish(race, time, 1, MadeUpRide(CourseLength(kLevel), time));
  };
  // Two parameters of an ordinary mode share one place: 57000 replaces 58000.
  ride("PVP&gameModeParam=a", 58000);
  ride("PVP&gameModeParam=b", 57000);
  ride("EVENT&gameModeParam=phase1", 40000);
  now += 30 * 86400;
  // A better ride replaces the one before it and a slower one changes nothing, so 45000 is left of
  // this phase.
  ride("EVENT&gameModeParam=phase2", 46000);
  ride("EVENT&gameModeParam=phase2", 45000);
  ride("EVENT&gameModeParam=phase2", 47000);
  // The first phase is now 61 days back and the second 31: the first is gone, the second still
  // there.
  now += 31 * 86400;
  ride("EVENT&gameModeParam=phase3", 50000);

  // From here the ghosts are asked directly, without a server, because an announcement would show
  // only a few chosen opponents.
  server.reset();
  server::Database database(options.data / "players.sqlite");
  const server::Ghosts ghosts(database, CONTENT_DIR "/generated/ghosts");
  auto times = [&](const std::vector<OpponentData>& riders) {
    std::vector<int> all;
    for (const OpponentData& rider : riders) all.push_back(ghosts.TimeOf(rider.ghostId));
    return all;
  };
  EXPECT_THAT(times(ghosts.OfPhase(0, kLevel, "phase1", 0)), ElementsAre()) << "too long ago";
  EXPECT_THAT(times(ghosts.OfPhase(0, kLevel, "phase2", 0)), ElementsAre(45000));
  EXPECT_THAT(times(ghosts.OfPhase(0, kLevel, "phase3", 0)), ElementsAre(50000));
  EXPECT_THAT(times(ghosts.OfOtherPlayers(0, kLevel, 58000, 1500)), ElementsAre(57000))
      << "a fast ride on a lent bike doesn't hide the one on his own";
  // One for the ordinary mode, one for phase2 and one for phase3.
  EXPECT_EQ(database.Number("SELECT count(*) FROM ghosts"), 3) << "only events have phases";
}

TEST_F(Races, ARideIsAnOpponentOnlyOnTheRoadThatItWasRiddenOn) {
  auto ride = [](PlayerClient& client, int time) {
    const std::string race = Race(std::to_string(time), "EVENT&gameModeParam=phase");
    client.Announce(race);
    client.Finish(race, time, 1, MadeUpRide(CourseLength(kLevel), time));
  };
  // Ends the server, applies a change to the table and only then builds the ghosts on it. The
  // result joins two lists, so a single ride that both offer appears twice.
  auto timesAfter = [&](const char* change) {
    server.reset();
    server::Database database(options.data / "players.sqlite");
    database.Run(change);
    const server::Ghosts ghosts(database, CONTENT_DIR "/generated/ghosts");
    // The course must have a known road, or comparing roads would mean nothing.
    EXPECT_NE(ghosts.FindCourse(kLevel)->road(), 0);
    std::vector<int> times;
    for (const auto& riders :
         {ghosts.OfOtherPlayers(0, kLevel, 50000, 5000), ghosts.OfPhase(0, kLevel, "phase", 0)})
      for (const OpponentData& rider : riders) times.push_back(ghosts.TimeOf(rider.ghostId));
    return times;
  };
  PlayerClient client = NewPlayer();
  ride(client, 50000);
  EXPECT_THAT(timesAfter("UPDATE ghosts SET road = 0"), ElementsAre(50000, 50000)) << "of an earlier game";
  {
    server::Database database(options.data / "players.sqlite");
    // A folder without ghosts gives no road to compare. The slower ride of 60000 then counts as
    // being on the same road and must not replace the 50000.
    server::Ghosts(database, folder / "none")
        .Keep(database.Number("SELECT player FROM ghosts"), {kLevel, "EVENT", "phase"}, 60000, {}, "", now);
  }
  EXPECT_THAT(timesAfter("SELECT 1"), ElementsAre(50000, 50000)) << "the same one, as far as anybody knows";
  // A road other than that of the course: the ride is no opponent any more, in either list.
  EXPECT_THAT(timesAfter("UPDATE ghosts SET road = road + 1"), ElementsAre());
  Start();
  PlayerClient back = Returning(client.refreshToken);
  // 52000 is slower than the stored 50000 and replaces it nevertheless, because the old time
  // belongs to another road.
  ride(back, 52000);
  EXPECT_THAT(timesAfter("SELECT 1"), ElementsAre(52000, 52000)) << "nobody can beat a road that is gone";
}

TEST_F(Races, PracticeThatNobodyRidesDoesNotFillTheDisk) {
  PlayerClient before = NewPlayer();
  before.Announce(Race("paid"));
  server.reset();
  // A row whose state is no valid JSON, with the start time of "paid". Clearing up must neither
  // fail on it nor take it for practice.
  server::Database(options.data / "players.sqlite")
      .Run("INSERT INTO races SELECT player, 'damaged', startedAt, 0, '{' FROM races");
  Start();
  PlayerClient client = Returning(before.refreshToken);
  // A second apart, so that it is certain which practice races are the oldest.
  for (int i = 0; i < 15; ++i, ++now) {
    client.Announce(Race(std::to_string(i), "PVP"));
    if (i == 0) client.Finish(Race("0", "PVP"), 50000, 1);
  }
  server.reset();
  server::Database database(options.data / "players.sqlite");
  std::vector<std::string> races;
  for (auto rows = database.Query("SELECT uuid FROM races ORDER BY startedAt, uuid"); rows.Next();)
    races.push_back(rows.Text(0));
  // The ten latest practice races that nobody finished stay, and "1" to "4" are gone. "0" stays
  // because it was finished and "paid" because it is no practice. The first three have the same
  // start time and are sorted by uuid.
  EXPECT_THAT(races,
              ElementsAre("0", "damaged", "paid", "5", "6", "7", "8", "9", "10", "11", "12", "13", "14"));
}

TEST_F(Races, ADevelopersFakedFinishIsBookedWithoutARecording) {
  options.developer = true;
  PlayerClient client = NewPlayer();
  // Ten seconds is a time that an ordinary server refuses, and the random bytes are no recording.
  // A developer's server books both finishes.
  for (auto [time, place] : {std::pair(10000, 1), {999000, 4}}) {
    client.Announce(Race(std::to_string(place)));
    EXPECT_EQ(client.Finish(Race(std::to_string(place)), time, place, engine::RandomBytes(512)).status, 200);
  }
  client.Announce(Race("fast"));
  // This recording is well formed and agrees with its time, but is still too fast to be shown to
  // others.
  client.Finish(Race("fast"), 10000, 1, MadeUpRide(CourseLength(kLevel), 10000));
  EXPECT_EQ(client.Player().statistics.gameplay.racesFinished, 3);
  EXPECT_EQ(client.Player().statistics.gameplay.racesWon, 2);
  EXPECT_TRUE(Kept().empty());
}

TEST_F(Races, DeedsAreCountedOnceAndTheirStatesRideOnTheAnswer) {
  PlayerClient client = NewPlayer();
  RewardPlacement prize = client.Announce(Race("r")).raceRewards->placement[0];
  // Claims that can't all be true, to be cut down: two billion boosts become 90, two for each of
  // the 45 seconds; -3 corners give no deed; 5 perfect scrubs become 2, as there were only 2
  // scrubs.
  const std::string counters =
      "&starCount=12&timesBoostGained=2000000000&timesFlawlessCorners=-3&timesLandedDownhill=4&timesScrubs=2"
      "&timesPerfectScrubs=5&timesTricks=3&timesPerfectTricks=1&trickName=TRICK_FLYER";
  auto answer = PlayerClient::Read<SendGhostDataResponse>(client.Finish(Race("r") + counters, 45000, 1));
  // The same finish again, as after a lost answer. It must add nothing to the list below.
  client.Finish(Race("r") + counters, 45000, 1);
  auto gain = [](const ResourceGain& of) { return std::to_string(of.baseValue.TotalGain()); };
  EXPECT_THAT(Listener::deeds,
              ElementsAre("RaceFinished 1", "RaceWon 1", "Stars 12", "Boosts 90", "DownhillLandings 4",
                          "Scrubs 2", "PerfectScrubs 2", "Tricks 3 TRICK_FLYER",
                          "PerfectTricks 1 TRICK_FLYER", "CashEarned " + gain(prize.currencyGain[0]),
                          "TechPointsEarned " + gain(prize.techPointsGain[0]),
                          "ReputationEarned " + std::to_string(prize.reputationGain.TotalGain())));
  EXPECT_TRUE(answer.seasonState);

  Listener::deeds.clear();
  const std::string upgrade = "/api/bikes/upgrades?bikeId=" + kBike;
  EXPECT_EQ(client.Post(upgrade, R"({"engineLevel":5})").status, 409);
  Listener::deeds.clear();
  EXPECT_EQ(client.Post(upgrade, R"({"tiresLevel":1})").status, 200);
  // The request names the level to reach and not a step, so the second one finds it reached: 200,
  // but no second deed and no second upgrade.
  EXPECT_EQ(client.Post(upgrade, R"({"tiresLevel":1})").status, 200);
  EXPECT_THAT(Listener::deeds, ElementsAre("PartUpgraded 1 tires"));
}

TEST_F(Races, StandingAboutBuysNoRoomForMoreStars) {
  PlayerClient client = NewPlayer();
  client.Announce(Race("r"));
  // The claimed time is about 23 days, and the clock moves on with it. If the limits grew with the
  // time without end, a million stars would pass; the patterns allow at most 9999 stars and 999
  // tricks.
  client.Finish(Race("r") + "&starCount=1000000&timesTricks=1000000", 2'000'000'000, 4);
  EXPECT_THAT(Listener::deeds, testing::IsSupersetOf({testing::MatchesRegex("Stars [0-9]{3,4}"),
                                                      testing::MatchesRegex("Tricks [0-9]{3}")}));
}

TEST_F(Races, EverBetterRidesDoNotFillTheDisk) {
  PlayerClient client = NewPlayer();
  // 200 rides, each a millisecond better than the last, so each replaces the one before.
  for (int time = 50000; time > 49800; --time) {
    const std::string race = Race(std::to_string(time), "PVP");
    client.Announce(race);
    client.Finish(race, time, 1, MadeUpRide(CourseLength(kLevel), time));
  }
  ASSERT_EQ(Kept().size(), 1u);
  // 4 MiB: the room of replaced recordings has to be used again.
  EXPECT_LT(std::filesystem::file_size(options.data / "players.sqlite"), 4u << 20);
}

TEST_F(Races, PurchasesAreDeedsAndAnOfferedPaintJobCostsWhatTheShopSays) {
  OwnContent content;
  // The table asks 1000 for the skin. The shop's offer asks 20, and that is what the player is
  // charged in the end.
  content.Write("tables/bike_skins", R"({"skins":[{"id":"S","bikeId":")" + kBike +
                                         R"(","price":{"TOKEN_STORE_CURRENCY":1000}}]})");
  options.content = content.path();
  options.developer = true;
  PlayerClient client = NewPlayer();
  // The order matters: currencies and tech points first to pay with, and the bike has to be
  // unlocked before it is bought. The gifts themselves are no deeds.
  for (const char* target :
       {"/api/dev/shop/currencies", "/api/dev/shop/techpoints",
        "/api/bikes/unlock?bikeId=BIKE_TIER_1_KTM_85SX", "/api/bikes/purchase?bikeId=BIKE_TIER_1_KTM_85SX",
        "/api/bikes/skins/purchase?purchaseMode=StoreTokens&skinId=S"})
    EXPECT_EQ(client.Post(target).status, 200) << target;
  EXPECT_THAT(Listener::deeds, ElementsAre("BikeUnlocked 1", "BikeBought 1", "SkinBought 1 S"));
  EXPECT_EQ(client.Player().GetCurrency("TOKEN_STORE_CURRENCY"), 10000 - 20)
      << "the shop has it among its offers of the day";
}

TEST_F(Races, StoryAndStorylineArePaidAndAdvancedMissionByMission) {
  PlayerClient scout = NewPlayer();
  // Taken while the server still has the game's own content, to get a ghost that exists and whose
  // time is known for the missions written below.
  const OpponentData rival = scout.Announce(Race("r")).opponents.at(0);
  const int rivalsTime = TimeOf(scout, rival);
  // Two acts with one mission each, named after the line: "PVE_STORY1" and "PVE_STORY2". The
  // braces around it are left out, because the story is a single object and a storyline has an id
  // beside its acts.
  auto acts = [&](const std::string& line) {
    auto mission = [&](const std::string& id) {
      return R"({"id":")" + line + id + R"(","constraints":{"sceneName":")" + kLevel +
             R"("},"rewards":{"currencies":{"HARD_CURRENCY":7}},"opponent":{"ghostUrl":"/ghosts/)" +
             rival.ghostId + "\"}}";
    };
    return R"("acts":[{"missions":[)" + mission("1") + R"(]},{"missions":[)" + mission("2") + "]}]";
  };
  OwnContent content;
  content.Write("tables/pve_races", "{" + acts("PVE_STORY") + "}");
  content.Write("server/storylines", R"([{"id":"side",)" + acts("PVE_STORYLINE") + "}]");
  options.content = content.path();
  Start();
  PlayerClient client = NewPlayer();
  // The content gives no index. The server adds it, counting from 0, so the second act has 1.
  EXPECT_EQ(
      PlayerClient::Read<StorylinesData>(client.Get("/api/storyline")).storylines.at(0).acts.at(1).actIndex,
      1);

  // The pointer to the member lets the same steps check both kinds of progress.
  for (auto [mode, progress] :
       {std::pair(std::string("PVE_STORY"), &PlayerData::story), {"PVE_STORYLINE", &PlayerData::storyline}}) {
    auto race = [mode = mode](const char* uuid, const char* mission) {
      return Race(mode + uuid, mode + "&gameModeParam=" + mode + mission);
    };
    const int gold = client.Player().GetCurrency("HARD_CURRENCY");
    // The second mission can't be announced before the first is won.
    EXPECT_EQ(client.Post("/api/dev/opponents?" + race("early", "2")).status, 409);
    // All three are announced while the mission is still open, so "twice" can be finished after it
    // has been won.
    for (const char* uuid : {"lost", "won", "twice"}) {
      GhostDataResponseDev field = client.Announce(race(uuid, "1"));
      ASSERT_EQ(field.opponents.size(), 1u);
      EXPECT_EQ(field.opponents[0].ghostId, rival.ghostId);
    }
    // Claims place 1 with a time that is 100 ms too slow: the mission stays where it is.
    client.Finish(race("lost", "1"), rivalsTime + 100, 1);
    EXPECT_EQ((client.Player().*progress).currentMission, mode + "1");
    client.Finish(race("won", "1"), rivalsTime - 100, 1);
    client.Finish(race("twice", "1"), rivalsTime - 100, 1);
    EXPECT_EQ((client.Player().*progress).currentMission, mode + "2");
    // Paid once, although two races of this mission were won.
    EXPECT_EQ(client.Player().GetCurrency("HARD_CURRENCY"), gold + 7);
  }
}

TEST_F(Races, TheStorysBoxWaitsForWhoeverGetsThereAndMoreStoryLeadsOn) {
  // A mission without a race: it is claimed, and pays its own 5 and what the box holds.
  const std::string box =
      R"({"id":"box","rewardOnly":true,"rewards":{"currencies":{"HARD_CURRENCY":5},"lootbox":{"id":"LOOTBOX_SMALL"}}})";
  const std::string duel = R"({"id":"duel","constraints":{"sceneName":")" + kLevel +
                           R"("},"opponent":{"ghostUrl":"/ghosts/skill.1.2","bike":{"id":")" + kBike +
                           R"("}}})";
  auto story = [](const std::string& missions) { return R"({"acts":[{"missions":[)" + missions + "]}]}"; };
  OwnContent content;
  content.Write("tables/pve_races", story(box));
  options.content = content.path();
  PlayerClient client = NewPlayer();
  const int gold = client.Player().GetCurrency("HARD_CURRENCY");
  // The mission isn't part of the story yet, so there is nothing to claim.
  EXPECT_EQ(client.Post("/api/story/claim?missionId=duel").status, 409);
  auto claimed = PlayerClient::Read<MapLootboxRewardData>(client.Post("/api/story/claim?missionId=box"));
  // At least 5, since the box may add to them. The exact amount is compared with the player's
  // record below.
  EXPECT_GE(claimed.rewards.currencies["HARD_CURRENCY"], 5);
  EXPECT_GT(claimed.rewards.currencies["SOFT_CURRENCY"], 0) << "the box itself";
  EXPECT_EQ(client.Player().GetCurrency("HARD_CURRENCY"), gold + claimed.rewards.currencies["HARD_CURRENCY"]);
  EXPECT_EQ(client.Post("/api/story/claim?missionId=box").status, 409);

  // The story grows behind a player who had reached its end. After the restart he has to stand at
  // the new mission without doing anything for it.
  content.Write("tables/pve_races", story(box + "," + duel));
  Start();
  PlayerClient later = Returning(client.refreshToken);
  EXPECT_EQ(later.Player().story.currentMission, "duel");
  // Exactly one alert, although the record has been read before: reading it again must not add
  // another.
  EXPECT_EQ(std::ranges::count(later.Player().alerts, "NewStory", &Alert::id), 1);
  GhostDataResponseDev field = later.Announce(Race("r", "PVE_STORY&gameModeParam=duel"));
  ASSERT_EQ(field.opponents.size(), 1u);
  const int time = TimeOf(later, field.opponents[0]);
  // 50 ms faster than the opponent wins the duel, and with it the last mission there is.
  later.Finish(Race("r", "PVE_STORY&gameModeParam=duel"), time - 50, 1);
  EXPECT_EQ(later.Player().story.lastCompletedMission, "duel");
}
