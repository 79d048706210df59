/*
 * Runs the menu of what the player may do with a member, from the permitted entries to the
 * confirmed action. SetContent remembers the member and the tab view, places the menu and fills
 * it; a touched entry reports its action to the widget. The widget then closes the menu, asks a
 * question worded for that action and role, and calls DoMemberAction on the tab view only after a
 * yes.
 */
#include "game/social/teams/team_member_management.h"

#include "engine/ui/ui.h"
#include "game/data/text.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/social/teams/team_tab_view.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(TeamMemberManagementItem);
COMPONENT(TeamMemberManagementWidget);

namespace {

// Letter case in the role does not matter.
bool HasRole(const TeamMember& member, std::string_view role) { return EqualIgnoringCase(member.role, role); }

}  // namespace

void TeamMemberManagementItem::SetContent(MemberManagementAction action, const TeamMember& memberData,
                                          TeamMemberManagementWidget& widget) {
  action_ = action;
  widget_ = widget;
  label->text = LocalizedDescription(action, memberData);
}

std::string TeamMemberManagementItem::LocalizedDescription(MemberManagementAction action,
                                                           const TeamMember& memberData) {
  switch (action) {
    case MemberManagementAction::Demote:
      // The role is the one held now: a leader steps down to co-leader, anyone else gets the plain
      // demotion text.
      return LocalizationHelper::Find(HasRole(memberData, TeamMember::TEAM_ROLE_LEADER)
                                          ? "TEAM_COOP_MANAGE_DEMOTE_CO_LEADER"
                                          : "TEAM_COOP_MANAGE_DEMOTE");
    case MemberManagementAction::Promote:
      return LocalizationHelper::Find(HasRole(memberData, TeamMember::TEAM_ROLE_CO_LEADER)
                                          ? "TEAM_COOP_MANAGE_PROMOTE_LEADER"
                                          : "TEAM_COOP_MANAGE_PROMOTE");
    case MemberManagementAction::Kick:
      return LocalizationHelper::Find("TEAM_COOP_MANAGE_KICK");
    case MemberManagementAction::Undefined:
      break;
  }
  // Only Undefined, or a value outside the enum, gets here.
  return "UNDEFINED";
}

void TeamMemberManagementItem::OnClick() { widget_->OnItemActivated(action_); }

void TeamMemberManagementWidget::SetActive(bool active) {
  inputBlocker->SetActive(active);
  itemsArea->SetActive(active);
}

void TeamMemberManagementWidget::SetContent(const MemberPermissions& permissions,
                                            const TeamMember& memberData, engine::Vec3 anchorPoint,
                                            TeamTabView& tabView) {
  // Kept because the question and the action need the member after SetContent has returned.
  memberData_ = memberData;
  tabView_ = tabView;
  SetActive(true);
  itemsArea->SetPosition(anchorPoint);
  Populate(permissions, memberData);
  // The rows were just added, so the menu is laid out before its place is measured below.
  Ui::Layout(*itemsArea);
  // Beside the last members in sight it would reach out of the view.
  UiRect& menu = UiRect::Of(*itemsArea);
  // Moves the menu up by whatever lies below zero: a y of -40 adds 40, a y of 15 adds nothing.
  menu.position.y -= std::min(0.0f, menu.InParent().y);
}

void TeamMemberManagementWidget::Populate(const MemberPermissions& permissions,
                                          const TeamMember& memberData) {
  // Entries made for an earlier member must not stay beside the new ones.
  itemsArea->DestroyChildren();
  // The three checks are independent, so the menu may have anything from none to three entries.
  if (permissions.CanPromote(&memberData)) CreateItem(MemberManagementAction::Promote, memberData);
  if (permissions.CanDemote(&memberData)) CreateItem(MemberManagementAction::Demote, memberData);
  if (permissions.CanKick(&memberData)) CreateItem(MemberManagementAction::Kick, memberData);
}

void TeamMemberManagementWidget::CreateItem(MemberManagementAction action, const TeamMember& memberData) {
  AddRow(itemPrototype, *itemsArea).SetContent(action, memberData, *this);
}

void TeamMemberManagementWidget::OnClick_Close() {
  itemsArea->DestroyChildren();
  SetActive(false);
}

std::string TeamMemberManagementWidget::Question(MemberManagementAction action,
                                                 const TeamMember& memberData) {
  switch (action) {
    case MemberManagementAction::Kick:
      return LocalizationHelper::Format("TEAM_COOP_CONFIRM_KICK", {memberData.name});
    case MemberManagementAction::Demote:
      // Asked before isPlayer, as a leader's demotion ends at co-leader and not at ordinary
      // member.
      if (HasRole(memberData, TeamMember::TEAM_ROLE_LEADER))
        return LocalizationHelper::Find("TEAM_COOP_CONFIRM_DEMOTE_YOURSELF_CO_LEADER");
      if (memberData.isPlayer) return LocalizationHelper::Find("TEAM_COOP_CONFIRM_DEMOTE_YOURSELF_MEMBER");
      return LocalizationHelper::Format("TEAM_COOP_CONFIRM_DEMOTE", {memberData.name});
    case MemberManagementAction::Promote:
      return LocalizationHelper::Format(HasRole(memberData, TeamMember::TEAM_ROLE_CO_LEADER)
                                            ? "TEAM_COOP_CONFIRM_PROMOTE_LEADER"
                                            : "TEAM_COOP_CONFIRM_PROMOTE",
                                        {memberData.name});
    case MemberManagementAction::Undefined:
      break;
  }
  return "";
}

void TeamMemberManagementWidget::OnItemActivated(MemberManagementAction action) {
  const std::string question = Question(action, memberData_);
  // Without a question nothing is done, and the menu stays open.
  if (question.empty()) return;
  // This destroys the entry that was touched; action came by value and memberData_ belongs to the
  // widget, so both remain.
  OnClick_Close();
  MessageBoxPopup::Ask(LocalizationHelper::Find("TEAM_COOP_CONFIRM_HEADER"),
                       TextUtil::ColorAccentTags(question, UIBank::FindColor("HIGHLIGHT_YELLOW")),
                       "BUTTON_YES", "BUTTON_NO",
                       [this, action] { tabView_->DoMemberAction(memberData_, action); });
}

}  // namespace game
