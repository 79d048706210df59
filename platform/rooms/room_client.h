#pragma once

#include <chrono>
#include <memory>
#include <string>
#include <string_view>

#include "platform/link_request.h"
#include "platform/rooms/wire/room_messages.h"

namespace platform {

// Rooms in which a few players meet, call each other and stream what they do. One call of Update a frame
// sends and receives; every report comes from there.
class RoomClient {
 public:
  // What the service reports. Each does nothing by default.
  class Listener {
   public:
    virtual ~Listener() = default;
    virtual void OnDisconnected() {}  // for whatever reason, also a connection that never came about
    virtual void OnJoinedLobby() {}
    virtual void OnJoinRoomFailed() {}  // also: no room was open
    virtual void OnPlayerLeftRoom(const RoomMember&) {}
    virtual void OnCalled(const RoomCall&) {}
    virtual void OnStreamed(int /*actorNumber*/, std::string_view /*bytes*/) {}
  };

  explicit RoomClient(Listener& listener) : listener_(listener) {}

  // Does nothing while there is a connection, or one is on its way.
  void Connect(const LinkRequest::Connector& connector);
  void Disconnect();  // is reported like any other end
  void Update();
  bool Connected() const { return connected_; }

  void SetProperties(const RoomProperties& properties);
  void JoinLobby() { Ask({.kind = RoomRequest::Kind::JoinLobby}); }
  void JoinRandomRoom(int maxPlayers);
  void CreateRoom(const std::string& name, int maxPlayers);
  void CloseRoom() { Ask({.kind = RoomRequest::Kind::CloseRoom}); }  // to others; those inside stay
  // Also the room that is just being joined. Nothing more is heard of it, even what is on its way.
  void LeaveRoom();

  // To everybody in the room, the caller too, and to those who come later.
  void Call(const std::string& method, std::vector<std::string> arguments);
  void Stream(std::string_view bytes);  // to the others; may be lost

  const std::vector<RoomMember>& Members() const { return members_; }  // empty outside a room
  const RoomMember* Member(int actorNumber) const;
  int ActorNumber() const { return actorNumber_; }  // the own one; 0 outside a room
  bool IsMasterClient() const { return actorNumber_ != 0 && actorNumber_ == master_; }
  int32_t ServerTimestamp() const;  // ms of the clock that all share, wrapping

 private:
  void Ask(const RoomRequest& request);
  void Take(const std::string& packet);
  void TakeEvent(const RoomEvent& event);
  void ForgetRoom();
  void AskForTime();
  static int32_t OwnClock();

  Listener& listener_;
  std::unique_ptr<engine::PacketLink> link_;
  LinkRequest request_;
  bool connected_ = false, ended_ = false;
  std::vector<RoomMember> members_;
  int actorNumber_ = 0, master_ = 0;
  int leaving_ = 0;  // rooms that have been left, and the service hasn't said so yet

  uint32_t clockLead_ = 0;  // of the service's clock before the own one
  int bestRoundTrip_ = -1;  // ms, of the answer that the lead is from; grows, since clocks drift
  int timesAsked_ = 0;
  std::chrono::steady_clock::time_point nextAsk_;
};

}  // namespace platform
