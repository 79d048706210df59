/*
 * Delivers an invitation to the team's chat even when the chat page isn't connected. The open line
 * of ChatController is tried first; otherwise a connection is opened for this one message and
 * closed after it. Such sendings wait for each other, and one counts as successful only when its
 * own message comes back from the channel.
 */
#include "game/social/chat/chat_instance.h"

#include <algorithm>
#include <utility>

#include "game/backend/requests/network_manager.h"
#include "game/backend/requests/service_base.h"
#include "game/social/chat/chat_controller.h"

namespace game {

COMPONENT(ChatInstance);

namespace {

class Invitation : private platform::ChatClient::Listener {
 public:
  // Holds the bare event until the channel is joined, then the packed text that was sent.
  Invitation(engine::Component& host, std::string event) : message_(std::move(event)) {
    client_.Connect(*this, ChatController::Connector(host));
  }
  bool Ended() {
    // The client only advances while this is polled, so the waiting routine has to keep asking.
    client_.Service();
    return arrived_ || !client_.InUse();
  }
  bool Arrived() const { return arrived_; }

 private:
  // No history is wanted: only what arrives from now on can be the echo.
  void OnChatConnected() override { client_.Subscribe(ChatController::ChannelOfTeam(), 0); }
  void OnSubscribed(const std::string& channel) override {
    // Packed once and kept, because the time stamp is part of the text and the echo must match it
    // exactly.
    message_ = ChatController::Packed(ChatMessageWrapper::MessageType::CustomEventInvite, message_);
    client_.PublishMessage(channel, message_);
  }
  void OnMessages(const std::string&, const std::vector<std::string>&,
                  const std::vector<std::string>& messages) override {
    arrived_ |= std::ranges::find(messages, message_) != messages.end();
  }

  platform::ChatClient client_;
  std::string message_;
  bool arrived_ = false;
};

Routine task_Send(RunsOn host, Routine before, std::string event, std::function<void()> onSuccess,
                  std::function<void()> onFailure) {
  constexpr float kPatience = 20;  // seconds
  auto itsTurn = [before] { return before.Done(); };
  co_await Until(itsTurn);
  bool arrived;
  {
    Invitation invitation(host, std::move(event));
    auto ended = [&invitation] { return invitation.Ended(); };
    co_await Until(ended, kPatience);
    // Read before the block ends; leaving it destroys the connection, so the callback runs with
    // the line already released.
    arrived = invitation.Arrived();
  }
  if (const std::function<void()>& then = arrived ? onSuccess : onFailure) then();
}

}  // namespace

void ChatInstance::SendCustomEventInvite(std::string customEventDataJson, std::function<void()> onSuccess,
                                         std::function<void()> onFailure) {
  if (ChatController::SendCustomEventTextMessage(customEventDataJson)) return onSuccess();
  static Routine last;  // a player has one line to the chat at a time
  // The former routine is passed in before last is overwritten, so each sending waits for the one
  // before: a third waits for the second, which waits for the first.
  last = task_Send(*NetworkManager::Instance(), last, std::move(customEventDataJson), std::move(onSuccess),
                   std::move(onFailure));
}

}  // namespace game
