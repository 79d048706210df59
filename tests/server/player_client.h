#pragma once

#include <gtest/gtest.h>

#include <atomic>
#include <memory>
#include <string>

#include "engine/core/json.h"
#include "engine/net/crypto.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghosts.h"

namespace httplib {
class Client;
}

// A player's device as the server sees it: signed requests with growing numbers.
class PlayerClient {
 public:
  // Signatures name the server's address. Whoever sends a request again to a server that has come back on
  // another port names the old one.
  explicit PlayerClient(int port, int namedPort = 0, const std::string& server = "127.0.0.1");
  PlayerClient(PlayerClient&&);
  ~PlayerClient();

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
  void Login();
  // One who stands at its beginning.
  void Register();
  void Refresh();

  // The beginning of an upload whose bytes are still to come.
  std::string UploadHead(const std::string& target, size_t length);

  template <class Record>
  static Record Read(const Answer& answer) {
    Record record;
    std::string error;
    EXPECT_EQ(answer.status, 200);
    EXPECT_TRUE(engine::FromJson(answer.body, record, &error)) << error;
    return record;
  }
  game::PlayerData Player();

  // A race as both of its requests name it. A mode's parameter goes with the mode:
  // "FTUE&gameModeParam=RACE_1".
  static std::string NewRace(const std::string& mode = "PVP_LADDER",
                             const std::string& scene = "TRACK_DESERT_MED_2",
                             const std::string& bike = "BIKE_TIER_1_KTM_125XC",
                             const std::string& uuid = engine::NewGuid());
  game::GhostDataResponseDev Announce(const std::string& race);
  // `time` in ms, `place` from 1.
  Answer Finish(const std::string& race, int time, int place, const std::string& recording = "{}");
  Answer Download(const game::OpponentData& rider);

  // What only a developer's server gives: "add gold 500".
  Answer Order(const std::string& wish);

  std::string token, permanentToken, refreshToken;
  int sequence = 0;
  std::atomic<int64_t>* clock = nullptr;  // of a server whose time stands still: it goes on while he rides

 private:
  Answer Send(const std::string& method, const std::string& target, const std::string& body,
              const std::string& payload, int number);
  std::string Signature(const std::string& method, const std::string& target, const std::string& payload,
                        const std::string& number) const;

  std::string host_, key_;
  std::unique_ptr<httplib::Client> http_;
};
