/*
 * Shows a team that can be joined and passes the wish to join on to the TeamsPage it was given.
 * SetContent fills the blocks and keeps the team and the page, which OnClick_JoinTeam needs later;
 * the page answers through JoinResult.
 */
#include "game/social/teams/team_info_popup.h"

#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/social/teams/teams_page.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(TeamInfoPopup);

void TeamInfoPopup::SetContent(const TeamInfo& info, TeamsPage* teamsPage) {
  headerBlock.nameText->SetText(LocalizationHelper::TextOr(info.teamName, "TEAM_COOP_NO_NAME"));
  headerBlock.descriptionText->SetText(
      LocalizationHelper::TextOr(info.teamDescription, "TEAM_COOP_NO_DESCRIPTION"));
  headerBlock.teamIcon->SetContent(info.teamIcon, info.teamRegion, info.seasonBadges);
  infoBlock->InitializeTeamInfo(info);
  ShowBadges(info.seasonBadges);
  teamInfo_ = info;
  teamsPage_ = teamsPage;
}

void TeamInfoPopup::ShowBadges(const std::vector<SeasonBadgeData>& badges) {
  badgeBlockHolder->SetActive(!badges.empty());
  // The popup may be filled again for another team, so the last team's badges go first.
  badgeBlockHolder->DestroyChildren();
  for (const auto& [badge, count] : SeasonBadgeData::MapEarnedBadges(badges))
    AddRow(badgeItem, *badgeBlockHolder).SetContent(badge, count);
}

void TeamInfoPopup::OnClick_JoinTeam() {
  teamsPage_->JoinTeam(teamInfo_.teamId, [this](bool joined) { JoinResult(joined); });
}

void TeamInfoPopup::JoinResult(bool joined) {
  // Closes whatever the answer was, so the success action or the message comes after it.
  OnClick_Close();
  if (joined) {
    if (joinSuccessAction) joinSuccessAction();
    return;
  }
  MessageBoxPopup::Tell(LocalizationHelper::Find("TEAM_COOP_FULL_TEAM_HEADER"),
                        LocalizationHelper::Find("TEAM_COOP_FULL_TEAM_DESCRIPTION"));
}

}  // namespace game
