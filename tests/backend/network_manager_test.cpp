/*
 * Sends requests through the network manager to a scripted server and compares what arrives with
 * what the sender and the player are told. A test queues requests, runs frames until they end, and
 * then looks at what the server saw and which errors were noted. Taking what the server saw also
 * empties its memory, so later counts begin at zero. Where more posts follow a failed one, the
 * manager is initialized in between.
 */
#include "game/backend/requests/network_manager.h"

#include "engine/net/crypto.h"
#include "engine/net/gzip.h"
#include "tests/backend/backend_fixture.h"

using namespace game;
using Seen = ScriptedServer::Seen;

TEST_F(Backend, SignsNumbersAndLabelsRequests) {
  manager->AccessToken = "secret";
  Request post = manager->SendPost(server.Address() + "/a?b=%20");
  // The length is given because of the zero byte in the middle, where a plain literal would end.
  Request bytes = manager->SendPostBytes(server.Address() + "/c", std::string("\x1f\0x", 3));
  ASSERT_TRUE(RunUntil([&] { return post->Completed() && bytes->Completed(); }));
  std::vector<Seen> seen = server.TakeSeen();
  ASSERT_EQ(seen.size(), 2u);
  // A post without a payload goes out as an empty JSON object.
  EXPECT_EQ(seen[0].body, "{}");
  EXPECT_EQ(seen[0].headers["Seq"], "1");
  EXPECT_EQ(seen[0].headers["authorization"], "Bearer secret");
  EXPECT_EQ(seen[0].headers["User-Agent"], "Linux 8.0.0 -1 gzip");
  EXPECT_EQ(seen[0].headers["Content-Type"], "application/json");
  EXPECT_EQ(seen[1].body, std::string("\x1f\0x", 3));

  // Builds the same request by hand but signs it with another key. The signature has 64
  // characters, as 32 bytes in hex do, and must differ from the one sent, or the key would not
  // matter.
  RequestEntry again;
  again.method = "POST";
  again.url = server.Address() + "/a?b=%20";
  again.sequenceNumber = 1;
  again.payload = "{}";
  again.CalculateHMAC("wrong key");
  EXPECT_EQ(again.hmac.size(), 64u);
  EXPECT_NE(seen[0].headers["Mac"], again.hmac);
  EXPECT_EQ(seen[0].headers["Mac"], post->hmac);
}

TEST_F(Backend, CustomHeadersGoOutAlone) {
  Request request =
      manager->SendGetUrlWithCustomHeaders(server.Address() + "/x", {{"Accept", "text/plain"}}, {});
  ASSERT_TRUE(RunUntil([&] { return request->Completed(); }));
  std::map<std::string, std::string> headers = server.TakeSeen()[0].headers;
  EXPECT_EQ(headers["Accept"], "text/plain");
  for (const char* own : {"Seq", "Mac", "User-Agent", "authorization", "Content-Type"})
    EXPECT_FALSE(headers.count(own));
}

TEST_F(Backend, TheSessionsTokenStaysWithTheGameServer) {
  // Has a port of its own, which is enough to make it a stranger: the session's token must not go
  // there, while a token given with the request does.
  ScriptedServer other;
  manager->AccessToken = "secret";
  manager->SendGet(other.Address() + "/x");
  manager->SendPost(other.Address() + "/x", "", {}, {}, {}, "its own");
  ASSERT_TRUE(RunUntil([&] { return manager->Idle(); }));
  for (Seen& seen : other.TakeSeen())
    EXPECT_EQ(seen.headers["authorization"], seen.method == "GET" ? "" : "Bearer its own");
}

TEST_F(Backend, FourAtATimeAndPostsOneByOne) {
  std::vector<Request> requests;
  for (int i = 0; i < 3; ++i)
    requests.push_back(manager->SendPost(server.Address() + "/held", std::to_string(i)));
  for (int i = 0; i < 6; ++i) requests.push_back(manager->SendGet(server.Address() + "/held"));
  // It has not left yet, so it drops out altogether and never reaches the server.
  requests[1]->Dispose();
  ASSERT_TRUE(RunUntil([&] { return server.CountSeen() == 4; }));
  std::string active;
  for (const Request& request : requests)
    active += request->state == RequestEntry::RequestState::Active ? '+' : '-';
  // The first post is under way, the second was dropped and the third waits for the first. Three
  // of the six GETs fill the other places, which makes four.
  EXPECT_EQ(active, "+--+++---");

  server.Release();
  ASSERT_TRUE(RunUntil([&] { return manager->Idle(); }));
  std::string order;
  for (const Seen& seen : server.TakeSeen()) {
    // The server counts the request itself, so 4 means that three others were open beside it.
    EXPECT_LE(seen.open, 4);
    if (seen.method == "POST") order += seen.body;
  }
  EXPECT_EQ(order, "02");
}

// A helmet on, another, and the first again: the server must end with the first.
TEST_F(Backend, ARepeatedPostOvertakesNoOther) {
  std::vector<Request> posts;
  for (const char* body : {"1", "1", "2", "1"})
    posts.push_back(manager->SendPost(server.Address() + "/held", body));
  ASSERT_TRUE(RunUntil([&] { return server.CountSeen() >= 2; })) << "equal ones needn't wait for each other";
  // It equals the first two, but a different one stands between. Sent along with them, it would
  // give 1112 and leave the server with 2.
  EXPECT_EQ(posts[3]->state, RequestEntry::RequestState::Pending);
  server.Release();
  ASSERT_TRUE(RunUntil([&] { return manager->Idle(); }));
  std::string order;
  for (const Seen& seen : server.TakeSeen()) order += seen.body;
  EXPECT_EQ(order, "1121");
}

// A 500 or 404 is sent once and repeated three times, which makes four attempts. The other three
// statuses end the request at the first.
TEST_F(Backend, TriesAgainAsTheStatusSays) {
  struct Case {
    int status;
    size_t attempts;
  } cases[] = {{500, 4}, {404, 4}, {401, 1}, {410, 1}, {503, 1}};
  for (const Case& each : cases) {
    server.On("/fails", each.status, "why");
    Request request = manager->SendPost(server.Address() + "/fails");
    ASSERT_TRUE(RunUntil([&] { return request->Ended(); }));
    EXPECT_FALSE(request->Completed());
    std::vector<Seen> seen = server.TakeSeen();
    EXPECT_EQ(seen.size(), each.attempts) << each.status;
    // A repeat is the same request with the same signature; nothing is numbered or signed anew.
    for (const Seen& attempt : seen) EXPECT_EQ(attempt.headers.at("Mac"), seen[0].headers.at("Mac"));
    ASSERT_EQ(errors.size(), 1u);
    // The details show the server's own words after a colon, except for 410, which has a fixed
    // text. They end with the status.
    const std::string reason = each.status == 410 ? "<DB_NOT_READY>\n" : ": why\n";
    EXPECT_NE(errors[0].find(reason), std::string::npos) << errors[0];
    EXPECT_TRUE(errors[0].ends_with(std::to_string(each.status))) << errors[0];
    errors.clear();
    manager->Initialize();  // as the popup's reload does
  }
}

TEST_F(Backend, APopupHasNoRoomForAWholePage) {
  std::string page = "<html>";
  // Two bytes each in UTF-8, so the page has 10,006 bytes, and a cut at any byte could split a
  // letter.
  for (int i = 0; i < 5000; ++i) page += "ü";
  server.On("/portal", 403, page);
  Request request = manager->SendGet(server.Address() + "/portal");
  ASSERT_TRUE(RunUntil([&] { return request->Ended(); }));
  EXPECT_LT(errors.at(0).size(), 300u);
  EXPECT_NE(errors[0].find("ü…"), std::string::npos) << "letters stay whole";
}

TEST_F(Backend, RecoversWithinItsAttempts) {
  int failures = 2;
  bool iconSeen = false;
  server.On("/flaky",
            [&](const Seen&, httplib::Response& response) { response.status = failures-- > 0 ? 500 : 200; });
  Request request = manager->SendPost(server.Address() + "/flaky");
  ASSERT_TRUE(RunUntil([&] {
    // Gathered over the frames, because the sign is taken down again by the time the request has
    // completed.
    iconSeen |= connectionLost;
    return request->Completed();
  }));
  EXPECT_TRUE(iconSeen);
  EXPECT_FALSE(connectionLost);
  EXPECT_TRUE(errors.empty());
  EXPECT_EQ(server.TakeSeen().size(), 3u);
}

TEST_F(Backend, NoServerAtAllIsReportedAsSuch) {
  // Nothing is expected to listen on port 1, so the connection itself fails and 10000 is reported
  // where a status would be.
  Request request = manager->SendGet("http://127.0.0.1:1/");
  ASSERT_TRUE(RunUntil([&] { return request->Ended(); }));
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_TRUE(errors[0].ends_with(" 10000"));
}

TEST_F(Backend, TheSenderMayHandleAStatusItself) {
  server.On("/old", 442, "");
  bool told = false;
  Request request = manager->SendPost(server.Address() + "/old", "", {}, {{442, [&] { told = true; }}});
  // A status with an action of its own completes the request without a popup, but that isn't
  // success: whoever waits for success must not go on.
  ASSERT_TRUE(RunUntil([&] { return request->Completed(); }));
  EXPECT_TRUE(told);
  EXPECT_FALSE(request->Succeeded());
  EXPECT_TRUE(errors.empty());
}

TEST_F(Backend, UnpacksAndChecksBodies) {
  // Labels the body as gzip whatever it holds, so the label can be false.
  auto packed = [](std::string body) {
    return [body](const Seen&, httplib::Response& response) {
      response.set_header("Content-Encoding", "gzip");
      response.body = body;
    };
  };
  server.On("/packed", packed(engine::Gzip("hello")));
  server.On("/plain", packed("not packed"));
  // The gzip header alone takes ten bytes, so this looks packed at first and then breaks off.
  server.On("/cut", packed(engine::Gzip("hello").substr(0, 12)));
  std::string answer;
  auto take = [&](const std::string& text) { answer = text; };
  // The hash belongs to the unpacked text and not to the bytes that travel.
  Request request =
      manager->SendGetUrl(server.Address() + "/packed", engine::Sha256Hex("hello"), false, take);
  ASSERT_TRUE(RunUntil([&] { return request->Completed(); }));
  EXPECT_EQ(answer, "hello");
  request = manager->SendGet(server.Address() + "/plain", take);
  ASSERT_TRUE(RunUntil([&] { return request->Completed(); }));
  EXPECT_EQ(answer, "not packed");
  server.TakeSeen();

  // A wrong hash and a broken body are treated like a failing server: four attempts, then one
  // popup.
  for (auto [path, hash] :
       {std::pair("/packed", engine::Sha256Hex("other")), std::pair("/cut", std::string())}) {
    request = manager->SendGetUrl(server.Address() + path, hash, false, take);
    ASSERT_TRUE(RunUntil([&] { return request->Ended(); }));
    EXPECT_EQ(server.TakeSeen().size(), 4u) << path;
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_TRUE(errors[0].ends_with(" 5150")) << errors[0];
    // With the wrong hash the text could still be unpacked and is shown; the body cut short yields
    // none.
    EXPECT_EQ(errors[0].starts_with(": hello\n"), !hash.empty()) << "what came, as far as it can be read";
    errors.clear();
  }
}

TEST_F(Backend, AHandlerThatThrowsHoldsUpNobody) {
  Request broken = manager->SendPost(server.Address() + "/a", "1",
                                     [](const std::string&) { throw std::runtime_error("x"); });
  ASSERT_TRUE(RunUntil([&] { return broken->Ended(); }));
  EXPECT_EQ(errors.size(), 1u);
  // Posts go one by one, so if the broken one still counted as under way, the first of the five
  // below would never complete.
  manager->Initialize();
  for (int i = 0; i < 5; ++i) {
    Request next = manager->SendPost(server.Address() + "/b", std::to_string(i));
    ASSERT_TRUE(RunUntil([&] { return next->Completed(); }));
  }
}

TEST_F(Backend, AReloadForgetsOldRequests) {
  bool late = false;
  manager->SendPost(server.Address() + "/held", "", [&](const std::string&) { late = true; });
  ASSERT_TRUE(RunUntil([&] { return server.CountSeen() == 1; }));
  manager->Initialize();
  Request next = manager->SendPost(server.Address() + "/next");
  ASSERT_TRUE(RunUntil([&] { return next->Completed(); }));
  server.Release();
  // Five seconds of frames in which the late answer could still reach its handler.
  RunUntil([] { return false; }, 5);
  EXPECT_FALSE(late);
  // A reload does not start the numbers again: the forgotten post had 1, so this one has 2.
  EXPECT_EQ(next->sequenceNumber, 2);
}

// The server may be booking it at this moment.
TEST_F(Backend, ADroppedPostKeepsItsTurnButRunsNothing) {
  bool handled = false;
  Request dropped =
      manager->SendPost(server.Address() + "/held", "1", [&](const std::string&) { handled = true; });
  Request next = manager->SendPost(server.Address() + "/next", "2");
  ASSERT_TRUE(RunUntil([&] { return server.CountSeen() == 1; }));
  // The server has it already, so this silences the handler and no more. The next post still waits
  // for the answer, as the two may not overtake each other.
  dropped->Dispose();
  engine.Frame(0.1f);
  EXPECT_EQ(next->state, RequestEntry::RequestState::Pending);
  server.Release();
  ASSERT_TRUE(RunUntil([&] { return next->Succeeded(); }));
  EXPECT_FALSE(handled);
}

TEST_F(Backend, AnotherErrorHandlerTakesOverAtOnce) {
  // Returns true for any code but 0, which tells the caller that the error is dealt with, so no
  // popup follows.
  struct Quiet : INetworkErrorHandler {
    long code = 0;
    bool HandleNetworkError(long errorCode, const std::string&, const RequestEntry&) override {
      return (code = errorCode);
    }
  };
  auto handler = std::make_unique<Quiet>();
  // Taken before the handler is moved into the client. The object stays where it is, so the
  // reference holds as long as the client keeps it.
  Quiet& quiet = *handler;
  client->OverrideErrorHandler(std::move(handler));
  server.On("/error/test", 400, "");
  Routine test = client->TestError();
  ASSERT_TRUE(RunUntil([&] { return test.Done(); }));
  EXPECT_EQ(quiet.code, 400);
  EXPECT_TRUE(errors.empty());
}

// The prize of a race pays for the upgrade behind it, so the order counts to the very end.
TEST_F(Backend, TheLastChangesLeaveWithThePlayerInTheirOrder) {
  // Read and set on the server's threads. The first exchange finds false and answers 500, later
  // ones find true and answer 200.
  std::atomic<bool> failed = false;
  server.On("/flaky", [&](const Seen&, httplib::Response& response) {
    response.status = failed.exchange(true) ? 200 : 500;
  });
  Request first = manager->SendPost(server.Address() + "/flaky", "1");
  manager->SendPost(server.Address() + "/held", "2");
  // The moment that matters: the first post has failed once and waits to be repeated, with the
  // second queued behind it.
  ASSERT_TRUE(RunUntil([&] { return first->state == RequestEntry::RequestState::WaitingRetry; }));
  // Forgets the failed attempt, so the order below holds just what arrives after the end was
  // announced.
  server.TakeSeen();
  manager->OnAppQuit();
  manager->SendPost(server.Address() + "/page", "3");  // from a page that hears of the end after the manager

  auto arrived = [&](size_t count) {  // without another frame
    for (int i = 0; i < 6000 && server.CountSeen() < count; ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
  };
  arrived(2);
  // Time for the third post to come too early. The second is still held, so the count has to stay
  // at two.
  std::this_thread::sleep_for(std::chrono::milliseconds(50));
  EXPECT_EQ(server.CountSeen(), 2u);
  server.Release();
  arrived(3);
  std::string order;
  for (const Seen& seen : server.TakeSeen()) order += seen.body;
  EXPECT_EQ(order, "123");
}

TEST_F(Backend, KeepsTheServersClock) {
  // Stands for a time not yet known.
  EXPECT_EQ(NetworkClient::ServerTimeStamp(), -1);
  std::string time;
  server.On("/time",
            [&](const Seen&, httplib::Response& response) { response.set_header("Server-Time", time); });
  auto ask = [&] {
    Request request = manager->SendGet(server.Address() + "/time");
    ASSERT_TRUE(RunUntil([&] { return request->Completed(); }));
  };
  // No digits, digits with text behind them, and the largest signed 64-bit number, which leaves no
  // room for adding to it. None may set the clock.
  for (const char* noTime : {"no number", "12 o'clock", "9223372036854775807"}) {
    time = noTime;
    ask();
    EXPECT_EQ(NetworkClient::ServerTimeStamp(), -1) << noTime;
  }
  EXPECT_FALSE(NetworkClient::GetServerTicks());
  client->UpdateTimeStamp(1);
  // Ticks are 100 ns long and begin with the year 1. One second after 1970 is
  // 621,355,968,000,000,000 plus 10,000,000.
  EXPECT_EQ(NetworkClient::GetServerTicks(), 621'355'968'010'000'000);
  RunUntil([] { return false; }, 1.5f);
  time = "1800000000";
  ask();
  RunUntil([] { return false; }, 10);
  EXPECT_NEAR(NetworkClient::ServerTimeStamp(), 1800000010, 1);

  // Never ahead of the server, or the game asks for the next day's offers on the day before.
  for (int answer = 0; answer < 4; ++answer) {
    // The same second is reported four times, each time 0.3 s or more after the last answer. For
    // 0.9 s after each, the clock must not show the next second, though it had run to about
    // 1800000010 before.
    RunUntil([] { return false; }, 0.3f);
    ask();
    EXPECT_FALSE(RunUntil([] { return NetworkClient::ServerTimeStamp() > 1800000000; }, 0.9f));
  }

  // What is refused may have ended by then.
  server.On("/over", [](const Seen&, httplib::Response& response) {
    response.status = 410;
    response.set_header("Server-Time", "1800000500");
  });
  int64_t heard = 0;
  manager->SendGet(server.Address() + "/over", {},
                   {{410, [&] { heard = NetworkClient::ServerTimeStamp(); }}});
  RunUntil([&] { return heard > 0; });
  EXPECT_EQ(heard, 1800000500);
}
