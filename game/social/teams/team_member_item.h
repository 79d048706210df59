#pragma once

#include <memory>

#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/teams/team_members.h"
#include "game/ui/localize.h"
#include "game/widgets/players/player_icon_widget.h"

namespace game {

class TeamMemberItem;

// A screen that lists the members of a team.
class ITeamMemberItemContainer {
 public:
  virtual void OpenPlayerProfilePage(const TeamMember& memberData) = 0;
  // Shows what the player may do with the member, at that place of the screen.
  virtual void OpenMemberManagement(const TeamMember& memberData, engine::Vec3 position) = 0;

 protected:
  virtual ~ITeamMemberItemContainer() = default;
  // By rank. Rows of those whom the player may manage have a button for it.
  void ListMembers(std::vector<TeamMember> members, const Ref<TeamMemberItem>& prototype,
                   engine::Object& list, const MemberPermissions& permissions = {});
};

// One member of a team: who he is, his role, and when he was last seen.
class TeamMemberItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(TeamMemberItem, playerIconWidget, numberLabel, nameLabel, trophiesLabel, onlineTab, onlineLabel,
         adminRoleText, adminButton)
  ACTIONS(OnClick, OnClick_OpenAdmin)
  Ref<PlayerIconWidget> playerIconWidget;
  Ref<Text> numberLabel, trophiesLabel, onlineLabel, adminRoleText;
  Ref<LocalizeName> nameLabel;
  Ref<Image> onlineTab;  // only there while he is online
  Ref<Object> adminButton;

  void SetContainer(ITeamMemberItemContainer& container) { container_ = &container; }
  void SetContent(const TeamMember& memberData, int memberIndex, bool isAdmin);
  void UpdateOnlineStatus();
  void OnClick();
  void OnClick_OpenAdmin();

  static std::string RoleOf(const TeamMember& member);  // empty for ordinary members
  // "3 days ago", and so on.
  static std::string LastSeen(int minutes);

 private:
  void ShowRole();
  ITeamMemberItemContainer* container_ = nullptr;  // the row stands in it, and dies before it
  TeamMember memberData_;
};

}  // namespace game
