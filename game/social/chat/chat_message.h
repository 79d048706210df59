#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game {

// A message of the team's chat.
struct ChatMessageWrapper {
  enum class MessageType {
    Undefined,
    Message,
    Ping,
    RaceInvite,
    CustomEventInvite,
    Empty = 100,  // these two exist only in lists
    NewMessageDivider
  };
  MessageType Type = MessageType::Undefined;
  std::string TextContent;  // or the hosted event that it invites to, as JSON
  std::string Sender;       // as the chat service knows him; never sent
  std::string SenderPublicId;
  int64_t TimeStamp = 0;  // Unix seconds
};

// A message travels as one object in the binary remoting format that all versions of the game read, packed
// with gzip.
struct ChatHelpers {
  static std::string SerializeMessageWrapper(const ChatMessageWrapper& message);
  // None for anything but exactly such an object.
  static std::optional<ChatMessageWrapper> ByteArrayToMessageWrapper(std::string_view bytes);
};

}  // namespace game
