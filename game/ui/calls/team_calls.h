#pragma once

#include <functional>

#include "game/foundation/calls/upstairs.h"

namespace game {

struct TeamAlertResponse;

// What the menu asks of the screens of teams.
// TeamAnswers answers, in social/teams/team_answers.h.
struct TeamCalls {
  virtual ~TeamCalls() = default;
  // Asks the server whether anything has happened to the team that its members should know.
  virtual void QueryTeamAlerts(std::function<void()> answered) { answered(); }
  virtual const TeamAlertResponse* LastTeamAlert() { return nullptr; }
  virtual void OpenSeasonEndPopup(const TeamAlertResponse&) {}
  virtual void OpenAlertPopup(const TeamAlertResponse&) {}
};

}  // namespace game
