#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/teams/team_members.h"

namespace game {

class TeamMemberManagementWidget;
class TeamTabView;

enum class MemberManagementAction { Undefined, Kick, Promote, Demote };

// One thing that the player may do with a member.
class TeamMemberManagementItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(TeamMemberManagementItem, label)
  ACTIONS(OnClick)
  Ref<Text> label;

  void SetContent(MemberManagementAction action, const TeamMember& memberData,
                  TeamMemberManagementWidget& widget);
  static std::string LocalizedDescription(MemberManagementAction action, const TeamMember& memberData);
  void OnClick();

 private:
  Ref<TeamMemberManagementWidget> widget_;
  MemberManagementAction action_ = MemberManagementAction::Undefined;
};

// The menu over the members' list: promote, demote, kick. It asks before it does anything.
class TeamMemberManagementWidget : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(TeamMemberManagementWidget, itemsArea, inputBlocker, itemPrototype)
  ACTIONS(OnClick_Close)
  Ref<Object> itemsArea;     // stands at the button that opened it
  Ref<Object> inputBlocker;  // a touch beside the menu closes it
  Ref<TeamMemberManagementItem> itemPrototype;

  void SetContent(const MemberPermissions& permissions, const TeamMember& memberData,
                  engine::Vec3 anchorPoint, TeamTabView& tabView);
  void OnItemActivated(MemberManagementAction action);
  void OnClick_Close();
  void SetActive(bool active);

  // "" when there is nothing to ask.
  static std::string Question(MemberManagementAction action, const TeamMember& memberData);

 private:
  void Populate(const MemberPermissions& permissions, const TeamMember& memberData);
  void CreateItem(MemberManagementAction action, const TeamMember& memberData);
  TeamMember memberData_;
  Ref<TeamTabView> tabView_;
};

}  // namespace game
