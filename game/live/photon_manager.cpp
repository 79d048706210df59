/*
 * Keeps up a connection to the room service and brings a player into a room with an opponent. The
 * client's answers come in through the Listener methods, which either set the flags that
 * Async_FindOpponent waits for or pass the event on to the handlers of the live race.
 */
#include "game/live/photon_manager.h"

#include "engine/math/numbers.h"
#include "game/backend/requests/server_line.h"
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

void PhotonManager::Initialize() {
  if (DeveloperMode::on) Flags::SetLocalFlag(Flags::IsPvpEnabled, true);
  // The flag is looked at after the developer's override, and initialized_ keeps a second
  // connecting loop from starting.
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
      [this](platform::LinkRequest::Opened opened) { OpenLine(*this, "rooms", std::move(opened)); });
}

bool PhotonManager::IsRoomFull() const {
  return client_.Members().size() >= static_cast<size_t>(MultiplayerSettings::MAX_PLAYERS);
}

Routine PhotonManager::Async_FindOpponent(Component&) {
  constexpr float kPause = 3;  // seconds until he looks around again, in case another began at the same time
  PhotonManager& rooms = *instance_;
  platform::RoomClient& client = rooms.client_;
  auto settled = [&rooms] { return rooms.IsRoomFull() || !rooms.IsConnected(); };
  // Cleared before the request, or a welcome from an earlier search would count for this one.
  rooms.inLobby_ = false;
  client.JoinLobby();
  auto welcome = [&rooms] { return rooms.inLobby_ || !rooms.IsConnected(); };
  co_await Until(welcome);
  while (!settled()) {
    rooms.joinFailed_ = false;
    client.JoinRandomRoom(MultiplayerSettings::MAX_PLAYERS);
    auto answered = [&] { return rooms.joinFailed_ || settled(); };
    co_await Until(answered);
    // Two who search at the same moment may both find nothing and each open a room; after the
    // pause they ask again.
    if (!rooms.IsPlayerInRoom()) client.CreateRoom(NewRoomName(), MultiplayerSettings::MAX_PLAYERS);
    co_await Until(settled, kPause);
  }
}

void PhotonManager::OnDisconnected() {
  // The handlers are empty outside a live race, and calling an empty std::function throws.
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
