#include "game/social/chat/chat_instance.h"

#include <algorithm>
#include <utility>

#include "game/social/chat/chat_controller.h"

namespace game {

COMPONENT(ChatInstance);

void ChatInstance::SendCustomEventInvite(std::string customEventDataJson, std::function<void()> onSuccess,
                                         std::function<void()> onFailure) {
  if (ChatController::SendCustomEventTextMessage(customEventDataJson)) return onSuccess();
  if (IsSendingInvite()) return;
  invitation_ = std::move(customEventDataJson);
  onSuccess_ = std::move(onSuccess);
  onFailure_ = std::move(onFailure);
  client_.Connect(*this, ChatController::Connector(*this));
}

void ChatInstance::OnChatConnected() { client_.Subscribe(ChatController::ChannelOfTeam(), 0); }

void ChatInstance::OnSubscribed(const std::string& channel) {
  using Type = ChatMessageWrapper::MessageType;
  invitation_ = ChatController::Packed(Type::CustomEventInvite, invitation_);
  client_.PublishMessage(channel, invitation_);
}

void ChatInstance::OnMessages(const std::string&, const std::vector<std::string>&,
                              const std::vector<std::string>& messages) {
  if (std::ranges::find(messages, invitation_) != messages.end()) End(onSuccess_);
}

void ChatInstance::End(const std::function<void()>& then) {
  const std::function<void()> call = then;  // it may send the next one
  client_.Disconnect();
  onSuccess_ = onFailure_ = {};
  if (call) call();
}

}  // namespace game
