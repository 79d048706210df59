/*
 * Lists team members as rows and passes touches on a row back to the screen that holds it.
 * ListMembers sorts the members, then gives every new row its container before its content. A row
 * keeps its own copy of the member, from which it writes the role and the online state and which
 * it hands to the container on a touch.
 */
#include "game/social/teams/team_member_item.h"

#include <algorithm>

#include "game/data/text.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/ui_bank.h"
#include "game/widgets/players/player_observers.h"

namespace game {

COMPONENT(TeamMemberItem);

void ITeamMemberItemContainer::ListMembers(std::vector<TeamMember> members,
                                           const Ref<TeamMemberItem>& prototype, Object& list,
                                           const MemberPermissions& permissions) {
  // The list came by value, so the caller's order stays; members who compare equal keep the order
  // they came in.
  std::ranges::stable_sort(members, TeamMember::MemberComparer());
  list.DestroyChildren();
  int index = 0;
  for (const TeamMember& member : members) {
    TeamMemberItem& row = AddRow(prototype, list);
    row.SetContainer(*this);
    row.SetContent(member, index++, permissions.CanManageMember(&member));
  }
}

void TeamMemberItem::SetContent(const TeamMember& memberData, int memberIndex, bool isAdmin) {
  memberData_ = memberData;
  numberLabel->text = std::to_string(memberIndex + 1);
  nameLabel->SetText(memberData.name);
  trophiesLabel->text = std::to_string(memberData.trophies);
  playerIconWidget->SetContent(&memberData.icon, memberData.earnedBadges, memberData.isPlayer);
  UpdateOnlineStatus();
  ShowRole();
  auto* ownName = nameLabel->object().Find<PlayerNameObserver>();
  // A PlayerNameObserver may stay only on the player's own row; on another member's it is taken
  // off.
  if (ownName && !memberData.isPlayer) nameLabel->object().Remove(*ownName);
  adminButton->SetActive(isAdmin);
}

std::string TeamMemberItem::RoleOf(const TeamMember& member) {
  if (EqualIgnoringCase(member.role, TeamMember::TEAM_ROLE_LEADER))
    return LocalizationHelper::Find("TEAM_COOP_RULE_LEADER");
  return EqualIgnoringCase(member.role, TeamMember::TEAM_ROLE_CO_LEADER)
             ? LocalizationHelper::Find("TEAM_COOP_RULE_ADMIN")
             : "";
}

void TeamMemberItem::ShowRole() {
  const std::string role = RoleOf(memberData_);
  adminRoleText->object().SetActive(!role.empty());
  adminRoleText->text = role;
  const bool leads = EqualIgnoringCase(memberData_.role, TeamMember::TEAM_ROLE_LEADER);
  // Ordinary members get the co-leader colour too, but their label is hidden above.
  adminRoleText->color = UIBank::FindColor(leads ? "ADMIN_LEADER" : "ADMIN_CO_LEADER");
}

std::string TeamMemberItem::LastSeen(int minutes) {
  // Both divisions round down: 4500 minutes are 75 hours and 3 days, which gives the days text
  // with 3.
  const int hours = minutes / 60, days = hours / 24;
  if (days >= 30) return LocalizationHelper::Find("TEAM_COOP_LAST_ONLINE_OVER_MONTH");
  auto ago = [](std::string key, int number) {
    // Zero takes the plural as well: 59 minutes are 0 hours.
    if (number != 1) key += "_PL";
    return LocalizationHelper::Format(key, {TextUtil::ColorizeText(std::to_string(number), {1, 1, 1, 1})});
  };
  // 10 days are 1 week, in the singular; 29 days are 4.
  if (days >= 7) return ago("TEAM_COOP_LAST_ONLINE_WEEKS", days / 7);
  if (days >= 1) return ago("TEAM_COOP_LAST_ONLINE_DAYS", days);
  return ago("TEAM_COOP_LAST_ONLINE_HOURS", hours);
}

void TeamMemberItem::UpdateOnlineStatus() {
  const bool online = memberData_.IsOnline();
  onlineTab->SetEnabled(online);
  onlineLabel->color = UIBank::FindColor(online ? "HIGHLIGHT_YELLOW" : "LAST_SEEN_LABEL");
  onlineLabel->text = online ? LocalizationHelper::Find("TEAM_COOP_ONLINE")
                             : LocalizationHelper::Format("TEAM_COOP_LAST_ONLINE_HEADER",
                                                          {LastSeen(memberData_.MinutesSinceLastAction())});
}

void TeamMemberItem::OnClick() { container_->OpenPlayerProfilePage(memberData_); }

void TeamMemberItem::OnClick_OpenAdmin() {
  // The button's own position tells the container where to put the menu.
  container_->OpenMemberManagement(memberData_, adminButton->Position());
}

}  // namespace game
