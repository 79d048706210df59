/*
 * Keeps rooms by name and the properties of each line, and moves lines in and out of rooms.
 * Received sorts packets: stream pieces go through PassOn straight to the others in the room,
 * requests go to Answer, and anything else closes the line. Create and JoinRandom both end in
 * Join, and every departure runs through Leave, which drops a room once it is empty. Calls are
 * stored and repeated to those who join later, while stream pieces are not kept.
 */
#include <algorithm>
#include <chrono>
#include <map>
#include <set>

#include "engine/core/json.h"
#include "platform/rooms/wire/room_messages.h"
#include "server/lines/lines.h"

// Rooms in which games meet for a live race. It passes on what the players tell each other and understands
// none of it; who they are, it knows from their tickets.
namespace server {

namespace {

using platform::RoomCall;
using platform::RoomEvent;
using platform::RoomMember;
using platform::RoomRequest;

constexpr int kMostPlayers = 2;
constexpr size_t kMostCalls = 50, kLongestName = 64;
constexpr size_t kMostCallBytes = 16 << 10;
// Bytes of a member's properties. A message holds those of all members.
constexpr size_t kLongestProperties = platform::kLargestRoomMessage / (2 * kMostPlayers);

struct Room {
  std::string name;
  // lastActor only grows, so a number is not given out twice in the same room, even after its
  // holder has left.
  int maxPlayers = 0, lastActor = 0;
  bool open = true;
  std::vector<std::pair<Line, RoomMember>> members;  // the longest there is its master
  std::vector<RoomCall> calls;                       // for those who come later
  size_t callBytes = 0;

  int Master() const { return members.empty() ? 0 : members.front().second.actorNumber; }
};

int32_t ServerTime() {
  using namespace std::chrono;
  // Cut to 32 bits, the count wraps round every 2^32 ms, about 49.7 days, and can be negative.
  // Only the difference between two times means anything.
  return static_cast<int32_t>(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count());
}

class Rooms : public Subject, public LineService {
 public:
  std::string_view LineName() const override { return "rooms"; }
  void Entered(Request& request, Line line, const Guest&) override {
    Tell(request, line, {.kind = RoomEvent::Kind::Connected});
  }
  void Left(const Request& request, Line line, const Guest&) override {
    Leave(request, line);
    properties_.erase(line);
  }
  void Received(Request& request, Line line, const Guest& guest, std::string_view packet) override;

 private:
  void Answer(Request& request, Line line, const Guest& guest, const RoomRequest& asked);
  void Create(Request& request, Line line, const Guest& guest, const RoomRequest& asked);
  void JoinRandom(Request& request, Line line, const Guest& guest, int maxPlayers);
  void Join(Request& request, Line line, const Guest& guest, Room& room);
  void Leave(const Request& request, Line line);
  void Call(Request& request, Line line, RoomCall call);
  void PassOn(Request& request, Line line, std::string_view bytes);

  // Null when the line is in no room. Leave may erase the room, and then the pointer is dead.
  Room* RoomOf(Line line) {
    for (auto& [name, room] : rooms_)
      if (std::ranges::find(room.members, line, &std::pair<Line, RoomMember>::first) != room.members.end())
        return &room;
    return nullptr;
  }
  static void Tell(const Request& request, Line line, const RoomEvent& event) {
    request.lines->Send(line, platform::WriteRoomMessage(event));
  }
  static void TellAll(const Request& request, const Room& room, const RoomEvent& event) {
    for (const auto& [line, member] : room.members) Tell(request, line, event);
  }

  std::map<std::string, Room> rooms_;
  std::map<Line, platform::RoomProperties> properties_;
};

void Rooms::Received(Request& request, Line line, const Guest& guest, std::string_view packet) {
  if (auto piece = platform::ReadStreamPiece(packet)) return PassOn(request, line, piece->bytes);
  std::optional<RoomRequest> asked = platform::ReadRoomRequest(packet);
  if (!asked) return request.lines->Close(request, guest.playerId, LineName());
  Answer(request, line, guest, *asked);
}

void Rooms::Answer(Request& request, Line line, const Guest& guest, const RoomRequest& asked) {
  using Kind = RoomRequest::Kind;
  switch (asked.kind) {
    case Kind::JoinLobby:
      Tell(request, line, {.kind = RoomEvent::Kind::JoinedLobby});
      return Tell(request, line, {.kind = RoomEvent::Kind::RoomList});
    case Kind::SetProperties:
      // Measured as JSON inside a member, as it will be sent. If a message could hold 4000 bytes,
      // each of two members might use 4000 / 4 = 1000, which leaves half for the rest. Larger
      // properties are ignored and the earlier ones stay.
      if (asked.properties &&
          engine::ToJson(RoomMember{.properties = *asked.properties}).size() <= kLongestProperties)
        properties_[line] = *asked.properties;
      return;
    case Kind::JoinRandom:
      return JoinRandom(request, line, guest, asked.maxPlayers);
    case Kind::Create:
      return Create(request, line, guest, asked);
    case Kind::CloseRoom:
      // Only JoinRandom heeds this, and nothing opens the room again.
      if (Room* room = RoomOf(line)) room->open = false;
      return;
    case Kind::Leave:
      Leave(request, line);
      return Tell(request, line, {.kind = RoomEvent::Kind::LeftRoom});
    case Kind::Call:
      if (asked.call) Call(request, line, *asked.call);
      return;
    case Kind::Clock:
      return Tell(request, line,
                  {.kind = RoomEvent::Kind::Clock, .clock = asked.clock, .serverTime = ServerTime()});
  }
}

void Rooms::Create(Request& request, Line line, const Guest& guest, const RoomRequest& asked) {
  // Refusing a line that already has a room keeps it out of two at once; RoomOf would find only
  // the first.
  if (asked.room.empty() || asked.room.size() > kLongestName || rooms_.contains(asked.room) || RoomOf(line))
    return Tell(request, line, {.kind = RoomEvent::Kind::JoinFailed});
  Room& room = rooms_[asked.room];
  room.name = asked.room;
  // 5 becomes 2, and 0 becomes 1.
  room.maxPlayers = std::clamp(asked.maxPlayers, 1, kMostPlayers);
  Join(request, line, guest, room);
}

// One player can't meet himself, whatever devices he has. Who waits alone may ask again and moves in with
// another who does: two who begin at the same time each open a room of their own.
void Rooms::JoinRandom(Request& request, Line line, const Guest& guest, int maxPlayers) {
  const Room* own = RoomOf(line);
  // Who shares a room with somebody, or waits in a closed one, is not moved.
  const bool free = !own || (own->open && own->members.size() == 1);
  for (auto& [name, room] : rooms_) {
    const bool isIn = std::ranges::any_of(
        room.members, [&guest](const auto& member) { return member.second.publicId == guest.publicId; });
    if (!free || !room.open || isIn || room.maxPlayers != maxPlayers ||
        int(room.members.size()) >= maxPlayers)
      continue;
    // The search passes over his own room because he is in it, so `room` is another one. It stays
    // valid when Leave erases the emptied room, since std::map leaves its other elements in place;
    // `own` does not.
    Leave(request, line);
    return Join(request, line, guest, room);
  }
  Tell(request, line, {.kind = RoomEvent::Kind::JoinFailed});
}

void Rooms::Join(Request& request, Line line, const Guest& guest, Room& room) {
  // A copy of the properties: what he sets later shows only when he next joins a room.
  const RoomMember newcomer{++room.lastActor, guest.name, guest.publicId, properties_[line]};
  // Sent before he is added, so that only the others get it. He is then sent the whole list,
  // himself included, and after it the earlier calls in their order.
  TellAll(request, room, {.kind = RoomEvent::Kind::PlayerEntered, .members = {newcomer}});
  room.members.emplace_back(line, newcomer);
  RoomEvent joined{.kind = RoomEvent::Kind::JoinedRoom, .master = room.Master()};
  for (const auto& [other, member] : room.members) joined.members.push_back(member);
  Tell(request, line, joined);
  for (const RoomCall& call : room.calls)
    Tell(request, line, {.kind = RoomEvent::Kind::Called, .call = call});
}

void Rooms::Leave(const Request& request, Line line) {
  Room* room = RoomOf(line);
  if (!room) return;
  auto place = std::ranges::find(room->members, line, &std::pair<Line, RoomMember>::first);
  // Copied before the erasure, for the message below. The master is worked out after it, so when
  // he leaves, the next longest there takes over.
  const RoomMember gone = place->second;
  room->members.erase(place);
  if (room->members.empty()) {
    // The key is copied because the name lies in the room that is being destroyed.
    rooms_.erase(std::string(room->name));
    return;
  }
  TellAll(request, *room, {.kind = RoomEvent::Kind::PlayerLeft, .members = {gone}, .master = room->Master()});
}

void Rooms::Call(Request& request, Line line, RoomCall call) {
  Room* room = RoomOf(line);
  if (!room || room->calls.size() >= kMostCalls) return;
  // Sender and time are set here, whatever the caller wrote, and before the size is taken, as they
  // count towards it.
  call.from = std::ranges::find(room->members, line, &std::pair<Line, RoomMember>::first)->second.actorNumber;
  call.time = ServerTime();
  const size_t size = engine::ToJson(call).size();
  // Beyond either limit a call is neither kept nor passed on, so latecomers hear the same calls as
  // those present.
  if (room->callBytes + size > kMostCallBytes) return;
  room->callBytes += size;
  room->calls.push_back(call);
  TellAll(request, *room, {.kind = RoomEvent::Kind::Called, .call = std::move(call)});
}

void Rooms::PassOn(Request& request, Line line, std::string_view bytes) {
  Room* room = RoomOf(line);
  if (!room) return;
  const int actor =
      std::ranges::find(room->members, line, &std::pair<Line, RoomMember>::first)->second.actorNumber;
  for (const auto& [other, member] : room->members)
    if (other != line)
      request.lines->Send(other, platform::WriteStreamPiece(actor, bytes), engine::Delivery::Hasty);
}

SUBJECT(Rooms);

}  // namespace

}  // namespace server
