/*
 * Runs the server as a process of its own, to see what a kill, a full disk, an ordinary end and
 * bad options do to it and its data. The tests keep count of the answers with 200 and compare that
 * with the reputation that the player has afterwards. Data outlives a process through its folder,
 * and a session through the token that is handed to the next client.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <atomic>
#include <thread>

#include "engine/core/temporary_folder.h"
#include "tests/server/player_client.h"
#include "tests/server/server_process.h"

// A player is given money without a pause, and the server dies in the middle of it, each time at another
// moment. The request that it never answered is sent again to its successor, ten times.
TEST(ServerProcess, KilledAtAnyMomentItLosesNothingAndBooksNothingTwice) {
  // Writing to a connection whose server has died raises SIGPIPE, which would end the test itself.
  signal(SIGPIPE, SIG_IGN);
  engine::TemporaryFolder folder;
  const std::string grant = "/api/dev/shop/reputation?change=1";
  std::string token;
  int sequence = 0, firstPort = 0;
  std::atomic<int> acknowledged = 0;
  for (int round = 0; round < 100; ++round) {
    ServerProcess server(folder.path());
    // Repeated requests are signed for the address that they were first sent to, so later rounds
    // go on naming this port.
    if (round == 0) firstPort = server.port;
    PlayerClient client(server.port, firstPort);
    if (round == 0) {
      client.Login();
    } else {
      client.token = token;  // a running game goes on with its session
      client.sequence = sequence;
      // Nobody knows whether the killed server had booked this request. With the same number sent
      // ten times, it must count once either way.
      for (int repeat = 0; repeat < 10; ++repeat) ASSERT_EQ(client.PostAgain(grant).status, 200);
      // The open request adds exactly one: after 40 answers with 200 the player has 41.
      ASSERT_EQ(client.Player().GetPlayerReputation(), ++acknowledged) << "round " << round;
    }

    std::thread player([&] {
      while (client.Post(grant).status == 200) ++acknowledged;
    });
    // The kill moves from 5000 microseconds in the first round to 28463 in the last, so it hits
    // different moments of the work.
    usleep(5000 + static_cast<unsigned>(round) * 237);
    server.End(SIGKILL);
    // The thread changes the client's sequence, so it has to end before that is read. The number
    // left there is that of the unanswered request.
    player.join();
    token = client.token;
    sequence = client.sequence;
  }
  EXPECT_FALSE(std::filesystem::exists(folder / "players.sqlite.damaged")) << "a sudden end is no damage";
}

TEST(ServerProcess, AFullDiskIsToldAndCostsNothing) {
  engine::TemporaryFolder folder;
  ServerProcess server(folder.path());
  PlayerClient client(server.port);
  client.Login();
  const std::string grant = "/api/dev/shop/reputation?change=1";
  // Lets no file grow more than 100,000 bytes beyond the present size of the write-ahead log. Only
  // the soft limit is lowered, so it can be raised again below.
  const rlimit full{std::filesystem::file_size(folder / "players.sqlite-wal") + 100'000, RLIM_INFINITY};
  ASSERT_EQ(prlimit(server.id, RLIMIT_FSIZE, &full, nullptr), 0);
  int acknowledged = 0, status = 200;
  // The step adds one only for a 200, so the refused request isn't counted. The bound of 1000 ends
  // the loop if the disk never fills.
  for (; status == 200 && acknowledged < 1000; acknowledged += status == 200)
    status = client.Post(grant).status;
  EXPECT_EQ(status, 507);

  const rlimit room{RLIM_INFINITY, RLIM_INFINITY};
  ASSERT_EQ(prlimit(server.id, RLIMIT_FSIZE, &room, nullptr), 0);
  EXPECT_EQ(client.Player().GetPlayerReputation(), acknowledged);
  EXPECT_EQ(client.PostAgain(grant).status, 200);
  EXPECT_EQ(client.Player().GetPlayerReputation(), acknowledged + 1);
}

TEST(ServerProcess, EndsWhenItIsToldToWithConnectionsOpen) {
  engine::TemporaryFolder folder;
  ServerProcess server(folder.path());
  PlayerClient client(server.port);
  client.Login();
  std::thread player([&] {  // its connection never falls idle
    signal(SIGPIPE, SIG_IGN);
    while (client.Get("/ageCheck").status == 200) usleep(1000);
  });
  // 0 is the whole wait status: ended by itself with code 0, not by the signal.
  EXPECT_EQ(server.End(SIGTERM), 0);
  player.join();
}

TEST(ServerProcess, AfterACleanEndItsOneFileIsAWholeBackup) {
  engine::TemporaryFolder folder, restored;
  ServerProcess server(folder.path());
  PlayerClient client(server.port);
  client.Login();
  const std::string record = client.Post("/api/dev/shop/currencies").body;
  // The server has to end first, because only the main file is copied, without a log beside it.
  ASSERT_EQ(server.End(SIGTERM), 0);

  std::filesystem::copy(folder / "players.sqlite", restored.path());
  ServerProcess successor(restored.path());
  PlayerClient again(successor.port);
  again.token = client.token;
  EXPECT_EQ(again.Get("/api/game/data").body, record);
}

TEST(ServerProcess, SaysSoWhenItCantDoWhatItIsTold) {
  engine::TemporaryFolder folder;
  ServerProcess first(folder / "first");
  const std::string taken = std::to_string(first.port), file = folder / "first/players.sqlite";
  // Code 1 is for options that are well formed but can't be carried out, code 2 for those that
  // make no sense: a port above 65535, a missing value, an unknown name.
  const std::pair<std::vector<const char*>, int> cases[] = {{{"--port", taken.c_str()}, 1},
                                                            {{"--listen", "nowhere"}, 1},
                                                            {{"--data", file.c_str()}, 1},
                                                            {{"--port", "abc"}, 2},
                                                            {{"--port", "70000"}, 2},
                                                            {{"--port", "-1"}, 2},
                                                            {{"--port"}, 2},
                                                            {{"--what"}, 2}};
  for (const auto& [options, code] : cases) {
    ServerProcess second(folder / "second", options);
    ASSERT_EQ(second.port, 0) << options.back();
    EXPECT_EQ(WEXITSTATUS(second.End(0)), code) << options.back();
  }
}
