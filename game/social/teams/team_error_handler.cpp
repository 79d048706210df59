/*
 * Shows the team service's errors to the player and brings the menu back in line with his team.
 * Once everything has loaded, a callback is registered with the service. An error then opens a
 * message, and a frame later the observables and the teams page are renewed, without waiting for
 * the message to be closed.
 */
#include "game/social/teams/team_error_handler.h"

#include "game/foundation/boot_state.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/services/teams_service.h"
#include "game/social/teams/teams_page.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(TeamErrorHandler);

void TeamErrorHandler::OnStarted() { task_Register(); }

Routine TeamErrorHandler::task_Register() {
  co_await Until(BootState::AllLoaded);
  // The service keeps this callback, which can outlast the handler, hence the Ref and its check.
  TeamsService::TeamErrorAction = [self = engine::Ref(*this)](const TeamError& error) {
    if (self) self->OnErrorReceived(error);
  };
}

void TeamErrorHandler::OnErrorReceived(const TeamError& error) {
  // Copies the one flag it needs, since the button is pressed after the reference to error may
  // have ended.
  auto accepted = [reload = error.rebootRequired] {
    if (reload) Upstairs<BootCalls>().ReloadGame(true);
  };
  MessageBoxPopup::Tell(error.LocalizedTitle(), error.LocalizedMessage(),
                        error.rebootRequired ? "BUTTON_REBOOT" : "BUTTON_CONTINUE", accepted);
  task_ShowReplacedTeam();
}

// The answer that brought the error has the team as the server knows it, and the service takes it over right
// after this.
Routine TeamErrorHandler::task_ShowReplacedTeam() {
  co_await NextFrame();
  if (!TeamsService::IsPlayerInTeam()) TeamsPage::ForgetTeam();
  UIObservables::Refresh();
  if (auto* page = PagesStack::Find<TeamsPage>("TEAMS")) page->Renew();
}

}  // namespace game
