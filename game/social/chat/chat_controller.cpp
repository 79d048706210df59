/*
 * Drives one chat client for the page that is registered as view_. Connecting leads to subscribing
 * to the team's channel, and OnFrame then waits until the channel can be written to. Messages are
 * unpacked and handed to the view. A lost line is tried again with growing pauses until the
 * attempts are used up, while a refusal first has the team's state fetched again. Initialize must
 * come first, since without an active view no connection is made.
 */
#include "game/social/chat/chat_controller.h"

#include <utility>

#include "engine/core/log.h"
#include "engine/core/routine.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_client.h"
#include "game/backend/requests/server_line.h"
#include "game/data/player/region_data.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/teams_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(ChatController);

namespace {

constexpr int kHistory = 100;
constexpr float kPause = 1.5f;  // seconds before each new attempt: a server needs a moment to come back

Routine task_OpenLine(RunsOn host, float pause, platform::LinkRequest::Opened opened) {
  if (pause > 0) co_await RealSeconds(pause);
  co_await OpenLine(host, "chat", std::move(opened));
}

}  // namespace

platform::LinkRequest::Connector ChatController::Connector(Component& host, float pause) {
  // The host is captured by reference and has to outlive the connector; the pause is a copy, fixed
  // when the connector is made.
  return
      [&host, pause](platform::LinkRequest::Opened opened) { task_OpenLine(host, pause, std::move(opened)); };
}

std::string ChatController::ChannelOfTeam() {
  const TeamContent* team = TeamsService::CurrentTeam();
  return team ? std::to_string(team->id) : "";
}

std::string ChatController::Packed(ChatMessageWrapper::MessageType type, const std::string& content) {
  const TeamContent* team = TeamsService::CurrentTeam();
  const TeamMember* own = team ? team->FindPlayer() : nullptr;
  // The sender's name stays empty: the receiving side fills it in from what the chat service
  // reports.
  return ChatHelpers::SerializeMessageWrapper(
      {type, content, "", own ? own->publicId : "", NetworkClient::ServerTimeStamp()});
}

void ChatController::OnDestroyed() { Disconnect_Impl(); }

void ChatController::Initialize(IChatView* view) {
  if (!instance_) return;
  // The view is set before Connect, which does nothing without one.
  instance_->view_ = view;
  instance_->initialized_ = true;
  instance_->Connect();
  const TeamContent* team = TeamsService::CurrentTeam();
  const RegionData* region = PlayerDataService::RegionData();
  AnalyticsHit::ChatOpened(region ? *region : RegionData(), team ? team->id : 0);
}

void ChatController::Forget(const IChatView* view) {
  // A page that closes after another has registered must not cut off the newer one, so only the
  // current view is forgotten.
  if (!instance_ || instance_->view_ != view) return;
  instance_->Disconnect_Impl();
  instance_->view_ = nullptr;
}

void ChatController::SetState(State state) {
  state_ = state;
  if (view_) view_->UpdateState(state);
}

void ChatController::Connect() {
  if (!view_ || !view_->ChatViewActive()) return;
  SetState(Connecting);
  // The pause grows with the failures: none at first, 1.5 seconds after one loss, 3 after two.
  client_.Connect(*this, Connector(*this, kPause * static_cast<float>(reconnects_)));
}

void ChatController::ConnectAgain() {
  // A client in use is left alone, so repeated calls don't start a second connection.
  if (instance_ && instance_->initialized_ && !instance_->client_.InUse()) instance_->Connect();
}

void ChatController::Disconnect() {
  if (instance_) instance_->Disconnect_Impl();
}

void ChatController::Disconnect_Impl() {
  // A line that is closed on purpose isn't a failure; the next connection starts without a pause
  // and with all its attempts.
  reconnects_ = 0;
  client_.Disconnect();
}

void ChatController::OnFrame() {
  client_.Service();
  // Being subscribed isn't enough to write, so the client is asked each frame until the channel is
  // ready. After that the state has moved on and the question isn't asked again.
  if (state_ == Subscribed && client_.CanChatInChannel(channel_)) SetState(ChannelConnected);
}

void ChatController::OnAppPaused(bool paused) {
  if (!initialized_) return;
  paused ? Disconnect_Impl() : Connect();
}

void ChatController::OnChatConnected() {
  // Fixed for this connection, because OnMessages compares with it even if the team changes
  // meanwhile.
  channel_ = ChannelOfTeam();
  SetState(Connected);
  client_.Subscribe(channel_, kHistory);
}

void ChatController::OnSubscribed(const std::string& channel) {
  // A late answer for a former team's channel must not count as success. The failures are cleared
  // here and not on connecting, or a line that connects but never gets into the channel would be
  // retried without end.
  if (channel != ChannelOfTeam()) return;
  reconnects_ = 0;
  lastErrorMessage_.clear();
  SetState(Subscribed);
}

void ChatController::OnMessages(const std::string& channel, const std::vector<std::string>& senders,
                                const std::vector<std::string>& messages) {
  if (channel != channel_ || messages.empty() || !view_) return;
  // Both lists run in parallel: senders[i] has spoken messages[i]. A message that can't be
  // unpacked is skipped and the rest still appear.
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
  // Trying again wouldn't help against a refusal, so the team is checked first.
  if (client_.DisconnectedCause() == platform::ChatClient::kRefused)
    task_AskForTeam();
  else
    Disconnected_Internal();
}

void ChatController::Disconnected_Internal() {
  const std::string cause = client_.DisconnectedCause();
  SetState(NotConnected);
  // With a limit of 2, the first loss raises the count to 1, the second to 2, and the third gives
  // up.
  if (reconnects_ >= MAX_RECONNECTS) return GiveUp(cause);
  ++reconnects_;
  SetState(Reconnecting);
  Connect();
}

void ChatController::GiveUp(const std::string& cause) {
  // Back to zero, so that a later ConnectAgain has its full attempts.
  reconnects_ = 0;
  if (lastErrorMessage_.empty()) lastErrorMessage_ = cause;
  AnalyticsHit::ChatError(lastErrorMessage_);
  SetState(Error);
  // One notice at a time: the routine isn't done until its box has been closed.
  if (telling_.Done()) telling_ = task_TellOfLoss();
}

Routine ChatController::task_TellOfLoss() {
  co_await Until(MessageBoxPopup::Free);
  // Checked again, since the chat may have recovered or been left while another box was open.
  if (state_ != Error || !view_ || !view_->ChatViewActive()) co_return;
  MessageBoxPopup::Tell(LocalizationHelper::Find("CHAT_LOST_TITLE"),
                        LocalizationHelper::Find("NETWORK_ERROR_NO_INTERNET"));
  co_await Until(MessageBoxPopup::Free);  // what is lost until then is no news
}

// A channel that refuses the player mostly means that he was put out of the team.
Routine ChatController::task_AskForTeam() {
  // Remembered to compare after the fetch. If the channel is still the same, or the fetch was
  // abandoned, this is treated as an ordinary loss; if it differs, the player is told that he has
  // no team.
  const std::string refused = ChannelOfTeam();
  try {
    co_await TeamsService::Async_GetFullTeamData(*this);
  } catch (const Abandoned&) {
  }
  if (ChannelOfTeam() == refused) co_return Disconnected_Internal();
  const TeamError noMember{"CHAT", "TEAM_ERROR_NO_TEAM"};
  TeamsService::Hook_CheckTeamError(&noMember);
}

bool ChatController::Send(ChatMessageWrapper::MessageType type, const std::string& content) {
  // Asks about the present team's channel, not channel_, so that nothing goes to a former team
  // while the new channel isn't joined yet.
  if (!client_.CanChatInChannel(ChannelOfTeam())) return false;
  client_.PublishMessage(channel_, Packed(type, content));
  return true;
}

bool ChatController::SendTextMessage(const std::string& chatMessage) {
  return instance_ && instance_->Send(ChatMessageWrapper::MessageType::Message, chatMessage);
}

bool ChatController::SendCustomEventTextMessage(const std::string& customEventDataJson) {
  return instance_ &&
         instance_->Send(ChatMessageWrapper::MessageType::CustomEventInvite, customEventDataJson);
}

}  // namespace game
