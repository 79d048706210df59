/*
 * Drives the settings and the login page by touch. CreateAnAccount chains the other three in the
 * order in which their pages open, each starting on what the one before left up. FillInANewAccount
 * returns once save is pressed, so the login itself has to be waited for afterwards.
 */
#include "tests/journeys/kit/accounts.h"

#include "game/backend/logins/zar_service.h"

namespace journeys {

void OpenTheAccount(Player& player, const std::string& kind) {
  player.GoHome();
  player.Press("Bar/Settings");
  player.Press("Scroll/Account");
  player.Press("Choice/" + kind);
}

void OpenTheLoginPage(Player& player) {
  player.Press("Login/Kelvora");
  player.WaitFor("Content/signIn");
}

void FillInANewAccount(Player& player, const char* email) {
  player.Press("Content/create");
  player.WaitFor("Content/save");
  player.Type("Content/name", "Ada");
  player.Type("Content/email", email);
  player.Type("Content/password", "long enough");
  player.Press("Content/save");
}

void CreateAnAccount(Player& player) {
  OpenTheAccount(player, "New");
  OpenTheLoginPage(player);
  FillInANewAccount(player);
  player.WaitUntil([] { return game::ZARService::LoggedIn(); }, "the login");
  player.GoHome();
}

}  // namespace journeys
