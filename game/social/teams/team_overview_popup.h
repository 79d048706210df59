#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/scroll_rect.h"
#include "game/data/teams/teams.h"
#include "game/social/teams/team_header_block.h"
#include "game/social/teams/team_info_block.h"
#include "game/social/teams/team_member_item.h"
#include "game/ui/page.h"

namespace game {

// "TEAM_OVERVIEW": a team from the leaderboard, with its members.
class TeamOverviewPopup : public Page, public ITeamMemberItemContainer {
 public:
  FIELDS_OF(TeamOverviewPopup, Page, headerBlock, infoBlock, membersArea, memberItemPrototype, scrollRect,
            contentCanvasGroup)
  Ref<TeamHeaderBlock> headerBlock;
  Ref<TeamInfoBlock> infoBlock;
  Ref<Object> membersArea;
  Ref<TeamMemberItem> memberItemPrototype;
  Ref<ScrollRect> scrollRect;
  Ref<engine::CanvasGroup> contentCanvasGroup;  // unseen until the members stand in their places

  void SetContent(const TeamOverviewResponse& overview);
  void OpenPlayerProfilePage(const TeamMember& memberData) override;
  void OpenMemberManagement(const TeamMember&, engine::Vec3) override {}  // only in one's own team

 private:
  engine::Routine task_ShowContent();
  TeamContent teamContent_;
};

}  // namespace game
