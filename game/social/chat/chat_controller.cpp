#include "game/social/chat/chat_controller.h"

#include <utility>

#include "engine/core/log.h"
#include "game/backend/network_client.h"
#include "game/backend/player_data_service.h"
#include "game/backend/server_line.h"
#include "game/data/region_data.h"
#include "game/foundation/localization_helper.h"
#include "game/services/teams_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/message_box.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(ChatController);
COMPONENT(ChatInstance);

namespace {

constexpr int kHistory = 100;

std::string ChannelOfTeam() {
  const TeamContent* team = TeamsService::CurrentTeam();
  return team ? std::to_string(team->id) : "";
}

std::string Packed(ChatMessageWrapper::MessageType type, const std::string& content) {
  const TeamContent* team = TeamsService::CurrentTeam();
  const TeamMember* own = team ? team->FindPlayer() : nullptr;
  return ChatHelpers::SerializeMessageWrapper(
      {type, content, "", own ? own->publicId : "", NetworkClient::ServerTimeStamp()});
}

}  // namespace

platform::ChatClient& ChatController::ChatClientWrapper() {
  static platform::ChatClient client;
  return client;
}

platform::ChatClient::Connector ChatController::Connector(Component& host) {
  return [&host](platform::ChatClient::Opened opened) { OpenLine(host, "chat", std::move(opened)); };
}

void ChatController::OnCreated() {
  if (!instance_) instance_ = this;
}

void ChatController::OnDestroyed() {
  if (instance_ != this) return;
  Disconnect_Impl();
  instance_ = nullptr;
}

void ChatController::Initialize(IChatView* view) {
  if (!instance_) return;
  instance_->view_ = view;
  if (!instance_->connected_) instance_->Connect();
  const TeamContent* team = TeamsService::CurrentTeam();
  const RegionData* region = PlayerDataService::RegionData();
  AnalyticsHit::ChatOpened(region ? *region : RegionData(), team ? team->id : 0);
  instance_->initialized_ = true;
}

void ChatController::SetState(State state) {
  state_ = state;
  if (view_) view_->UpdateState(state);
}

void ChatController::Connect() {
  if (!view_ || !view_->ChatViewActive()) return;
  if (state_ != Reconnecting) SetState(Connecting);
  ChatClientWrapper().Connect(*this, Connector(*this));
}

void ChatController::Disconnect() {
  if (instance_) instance_->Disconnect_Impl();
}

void ChatController::Disconnect_Impl() {
  if (!initialized_) return;
  connected_ = false;
  ChatClientWrapper().Disconnect();
}

void ChatController::OnFrame() {
  if (!initialized_) return;
  ChatClientWrapper().Service();
  if (connected_ && state_ != ChannelConnected && ChatClientWrapper().CanChatInChannel(channel_))
    SetState(ChannelConnected);
}

void ChatController::OnAppPaused(bool paused) {
  if (!initialized_) return;
  paused ? Disconnect_Impl() : Connect();
}

void ChatController::OnChatConnected() {
  connected_ = true;
  channel_ = ChannelOfTeam();
  SetState(Connected);
  ChatClientWrapper().Subscribe(channel_, kHistory);
}

void ChatController::OnSubscribed(const std::string& channel) {
  if (channel != ChannelOfTeam()) return;
  reconnects_ = 0;
  SetState(Subscribed);
}

void ChatController::OnMessages(const std::string& channel, const std::vector<std::string>& senders,
                                const std::vector<std::string>& messages) {
  if (channel != channel_ || messages.empty() || !view_) return;
  for (size_t i = 0; i < messages.size(); ++i) {
    std::optional<ChatMessageWrapper> message = ChatHelpers::ByteArrayToMessageWrapper(messages[i]);
    if (!message) continue;
    // The service knows who has spoken; what the message itself says of that could be anybody's name.
    message->Sender = message->SenderPublicId = senders[i];
    using Type = ChatMessageWrapper::MessageType;
    if (message->Type == Type::CustomEventInvite) view_->AddCustomEventInvite(*message);
    if (message->Type == Type::Message) view_->AddMessage(*message);
  }
  view_->UpdateView();
}

void ChatController::OnChatError(const std::string& text) {
  if (!text.empty()) lastErrorMessage_ = text;
  engine::Log::Warning("ChatController", text);
  ChatClientWrapper().Disconnect();
  Disconnected_Internal();
}

void ChatController::Disconnected_Internal() {
  const std::string cause = ChatClientWrapper().DisconnectedCause();
  connected_ = false;
  SetState(NotConnected);
  if (reconnects_ < MAX_RECONNECTS) {
    ++reconnects_;
    SetState(Reconnecting);
    return Connect();
  }
  reconnects_ = 0;
  if (lastErrorMessage_.empty()) lastErrorMessage_ = cause;
  AnalyticsHit::ChatError(lastErrorMessage_);
  SetState(Error);
  const std::string error = LocalizationHelper::Find("API_TITLE_ERROR");
  auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  if (!box) return;
  box->SetContent(LocalizationHelper::Find("CHAT") + " " + error, error + ": " + cause,
                  LocalizationHelper::Find("BUTTON_CONTINUE"), "", MessageBoxPopup::Buttons::Ok, {});
  box->Show();
}

void ChatController::Send(ChatMessageWrapper::MessageType type, const std::string& content) {
  ChatClientWrapper().PublishMessage(channel_, Packed(type, content));
}

void ChatController::SendTextMessage(const std::string& chatMessage) {
  if (instance_) instance_->Send(ChatMessageWrapper::MessageType::Message, chatMessage);
}

bool ChatController::SendCustomEventTextMessage(const std::string& customEventDataJson) {
  if (!instance_ || !instance_->connected_) return false;
  instance_->Send(ChatMessageWrapper::MessageType::CustomEventInvite, customEventDataJson);
  return true;
}

void ChatInstance::SendCustomEventInvite(std::string customEventDataJson, std::function<void()> onSuccess) {
  if (ChatController::SendCustomEventTextMessage(customEventDataJson)) return onSuccess();
  if (IsSendingInvite()) return;
  invitation_ = std::move(customEventDataJson);
  onSuccess_ = std::move(onSuccess);
  ChatController::ChatClientWrapper().Connect(*this, ChatController::Connector(*this));
}

void ChatInstance::OnFrame() {
  if (IsSendingInvite()) ChatController::ChatClientWrapper().Service();
}

void ChatInstance::OnChatConnected() { ChatController::ChatClientWrapper().Subscribe(ChannelOfTeam(), 0); }

void ChatInstance::OnSubscribed(const std::string& channel) {
  ChatController::ChatClientWrapper().PublishMessage(
      channel, Packed(ChatMessageWrapper::MessageType::CustomEventInvite, std::exchange(invitation_, {})));
  std::exchange(onSuccess_, {})();
}

}  // namespace game
