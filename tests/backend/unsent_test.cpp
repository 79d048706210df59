/*
 * Checks when changes held back by Unsent reach the server, in which order and under which login.
 * A kept change is a callback filed under a kind; it goes out when another kind is kept, another
 * request is posted or the engine pauses. Delivered lets a routine wait for it, but not without
 * limit.
 */
#include "game/backend/requests/unsent.h"

#include <gmock/gmock.h>

#include "tests/backend/backend_fixture.h"

namespace game {
namespace {

using testing::ElementsAre;

class UnsentChanges : public Backend {
 protected:
  UnsentChanges() { manager->object().Add<Unsent>(); }
  void Post(const std::string& path) { manager->SendPost(server.Address() + path); }
  void Change(const char* what, const std::string& path) {
    Unsent::Keep(what, [this, path] { Post(path); });
  }
};

Routine task_Reload(Component&) { co_await Unsent::Delivered(); }

TEST_F(UnsentChanges, GoOutInTheOrderInWhichThePlayerMadeThem) {
  Change("level", "/level?to=1");
  Change("level", "/level?to=2");
  Change("trick", "/trick");
  // The second "level" replaced the first, and keeping "trick" pushed it out. "trick" itself waits
  // for the next post.
  EXPECT_THAT(Settle(), ElementsAre("/level?to=2"));
  Post("/buy");
  Post("/buy?more");
  EXPECT_THAT(Settle(), ElementsAre("/trick", "/buy", "/buy?more"));

  Change("trick", "/trick");
  // Pausing alone sends what is held, without any further request.
  engine.SetPaused(true);
  engine.SetPaused(false);
  EXPECT_THAT(Settle(), ElementsAre("/trick"));
  Change("trick", "/trick?none");
  Unsent::Forget();
  Unsent::Send();
  EXPECT_THAT(Settle(), ElementsAre());
}

// They belong to the rider who made them, also when he is another one afterwards.
TEST_F(UnsentChanges, GoOutUnderTheOldLogin) {
  manager->AccessToken = "old";
  Change("trick", "/trick");
  // The token changes only with the answer, so "/next", though posted earlier, must take its login
  // when it goes out.
  manager->SendPost(server.Address() + "/access/connect", "",
                    [this](const std::string&) { manager->AccessToken = "new"; });
  Post("/next");
  ASSERT_TRUE(RunUntil([this] { return manager->Idle(); }));
  std::string logins;
  for (const ScriptedServer::Seen& seen : server.TakeSeen())
    logins += seen.target + " " + seen.headers.at("authorization") + "\n";
  EXPECT_EQ(logins, "/trick Bearer old\n/access/connect Bearer old\n/next Bearer new\n");
}

TEST_F(UnsentChanges, KeepAReloadWaitingForAShortWhile) {
  Change("level", "/held/level");
  Routine reload = task_Reload(*client);
  EXPECT_FALSE(RunUntil([&] { return reload.Done(); }, 1));
  server.Release();
  EXPECT_TRUE(RunUntil([&] { return reload.Done(); }));
  EXPECT_EQ(server.CountSeen(), 1u);

  NetworkManager::NetworkTimeout = 1;
  // Two seconds of silence outlast the timeout of 1.
  auto silence = [](const ScriptedServer::Seen&, httplib::Response&) {
    std::this_thread::sleep_for(std::chrono::seconds(2));
  };
  server.On("/silent", silence);
  Change("level", "/silent");
  reload = task_Reload(*client);
  EXPECT_TRUE(RunUntil([&] { return reload.Done(); }, 5)) << "nobody waits for ever";
}

TEST_F(UnsentChanges, DontKeepAReloadWaitingOnALostLine) {
  manager->SendGet("http://127.0.0.1:1/nobody");
  ASSERT_TRUE(RunUntil([this] { return !errors.empty(); }));
  Change("level", "/held/level");
  Routine reload = task_Reload(*client);
  // No frame runs in between: after a failed request Delivered returns at once.
  EXPECT_TRUE(reload.Done());
}

}  // namespace
}  // namespace game
