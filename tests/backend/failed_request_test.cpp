// What follows a request runs only when it is done, and what was raised for it never stays up.
#include "game/backend/requests/service_base.h"
#include "game/foundation/busy_scope.h"
#include "tests/backend/backend_fixture.h"

namespace game {
namespace {

constexpr long kCode = 6130, kRefused = 409;

struct ClubService : ServiceBase {
  // Reads the same answer in one of two places: in the request's handler, or in this coroutine
  // once the request has succeeded. Unreadable text has to stop the page in both.
  static Routine Async_Join(RunsOn, std::string path, bool readInHandler) {
    auto read = [](const std::string& text) {
      std::vector<int> members;
      ReadAnswer(text, members, kCode);
    };
    // An empty action still counts as handling the status, so a 409 raises no popup, yet the
    // request hasn't succeeded and the page does not go on.
    RequestEntry::Actions refusals = {{kRefused, [] {}}};
    Request request =
        Network().SendPost(Url(path), "", readInHandler ? read : RequestEntry::Handler(), refusals);
    co_await Succeeded(request);
    if (!readInHandler) AnswerOf<std::vector<int>>(request, kCode);
  }
};

Routine Join(Component& page, std::string path, bool readInHandler, bool* welcomed) {
  // Lives in the coroutine's frame, so it ends with the routine, whether that runs to its end or
  // is abandoned at the wait below.
  BusyScope busy;
  co_await ClubService::Async_Join(page, path, readInHandler);
  *welcomed = true;
}

// What the server answers, whether the page may then go on, and how many popups the player gets.
struct End {
  int status;
  const char* body;
  bool done;
  size_t popups;
};
constexpr End kEnds[] = {{200, "[1]", true, 0},   {kRefused, "", false, 0}, {200, "<html>", false, 1},
                         {200, "null", false, 1}, {403, "", false, 1},      {500, "", false, 1}};

TEST_F(Backend, APageGoesOnOnlyAfterSuccessAndIsNeverLeftBusy) {
  int logged = Log::ErrorCount();
  for (bool readInHandler : {false, true}) {
    for (const End& end : kEnds) {
      SCOPED_TRACE(std::to_string(end.status) + end.body + (readInHandler ? " in a handler" : ""));
      server.On("/join", end.status, end.body);
      bool welcomed = false;
      Routine joining = Join(*client, "/join", readInHandler, &welcomed);
      // The routine runs up to its first wait when it is called, so it is busy before a single
      // frame.
      EXPECT_EQ(busyCount, 1);
      ASSERT_TRUE(RunUntil([&] { return joining.Done(); }));
      EXPECT_EQ(welcomed, end.done);
      EXPECT_EQ(busyCount, 0);
      EXPECT_EQ(std::exchange(errors, {}).size(), end.popups);
      // A failed post would hold up the next case, so the manager starts afresh.
      manager->Initialize();
    }
  }
  EXPECT_EQ(Log::ErrorCount(), logged);
}

TEST_F(Backend, AScopeInACallbackEndsWithTheRequest) {
  for (const End& end : kEnds) {
    server.On("/join", end.status, end.body);
    // The scope is owned by the handler. The request itself is still held here when the count is
    // checked, so it has to let go of its handlers when it ends.
    Request request = manager->SendPost(server.Address() + "/join", "",
                                        [busy = BusyScope()](const std::string&) {}, {{kRefused, nullptr}});
    EXPECT_EQ(busyCount, 1);
    ASSERT_TRUE(RunUntil([&] { return request->Ended(); }));
    EXPECT_EQ(busyCount, 0) << end.status;
    manager->Initialize();
  }
}

TEST_F(Backend, NobodyWaitsBehindAFailedPost) {
  server.On("/fail", 403, "");
  server.On("/join", 200, "[1]");
  manager->SendPost(server.Address() + "/fail", "");
  bool welcomed = false;
  Routine behindIt = Join(*client, "/join", false, &welcomed);
  ASSERT_TRUE(RunUntil([&] { return behindIt.Done(); }));
  Routine later = Join(*client, "/join", false, &welcomed);
  ASSERT_TRUE(RunUntil([&] { return later.Done(); }));
  EXPECT_FALSE(welcomed);
  EXPECT_EQ(busyCount, 0);
  EXPECT_TRUE(manager->Idle());
  // Just the failed post got there. The one queued behind it and the one sent later both ended
  // without leaving.
  EXPECT_EQ(server.CountSeen(), 1u);
}

TEST_F(Backend, TheLogTellsOfARetryWithoutTheSecretsInItsQuery) {
  std::string first;
  Log::SetListener([&](LogLevel, std::string_view tag, std::string_view text) {
    if (first.empty()) first = std::string(tag) + ": " + std::string(text);
  });
  server.On("/join", 500, "");
  manager->SendPost(server.Address() + "/join?code=open-sesame", "");
  EXPECT_TRUE(RunUntil([&] { return !first.empty(); }));
  // The listener refers to a local string, and the request may still be trying again, so it has to
  // go before the test returns.
  Log::SetListener({});
  EXPECT_EQ(first, "Network: " + server.Address() + "/join is sent again after error 500");
}

TEST_F(Backend, AReloadEndsThoseWhoWaitAndTheirScopesCountNoMore) {
  bool welcomed = false;
  Routine onItsWay = Join(*client, "/held", false, &welcomed);
  Routine behindIt = Join(*client, "/join", false, &welcomed);
  // The first post is held by the server and the second waits for it, so one has arrived and two
  // scopes are open.
  ASSERT_TRUE(RunUntil([&] { return server.CountSeen() == 1; }));
  // Has to come before the waiting routines are ended. Otherwise their scopes would still count
  // down and take away from the one raised by the new game.
  BusyScope::ForgetAll();
  busyCount = 0;
  manager->Initialize();
  BusyScope ofTheNewGame;
  engine.Frame(0.1f);
  EXPECT_TRUE(onItsWay.WasAbandoned() && behindIt.WasAbandoned());
  EXPECT_FALSE(welcomed);
  EXPECT_EQ(busyCount, 1);
}

}  // namespace
}  // namespace game
