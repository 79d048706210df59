#include "game/live/photon_manager.h"

#include "engine/math/numbers.h"
#include "game/backend/server_line.h"
#include "game/foundation/developer_mode.h"
#include "game/foundation/flags.h"
#include "game/live/multiplayer_settings.h"

namespace game {

COMPONENT(PhotonManager);

namespace {

std::string NewRoomName() {
  std::string name;
  for (int i = 0; i < 16; ++i) name += "0123456789abcdef"[engine::Random::Range(0, 16)];
  return name;
}

}  // namespace

bool PhotonManager::IsPvpGameModeEnabled() { return Flags::IsFlagEnabled(Flags::IsPvpEnabled); }

void PhotonManager::OnCreated() {
  if (!instance_) instance_ = this;
}

void PhotonManager::OnDestroyed() {
  if (instance_ == this) instance_ = nullptr;
}

void PhotonManager::Initialize() {
  if (DeveloperMode::on) Flags::SetLocalFlag(Flags::IsPvpEnabled, true);
  if (initialized_ || !IsPvpGameModeEnabled()) return;
  initialized_ = true;
  task_StayConnected();
}

Routine PhotonManager::task_StayConnected() {
  constexpr float kPause = 2;  // seconds between two attempts
  while (true) {
    if (!IsConnected()) Connect();
    co_await RealSeconds(kPause);
  }
}

void PhotonManager::Connect() {
  client_.Connect(
      [this](platform::RoomClient::Opened opened) { OpenLine(*this, "rooms", std::move(opened)); });
}

Routine PhotonManager::Async_FindOpponent(Component&) {
  constexpr float kLeastPatience = 4, kMostPatience = 8;  // seconds alone in a room of one's own
  const auto full = [this] { return client_.Members().size() >= MultiplayerSettings::MAX_PLAYERS; };
  const auto lost = [this] { return !IsConnected(); };
  while (true) {
    inLobby_ = joinFailed_ = false;
    client_.JoinLobby();
    auto welcome = [=, this] { return inLobby_ || lost(); };
    co_await Until(welcome);
    client_.JoinRandomRoom(MultiplayerSettings::MAX_PLAYERS);
    auto answered = [=, this] { return IsPlayerInRoom() || joinFailed_ || lost(); };
    co_await Until(answered);
    if (joinFailed_) client_.CreateRoom(NewRoomName(), MultiplayerSettings::MAX_PLAYERS);
    // Two who begin at the same time would each wait in a room of their own for ever, so both look around
    // again, after different times.
    auto met = [=] { return full() || lost(); };
    co_await Until(met, engine::Random::Range(kLeastPatience, kMostPatience));
    if (lost()) throw engine::Abandoned();
    if (full()) co_return;
    client_.LeaveRoom();
  }
}

void PhotonManager::OnDisconnected() {
  if (HandleDisconnected) HandleDisconnected();
}

void PhotonManager::OnPlayerLeftRoom(const platform::RoomMember&) {
  if (HandleRemotePlayerDisconnected) HandleRemotePlayerDisconnected();
}

void PhotonManager::OnCalled(const platform::RoomCall& call) {
  if (HandleCall) HandleCall(call);
}

void PhotonManager::OnStreamed(int, std::string_view bytes) {
  if (HandleStream) HandleStream(bytes);
}

}  // namespace game
