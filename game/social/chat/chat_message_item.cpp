/*
 * Fills a row of the chat from one entry: a bubble with sender, role, icon and time, the divider
 * above new messages, or an invitation. ChatMessageItem picks the part by the entry's type, and
 * ChatSenderView looks the sender up in the current team by public id. Rows are filled again with
 * other entries, so a call has to set both what is shown and what is hidden.
 */
#include "game/social/chat/chat_message_item.h"

#include "engine/text/culture.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_client.h"
#include "game/data/player/names.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/teams_service.h"
#include "game/social/chat/custom_event_invite_chat_item.h"
#include "game/social/teams/team_member_item.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(ChatSenderView);
COMPONENT(ChatMessageItem);

namespace {

constexpr float kFarMargin = 40;  // canvas units that a bubble leaves free on the other side

const PlayerIcon& StrangersIcon() {
  static const PlayerIcon icon{"PLAYER_ICON_ALIEN", {255, 255, 255, ""}, {130, 130, 130, ""}};
  return icon;
}

// Beside a long name it keeps its full width.
void SetShortText(engine::Text& label, const std::string& text) {
  label.object().SetActive(!text.empty());
  label.text = text;
  label.rect().size.x = label.Measure().x + 1;
}

}  // namespace

// Without a team, or when the id isn't in it, sender is null: the bubble then gets the substitute
// name and icon, no role and the side of the others.
void ChatSenderView::Show(const ChatMessageWrapper& message) {
  const TeamContent* team = TeamsService::CurrentTeam();
  const TeamMember* sender = team ? team->FindMemberWithPublicId(message.SenderPublicId) : nullptr;
  const bool own = sender && sender->isPlayer;
  senderText->text = own      ? LocalizationHelper::Find("TEAM_COOP_YOU")
                     : sender ? sender->name
                              : LocalizationHelper::Find("CHAT_OLD_USER");
  SetShortText(*roleText, sender ? TeamMemberItem::RoleOf(*sender) : "");
  icon->SetContent(sender ? &sender->icon : &StrangersIcon(),
                   sender ? sender->earnedBadges : std::vector<SeasonBadgeData>());
  TakeSide(own);
  ShowTime(message.TimeStamp);
}

void ChatSenderView::TakeSide(bool own) {
  const engine::Color color = UIBank::FindColor(own ? "CHAT_USER_BACKGROUND" : "CHAT_OTHER_BACKGROUND");
  bubble->color = tipOther->color = tipUser->color = color;
  tipOther->object().SetActive(!own);
  tipUser->object().SetActive(own);
  // Index 1 puts the player's own icon behind the bubble, 0 puts another's in front of it.
  icon->object().SetSiblingIndex(own ? 1 : 0);
  line->align.x = own ? 1 : 0;
  line->padding.left = own ? kFarMargin : 0;
  line->padding.right = own ? 0 : kFarMargin;
}

void ChatSenderView::ShowTime(int64_t time) {
  // Skips the formatting when a row is filled again with the same time; the initial -1 lets the
  // first time through.
  if (time == shownTime_) return;
  shownTime_ = time;
  const std::string language = PlayerDataService::PlayerData()->CurrentLanguage();
  const bool today = engine::Culture::OnSameDay(time, NetworkClient::ServerTimeStamp());
  SetShortText(*timeStampText, today ? engine::Culture::ShortTime(time, language)
                                     : engine::Culture::ShortDateAndTime(time, language));
}

void ChatMessageItem::Initialize(const ChatMessageWrapper& entry) {
  using Type = ChatMessageWrapper::MessageType;
  // For an Empty entry all three parts end up hidden, which leaves a blank row.
  message->object().SetActive(entry.Type == Type::Message);
  newMessageDivider->SetActive(entry.Type == Type::NewMessageDivider);
  if (entry.Type == Type::Message) {
    message->Show(entry);
    messageText->text = AsOneLine(entry.TextContent);
  }
  if (entry.Type == Type::CustomEventInvite)
    customEventInviteView->Show(entry);
  else
    customEventInviteView->Hide();
}

}  // namespace game
