#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "engine/core/build_settings.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "engine/net/gzip.h"
#include "game/backend/ghost_service.h"
#include "game/data/races/ghosts.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/data/races/race_rewards.h"
#include "game/data/tables.h"
#include "tests/online/garbage.h"
#include "tests/online/online_game.h"
#include "tests/server/made_up_ride.h"

using namespace game;

namespace {

struct Sample {
  std::string method, target, body;
};

// Speaks to the server like the game, but says what it likes.
class RawLine {
 public:
  RawLine(int port, std::string token) : port_(port), token_(std::move(token)) {}

  std::string Compose(const Sample& request, bool sign, std::string sequence = "") {
    if (sequence.empty()) sequence = std::to_string(++sequence_);
    std::string host = "127.0.0.1:" + std::to_string(port_);
    std::string payload = request.method == "GET"                         ? ""
                          : request.target.starts_with("/api/dev/record") ? "{}"
                                                                          : request.body;
    std::string text = request.method + ":http://" + host + request.target + ":" + sequence + ":" + payload;
    static const std::string key = *engine::FromHex(engine::BuildSettings::Get("signingKey"));
    std::string mac = engine::ToHex(engine::HmacSha256(sign ? key : "guessed", text));
    return request.method + " " + request.target + " HTTP/1.1\r\nHost: " + host + "\r\nSeq: " + sequence +
           "\r\nauthorization: Bearer " + token_ + "\r\nMac: " + mac +
           "\r\nConnection: close\r\nContent-Length: " + std::to_string(request.body.size()) + "\r\n\r\n" +
           request.body;
  }

  // The answer's status; 0 when the server hung up, or said nothing within the given time.
  int Send(const std::string& bytes, int milliseconds) const {
    int line = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(port_));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    EXPECT_EQ(connect(line, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    send(line, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    timeval patience{milliseconds / 1000, milliseconds % 1000 * 1000};
    setsockopt(line, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    char start[16] = "";
    ssize_t length = recv(line, start, sizeof start - 1, 0);
    close(line);
    return length > 12 ? std::atoi(start + 9) : 0;
  }

 private:
  int port_;
  std::string token_;
  int64_t sequence_ = 1000;
};

class Damaged : public OnlineGame {};

}  // namespace

TEST_F(Damaged, RequestsNeverBringTheServerDown) {
  StartServer();
  StartGame("phone");
  const std::string scene = DataContext::Current().tables->levels->front().scene, bike = Player().recentBike;
  const std::string uuid = engine::NewGuid();
  const std::string race = "sceneName=" + scene + "&bikeId=" + bike + "&gameMode=PVP_LADDER&raceUuid=" + uuid;
  const Sample samples[] = {
      {"POST", "/api/dev/opponents?" + race + "&ghostIds=a%2Cb", "{}"},
      {"POST", "/api/dev/record?" + race + "&raceTimeMillis=50000&racePosition=1&timesTricks=3&trickName=X",
       MadeUpRide(CourseLength(scene), 50000)},
      {"POST", "/api/bikes/upgrades?bikeId=" + bike, R"({"engineLevel":1,"tiresLevel":1,"bikeRank":2})"},
      {"POST", "/api/bikes/purchase?bikeId=" + bike, "{}"},
      {"POST", "/api/bikes/skins/purchase?skinId=" + bike + "&purchaseMode=Currency", "{}"},
      {"POST", "/api/mentors/upgrade?mentorId=MENTOR_KELUNE&toLevel=3", "{}"},
      {"POST", "/api/game/player",
       R"({"name":"Ann","icon":{"id":"x","foregroundColor":{"r":1,"g":0,"b":0,"key":"k"}}})"},
      {"POST", "/api/game/characterCustomization", engine::ToJson(Player().characterCustomization)},
      {"POST", "/api/game/socials", R"({"a":"b"})"},
      {"POST", "/api/tutorial/ftue?stepCompleted=40&overrideStep=true", "{}"},
      {"POST", "/api/alerts/clear?ordinals=1&ordinals=2", "{}"},
      {"POST", "/api/reputationTrack/claim?playerReputation=10", "{}"},
      {"POST", "/api/dev/shop/currencies", "{}"},
      {"POST", "/api/dev/shop/reputation?change=100", "{}"},
      {"POST", "/api/gameFlags?condition=FTUE_DONE", "{}"},
      {"POST", "/access/connect", R"({"networkAuthToken":"eyJhbGciOiJSUzI1NiJ9.e30.c2ln"})"},
      {"GET", "/api/game/card?ghostId=" + uuid, ""},
      {"POST", "/register", R"({"deviceId":"d"})"},
      {"POST", "/access/refresh?clientVersion=8.0.0", R"({"metadata":"zzz","platform":"Linux"})"},
      {"GET", "/api/game/data", ""},
      {"GET", "/storage/levels/x.json", ""},
      {"GET", "/ghosts/" + uuid, ""},
  };

  RawLine line(port, manager->AccessToken);
  for (const Sample& sample : samples)
    EXPECT_NE(line.Send(line.Compose(sample, true), 100000), 0) << sample.target;

  testing::internal::CaptureStderr();
  std::atomic<int> reached = 0, failed = 0;
  auto attack = [&](uint32_t seed) {
    Garbage garbage(seed);
    RawLine line(port, manager->AccessToken);
    for (int i = 0; i < 2500; ++i) {
      Sample sample = samples[garbage.Below(std::size(samples))];
      if (i % 2) {  // correctly signed: it comes as far as the parsers
        if (garbage.Below(3)) sample.body = garbage.Damage(sample.body);
        size_t query = std::min(sample.target.find('?'), sample.target.size());
        if (garbage.Below(2))
          sample.target = sample.target.substr(0, query) + garbage.Damage(sample.target.substr(query));
        std::erase_if(sample.target, [](unsigned char c) { return c <= ' '; });
        std::string sequence = garbage.Below(8) ? "" : garbage.Damage("1234");
        std::erase_if(sequence, [](unsigned char c) { return c <= ' '; });
        int status = line.Send(line.Compose(sample, true, sequence), 100000);
        reached += status == 200;
        failed += status == 500;
      } else {
        line.Send(garbage.Damage(line.Compose(sample, garbage.Below(2))), 5);  // it may wait for more
      }
    }
  };
  std::vector<std::jthread> attackers;
  for (uint32_t seed = 1; seed <= 4; ++seed) attackers.emplace_back(attack, seed);
  attackers.clear();
  std::string log = testing::internal::GetCapturedStderr();
  EXPECT_EQ(log.find(manager->AccessToken), log.npos) << "tokens don't belong into a log";
  EXPECT_GT(reached, 1000);
  EXPECT_EQ(failed, 0) << "garbage is refused, it is no failure of the server";

  Reload();  // the player's record is still sound
  EXPECT_EQ(Player().recentBike, bike);
}

TEST_F(Damaged, AnswersNeverBringTheGameDown) {
  StartServer();
  StartGame("phone");
  Tables& tables = *DataContext::Current().tables;
  const std::string record = Record(), level = tables.levels->front().id;
  std::vector<std::pair<std::string, std::string>> assets;
  for (std::string_view type : Tables::AssetTypes())
    if (auto text =
            engine::ReadFile(std::filesystem::path(CONTENT_DIR) / "tables" / (std::string(type) + ".json")))
      assets.emplace_back(type, *text);
  RaceEvent::CreateNewRaceEvent(level, GameMode::PvpLadder, 3, true, "");
  GhostDataResponseDev opponents;
  opponents.opponents.resize(2);
  opponents.raceRewards.emplace().placement.resize(2);
  opponents.raceRewards->placement[0].currencyGain.resize(1);
  SendGhostDataResponse result;
  result.reputationTrack = Player().reputationTrack;
  result.newAlerts.resize(1);
  const std::string opponentsText = engine::ToJson(opponents), resultText = engine::ToJson(result);

  Garbage garbage(8);
  int readable = 0;
  auto read = [&](const std::string& text, auto& into) {
    bool good = engine::FromJson(garbage.Damage(text), into);
    readable += good;
    if (!good) engine::FromJson(text, into = {});
  };
  for (int i = 0; i < 4000; ++i) {
    PlayerData player;
    GhostDataResponseDev announced;
    SendGhostDataResponse answer;
    read(record, player);
    read(opponentsText, announced);
    read(resultText, answer);
    if (i % 8 == 0) {
      const auto& [type, text] = assets[garbage.Below(assets.size())];
      tables.Parse(type, garbage.Damage(text));
    }

    // What menus and races ask and do first.
    DataContext::Current().player = &player;
    RaceEvent::CreateNewRaceEvent(level, GameMode::PvpLadder, 3, true, "");
    RaceEvent::Current()->RaceRewardsPvp = announced.raceRewards;
    RaceEndHook::Hook_GetRaceRewards(static_cast<int>(garbage.Below(4)));
    player.Hook_SentGhostDataResponse(answer);
    player.fuel.Compute(1'800'000'000);
    player.fuel.Consume(1'800'000'000);
    for (const BikeData* bike : player.AvailableBikes()) player.GetBikePower(bike);
    player.CurrentBikeStats();
    player.GetPveRaceProgress();
    player.GetNextReward();
    DataContext::Current().player = nullptr;
  }
  EXPECT_GT(readable, 1000);
}

// The same one floor down: status lines, headers and packed bodies as they come off the line.
TEST_F(Damaged, HeadersAndPackedBodiesNeverBringTheGameDown) {
  StartServer();
  StartGame("phone");
  const std::string body = engine::Gzip(Record());
  const std::string head =
      "HTTP/1.1 200 OK\r\nServer-Time: 1800000000\r\nContent-Encoding: gzip\r\nContent-Length: " +
      std::to_string(body.size()) + "\r\nConnection: close\r\n\r\n";

  int door = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
  socklen_t length = sizeof address;
  ASSERT_EQ(bind(door, reinterpret_cast<sockaddr*>(&address), length), 0);
  getsockname(door, reinterpret_cast<sockaddr*>(&address), &length);
  listen(door, 16);
  std::thread liar([&] {
    Garbage garbage(9);
    for (int line; (line = accept(door, nullptr, nullptr)) >= 0; close(line)) {
      char request[4096];
      recv(line, request, sizeof request, 0);
      std::string answer = garbage.Below(3) ? garbage.Damage(head) + body : head + garbage.Damage(body);
      send(line, answer.data(), answer.size(), MSG_NOSIGNAL);
    }
  });

  NetworkClient::SERVER_ADDRESS = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
  NetworkManager::RetryCount = 1;
  testing::internal::CaptureStderr();
  int loaded = 0, reported = 0;
  for (int i = 0; i < 1500; ++i) {
    engine::Routine load = PlayerDataService::Async_GetPlayerData(*client);
    while (!load.Done()) engine->Frame(0.1f);
    loaded += PlayerDataService::Initialized();
    reported += static_cast<int>(std::exchange(errors, {}).size());
  }
  testing::internal::GetCapturedStderr();
  shutdown(door, SHUT_RDWR);
  liar.join();
  close(door);
  EXPECT_EQ(loaded + reported, 1500) << "each ends with a record or with one popup";
  EXPECT_GT(loaded, 100);
  EXPECT_GT(reported, 100);
}
