/*
 * Links the chat tab to ChatController. Activating the tab checks consent and the maintenance
 * flag, then connects or picks the chat up again; the view is filled through AddMessage,
 * UpdateView and UpdateState. Messages are collected in scrollRect, and UpdateView shows them
 * afterwards. A writer who isn't in the team's list leads to a fetch of the members, after which
 * the rows are filled again from the new list.
 */
#include "game/social/chat/chat_tab_view.h"

#include "engine/text/unicode.h"
#include "game/audio/ui_sounds.h"
#include "game/data/player/names.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/teams_service.h"
#include "game/social/settings/consent/consent_management_helper.h"
#include "game/social/teams/teams_page.h"
#include "game/telemetry/consents.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(ChatMessageInput);
COMPONENT(ChatTabView);

void ChatMessageInput::OnStarted() {
  inputField->changed.Add(*this, [this](const std::string& text) { ShowCount(text); });
  // The event reports later changes; the text already in the field needs this first call.
  ShowCount(inputField->text);
}

void ChatMessageInput::ShowCount(const std::string& text) {
  int letters = CountCharacters(text);
  countText->text =
      letters > 0 ? std::to_string(letters) + "/" + std::to_string(inputField->characterLimit) : "";
}

void ChatTabView::OnStarted() {
  chatInputField->submitted.Add(*this, [this](const std::string& text) { SendTextMessage(text); });
}

void ChatTabView::Reset() {
  TeamsPageTabViewBase::Reset();
  // Clearing chatInitialized_ makes the next Initialize start from scratch even for the same team.
  chatViewActive_ = chatInitialized_ = false;
  ChatController::Disconnect();
}

void ChatTabView::OnViewActivated() {
  chatViewActive_ = true;
  const bool allowed = Consents::PhotonEnabled();
  if (!allowed) AskForConsent();
  // Missing consent is handled like maintenance: the content is hidden and no connection is begun.
  ShowMaintenanceMode(!allowed || Flags::IsFlagEnabled(Flags::TeamChatMaintenance));
  if (chatMaintenanceMode_) {
    UpdateState(ChatController::NotConnected);
  } else {
    scrollRect->SetEnabled(true);
    Initialize();
  }
  TeamsPageTabViewBase::OnViewActivated();
}

void ChatTabView::OnViewDeactivated() {
  chatViewActive_ = false;
  if (!chatMaintenanceMode_) scrollRect->SetEnabled(false);
  TeamsPageTabViewBase::OnViewDeactivated();
}

void ChatTabView::AskForConsent() {
  auto choose = [] { ConsentManagementHelper::ReviewAndReload(); };
  MessageBoxPopup::Ask("", LocalizationHelper::Find("CONSENT_MANAGEMENT_CHAT_POPUP"), "BUTTON_YES",
                       "BUTTON_NO", choose);
}

void ChatTabView::Initialize() {
  const TeamContent* team = TeamsService::CurrentTeam();
  // For the same team the existing chat is picked up again; another team, or none, gets a fresh
  // start.
  if (chatInitialized_ && team && team->id == team_) return ChatController::ConnectAgain();
  ChatController::Disconnect();
  team_ = team ? team->id : 0;
  chatInitialized_ = true;
  ChatController::Initialize(this);
}

void ChatTabView::ShowMaintenanceMode(bool on) {
  chatMaintenanceMode_ = on;
  maintenanceModeCanvasGroup->SetVisible(on);
  ShowContent(!on);
}

void ChatTabView::ShowContent(bool visible) { contentCanvasGroup->SetVisible(visible); }

void ChatTabView::UpdateState(int state) {
  using State = ChatController::State;
  const bool begins = state == State::Connecting || state == State::Reconnecting;
  // The list is emptied when a connection begins, so messages that arrive over it don't pile up on
  // those of the last one.
  if (begins) scrollRect->Initialize();
  // States not named here leave the content's visibility alone, as NotConnected does.
  if (begins || state == State::ChannelConnected || state == State::Error)
    ShowContent(state != State::Error && !chatMaintenanceMode_);
  if (begins || state == State::NotConnected || state == State::ChannelConnected || state == State::Error)
    chatLoadingView->SetActive(begins);
  lostView->SetActive(state == State::Error);
  emptyView->SetActive(state == State::ChannelConnected && scrollRect->Empty());
}

void ChatTabView::AddMessage(const ChatMessageWrapper& message) {
  const TeamContent* team = TeamsService::CurrentTeam();
  // emplace reports true just for a new pair of id and time, so the same old message received
  // again after a reconnect starts no further fetch. The |= keeps a hit from an earlier message of
  // the batch.
  if (team && !team->FindMemberWithPublicId(message.SenderPublicId))
    newStranger_ |= strangers_.emplace(message.SenderPublicId, message.TimeStamp).second;
  scrollRect->AddMessage(message);
}

void ChatTabView::UpdateView() {
  emptyView->SetActive(false);
  scrollRect->UpdateView();
  if (std::exchange(newStranger_, false)) task_FetchMembers();
}

engine::Routine ChatTabView::task_FetchMembers() {
  co_await TeamsService::Async_GetTeamOverview(*this, team_);
  const auto& overview = TeamsService::LastTeamOverview;
  // Looked up after the wait, since the team can have changed meanwhile; an overview of another
  // team is dropped.
  TeamContent* team = TeamsService::CurrentTeam();
  if (!team || !overview || !overview->team || overview->team->id != team->id) co_return;
  // Counted before the list is overwritten, for the comparison below.
  const size_t before = team->ActiveMembers().size();
  team->members = overview->team->members;
  scrollRect->RegenerateItems();
  // Old messages of somebody who has left change nothing, and he may be reading another tab.
  if (team->ActiveMembers().size() != before) object().FindInParents<TeamsPage>()->Renew();
}

void ChatTabView::OnClick_SendMessage() { SendTextMessage(std::string(Trimmed(chatInputField->text))); }

void ChatTabView::SendTextMessage(const std::string& text) {
  if (Trimmed(text).empty() || chatInputField->wasCanceled) return;
  if (!ChatController::SendTextMessage(text)) return;  // he can send it when the chat is back
  chatInputField->Set("");
  scrollRect->ScrollToBottom();
  UISounds::Play(AudioEnum::MenuClick);
}

}  // namespace game
