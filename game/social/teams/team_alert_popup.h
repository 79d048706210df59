#pragma once

#include <optional>

#include "engine/ui/text.h"
#include "game/data/teams/teams.h"
#include "game/ui/page.h"

namespace game {

// "TEAM_ALERT": a round or a season of the team has ended.
class TeamAlertPopup : public Page {
 public:
  FIELDS_OF(TeamAlertPopup, Page, header, summary, buttonCaption)
  ACTIONS_OF(Page, OnClick_Button)
  Ref<Text> header, summary, buttonCaption;

  void SetContent(const TeamAlertResponse& teamAlert);
  void OnClick_Button();
  void OnBackButtonPressed() override { OnClick_Button(); }

 private:
  std::optional<TeamAlertResponse> alert_;
};

}  // namespace game
