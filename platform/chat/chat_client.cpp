/*
 * Turns packets from the chat service into calls on one listener, and requests into JSON packets.
 * Connect only starts a request; its answer fills link_ or sets failed_, and the next Service
 * reports a failure or begins to read. Every end goes through Drop, which clears link, request and
 * channel together, so the object can be connected again at once.
 */
#include "platform/chat/chat_client.h"

#include "engine/core/json.h"
#include "engine/net/encoding.h"

namespace platform {

using engine::PacketLink;

void ChatClient::Drop() {
  link_.reset();
  request_.Drop();
  failed_ = false;
  channel_.clear();
}

void ChatClient::Connect(Listener& listener, const LinkRequest::Connector& connector) {
  Drop();
  listener_ = &listener;
  cause_ = "None";
  request_.Begin(connector, [this](std::unique_ptr<PacketLink> link) {
    link_ = std::move(link);
    failed_ = !link_;
  });
}

void ChatClient::Disconnect() {
  // With neither link nor request the earlier cause stays, so a late Disconnect doesn't hide why
  // the connection was lost.
  if (link_ || request_.UnderWay()) cause_ = "DisconnectByClientLogic";
  Drop();
}

void ChatClient::End(std::string cause) {
  // The state is cleared and the cause set before the report, so the listener may call Connect
  // from within it.
  Drop();
  cause_ = std::move(cause);
  listener_->OnChatDisconnected();
}

void ChatClient::Service() {
  if (failed_) return End("ServerUnavailable");
  if (!link_) return;
  const PacketLink* served = link_.get();
  const bool closed = link_->state() == PacketLink::State::Closed;  // asked first: nothing comes after it
  // Must be read here, since End destroys the link.
  const bool sentAway = closed && link_->closedWith() != 0;
  for (const std::string& packet : link_->Receive()) {
    Take(packet);
    if (link_.get() != served) return;  // a report has led to the end, or to a new beginning
  }
  if (closed) End(sentAway ? "DisconnectByServer" : "ConnectionLost");
}

void ChatClient::Subscribe(const std::string& channel, int messagesFromHistory) {
  using Kind = ChatRequest::Kind;
  if (link_) link_->Send(engine::ToJson(ChatRequest{Kind::Subscribe, channel, messagesFromHistory, ""}));
}

void ChatClient::PublishMessage(const std::string& channel, std::string_view bytes) {
  using Kind = ChatRequest::Kind;
  if (link_) link_->Send(engine::ToJson(ChatRequest{Kind::Publish, channel, 0, engine::ToBase64(bytes)}));
}

void ChatClient::Take(const std::string& packet) {
  ChatEvent event;
  if (!engine::FromJson(packet, event)) return;
  switch (event.kind) {
    case ChatEvent::Kind::Connected:
      return listener_->OnChatConnected();
    case ChatEvent::Kind::Subscribed:
      channel_ = event.channel;
      return listener_->OnSubscribed(event.channel);
    case ChatEvent::Kind::Refused:
      // A refusal ends the whole connection, and OnChatError is its only report: with link_ gone,
      // Service returns without calling End.
      Drop();
      cause_ = kRefused;
      return listener_->OnChatError("the channel " + event.channel + " is closed to this player");
    case ChatEvent::Kind::Messages:
      break;
  }
  if (event.senders.size() != event.messages.size()) return;
  // A message that isn't valid base64 becomes empty instead of being removed, so that senders and
  // messages keep matching by index.
  for (std::string& message : event.messages) message = engine::FromBase64(message).value_or("");
  listener_->OnMessages(event.channel, event.senders, event.messages);
}

}  // namespace platform
