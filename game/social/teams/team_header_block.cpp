/*
 * Shows a team's name, description and icon, or that the player is in no team. TeamHeaderBlock
 * just writes to its fields, while TeamHeaderBlockObserver waits for the data and picks which of
 * the two forms to show. The observer also sets the admin button for a team, as
 * SetContent_TeamData leaves it alone.
 */
#include "game/social/teams/team_header_block.h"

#include "engine/core/object.h"
#include "game/backend/data_asset_service.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/teams_service.h"

namespace game {

COMPONENT(TeamHeaderBlock);
COMPONENT(TeamHeaderBlockObserver);

void TeamHeaderBlock::SetContent_TeamData(const TeamContent& teamContent) {
  // The fields are optional, so a header that lacks some of them can use the same block.
  if (nameText) nameText->SetText(LocalizationHelper::TextOr(teamContent.name, "TEAM_COOP_NO_NAME"));
  if (descriptionText)
    descriptionText->SetText(LocalizationHelper::TextOr(teamContent.description, "TEAM_COOP_NO_DESCRIPTION"));
  if (!teamIcon) return;
  teamIcon->SetContent(teamContent.teamIcon, teamContent.region, teamContent.teamSeasonBadges);
  teamIcon->object().SetActive(true);
}

void TeamHeaderBlock::SetContent_NotInTeam() {
  if (nameText) nameText->SetText(LocalizationHelper::Find("TEAM_COOP_NOT_IN_TEAM"));
  if (descriptionText) descriptionText->SetText("");
  if (teamIcon) teamIcon->object().SetActive(false);
  if (adminButton) adminButton->SetActive(false);
}

Routine TeamHeaderBlockObserver::task_Refresh() {
  // Both must be true before the team is read, or a team still on its way could pass for none.
  auto known = [] { return DataAssetService::AssetsReady() && TeamsService::FullTeamsQueried; };
  co_await Until(known);
  const TeamContent* team = TeamsService::CurrentTeam();
  if (!team) {
    headerBlock->SetContent_NotInTeam();
    co_return;
  }
  headerBlock->SetContent_TeamData(*team);
  const std::optional<MemberPermissions>& permissions = TeamsService::Teams()->permissions;
  // Absent permissions count as no right to edit, and the button is hidden.
  if (headerBlock->adminButton) headerBlock->adminButton->SetActive(permissions && permissions->canEdit);
}

}  // namespace game
