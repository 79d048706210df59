#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ordered_map.h"
#include "engine/core/type.h"

// What a game and the room service say to each other. A packet begins with its kind: 'M' and a message as
// JSON, or 'S' and a piece of a player's stream.
namespace platform {

using RoomProperties = engine::OrderedMap<std::string, std::string>;

struct RoomMember {
  FIELDS(RoomMember, actorNumber, nickName, publicId, properties)
  int actorNumber = 0;             // in the order in which they came, from 1
  std::string nickName, publicId;  // as the game server knows them
  RoomProperties properties;       // what he tells the others of himself
};

// A remote call. Those who come into the room later still get it.
struct RoomCall {
  FIELDS(RoomCall, from, time, method, arguments)
  int from = 0;  // actor number
  int time = 0;  // of the common clock, when it reached the service
  std::string method;
  std::vector<std::string> arguments;
};

struct RoomRequest {
  enum class Kind { JoinLobby, SetProperties, JoinRandom, Create, CloseRoom, Leave, Call, Clock };
  FIELDS(RoomRequest, kind, room, maxPlayers, properties, call, clock)
  Kind kind = Kind::JoinLobby;
  std::string room;
  int maxPlayers = 0;
  std::optional<RoomProperties> properties;
  std::optional<RoomCall> call;
  int clock = 0;  // the game's own ms; comes back with the answer
};
ENUM_NAMES(RoomRequest::Kind, JoinLobby, SetProperties, JoinRandom, Create, CloseRoom, Leave, Call, Clock)

struct RoomEvent {
  enum class Kind {
    Connected,
    JoinedLobby,
    RoomList,    // follows JoinedLobby; the game doesn't read it
    JoinedRoom,  // `members` are all, the own one last
    JoinFailed,
    LeftRoom,
    PlayerEntered,
    PlayerLeft,
    Called,
    Clock,
  };
  FIELDS(RoomEvent, kind, members, master, call, clock, serverTime)
  Kind kind = Kind::Connected;
  std::vector<RoomMember> members;
  int master = 0;  // who decides for all: an actor number
  std::optional<RoomCall> call;
  int clock = 0;
  int serverTime = 0;  // ms, wrapping at 32 bits
};
ENUM_NAMES(RoomEvent::Kind, Connected, JoinedLobby, RoomList, JoinedRoom, JoinFailed, LeftRoom, PlayerEntered,
           PlayerLeft, Called, Clock)

inline constexpr char kRoomMessage = 'M', kRoomStream = 'S';
inline constexpr size_t kLargestRoomMessage = 16 << 10, kLargestStreamPiece = 512;  // bytes

std::string WriteRoomMessage(const RoomRequest& message);
std::string WriteRoomMessage(const RoomEvent& message);
// None unless it is one, of a proper size.
std::optional<RoomRequest> ReadRoomRequest(std::string_view packet);
std::optional<RoomEvent> ReadRoomEvent(std::string_view packet);

// A stream's piece, with the player it comes from: the service adds him.
std::string WriteStreamPiece(int actorNumber, std::string_view bytes);
struct StreamPiece {
  int actorNumber = 0;
  std::string_view bytes;
};
std::optional<StreamPiece> ReadStreamPiece(std::string_view packet);

}  // namespace platform
