/*
 * Carries team chat over open lines. A packet is read as a ChatRequest, the speaker's membership
 * is looked up, and the request then either subscribes the line to the channel or publishes a
 * message. The subscribed lines are held in memory and the messages in the database, so after a
 * restart the history is still there but clients must subscribe again. Messages travel as Base64
 * and are stored decoded.
 */
#include <algorithm>
#include <map>
#include <ranges>

#include "engine/net/encoding.h"
#include "engine/net/packet_link.h"
#include "platform/chat/wire/chat_messages.h"
#include "server/lines/lines.h"
#include "server/storage/database.h"
#include "server/teams/team_store.h"

// Each team's own channel. The service knows from the ticket who speaks, and asks each time whether he is
// still in that team; what is said it only passes on. The last messages are kept.
namespace server {

namespace {

using platform::ChatEvent;
using platform::ChatRequest;

class Chat : public Subject, public LineService {
 public:
  std::string_view LineName() const override { return "chat"; }
  void Entered(Request& request, Line line, const Guest&) override {
    Tell(request, line, {.kind = ChatEvent::Kind::Connected});
  }
  // Takes the line out, so that Publish doesn't go on sending to it.
  void Left(const Request&, Line line, const Guest&) override { listeners_.erase(line); }
  void Received(Request& request, Line line, const Guest& guest, std::string_view packet) override;

 private:
  void Subscribe(Request& request, Line line, const ChatRequest& asked);
  void Publish(Request& request, const Guest& guest, const ChatRequest& asked);
  static void Tell(Request& request, Line line, const ChatEvent& event) {
    request.lines->Send(line, engine::ToJson(event));
  }
  // A channel's name is the team's number as text, so a guest without a team may use none.
  static bool MaySpeak(const Request& request, const Guest& guest, const std::string& channel) {
    const std::optional<Membership> member = MembershipOf(request, guest.playerId);
    return member && std::to_string(member->team) == channel;
  }

  // One channel for each line: subscribing again replaces the former one.
  std::map<Line, std::string> listeners_;  // and their channels
};

void Chat::Received(Request& request, Line line, const Guest& guest, std::string_view packet) {
  // Base64 makes 4 characters of 3 bytes, so 3000 bytes take 4000. Twice the size leaves the rest
  // for the JSON around the message.
  constexpr size_t kLargestPacket = 2 * platform::kLargestChatMessage;
  ChatRequest asked;
  if (packet.size() > kLargestPacket || !engine::FromJson(packet, asked)) return;  // not from a game
  if (!MaySpeak(request, guest, asked.channel))
    return Tell(request, line, {.kind = ChatEvent::Kind::Refused, .channel = asked.channel});
  if (asked.kind == ChatRequest::Kind::Subscribe) return Subscribe(request, line, asked);
  Publish(request, guest, asked);
}

void Chat::Subscribe(Request& request, Line line, const ChatRequest& asked) {
  listeners_[line] = asked.channel;
  Tell(request, line, {.kind = ChatEvent::Kind::Subscribed, .channel = asked.channel});
  std::vector<std::pair<std::string, std::string>> past;  // who has said what, the latest first
  // Latest first, so that the limit keeps the newest; the loop below turns them round and sends
  // the oldest first. A negative history is clamped to 0 and brings none.
  auto rows = request.database->Query(
      "SELECT players.publicId, chatMessages.message FROM chatMessages JOIN players ON players.id = "
      "chatMessages.player WHERE channel = ? ORDER BY chatMessages.id DESC LIMIT ?",
      asked.channel, std::clamp(asked.history, 0, platform::kLongestChatHistory));
  while (rows.Next()) past.emplace_back(rows.Text(0), engine::ToBase64(rows.Text(1)));

  // Only the messages are counted against this; the other half is room for the senders and the
  // JSON.
  constexpr size_t kPart = engine::PacketLink::kLargestPacket / 2;  // bytes
  ChatEvent event{.kind = ChatEvent::Kind::Messages, .channel = asked.channel};
  size_t size = 0;
  auto tell = [&] {
    if (!event.messages.empty()) Tell(request, line, event);
    event.senders.clear();
    event.messages.clear();
    size = 0;
  };
  for (auto& [sender, message] : past | std::views::reverse) {
    // If kPart were 1000, three messages of 400 would go out as two and one, since 800 + 400 is
    // too much. When the very first message is larger than kPart, tell finds the event empty and
    // sends nothing.
    if (size + message.size() > kPart) tell();
    size += message.size();
    event.senders.push_back(std::move(sender));
    event.messages.push_back(std::move(message));
  }
  tell();
}

void Chat::Publish(Request& request, const Guest& guest, const ChatRequest& asked) {
  const std::optional<std::string> message = engine::FromBase64(asked.message);
  if (!message || message->empty() || message->size() > platform::kLargestChatMessage) return;
  // The new message and the trimming are committed together, so a failure between them leaves the
  // channel as it was.
  Database::Transaction transaction(*request.database);
  request.database->Run("INSERT INTO chatMessages (channel, player, message) VALUES (?, ?, ?)", asked.channel,
                        guest.playerId, *message);
  request.database->Run(
      "DELETE FROM chatMessages WHERE channel = ? AND id NOT IN "
      "(SELECT id FROM chatMessages WHERE channel = ? ORDER BY id DESC LIMIT ?)",
      asked.channel, asked.channel, platform::kLongestChatHistory);
  transaction.Commit();
  const ChatEvent event{ChatEvent::Kind::Messages, asked.channel, {guest.publicId}, {asked.message}};
  // After the commit, so that nobody reads a message that wasn't stored. The speaker gets his own
  // back too if his line is subscribed.
  for (const auto& [line, channel] : listeners_)
    if (channel == asked.channel) Tell(request, line, event);
}

SUBJECT(Chat);

}  // namespace

}  // namespace server
