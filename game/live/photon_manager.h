#pragma once

#include <functional>
#include <string>

#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "platform/rooms/room_client.h"

namespace game {

// The game's place at the room service. While live races are switched on it stays connected, and comes back a
// moment after each loss. One of them lives as long as the game.
class PhotonManager : public Only<PhotonManager>, private platform::RoomClient::Listener {
 public:
  FIELDS(PhotonManager)

  static PhotonManager* Instance() { return instance_.Get(); }
  static bool IsPvpGameModeEnabled();

  void Initialize();  // nothing while live races are off, or a second time
  bool IsConnected() const { return client_.Connected(); }
  bool IsPlayerInRoom() const { return !client_.Members().empty(); }
  platform::RoomClient& Client() { return client_; }

  bool IsRoomFull() const;

  // Into a room with somebody who waits, or else into a new one to wait in. It ends when the room is full or
  // the connection is lost.
  static Routine Async_FindOpponent(Component& host);

  // Each has one listener, the live race.
  std::function<void()> HandleDisconnected;              // the own connection is lost
  std::function<void()> HandleRemotePlayerDisconnected;  // he has left the room
  std::function<void(const platform::RoomCall&)> HandleCall;
  std::function<void(std::string_view)> HandleStream;

  void OnFrame() override { client_.Update(); }

 private:
  Routine task_StayConnected();
  void Connect();

  void OnDisconnected() override;
  void OnJoinedLobby() override { inLobby_ = true; }
  void OnJoinRoomFailed() override { joinFailed_ = true; }
  void OnPlayerLeftRoom(const platform::RoomMember&) override;
  void OnCalled(const platform::RoomCall& call) override;
  void OnStreamed(int actorNumber, std::string_view bytes) override;

  platform::RoomClient client_{*this};
  bool initialized_ = false, inLobby_ = false, joinFailed_ = false;
};

}  // namespace game
