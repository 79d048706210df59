/*
 * Builds the sights of profiles, settings and accounts. Most are plain chains of button presses,
 * while some popups and pages are opened directly from the main menu, where no short chain leads
 * to them. The social login is built in steps, the failing one continuing from the card that the
 * other leaves open.
 */
#include "tests/journeys/pictures/sights.h"

#include "game/backend/logins/facebook_service.h"
#include "game/foundation/text/localization_helper.h"
#include "game/social/profile/player_card_page.h"
#include "game/social/settings/accounts/gdpr_service.h"
#include "game/social/settings/accounts/switch_account.h"
#include "game/telemetry/consents.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/popup_host.h"
#include "tests/journeys/pictures/ways.h"

namespace journeys {

using namespace game;

namespace {

// Consent is given before the reload, so that the Facebook service finds it when it starts again.
// The presses then lead from the settings to the login, and the card is waited for because it
// comes up on its own after the last one.
void TheSocialCard(Player& player) {
  Consents::SetBool(Consents::FUNCTIONALITY_SDKS, true);
  FacebookService::Reload();
  for (const char* button : {"Bar/Settings", "Scroll/Account", "Choice/Returning", "Login/Facebook"})
    player.Press(button);
  player.WaitFor("SocialLogin/Accept");
}

void ASocialLoginThatFails(Player& player) {
  TheSocialCard(player);
  player.Press("SocialLogin/Fail");
}

// The page is told how to fill itself by a pointer to one of its own methods, along with the id
// that method gets. An id that belongs to nobody gives the picture of a deleted player.
Phone::Doing OpeningTheCardOf(std::string publicId) {
  return [publicId](Player& player) {
    player.GoHome();
    PlayerCardPage::Open(&PlayerCardPage::SetContent_PublicId, publicId);
    player.Settle();
    player.Wait(1);
  };
}

// A template, so that Open<SomePopup> is itself a function that fits into the list. It suits
// popups that need nothing more than to be shown.
template <class Popup>
void Open(Player& player) {
  player.GoHome();
  PopupHost::Show<Popup>();
}

// Doesn't go through Open because this popup also has to be told its state. The host returns the
// popup, and its own Show picks the guide.
void TheAccountGuide(Player& player) {
  player.GoHome();
  PopupHost::Show<SwitchToKelvoraAccountPopup>()->Show(SwitchToKelvoraAccountPopup::State::StarterGuide, {});
}

// Sends the request directly, without the presses through the privacy settings. Settling gives the
// answer time to arrive.
void AskForDeletion(Player& player) {
  player.GoHome();
  GdprService::Async_SendDeletionRequest();
  player.Settle();
}

}  // namespace

std::vector<Sight> SocialSights() {
  return {
      {"profile", Pressing({"Bar/Profile"})},
      {"profile-league", Pressing({"Bar/Profile", "Tabs/LeagueTab"})},
      {"profile-edit", Pressing({"Bar/Profile", "Buttons/Edit"})},
      {"profile-name", Pressing({"Bar/Profile", "Who/Name"})},
      {"card", Pressing({"Bar/Profile", "Buttons/Card"})},
      {"card-other", OpeningTheCardOf("52696465-7200-4000-8000-000000000007")},
      {"card-name",
       [](Player& player) {
         player.GoHome();
         // An emoji, Arabic written from right to left and a row of wide letters in one name, to
         // strain fonts, direction and width together. It is set before the profile is opened, so
         // that both pages show it.
         Player::Record().playerName = "🏍 مرحبا WWWWWWWWW";
         player.Press("Bar/Profile");
         player.Press("Buttons/Card");
       }},
      {"card-deleted", OpeningTheCardOf("nobody")},
      {"settings", Pressing({"Bar/Settings"})},
      {"settings-privacy", Pressing({"Bar/Settings", "Scroll/Privacy"})},
      {"settings-support",
       [](Player& player) {
         // Reading starts from a button on the settings page, which therefore has to be open
         // first.
         player.Press("Bar/Settings");
         Reading("Scroll/Support")(player);
       }},
      {"settings-delete", Pressing({"Bar/Settings", "Scroll/Privacy", "Panel/Delete"})},
      {"code-input",
       [](Player& player) {
         player.GoHome();
         // Shown through the page stack by its name, not by pressing a button.
         PagesStack::Find("CODE_INPUT")->Show();
       }},
      {"email-input", Pressing({"Bar/Settings", "Scroll/Privacy", "Panel/Copy"})},
      {"help", Pressing({"Bar/Settings", "Scroll/Help"})},
      {"account", Pressing({"Bar/Settings", "Scroll/Account"})},
      {"account-login", Pressing({"Bar/Settings", "Scroll/Account", "Choice/Returning"})},
      {"account-page", SignInPage},
      {"account-new", CreateAccountPage},
      {"account-password",
       [](Player& player) {
         // Continues from the sign-in page, where the link for a lost phone leads to the form with
         // the save button.
         SignInPage(player);
         player.Press("Content/lostPhone");
         player.WaitFor("Content/save");
       }},
      {"account-signed-in", SignedIn},
      {"account-social", TheSocialCard},
      {"account-error", ASocialLoginThatFails},
      {"account-switch", Open<SwitchToKvAccountPopup>},
      {"account-guide", TheAccountGuide},
      {"delete-data", AskForDeletion},
      {"languages", Pressing({"Bar/Settings", "Scroll/Language"})},
  };
}

}  // namespace journeys
