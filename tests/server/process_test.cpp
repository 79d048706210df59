#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "engine/core/temporary_folder.h"
#include "tests/server/player_client.h"
#include "tests/server/server_process.h"

// A player is given money without a pause, and the server dies in the middle of it, each time at another
// moment. The request that it never answered is sent again to its successor.
TEST(ServerProcess, KilledAtAnyMomentItLosesNothingAndBooksNothingTwice) {
  signal(SIGPIPE, SIG_IGN);
  engine::TemporaryFolder folder;
  const std::string grant = "/api/dev/shop/reputation?change=1";
  std::string token;
  int sequence = 0, firstPort = 0;
  std::atomic<int> acknowledged = 0;
  for (int round = 0; round < 12; ++round) {
    ServerProcess server(folder.path());
    if (round == 0) firstPort = server.port;
    PlayerClient client(server.port, firstPort);
    if (round == 0) {
      client.Login();
    } else {
      client.token = token;  // a running game goes on with its session
      client.sequence = sequence;
      ASSERT_EQ(client.PostAgain(grant).status, 200);
      ASSERT_EQ(client.Player().GetPlayerReputation(), ++acknowledged) << "round " << round;
    }

    std::thread player([&] {
      while (client.Post(grant).status == 200) ++acknowledged;
    });
    usleep(5000 + static_cast<unsigned>(round) * 2370);
    server.End(SIGKILL);
    player.join();
    token = client.token;
    sequence = client.sequence;
  }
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
  EXPECT_EQ(server.End(SIGTERM), 0);
  player.join();
}
