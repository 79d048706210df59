/*
 * Plays one player's device over a kept-alive connection: it numbers, signs and sends requests and
 * hands back status and body. Calls that send build a target and a body and end in Send, where
 * Signature ties the target to the running number; UploadHead only writes such a head as text. The
 * tokens have an order: Register trades its first one for a second, and Refresh trades that for
 * the one that later requests carry.
 */
#include "tests/server/player_client.h"

#include <httplib.h>

#include <algorithm>

#include "engine/core/build_settings.h"
#include "engine/core/resources.h"
#include "engine/net/encoding.h"
#include "game/data/zeltbot_request.h"
#include "tests/skip_tutorial.h"

namespace {

std::string Token(const PlayerClient::Answer& answer) {
  auto record = PlayerClient::Read<engine::OrderedMap<std::string, std::string>>(answer);
  EXPECT_FALSE(record["token"].empty());
  return record["token"];
}

}  // namespace

// The connection goes to `port`, while the Host header and the signature name `namedPort` unless
// it is 0.
PlayerClient::PlayerClient(int port, int namedPort, const std::string& server)
    : host_(server + ":" + std::to_string(namedPort ? namedPort : port)),
      http_(std::make_unique<httplib::Client>(server, port)) {
  engine::Resources::SetRoot(CONTENT_DIR);
  key_ = *engine::FromHex(engine::BuildSettings::Get("signingKey"));
  http_->set_keep_alive(true);
  http_->set_tcp_nodelay(true);
  http_->set_read_timeout(100);
}
PlayerClient::PlayerClient(PlayerClient&&) = default;
PlayerClient::~PlayerClient() = default;

void PlayerClient::Login() {
  Register();
  for (const char* request : kSkipTutorial) Post(request);
}

void PlayerClient::Register() {
  // Post sends whatever `token` holds, so it is set along with the kept copy: the first token has
  // to open /access/create.
  permanentToken = token = Token(Post("/register", R"({"deviceId":"d"})"));
  refreshToken = token = Token(Post("/access/create", R"({"metadata":""})"));
  Refresh();
}

void PlayerClient::Refresh() {
  // The refresh is asked for with the refresh token, not with the session's token that it
  // replaces.
  token = refreshToken;
  token = Token(Post("/access/refresh?clientVersion=8.0.0", R"({"metadata":"zzz","platform":"Linux"})"));
}

std::string PlayerClient::UploadHead(const std::string& target, size_t length) {
  const std::string number = std::to_string(++sequence);
  // The signature covers "{}" and not the recording, just as in Upload, so the head can be made
  // before the bytes exist.
  return "POST " + target + " HTTP/1.1\r\nHost: " + host_ + "\r\nSeq: " + number +
         "\r\nMac: " + Signature("POST", target, "{}", number) + "\r\nauthorization: Bearer " + token +
         "\r\nContent-Length: " + std::to_string(length) + "\r\n\r\n";
}

game::PlayerData PlayerClient::Player() { return Read<game::PlayerData>(Get("/api/game/data")); }

std::string PlayerClient::NewRace(const std::string& mode, const std::string& scene, const std::string& bike,
                                  const std::string& uuid) {
  return "gameMode=" + mode + "&sceneName=" + scene + "&bikeId=" + bike + "&raceUuid=" + uuid;
}

game::GhostDataResponseDev PlayerClient::Announce(const std::string& race) {
  return Read<game::GhostDataResponseDev>(Post("/api/dev/opponents?" + race));
}

PlayerClient::Answer PlayerClient::Finish(const std::string& race, int time, int place,
                                          const std::string& recording) {
  return Upload("/api/dev/record?" + race + "&raceTimeMillis=" + std::to_string(time) +
                    "&racePosition=" + std::to_string(place),
                recording);
}

PlayerClient::Answer PlayerClient::Download(const game::OpponentData& rider) {
  return Get(rider.url.substr(rider.url.find("/ghosts")));
}

PlayerClient::Answer PlayerClient::Order(const std::string& wish) {
  // Player() sends a GET of its own first, so an order uses up two numbers and PostAgain would
  // repeat the second.
  return Post("/api/dev/bot/run", engine::ToJson(game::ZeltbotRequest(Player().id, wish)));
}

PlayerClient::Answer PlayerClient::Send(const std::string& method, const std::string& target,
                                        const std::string& body, const std::string& payload, int number) {
  constexpr std::string_view kTime = "raceTimeMillis=";
  // Moves the server's clock on before the finish is sent, in whole seconds: 45000 adds 45, 999
  // adds nothing, and a negative time counts as 0.
  if (size_t at = target.find(kTime); clock && at != target.npos)
    *clock += std::max(std::atoi(target.c_str() + at + kTime.size()), 0) / 1000;
  httplib::Headers headers{{"Host", host_},
                           {"Accept-Encoding", "gzip"},
                           {"Seq", std::to_string(number)},
                           {"Mac", Signature(method, target, payload, std::to_string(number))}};
  if (!token.empty()) headers.emplace("authorization", "Bearer " + token);
  httplib::Result result =
      method == "GET" ? http_->Get(target, headers) : http_->Post(target, headers, body, "application/json");
  // Without an answer the status is 0, which ends loops that go on while it is 200.
  return result ? Answer{result->status, result->body} : Answer{};
}

std::string PlayerClient::Signature(const std::string& method, const std::string& target,
                                    const std::string& payload, const std::string& number) const {
  return engine::ToHex(
      engine::HmacSha256(key_, method + ":http://" + host_ + target + ":" + number + ":" + payload));
}
