#pragma once

#include <httplib.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>
#include <string>

#include "engine/core/build_settings.h"
#include "engine/core/json.h"
#include "engine/core/resources.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/zeltbot_request.h"
#include "tests/skip_tutorial.h"

// A player's device as the server sees it: signed requests with growing numbers.
class PlayerClient {
 public:
  // Signatures name the server's address. Whoever sends a request again to a server that has come back on
  // another port names the old one.
  explicit PlayerClient(int port, int namedPort = 0, const std::string& server = "127.0.0.1")
      : host_(server + ":" + std::to_string(namedPort ? namedPort : port)), http_(server, port) {
    engine::Resources::SetRoot(CONTENT_DIR);
    key_ = *engine::FromHex(engine::BuildSettings::Get("signingKey"));
    http_.set_keep_alive(true);
    http_.set_tcp_nodelay(true);
    http_.set_read_timeout(100);
  }

  struct Answer {
    int status = 0;
    std::string body;
  };

  Answer Get(const std::string& target) { return Send("GET", target, "", "", ++sequence); }
  Answer Post(const std::string& target, const std::string& body = "{}") {
    return Send("POST", target, body, body, ++sequence);
  }
  // The same request again, as after a lost answer.
  Answer PostAgain(const std::string& target, const std::string& body = "{}") {
    return Send("POST", target, body, body, sequence);
  }
  Answer Upload(const std::string& target, const std::string& recording) {
    return Send("POST", target, recording, "{}", ++sequence);
  }

  // A player who has skipped the tutorial: he has one bike, and every move.
  void Login() {
    Register();
    for (const char* request : kSkipTutorial) Post(request);
  }
  // One who stands at its beginning.
  void Register() {
    permanentToken = token = Token(Post("/register", R"({"deviceId":"d"})"));
    refreshToken = token = Token(Post("/access/create", R"({"metadata":""})"));
    Refresh();
  }
  void Refresh() {
    token = refreshToken;
    token = Token(Post("/access/refresh?clientVersion=8.0.0", R"({"metadata":"zzz","platform":"Linux"})"));
  }

  // The beginning of an upload whose bytes are still to come.
  std::string UploadHead(const std::string& target, size_t length) {
    const std::string number = std::to_string(++sequence);
    return "POST " + target + " HTTP/1.1\r\nHost: " + host_ + "\r\nSeq: " + number +
           "\r\nMac: " + Signature("POST", target, "{}", number) + "\r\nauthorization: Bearer " + token +
           "\r\nContent-Length: " + std::to_string(length) + "\r\n\r\n";
  }

  template <class Record>
  static Record Read(const Answer& answer) {
    Record record;
    std::string error;
    EXPECT_EQ(answer.status, 200);
    EXPECT_TRUE(engine::FromJson(answer.body, record, &error)) << error;
    return record;
  }
  game::PlayerData Player() { return Read<game::PlayerData>(Get("/api/game/data")); }

  // A race as both of its requests name it. A mode's parameter goes with the mode:
  // "FTUE&gameModeParam=RACE_1".
  static std::string NewRace(const std::string& mode = "PVP_LADDER",
                             const std::string& scene = "TRACK_DESERT_MED_2",
                             const std::string& bike = "BIKE_TIER_1_KTM_125XC",
                             const std::string& uuid = engine::NewGuid()) {
    return "gameMode=" + mode + "&sceneName=" + scene + "&bikeId=" + bike + "&raceUuid=" + uuid;
  }
  game::GhostDataResponseDev Announce(const std::string& race) {
    return Read<game::GhostDataResponseDev>(Post("/api/dev/opponents?" + race));
  }
  // `time` in ms, `place` from 1.
  Answer Finish(const std::string& race, int time, int place, const std::string& recording = "{}") {
    return Upload("/api/dev/record?" + race + "&raceTimeMillis=" + std::to_string(time) +
                      "&racePosition=" + std::to_string(place),
                  recording);
  }
  Answer Download(const game::OpponentData& rider) {
    return Get(rider.url.substr(rider.url.find("/ghosts")));
  }

  // What only a developer's server gives: "add gold 500".
  Answer Order(const std::string& wish) {
    return Post("/api/dev/bot/run", engine::ToJson(game::ZeltbotRequest(Player().id, wish)));
  }

  std::string token, permanentToken, refreshToken;
  int sequence = 0;
  std::atomic<int64_t>* clock = nullptr;  // of a server whose time stands still: it goes on while he rides

 private:
  static std::string Token(const Answer& answer) {
    auto record = Read<engine::OrderedMap<std::string, std::string>>(answer);
    EXPECT_FALSE(record["token"].empty());
    return record["token"];
  }

  Answer Send(const std::string& method, const std::string& target, const std::string& body,
              const std::string& payload, int number) {
    constexpr std::string_view kTime = "raceTimeMillis=";
    if (size_t at = target.find(kTime); clock && at != target.npos)
      *clock += std::max(std::atoi(target.c_str() + at + kTime.size()), 0) / 1000;
    httplib::Headers headers{{"Host", host_},
                             {"Accept-Encoding", "gzip"},
                             {"Seq", std::to_string(number)},
                             {"Mac", Signature(method, target, payload, std::to_string(number))}};
    if (!token.empty()) headers.emplace("authorization", "Bearer " + token);
    httplib::Result result =
        method == "GET" ? http_.Get(target, headers) : http_.Post(target, headers, body, "application/json");
    return result ? Answer{result->status, result->body} : Answer{};
  }

  std::string Signature(const std::string& method, const std::string& target, const std::string& payload,
                        const std::string& number) const {
    return engine::ToHex(
        engine::HmacSha256(key_, method + ":http://" + host_ + target + ":" + number + ":" + payload));
  }

  std::string host_, key_;
  httplib::Client http_;
};
