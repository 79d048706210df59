/*
 * Checks what becomes of the players' SQLite file when the server dies, when the file or its log
 * is damaged, and when an earlier or later game has written it. A test brings the file into a
 * known state, ends the server or hasn't started it yet, and changes the data from outside by SQL
 * or byte by byte. Then it opens the file through Database or a new server, and looks at the rows,
 * at the files that were set aside, and at what a rider with an old token gets. Tokens must be
 * saved before the server ends, since they are the way back to an account.
 */
#include <gmock/gmock.h>
#include <sqlite3.h>

#include <map>
#include <random>

#include "game/data/find.h"
#include "game/data/goals/achievements.h"
#include "server/storage/accounts.h"
#include "server/storage/database.h"
#include "server/storage/schema.h"
#include "server/storage/world.h"
#include "tests/server/running_server.h"

namespace fs = std::filesystem;
using testing::HasSubstr;

namespace {

class Storage : public RunningServer {
 protected:
  // Runs SQL on a file from outside; returns the last value that it selects.
  static std::string Sql(const fs::path& file, const std::string& text) {
    // A test may write the file before a server has ever made the folder.
    fs::create_directories(file.parent_path());
    sqlite3* connection = nullptr;
    sqlite3_open(file.c_str(), &connection);
    std::string last;
    // Called for each row, so the last one wins, also over several statements in one text. The
    // first column must not be NULL, for it would arrive as a null pointer.
    auto take = [](void* last, int, char** row, char**) {
      *static_cast<std::string*>(last) = row[0];
      return 0;
    };
    EXPECT_EQ(sqlite3_exec(connection, text.c_str(), take, &last, nullptr), SQLITE_OK)
        << sqlite3_errmsg(connection);
    sqlite3_close(connection);
    return last;
  }

  // A file that can't be read gives the word "missing", which tests compare with to say that no
  // such file is there.
  static std::string Bytes(const fs::path& file) { return engine::ReadFile(file).value_or("missing"); }
  // Inverts the bits, so that each byte in the range surely changes, which random bytes wouldn't
  // guarantee. A range beyond the end throws.
  static void Spoil(const fs::path& file, size_t at, size_t count) {
    std::string bytes = Bytes(file);
    for (size_t i = at; i < at + count; ++i) bytes.at(i) = static_cast<char>(~bytes.at(i));
    engine::WriteFileSafely(file, bytes);
  }

  // A player with a name of his own, after a clean end. Returns his token.
  std::string SaveAda() {
    PlayerClient client = NewPlayer();
    client.Post("/api/game/player", R"({"name":"Ada"})");
    // The server lets go of the file before it is changed from outside.
    server.reset();
    // Small enough for one page, so that the tests know what lies where.
    Sql(file, "UPDATE players SET account = json_remove(account, '$.states', '$.player.shopRerollStates')");
    return client.refreshToken;
  }

  // Gives the status alone, so that a test can expect a refusal.
  int LoginStatus(const std::string& refreshToken) {
    PlayerClient client(server->port());
    client.token = refreshToken;
    return client.Post("/access/refresh?clientVersion=8.0.0").status;
  }

  // The files as a server leaves them that dies after ten changes of the first player's cash.
  void DieAfterTenChanges() {
    const fs::path living = folder / "living.sqlite";
    // The database works under another name, which leaves the usual one free for the copies.
    fs::rename(file, living);
    server::Database database(living);
    // Each change is a commit of its own, and the cash equals its number, so the balance found
    // later tells which change was the last to survive.
    for (int cash = 1; cash <= 10; ++cash)
      database.Run("UPDATE players SET account = json_set(account, '$.player.currencies.SOFT_CURRENCY', ?)",
                   cash);
    // Copied while the connection is open: when the last one closes, SQLite moves the log into the
    // file and deletes it.
    fs::copy(living, file);
    fs::copy(living.string() + "-wal", log);
  }

  // The names build on each other, so the order of declaration matters: players.sqlite,
  // players.sqlite-wal, players.sqlite.damaged and players.sqlite.damaged-wal.
  const fs::path file = options.data / "players.sqlite", log = file.string() + "-wal",
                 kept = file.string() + ".damaged", keptLog = kept.string() + "-wal";
};

}  // namespace

TEST_F(Storage, AQuietServerHasEverythingInItsOneFile) {
  NewPlayer().Post("/api/game/player", R"({"name":"Ada"})");
  AwaitAQuietMoment();
  // The log is left behind, so the name is found only if the server has moved it into the file by
  // itself.
  fs::copy(file, folder / "copy");
  EXPECT_THAT(Sql(folder / "copy", "SELECT account FROM players"), HasSubstr("Ada"));
}

// Nobody is served while the file is written anew.
TEST_F(Storage, WhoHasOneRiderAfterTheOtherDeletedStopsTheOthersOnceAnHour) {
  PlayerClient first = NewPlayer(), second = NewPlayer(), witness = NewPlayer();
  auto wipeIsDue = [this] {
    AwaitAQuietMoment();
    return Sql(file, "SELECT wipeIsDue FROM world");
  };
  // The first deletion is followed by a wipe at once, and nothing is due. The second falls within
  // the same hour, so its wipe is put off and stays marked as due.
  for (PlayerClient* rider : {&first, &second}) {
    EXPECT_EQ(rider->Post("/api/gdpr/deleteData", R"({"email":"","force":true})").status, 200);
    EXPECT_EQ(wipeIsDue(), rider == &first ? "0" : "1");
  }
  now += 3600;
  // The hour is over, and a request from the rider who is left gives the server occasion to make
  // up for the wipe.
  witness.Player();
  EXPECT_EQ(wipeIsDue(), "0");
}

TEST_F(Storage, WhatWasDeletedBeforeTheServerDiedIsWipedSoonAfterTheNextStart) {
  {
    const fs::path living = folder / "living.sqlite";
    server::Database database(living);
    // Longer than a page of 4096 bytes, so the trace doesn't fit on a single one.
    const std::string trace(5000, 'A');
    database.Run("INSERT INTO players (account) VALUES (?)", trace);
    server::Database::Transaction deletion(database);
    database.Run("DELETE FROM players");
    database.LeaveNoTrace({});
    deletion.Commit();
    fs::create_directories(options.data);
    // The copies are made before the connection closes, as a killed server would leave them: the
    // deletion is committed, but the wipe hasn't taken place.
    fs::copy(living, file);
    fs::copy(living.string() + "-wal", log);
  }
  // Without this the last check could pass merely because the trace had never been on the disk.
  EXPECT_NE(FilesWith("AAAA"), "");
  Start();
  NewPlayer();
  AwaitAQuietMoment();
  EXPECT_EQ(FilesWith("AAAA"), "");
}

TEST_F(Storage, ADamagedPageCostsAtMostThePlayersOnIt) {
  constexpr int kPlayers = 40;
  for (int i = 0; i < kPlayers; ++i) NewPlayer();
  server.reset();
  Sql(file, "VACUUM");  // a page that a dropped table has left free holds nothing to damage
  const std::string sound = Bytes(file);
  // How many accounts stand on each page, or go on there.
  std::map<size_t, int> accounts;
  // SQLite counts pages from 1, hence the + 1. A leaf counts with its rows and an overflow page as
  // one account, so a leaf with 9 rows may cost 9 players. For a page of another table the sum has
  // no rows, and ifnull turns it into 0.
  for (size_t page = 0; page < sound.size() / 4096; ++page)
    accounts[page] = std::stoi(
        Sql(file,
            "SELECT ifnull(sum(iif(pagetype = 'leaf', ncell, pagetype = 'overflow')), 0) FROM dbstat "
            "WHERE name = 'players' AND pageno = " +
                std::to_string(page + 1)));

  // A fixed seed gives the same garbage in each run, so that a failure can be repeated.
  std::mt19937 dice(1);
  int lostInAll = 0, trials = 0;
  for (const auto& [page, most] : accounts)
    for (size_t length : {16, 4096}) {
      SCOPED_TRACE(std::to_string(length) + " bytes of page " + std::to_string(page));
      // Each trial starts in an empty folder, or the copies set aside by the trial before would
      // get in the way.
      fs::remove_all(options.data);
      fs::create_directories(options.data);
      std::string damaged = sound;
      // Ones behind a sound first byte read as rows without any column.
      const bool ones = length == 4096 && page % 2 == 1;
      // Sixteen bytes hit the beginning of the page, 4096 the whole of it. When whole pages are
      // damaged, those with an odd index keep their first byte and get ones; the rest get random
      // bytes.
      for (size_t i = ones ? 1 : 0; i < length; ++i)
        damaged[page * 4096 + i] = ones ? '\1' : static_cast<char>(dice());
      engine::WriteFileSafely(file, damaged);

      // Opening the file is what sets it aside and rescues the rows; no server is needed.
      server::Database database(file);
      EXPECT_TRUE(Bytes(kept) == damaged);
      // A player counts as left only with a readable account and at least three tokens, since a
      // row without its logins would be of no use to him.
      const auto left =
          static_cast<int>(database.Number("SELECT count(*) FROM players WHERE json_valid(account) AND "
                                           "(SELECT count(*) FROM tokens WHERE player = players.id) >= 3"));
      // With 40 players and a page that bears 9 of them, at least 31 must be left.
      EXPECT_GE(left, kPlayers - most);
      EXPECT_EQ(database.Number("SELECT max(id) FROM players"), kPlayers) << "his number stays his";
      lostInAll += kPlayers - left;
      ++trials;
    }
  std::printf("%d trials, %.2f of %d players lost in one\n", trials, 1.0 * lostInAll / trials, kPlayers);
}

TEST_F(Storage, APageInThePlaceOfAnotherHidesNobody) {
  constexpr int kPlayers = 12;  // more than fit on one page
  for (int i = 0; i < kPlayers; ++i) NewPlayer();
  server.reset();
  Sql(file, "VACUUM");
  const std::string sound = Bytes(file);
  auto rootOf = [this](const std::string& name) {
    // From the page's number to its place in the file: page 5 begins at 4 * 4096 = 16384.
    return (std::stoul(Sql(file, "SELECT rootpage FROM sqlite_schema WHERE name = '" + name + "'")) - 1) *
           4096;
  };
  const size_t players = rootOf("players"), tokens = rootOf("tokens"), index = rootOf("tokensByPlayer"),
               empty = rootOf("races");
  // Each page put in the wrong place is sound in itself, so its own content doesn't give it away.
  // The root of players only leads to the pages with the accounts, since there is more than one,
  // and so nobody is lost with it.
  for (const auto& [place, page] : {std::pair{players, tokens}, {players, empty}, {tokens, index}}) {
    SCOPED_TRACE(std::to_string(page / 4096) + " at " + std::to_string(place / 4096));
    fs::remove_all(options.data);
    fs::create_directories(options.data);
    // Works on a copy and takes the page from the untouched bytes, so the cases don't build on
    // each other.
    engine::WriteFileSafely(file, std::string(sound).replace(place, 4096, sound, page, 4096));
    server::Database database(file);
    EXPECT_EQ(database.Number("SELECT count(*) FROM players WHERE json_valid(account) AND "
                              "(SELECT count(*) FROM tokens WHERE player = players.id) >= 3"),
              kPlayers);
  }
}

TEST_F(Storage, WhoseAccountIsGoneHearsOfItAndNobodyGetsHisNumber) {
  PlayerClient ada = NewPlayer(), bert = NewPlayer(), last = NewPlayer();
  server.reset();
  Sql(file, "VACUUM");
  // The greatest path belongs to the last leaf in the order of the numbers, the one that holds the
  // player who came last.
  const std::string page = Sql(
      file,
      "SELECT pageno FROM dbstat WHERE name = 'players' AND pagetype = 'leaf' ORDER BY path DESC LIMIT 1");
  Spoil(file, (std::stoul(page) - 1) * 4096, 4096);
  Start();
  EXPECT_EQ(LoginStatus(last.refreshToken), 401);
  // Number 3 is lost with its page, but it had been given out, so the next player gets 4.
  EXPECT_EQ(NewPlayer().Player().id, "4");
}

TEST_F(Storage, ASecondDamageLeavesTheFirstAlone) {
  fs::create_directories(options.data);
  // The garbage is itself the mark: the first file stays under the name for damaged ones, and the
  // second gets the same name with a 2 behind it.
  for (char garbage : {'1', '2'}) {
    server.reset();
    engine::WriteFileSafely(file, std::string(5000, garbage));
    Start();
  }
  EXPECT_EQ(Bytes(kept).front(), '1');
  EXPECT_EQ(Bytes(kept.string() + "2").front(), '2');
}

TEST_F(Storage, ALogIsKeptWhenItOrItsFileIsDamaged) {
  const std::string token = SaveAda(), sound = Bytes(file);
  // A frame of SQLite's log is a head of 24 bytes and one page, 4120 in all. The log itself begins
  // with a head of 32 bytes.
  constexpr size_t kFrame = 24 + 4096;
  // Each change fills one frame. Cutting 100 bytes off spoils the tenth and leaves 9, which is how
  // a kill ends and is no reason to keep the log. Byte 32 + 3 * 4120 + 500 = 12892 lies in the
  // fourth, so 3 are left. With another salt in the log's head no frame fits, and the 250 from
  // before the changes remain. With the file's head spoiled the log still yields all ten.
  struct Case {
    const char* what;
    std::function<void()> damage;
    bool kept;
    int cash;  // -1: nobody is left
  } cases[] = {{"nothing", [] {}, false, 10},
               {"a write cut off", [&] { fs::resize_file(log, fs::file_size(log) - 100); }, false, 9},
               {"a byte of the fourth change", [&] { Spoil(log, 32 + 3 * kFrame + 500, 1); }, true, 3},
               {"the log's salt", [&] { Spoil(log, 17, 1); }, true, 250},
               {"the file's head", [&] { Spoil(file, 0, 16); }, true, 10},
               {"the file is gone", [&] { fs::remove(file); }, true, -1}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.what);
    server.reset();
    fs::remove_all(options.data);
    fs::create_directories(options.data);
    // Each case begins with the same file as it was before the ten changes.
    engine::WriteFileSafely(file, sound);
    DieAfterTenChanges();
    each.damage();
    // Read before the start, since the server goes on to use a log of the same name.
    const std::string logBefore = Bytes(log);

    Start();
    EXPECT_TRUE(Bytes(keptLog) == (each.kept ? logBefore : "missing"));
    // A refused login stands for -1, so that a lost player and a wrong balance are told apart.
    EXPECT_EQ(LoginStatus(token) == 200 ? Returning(token).Player().GetCurrency("SOFT_CURRENCY") : -1,
              each.cash);
  }
}

// SQLite waits for the disk between the new head and the first new page, so that a kill often falls there.
TEST_F(Storage, ALogThatHasJustBegunAnewIsSound) {
  const std::string token = SaveAda();
  DieAfterTenChanges();
  const fs::path living = folder / "living.sqlite";
  // The first connection has closed, so this file contains all ten changes, while the log beside
  // its copy is still the old one.
  fs::copy(living, file, fs::copy_options::overwrite_existing);
  server::Database database(living);
  database.Run("UPDATE world SET seed = 1");
  constexpr size_t kHead = 32;
  // A new head before old frames: their salts don't match it, so SQLite passes over them. Nothing
  // is lost, because the file has those changes already.
  engine::WriteFileSafely(log, Bytes(living.string() + "-wal").substr(0, kHead) + Bytes(log).substr(kHead));

  Start();
  EXPECT_FALSE(fs::exists(kept));
  EXPECT_EQ(Returning(token).Player().GetCurrency("SOFT_CURRENCY"), 10);
}

TEST_F(Storage, ABackupCountsMoreThanARescueThatWasKilled) {
  const std::string token = SaveAda();
  const fs::path rescued = file.string() + ".rescued";
  // Makes an empty database and closes it at once, like a rescue that was cut short. The start
  // must prefer the real file and clear this one away.
  server::Database{rescued};
  Start();
  EXPECT_EQ(LoginStatus(token), 200);
  EXPECT_FALSE(fs::exists(rescued));
}

TEST_F(Storage, AGarbledAccountIsKeptAndItsLoginRefused) {
  const std::string token = SaveAda();
  // Cut off after 200 characters, the account is no longer valid JSON. The row stays, which is why
  // the next player gets number 2.
  Sql(file, "UPDATE players SET account = substr(account, 1, 200)");
  Start();
  EXPECT_EQ(LoginStatus(token), 401);
  EXPECT_EQ(NewPlayer().Player().id, "2");
}

TEST_F(Storage, AnAccountThatCouldNotBeReadIsNotWritten) {
  SaveAda();
  server::Database database(file);
  server::Accounts accounts(database);
  server::Account account = accounts.Load(1);
  // A lone 0xff byte isn't valid UTF-8, so this name can't be written as text. Store must throw
  // before it touches the row, and Ada is still there.
  account.player.playerName = "\xff";
  EXPECT_THROW(accounts.Store(1, account), std::runtime_error);
  EXPECT_EQ(accounts.Load(1).player.playerName, "Ada");
}

TEST_F(Storage, PrizesThatMoveOnTheTrackArentMissed) {
  const std::string token = SaveAda();
  // Makes the account one of version 2, with four prizes taken and two waiting at 745 reputation.
  // Loading it has to carry them over to where they lie on today's track.
  Sql(file,
      "UPDATE players SET account = json_set(account, '$.version', 2, '$.player.reputationTrack.claimed', "
      "json('[90, 270, 570, 690]'), '$.player.reputationTrack.unclaimed', json('[700, 740]'), "
      "'$.player.reputationTrack.playerReputation', 745)");
  Start();
  PlayerClient client = Returning(token);
  // Copied before the loop, as each claim changes the player's list.
  const auto parcels = client.Player().unfinishedPurchases;  // the menu shows each, and then claims it
  EXPECT_EQ(parcels.size(), 2u);
  for (const game::UnfinishedPurchase& parcel : parcels)
    client.Post("/api/claim?uniqueTransactionId=" + parcel.uniqueTransactionId);
  const game::PlayerData ada = client.Player();
  EXPECT_THAT(ada.trailEffectTrack.unlockedEffects,
              testing::ElementsAre("DISABLED", "FEATHERS", "AUTUMN", "BUBBLE", "COSMOS_BLUE"));
  EXPECT_THAT(ada.unlocks, testing::Contains("GOGGLES_GLACIER"));
  EXPECT_THAT(ada.reputationTrack.claimed, testing::Contains(810)) << "the crate that he had on another row";
  EXPECT_THAT(ada.reputationTrack.unclaimed, testing::IsSupersetOf({440, 850}));
  EXPECT_THAT(ada.reputationTrack.unclaimed, testing::Not(testing::Contains(740)))
      << "nothing lies there any more";
}

// The dump is of a real file, with one flag taken out. When a version has been released, add one of its own.
TEST_F(Storage, APlayerOfTheFirstGameKeepsAllHeHad) {
  // The path is relative, so the tests must run from the folder that contains tests.
  Sql(file, Bytes("tests/server/saves/first_game.sql"));
  Sql(file,
      "INSERT INTO ghosts VALUES ('best', 1, 'TRACK_CITY_LOW_2', 'PVP_LADDER', 50000, '{}', 'ride'),"
      "                          ('sunk', 1, 'TRACK_DESERT_MED_2', 'PVP_LADDER', 50000, '{}', 'ride')");
  options.published = folder.path();
  engine::WriteFileSafely(folder / "features.json", R"(["Cornering", "Tricks", "Shop"])");
  Start();
  PlayerClient ada = Returning("Bd1Nn3WqhBazRdMbfC5WfsMlrZcY0jOA118-kg8rTYE");
  game::PlayerData player = ada.Player();
  EXPECT_EQ(player.playerName, "Ada");
  EXPECT_EQ(player.GetCurrency("SOFT_CURRENCY"), 406);
  EXPECT_EQ(player.techTrees["KTM_1"].techPoints, 46);
  EXPECT_FALSE(player.victoryAnimationTrack.unlockedAnimations.empty() ||
               player.trailEffectTrack.unlockedEffects.empty());
  EXPECT_EQ(player.bikeUpgrades["BIKE_TIER_1_KTM_125XC"].engineLevel, 1);
  EXPECT_THAT(player.reputationTrack.unclaimed, testing::UnorderedElementsAre(0, 10, 20, 40, 60))
      << "and what the track has got since";
  EXPECT_TRUE(player.IsFtueCompleted());
  const auto achievements = ada.Read<game::AchievementTrack>(ada.Get("/api/achievements"));
  EXPECT_EQ(game::FindById(achievements.progress, "RACES")->score, 2) << "nobody counted them then";
  EXPECT_EQ(game::FindById(achievements.progress, "PARTS")->score, 1);
  EXPECT_THAT(player.gameFlags, testing::ElementsAre("Cornering", "LandingBoost", "Scrubs", "BigAir", "Shop"))
      << "he has been given Tricks before, and they were switched off";

  server.reset();
  // The id and the recording are joined, so "best" and "ride" give "bestride". The second ghost
  // would add to the text if it were still served.
  EXPECT_EQ(Sql(file, "SELECT group_concat(id || recording) FROM servedGhosts"), "bestride")
      << "the other one's road has changed";
  const std::string schema = "SELECT group_concat(sql) FROM (SELECT sql FROM sqlite_schema ORDER BY name)";
  server::Database{folder / "new.sqlite"};
  // A file brought up from the first game must end with the same tables and indexes as a new one,
  // word for word. Sorting by name leaves out the order in which they were made.
  EXPECT_EQ(Sql(file, schema), Sql(folder / "new.sqlite", schema));
}

// Somebody had signed in on each phone, and its guest couldn't be reached any more. Two of them had begun at
// the same moment.
TEST_F(Storage, GuestsWhoWereStrandedWaitOnTheirPhoneWhenItIsCertain) {
  std::vector<PlayerClient> phones;
  for (int begun : {0, 100, 200, 200}) {
    // The moments at which the phones began are what tells their guests apart; the last two share
    // one.
    now = 1'800'000'000 + begun;
    phones.push_back(NewPlayer());
  }
  const std::vector<std::string> names = {"friend", "certain", "doubtful", "doubtful"};
  server.reset();
  // Takes back what the last four steps of the schema have brought and sets the version
  // accordingly, so that the start performs them again. As the version is counted from the end, a
  // step added later must be taken back here too. Logins of kind 1 are all turned over to player
  // 1, which strands the other guests.
  Sql(file,
      "ALTER TABLE logins DROP COLUMN proofsEndedAt;"
      "DROP TABLE waitingGuests;"
      "CREATE TABLE leftGuests (id INTEGER PRIMARY KEY, player INTEGER NOT NULL);"
      "INSERT INTO leftGuests VALUES (2, 1), (3, 1), (4, 1);"
      "INSERT INTO brandAccounts VALUES ('friend', 1);"
      "UPDATE tokens SET player = 1 WHERE kind = 1;"
      "DROP INDEX ghostsByLevel;"
      "ALTER TABLE ghosts DROP COLUMN road;"
      "CREATE INDEX ghostsByLevel ON ghosts (level, time);"
      "ALTER TABLE world DROP COLUMN wipeIsDue;"
      "PRAGMA user_version = " +
          std::to_string(server::SchemaSteps().size() - 4));
  Start();
  std::vector<std::string> riders;
  for (const PlayerClient& phone : phones) {
    PlayerClient next(server->port());
    // The new client gets only the token that a phone keeps for good, and asks for a login with
    // it.
    next.token = phone.permanentToken;
    next.refreshToken = PlayerClient::Read<engine::OrderedMap<std::string, std::string>>(
        next.Post("/access/create"))["token"];
    next.Refresh();
    riders.push_back(next.Player().id);
  }
  // Player 1 belongs to the friend's account, so the first phone begins anew as 5. The second is
  // told by its moment and gets its guest 2 back. The last two can't be told apart, so they get 6
  // and 7 instead of perhaps each other's guest.
  EXPECT_THAT(riders, testing::ElementsAre("5", "2", "6", "7"));
}

TEST_F(Storage, WhatALaterGameHasWrittenIsLeftAlone) {
  const std::string token = SaveAda();
  const std::string account = Sql(file,
                                  "UPDATE players SET account = json_set(account, '$.version', 999);"
                                  "SELECT account FROM players");
  Start();
  // The answer is 500 and not the 401 of an account that is gone, and the row stays as the later
  // game wrote it.
  EXPECT_EQ(LoginStatus(token), 500);
  server.reset();
  EXPECT_EQ(Sql(file, "SELECT account FROM players"), account);

  Sql(file, "PRAGMA user_version = 999");
  // Read after the version has been changed, so that the comparison covers the refused start
  // alone. The file mustn't be taken for a damaged one either, or it would be set aside.
  const std::string before = Bytes(file);
  EXPECT_THAT([this] { Start(); }, testing::ThrowsMessage<std::runtime_error>(HasSubstr("a later game")));
  EXPECT_TRUE(Bytes(file) == before);
  EXPECT_FALSE(fs::exists(kept));
}

TEST_F(Storage, EachWorldHasItsOwnSeedForGood) {
  unsetenv("DICE");
  // Opens and closes the file in each call, so an equal seed can only come from the file and not
  // from memory.
  auto seedOf = [](const fs::path& file) {
    server::Database database(file);
    return server::World(database).Seed();
  };
  const int64_t seed = seedOf(file);
  EXPECT_EQ(seedOf(file), seed);
  EXPECT_NE(seedOf(folder / "other.sqlite"), seed);
}
