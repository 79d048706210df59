/*
 * Carries out TeamCalls by means of the team service and the two popups for team alerts. The query
 * runs on the network client's instance. Its callback brings no result, so what was found is read
 * through LastTeamAlert afterwards.
 */
#pragma once

#include "game/backend/requests/network_client.h"
#include "game/services/teams_service.h"
#include "game/social/teams/team_alert_popup.h"
#include "game/social/teams/team_season_end_popup.h"
#include "game/ui/calls/team_calls.h"
#include "game/ui/pages_stack.h"

namespace game {

struct TeamAnswers : TeamCalls {
  void QueryTeamAlerts(std::function<void()> answered) override {
    task_QueryTeamAlerts(*NetworkClient::Instance(), std::move(answered));
  }
  const TeamAlertResponse* LastTeamAlert() override { return TeamsService::LastTeamAlert(); }
  void OpenSeasonEndPopup(const TeamAlertResponse& alert) override { TeamSeasonEndPopup::Open(alert); }
  void OpenAlertPopup(const TeamAlertResponse& alert) override {
    auto* popup = PagesStack::Find<TeamAlertPopup>("TEAM_ALERT");
    popup->SetContent(alert);
    popup->Show();
  }

 private:
  static Routine task_QueryTeamAlerts(RunsOn host, std::function<void()> answered) {
    // An abandoned query is caught here so that answered still runs; otherwise the caller would
    // not hear back.
    try {
      co_await TeamsService::Async_QueryTeamAlerts(host);
    } catch (const Abandoned&) {  // then there is no news
    }
    answered();
  }
};

}  // namespace game
