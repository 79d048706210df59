/*
 * Turns requests, events and stream pieces into packets and back. The first byte tells the kind,
 * and a reader checks it, and the size, before it looks at the rest. What doesn't fit gives none
 * instead of a half-filled message.
 */
#include "platform/rooms/wire/room_messages.h"

#include <cstring>

#include "engine/core/json.h"

namespace platform {

namespace {

template <class Message>
std::optional<Message> Read(std::string_view packet) {
  Message message;
  // The empty test comes first because packet[0] needs a byte. The limit counts the kind byte too,
  // so at most 16383 bytes of JSON pass.
  if (packet.empty() || packet[0] != kRoomMessage || packet.size() > kLargestRoomMessage) return {};
  if (!engine::FromJson(packet.substr(1), message)) return {};
  return message;
}

}  // namespace

std::string WriteRoomMessage(const RoomRequest& message) { return kRoomMessage + engine::ToJson(message); }
std::string WriteRoomMessage(const RoomEvent& message) { return kRoomMessage + engine::ToJson(message); }
std::optional<RoomRequest> ReadRoomRequest(std::string_view packet) { return Read<RoomRequest>(packet); }
std::optional<RoomEvent> ReadRoomEvent(std::string_view packet) { return Read<RoomEvent>(packet); }

std::string WriteStreamPiece(int actorNumber, std::string_view bytes) {
  // With a four-byte int this makes five bytes of 'S', and the number then overwrites the last
  // four, in this machine's byte order.
  std::string packet(1 + sizeof actorNumber, kRoomStream);
  std::memcpy(packet.data() + 1, &actorNumber, sizeof actorNumber);
  return packet.append(bytes);
}

std::optional<StreamPiece> ReadStreamPiece(std::string_view packet) {
  StreamPiece piece;
  constexpr size_t kHead = 1 + sizeof piece.actorNumber;
  // An empty piece is allowed: with a four-byte int, sizes from 5 to 517 pass.
  if (packet.size() < kHead || packet.size() > kHead + kLargestStreamPiece || packet[0] != kRoomStream)
    return {};
  std::memcpy(&piece.actorNumber, packet.data() + 1, sizeof piece.actorNumber);
  // A view into the packet, not a copy, so the packet must outlive the piece.
  piece.bytes = packet.substr(kHead);
  return piece;
}

}  // namespace platform
