/*
 * Tells the player how a round or season of his team ended, and clears the alert when he leaves.
 * SetContent keeps a copy of the alert and fills the texts from it. OnClick_Button, which the back
 * button shares, sends the clearing, closes the overlay and goes to the teams tab if the alert
 * asks for it.
 */
#include "game/social/teams/team_alert_popup.h"

#include "game/backend/data_asset_service.h"
#include "game/backend/player_data_service.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/services/teams_service.h"
#include "game/tabs/main_tabs.h"
#include "game/ui/page_manager.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(TeamAlertPopup);

namespace {

// A missing tier gives an empty name, so callers may pass null.
std::string ColoredName(const Tier* tier) {
  return TextUtil::ColorizeText(tier ? tier->LocalizedName() : "", UIBank::FindColor("EVENT_ORANGE"));
}

}  // namespace

void TeamAlertPopup::SetContent(const TeamAlertResponse& teamAlert) {
  alert_ = teamAlert;
  // An alert without board progress falls back to a default one, whose season and round then go
  // into the texts.
  const TeamAlertBoardProgress ended = teamAlert.endedBoardProgress.value_or(TeamAlertBoardProgress{});
  const std::string reached = ColoredName(teamAlert.EndedBoardTier());
  if (teamAlert.seasonEnd) {
    const auto& tiers = DataAssetService::TeamsData().tiers;
    const Tier* first = tiers.empty() ? nullptr : &tiers.front();
    header->text = LocalizationHelper::Format("TEAM_COOP_SEASON_END_HEADER", {std::to_string(ended.season)});
    summary->text =
        LocalizationHelper::Format("TEAM_COOP_SEASON_END_DESCRIPTION", {reached, ColoredName(first)});
  } else {
    header->text = LocalizationHelper::Format("TEAM_COOP_ROUND_END_HEADER",
                                              {std::to_string(ended.season), std::to_string(ended.round)});
    summary->text = LocalizationHelper::Format("TEAM_COOP_ROUND_END_DESCRIPTION", {reached, "1"});
  }
  buttonCaption->text =
      LocalizationHelper::Find(teamAlert.needsRedirect ? "TEAM_COOP_CLAIM_PRIZES" : "BUTTON_CONTINUE");
}

void TeamAlertPopup::OnClick_Button() {
  // Taking the alert out leaves alert_ empty, so a second press neither sends another clearing nor
  // switches the tab.
  const std::optional<TeamAlertResponse> alert = std::exchange(alert_, {});
  if (alert) PlayerDataService::SendClearAlert(TeamsService::CreateBoardProgressAlert(*alert));
  PageManager::CloseOverlay();
  if (alert && alert->needsRedirect) MainTabs::ActivateTab("TEAMS");
}

}  // namespace game
