/*
 * Tries the server's HTTP listener with raw connections: what it refuses by the head of a request
 * alone, how it shares its room between uploads, slow errands and idle lines, and whom it
 * disconnects when there is too much. Some tests run the whole game server; others put a listener
 * in front of Patient, whose errands last until the test fulfils `served`. A status of 0 stands
 * for a connection that brought no answer.
 */
#include <httplib.h>
#include <sys/resource.h>

#include <deque>
#include <future>
#include <list>

#include "engine/core/log.h"
#include "server/http/http_listener.h"
#include "tests/server/raw_connection.h"
#include "tests/server/running_server.h"

namespace {

class Door : public RunningServer {};

// Its errands come to an end when somebody else has been served.
struct Patient : server::HttpHandler, server::SideDoor {
  // The account stands in the address.
  Allowance MayUpload(const server::HttpRequest& head) override {
    // Allows 60 MiB, and reads the account from behind the slash: "/2" is account 2. A target
    // without a number gives 0.
    return {60 << 20, std::atoi(head.target.c_str() + 1)};
  }
  std::optional<server::HttpResponse> Respond(server::HttpRequest& request) override try {
    request.errands.forNewAccount = request.target == "/create";
    // Only a GET for something other than "/" has to wait. All else is answered with 200 at once,
    // which lets a test see whether the listener still serves others.
    if (request.method == "GET" && request.target != "/")
      return server::HttpResponse{.status = request.errands.ResultOf("wait", wait) == "served" ? 200 : 500};
    return server::HttpResponse{};
  } catch (const server::Errands::Underway&) {
    // The errand goes on, so there is no answer yet. Respond is called again later, and ResultOf
    // then returns what `wait` gave.
    return {};
  }
  void OnQuiet() override {}
  int Socket() const override { return socket_; }
  bool InUse() const override { return false; }
  void Look() override {}
  ~Patient() override { close(socket_); }

  std::promise<void> served;
  // Shared, because many errands wait for the one promise. It has to stand below `served`, from
  // which it is initialized.
  std::shared_future<void> end = served.get_future().share();
  // Gives up after 30 seconds, so that a failing test ends with a 500 instead of hanging.
  std::function<std::string()> wait = [this] {
    return end.wait_for(std::chrono::seconds(30)) == std::future_status::ready ? "served" : "late";
  };

 private:
  // Bound to no port and used by nobody; it gives Socket() a real descriptor to return.
  int socket_ = socket(AF_INET, SOCK_DGRAM, 0);
};

}  // namespace

// None of these sends its body: the refusal must come before the server has waited for one, or made room.
TEST_F(Door, RefusesWhatHasNoEndBeforeItReadsIt) {
  Start();
  std::string manyHeaders;
  // 2,000 lines of 6 bytes make 12,000 bytes, and no blank line ends them.
  for (int i = 0; i < 2000; ++i) manyHeaders += "A: b\r\n";
  // A length of 40,000 is valid but too large, hence 413, while the long row of nines fits into no
  // 64-bit number, hence 400. The address of 20,000 letters has no end of line, so its 431 must
  // come while the line is still incomplete.
  const std::pair<std::string, int> cases[] = {
      {"POST /register HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n", 400},
      {"POST /register HTTP/1.1\r\nContent-Encoding: gzip\r\nContent-Length: 10\r\n\r\n", 400},
      {"POST /register HTTP/1.1\r\nContent-Length: 40000\r\n\r\n", 413},
      {"POST /api/dev/record HTTP/1.1\r\nMac: 00\r\nContent-Length: 40000\r\n\r\n", 413},
      {"POST /register HTTP/1.1\r\nContent-Length: 99999999999999999999999\r\n\r\n", 400},
      {"GET /" + std::string(20000, 'a'), 431},
      {"GET /variables HTTP/1.1\r\n" + manyHeaders, 431},
      {"GET /" + std::string(300, 'a') + " HTTP/1.1\r\n\r\n", 400},
      {"GET /variables HTTP/1.1\r\nHost: a\"><b\r\n\r\n", 400},
      {"what is this\r\n\r\n", 400}};
  for (const auto& [bytes, status] : cases) {
    RawConnection line(server->port());
    line.Send(bytes);
    EXPECT_EQ(line.Status(), status) << bytes.substr(0, 80);
  }
}

TEST_F(Door, NobodyWaitsForTheErrandsOfOthers) {
  Patient handler;
  server::HttpListener listener("127.0.0.1", 0, handler, handler);
  std::list<RawConnection> strangers;
  // Sixty errands for new accounts, none of which can end before `served` is set.
  for (int i = 0; i < 60; ++i)
    strangers.emplace_back(listener.port()).Send("GET /create HTTP/1.1\r\nHost: a\r\n\r\n");
  EXPECT_EQ(strangers.back().Status(), 503) << "he would wait for long";
  RawConnection player(listener.port()), signsIn(listener.port());
  signsIn.Send("GET /signIn HTTP/1.1\r\nHost: a\r\n\r\n");
  // Sent after all the others, and answered while each of their errands is still waiting.
  player.Send("GET / HTTP/1.1\r\nHost: a\r\n\r\n");
  EXPECT_EQ(player.Status(), 200);
  handler.served.set_value();
  EXPECT_EQ(strangers.front().Status(), 200);
  // The sign-in came after the stranger who got 503, but it was kept waiting and not refused: only
  // errands for new accounts had used up their share.
  EXPECT_EQ(signsIn.Status(), 200);
}

TEST_F(Door, OnlyASignedRecordingMayBeLarge) {
  PlayerClient client = NewPlayer();
  // The 400 comes from the request's own code, so the 3 MiB were let in and read to the end.
  EXPECT_EQ(client.Upload("/api/dev/record", std::string(3 << 20, 'x')).status, 400) << "it names no level";
  EXPECT_EQ(client.Upload("/api/dev/record", std::string(5 << 20, 'x')).status, 413);
  // Signed as well, but for another address, where the small limit holds. The spaces are valid
  // JSON, so only the size can be the reason.
  EXPECT_EQ(client.Post("/api/game/socials", std::string(100000, ' ') + "{}").status, 413);
  EXPECT_EQ(client.Get("/ageCheck").status, 200);
}

TEST_F(Door, AnAccountHasOneUnfinishedUpload) {
  PlayerClient anna = NewPlayer(), bert = NewPlayer();
  const std::string target = "/api/dev/record";
  constexpr size_t kLength = 1 << 20;
  auto begin = [&](PlayerClient& client, RawConnection& line) {
    // One byte is held back, so the upload stays unfinished until the test sends it.
    line.Send(client.UploadHead(target, kLength) + std::string(kLength - 1, 'x'));
  };
  RawConnection berts(server->port()), first(server->port()), second(server->port());
  begin(bert, berts);
  begin(anna, first);
  begin(anna, second);
  // Anna's second upload has ended her first. Bert's, which is older than both, goes on.
  EXPECT_EQ(first.Status(), 0);
  for (RawConnection* line : {&berts, &second}) {
    line->Send("x");
    EXPECT_EQ(line->Status(), 400) << "it names no level";
  }
}

TEST_F(Door, TheLargestUploadMakesRoomForThoseOfOthers) {
  Patient handler;
  server::HttpListener listener("127.0.0.1", 0, handler, handler);
  // Each upload announces 52 MiB, below the 60 that Patient allows, and sends 26 of them at first.
  const std::string half(26 << 20, 'x');
  std::deque<RawConnection> lines;
  auto begin = [&](int account) {
    lines.emplace_back(listener.port())
        .Send("POST /" + std::to_string(account) + " HTTP/1.1\r\nHost: a\r\nContent-Length: " +
              std::to_string(2 * half.size()) + "\r\n\r\n" + half);
  };
  begin(1);
  begin(2);
  // The second now holds 52 MiB less one byte and the first 26, so the second is the largest when
  // the third begins.
  lines[1].Send(half.substr(1));
  begin(3);
  EXPECT_EQ(lines[1].Status(5000), 0);
  // The byte that was missing. If the line were still open, this would complete the upload and
  // bring a 200.
  lines[1].Send("x");
  EXPECT_EQ(lines[1].Status(), 0) << "although it was the last to move";
  for (RawConnection* other : {&lines[0], &lines[2]}) {
    other->Send(half);
    EXPECT_EQ(other->Status(), 200);
  }
}

TEST_F(Door, LetsInNoTextThatCouldNotBeStored) {
  PlayerClient client = NewPlayer();
  const std::string before = client.Get("/api/game/data").body;
  // In order: a byte that begins no character, a character cut short, a zero in two bytes instead
  // of one, half of a surrogate pair, and a number above the last one of Unicode.
  for (std::string path : {"/api/game/tricks?selectedTrick=", "/api/game/player/language?language=",
                           "/api/game/matchmaking?groupId="})
    for (const char* text : {"%ff", "a%c3", "%c0%80", "%ed%a0%80", "%f4%90%80%80"})
      EXPECT_EQ(client.Post(path + text).status, 400) << path << text;
  for (const char* body : {"{\"a\":\"\xff\"}", R"({"a":"\ud800"})"})
    EXPECT_EQ(client.Post("/api/game/socials", body).status, 400) << body;
  EXPECT_EQ(client.Get("/api/game/data").body, before);

  client.Post("/api/game/socials", R"({"a":"日\u0000\"&"})");
  // Six bytes: three for the character, then the zero, the quote and the ampersand. The length is
  // given because the zero would otherwise end the text.
  EXPECT_EQ(client.Player().socialIds.Get("a"), std::string("日\0\"&", 6));
}

TEST_F(Door, StrangersFillNeitherTheDatabaseNorTheLog) {
  Start();
  int lines = 0;
  engine::Log::SetListener([&lines](engine::LogLevel, std::string_view, std::string_view) { ++lines; });
  const std::string before = *engine::ReadFile(options.data / "players.sqlite");
  httplib::Client stranger("127.0.0.1", server->port());
  for (int i = 0; i < 100; ++i) {
    std::string number = std::to_string(i);
    EXPECT_EQ(stranger.Post("/register", "{\"deviceId\":\"" + number + "\"}", "application/json")->status,
              403);
    EXPECT_EQ(stranger.Get("/ghosts/" + number)->status, 404);
    EXPECT_EQ(stranger.Get("/variables")->status, 200);
  }
  // The server goes first, so that whatever it writes while closing is counted and compared too.
  // The listener must be gone before `lines` is, to which it holds a reference.
  server.reset();
  engine::Log::SetListener({});
  EXPECT_TRUE(*engine::ReadFile(options.data / "players.sqlite") == before);
  EXPECT_LT(lines, 10);
}

TEST_F(Door, NoNumberOfIdleOrSlowConnectionsKeepsAPlayerOut) {
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = std::min<rlim_t>(files.rlim_max, 4096);  // both ends of each are in this process
  ASSERT_EQ(setrlimit(RLIMIT_NOFILE, &files), 0);
  Start();
  std::list<RawConnection> lines;
  for (int i = 0; i < 1200; ++i) {
    ASSERT_TRUE(lines.emplace_back(server->port()).connected());
    // Every other line stays silent, and the rest stop in the middle of a header. The last has an
    // odd number, so it is one of those, and "st: here" completes its "Host" below.
    if (i % 2) lines.back().Send("GET /variables HTTP/1.1\r\nHo");
  }
  EXPECT_FALSE(NewPlayer().Player().bikes.empty());

  lines.front().Send("GET /variables HTTP/1.1\r\n\r\n");
  EXPECT_EQ(lines.front().Status(), 0) << "the oldest has made room";
  lines.back().Send("st: here\r\n\r\n");
  EXPECT_EQ(lines.back().Status(), 200);
}

TEST_F(Door, ListensWhereItIsToldAndAlone) {
  Start();
  EXPECT_FALSE(RawConnection(server->port(), "127.0.0.2").connected());
  options.port = server->port();
  // The port is now a fixed one that the running server holds, so a second server has to fail
  // instead of sharing it.
  EXPECT_THROW(server::GameServer{options}, std::runtime_error);

  options.listen = "127.0.0.2";
  Start();
  EXPECT_TRUE(RawConnection(server->port(), "127.0.0.2").connected());
  EXPECT_FALSE(RawConnection(server->port()).connected());
  options.listen = "nowhere";
  EXPECT_THROW(Start(), std::runtime_error);
}
