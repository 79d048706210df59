#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"

// What a game and the chat service say to each other, as JSON. The players' messages are bytes that only
// games read; here they travel as base64.
namespace platform {

struct ChatRequest {
  enum class Kind { Subscribe, Publish };
  FIELDS(ChatRequest, kind, channel, history, message)
  Kind kind = Kind::Subscribe;
  std::string channel;
  int history = 0;  // how many of the last messages to send along
  std::string message;
};
ENUM_NAMES(ChatRequest::Kind, Subscribe, Publish)

struct ChatEvent {
  enum class Kind { Connected, Subscribed, Refused, Messages };
  FIELDS(ChatEvent, kind, channel, senders, messages)
  Kind kind = Kind::Connected;
  std::string channel;
  std::vector<std::string> senders;  // public ids, as the server knows them, one for each message
  std::vector<std::string> messages;
};
ENUM_NAMES(ChatEvent::Kind, Connected, Subscribed, Refused, Messages)

inline constexpr size_t kLargestChatMessage = 4 << 10;  // bytes, packed
inline constexpr int kLongestChatHistory = 100;

}  // namespace platform
