/*
 * Plays whole journeys through accounts on simulated phones that share one server: signing in and
 * out, changing a password, an expired login, a social login, deletion of data and, at the end,
 * the code of an event. Each Play is one session of a phone, and what it leaves on the phone and
 * the server is what the next Play starts from. Numbers and ids that a later session must compare
 * go through Shared. The helpers press the real buttons by their paths, so each depends on the
 * page that the step before has left open.
 */
#include <gmock/gmock.h>

#include "engine/input/input.h"
#include "engine/ui/input_field.h"
#include "engine/ui/reach.h"
#include "engine/ui/selectable.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/logins/zar_service.h"
#include "game/backend/player_card_service.h"
#include "game/data/goals/event_data.h"
#include "game/events/timed/event_controller.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/event_service.h"
#include "game/social/settings/accounts/gdpr_service.h"
#include "game/telemetry/consents.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/accounts.h"

namespace journeys {
namespace {

using testing::HasSubstr;

// Needs the login page open with the address already in it. It only submits and doesn't wait for
// an outcome, so the same helper serves for a wrong password and a right one; the caller waits for
// what he expects.
void SignIn(Player& player, const std::string& password) {
  player.Type("Content/password", password);
  player.Press("Content/signIn");
}

// With the account that FillInANewAccount makes.
void SignInAsAda(Player& player) {
  // The account has to exist on the server by now, made by CreateAnAccount in a session of some
  // phone.
  OpenTheAccount(player, "Returning");
  OpenTheLoginPage(player);
  player.Type("Content/email", "ada@dust.example");
  SignIn(player, "long enough");
  player.WaitUntil([] { return ZARService::LoggedIn(); }, "the login");
  player.GoHome();
}

// Goes home first, so it may be called from an open page such as the settings, and goes home again
// at the end, so the caller can read the progress of whoever rides now.
void LogOut(Player& player) {
  player.GoHome();
  for (const char* button : {"Bar/Settings", "Scroll/Account", "SignedIn/Logout", "MessageBox/Ok"})
    player.Press(button);
  // The button only starts the log-out. Without this wait the way home could begin while the
  // account is still signed in.
  player.WaitUntil([] { return !ZARService::LoggedIn(); }, "the log-out");
  player.GoHome();
}

// Ends with the closing message still on the screen. Whoever wants the new start has to press
// "MessageBox/Ok" once more, as both callers do.
void DeleteAllData(Player& player) {
  player.GoHome();
  // The deletion is asked about twice, hence the same button twice. Settling after each press
  // gives the second question time to replace the first; otherwise both presses could meet the
  // same box.
  for (const char* button :
       {"Bar/Settings", "Scroll/Privacy", "PrivacyPanel/Panel/Delete", "MessageBox/Ok", "MessageBox/Ok"}) {
    player.Press(button);
    player.Settle();
  }
}

TEST_F(Journey, AnAccountBringsTheProgressToASecondDeviceUntilHeLogsOut) {
  // The owners differ, and the first one gets 777 more, so the two phones hold different amounts.
  // The comparisons of cash below would tell nothing if both began alike.
  Phone first(server, Phone::Owner::Seasoned), second(server, Phone::Owner::Beginner);
  Shared<int> cash;
  first.Play([&](Player& player) {
    CreateAnAccount(player);
    player.Bot("add cash 777");
  });
  // A session of its own, so that the login has to come from what the phone has kept and not from
  // memory.
  first.Play([&](Player& player) {
    EXPECT_EQ(ZARService::DisplayName(), "Ada") << "he stays signed in";
    // Only the login file holds them, and it is ciphered.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(first.Folder())) {
      // A directory counts as empty text, and so does a file that can't be read.
      std::string text = entry.is_regular_file() ? ReadFile(entry.path()).value_or("") : "";
      // An empty token would be found at position 0 and fail the check, so this also shows that
      // both tokens are there.
      for (const std::string& secret : {ZARService::AccessToken(), ZARService::IdToken_Base64()})
        EXPECT_EQ(text.find(secret), std::string::npos) << entry.path();
      EXPECT_EQ(text.find("long enough"), std::string::npos) << entry.path();
    }
    *cash = Cash();
    EXPECT_EQ(player.Disagreement(), "");
  });
  second.Play([&](Player& player) {
    OpenTheAccount(player, "Returning");
    OpenTheLoginPage(player);
    player.Type("Content/email", "ada@dust.example");
    SignIn(player, "wrong words");  // the page keeps the address
    // The refusal comes as a page of its own. The text is looked for only after that page has
    // loaded, or the tree could still be that of the form.
    player.WaitUntil([] { return Player::TextOf("WebView/Content").find("Kelvora") != std::string::npos; },
                     "the page");
    player.Settle();
    EXPECT_THAT(Player::Tree(), HasSubstr("E-mail or password is wrong"));
    // A refused password mustn't bring any of the account's progress: the second phone still has
    // its own cash.
    EXPECT_NE(Cash(), *cash);
    // Only the password is typed again. The same page has to accept it after a refusal.
    SignIn(player, "long enough");
    player.WaitUntil([] { return ZARService::LoggedIn(); }, "the login");
    player.GoHome();
    EXPECT_EQ(Cash(), *cash);

    player.Press("Bar/Settings");
    EXPECT_EQ(Player::TextOf("SignedIn/Name"), "Signed in as Ada");
    LogOut(player);
  });
  // Looks again after a restart, so the return to the phone's own rider must have been kept and
  // not merely shown.
  second.Play([&](Player& player) {
    player.GoHome();
    EXPECT_NE(Cash(), *cash);
    EXPECT_FALSE(ZARService::LoggedIn());
  });
}

// The owner's guest has to come back by two ways: when the friend logs out, and when the friend's
// data is deleted. In between the phone shows the friend's account, even over a restart of the
// server.
TEST_F(Journey, WhoLendsHisPhoneHasHisRiderBackWhenTheFriendHasGone) {
  Phone lent(server, Phone::Owner::Seasoned), friends(server, Phone::Owner::Seasoned);
  friends.Play([](Player& player) { CreateAnAccount(player); });
  // A plain array holds the characters themselves. A std::string may keep only a pointer to them,
  // which would mean nothing in another session's memory.
  Shared<std::array<char, 64>> guest;
  Shared<int> cash;
  // Compares with what the second session of the lent phone notes down, so it may only be called
  // after that one.
  auto isTheGuest = [&](Player& player) {
    EXPECT_STREQ(Player::Record().publicId.c_str(), guest->data());
    EXPECT_EQ(Cash(), *cash);
    EXPECT_EQ(player.Disagreement(), "");
  };
  lent.Play([](Player& player) { player.Bot("add cash 777"); });
  lent.Play([&](Player& player) {
    // copy writes no terminating zero. With at most 63 of the 64 places written, the last stays as
    // it was, and EXPECT_STREQ relies on zeros after the id.
    Player::Record().publicId.copy(guest->data(), 63);
    *cash = Cash();
    SignInAsAda(player);
    EXPECT_STRNE(Player::Record().publicId.c_str(), guest->data());
  });
  // Neither the friend's login nor the guest may depend on what the server holds in memory, so it
  // is restarted between the sessions.
  server.Stop();
  server.Start();
  lent.Play([&](Player& player) {
    EXPECT_TRUE(ZARService::LoggedIn()) << "the friend rides until he logs out";
    LogOut(player);
    isTheGuest(player);
    // Signs in once more because the next session needs the friend's account in order to delete
    // it.
    SignInAsAda(player);
  });
  lent.Play([&](Player& player) {
    DeleteAllData(player);
    // Puts away the message that DeleteAllData leaves open; the new start follows from it.
    player.Press("MessageBox/Ok");
    player.WaitUntil([] { return !ZARService::LoggedIn(); }, "the new start");
    player.GoHome();
    isTheGuest(player);
  });
  // The guest must still be there at the next start, not only right after the deletion.
  lent.Play(isTheGuest);
}

// A password changed on one phone ends the login of the other. The other gets in again with the
// new password and finds the same progress, while the phone where it was changed stays signed in.
TEST_F(Journey, ANewPasswordShutsOutALostPhoneUntilSomebodyKnowsIt) {
  Phone lost(server, Phone::Owner::Seasoned), other(server, Phone::Owner::Beginner);
  Shared<int> cash;
  lost.Play([&](Player& player) {
    CreateAnAccount(player);
    *cash = Cash();
  });
  other.Play([&](Player& player) {
    OpenTheAccount(player, "Returning");
    OpenTheLoginPage(player);
    // This page takes the address, the old password and the new one together, so the other phone
    // needn't sign in first.
    player.Press("Content/lostPhone");
    player.WaitFor("Content/save");
    player.Type("Content/email", "ada@dust.example");
    player.Type("Content/password", "long enough");
    player.Type("Content/newPassword", "quite another");
    player.Press("Content/save");
    // Saving the new password also signs this phone in, with no second visit to the login page.
    player.WaitUntil([] { return ZARService::LoggedIn(); }, "the login");
    player.GoHome();
    EXPECT_EQ(Cash(), *cash);
  });
  lost.Play([&](Player& player) {
    // The start stops at the login page instead of the menu, because the login that this phone has
    // kept isn't accepted any more.
    player.WaitFor("Content/signIn");
    EXPECT_FALSE(Player::AtHome());
    player.Type("Content/email", "ada@dust.example");
    SignIn(player, "quite another");
    player.WaitUntil(Player::AtHome, "the menu");
    EXPECT_EQ(Cash(), *cash);
    EXPECT_EQ(player.Disagreement(), "");
  });
  // The sign-in on the lost phone mustn't have ended this login in its turn.
  other.Play([&](Player&) { EXPECT_TRUE(ZARService::LoggedIn()) << "where it was chosen"; });
}

// Lets the login expire twice. The first time the same player signs in and keeps his progress; the
// second time somebody else's account is offered and turned down.
TEST_F(Journey, ALoginThatHasRunOutTakesThePasswordOfTheSamePlayer) {
  Phone phone(server, Phone::Owner::Seasoned);
  Shared<int> cash;
  phone.Play([&](Player& player) {
    CreateAnAccount(player);
    *cash = Cash();
    // 200 days of 86,400 seconds are 17,280,000 seconds. It comes last in the session, so that the
    // next start is the first to meet the expired login.
    player.LetPassOnServer(200 * 86400);
  });
  phone.Play([&](Player& player) {
    player.WaitFor("Content/signIn");
    player.Type("Content/email", "ada@dust.example");
    SignIn(player, "long enough");
    player.WaitUntil(Player::AtHome, "the menu");
    EXPECT_EQ(Cash(), *cash);
    player.LetPassOnServer(200 * 86400);
  });
  phone.Play([&](Player& player) {
    // Another address makes another player, whose account mustn't take over the progress of the
    // one who was signed in here.
    FillInANewAccount(player, "eve@dust.example");
    player.WaitFor("NetworkError/Title");
    EXPECT_EQ(Player::TextOf("NetworkError/Title"), "Wrong rider");
    player.Press("NetworkError/Reload");
    // The new start may lead to the menu or first to the terms, so either counts as arrived.
    player.WaitUntil([] { return Player::AtHome() || Player::Exists("Terms/Accept"); }, "the new start");
    EXPECT_FALSE(ZARService::LoggedIn());
  });
}

TEST_F(Journey, ALoginThatIsCancelledOrFailsLeavesTheViewUsable) {
  Phone(server, Phone::Owner::Seasoned).Play([&](Player& player) {
    OpenTheAccount(player, "New");
    // Opens and closes the page twice, since a view that stays locked after a cancelled login
    // would show only at the second attempt.
    for (int attempt = 0; attempt < 2; ++attempt) {
      OpenTheLoginPage(player);
      player.Press("Web/Close");
      player.WaitUntilGone("Web/Frame");
    }
    // The server goes away while the login view is open, so the press brings a message instead of
    // the page. Once the server is back, the same view has to open the page without being left.
    server.Stop();
    player.Press("Login/Kelvora");
    player.Press("MessageBox/Ok");  // it says why no page has come
    server.Start();
    player.Settle();
    OpenTheLoginPage(player);
    // The back key must close only the page. The login view has to stay beneath it, or
    // "Login/Back" would have nothing to press.
    player.Back();
    player.WaitUntilGone("Web/Frame");
    player.Press("Login/Back");
    EXPECT_TRUE(Player::Exists("Choice/New"));
    EXPECT_FALSE(ZARService::LoggedIn());
  });
}

// By the social login, as somebody who has played before.
void SignInWithFacebook(Player& player) {
  // Set before the login view is opened, which is where the button is looked for. The tests that
  // call this have also given the FUNCTIONALITY_SDKS consent in an earlier session.
  Flags::SetFlag(Flags::IsFacebookLoginButtonEnabled, 1);
  OpenTheAccount(player, "Returning");
  player.Press("Login/Facebook");
  player.Press("SocialLogin/Accept");
  player.WaitUntil([] { return ZARService::LoggedIn(); }, "the login");
  player.GoHome();
}

// Five sessions: consent and cash, the social login, a start where he puts the move off, one where
// he makes it, and one where nothing is asked any more. The cash has to be the same after the
// move.
TEST_F(Journey, ASocialPlayerIsMovedToAnAccountOfHisOwnOnce) {
  Phone phone(server, Phone::Owner::Seasoned);
  Shared<int> cash;
  phone.Play([&](Player& player) {
    Consents::SetBool(Consents::FUNCTIONALITY_SDKS, true);
    player.Bot("add cash 777");
  });
  phone.Play([&](Player& player) {
    SignInWithFacebook(player);
    *cash = Cash();
    // Switched on at the end of the session, so the next start is the first to show the guide.
    player.Bot("add flag IsFacebookToKelvoraForcedMigrationEnabled");
  });
  phone.Play([](Player& player) {
    player.Wait(1);  // it springs up first
    player.Press("AccountGuide/Later");
    player.WaitUntil(Player::AtHome, "the menu");
    EXPECT_TRUE(ZARService::IsFacebookLoginUsed()) << "he may put it off";
  });
  // Putting it off holds for one session only: the guide is there again at this start.
  phone.Play([&](Player& player) {
    player.Wait(1);
    player.Press("AccountGuide/Ok");
    player.WaitFor("Content/create");
    FillInANewAccount(player);
    // He is logged in already, by the social login. LoggedIn alone would be true at once, so the
    // wait also asks that the social login is no longer in use.
    player.WaitUntil([] { return ZARService::LoggedIn() && !ZARService::IsFacebookLoginUsed(); }, "the move");
    player.WaitUntil(Player::AtHome, "the menu");
    EXPECT_EQ(Cash(), *cash);
  });
  phone.Play([&](Player&) {
    EXPECT_TRUE(Player::AtHome()) << "it happens once";
    EXPECT_EQ(ZARService::DisplayName(), "Ada");
    EXPECT_EQ(Cash(), *cash);
  });
}

TEST_F(Journey, WhoTakesBackHisPermissionIsAskedBeforeTheSocialLoginIsUsedAgain) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player&) { Consents::SetBool(Consents::FUNCTIONALITY_SDKS, true); });
  phone.Play([](Player& player) {
    SignInWithFacebook(player);
    // Withdrawn while he is signed in. The question is expected at the next start, before the kept
    // login is used.
    Consents::SetBool(Consents::FUNCTIONALITY_SDKS, false);
  });
  phone.Play([](Player& player) {
    EXPECT_THAT(Player::TextOf("MessageBox/Text"), HasSubstr("Facebook"));
    // By refusing he gives up the social login, and the game begins anew with nobody signed in.
    player.Press("MessageBox/Cancel");
    player.WaitUntil([] { return Player::AtHome() || Player::Exists("Terms/Accept"); }, "the new start");
    EXPECT_FALSE(ZARService::LoggedIn());
  });
}

// Three parts: the social login is offered to returning players only, a cancelled or failed
// attempt is explained and can be repeated, and the switch to a password sends a letter and logs
// him out.
TEST_F(Journey, ASocialLoginMayBeRefusedAndMovesToAPassword) {
  Phone phone(server, Phone::Owner::Seasoned);
  Shared<int> cash;
  phone.Play([&](Player& player) {
    Consents::SetBool(Consents::FUNCTIONALITY_SDKS, true);
    player.Bot("add cash 777");
  });
  phone.Play([&](Player& player) {
    *cash = Cash();
    Flags::SetFlag(Flags::IsFacebookLoginButtonEnabled, 1);
    OpenTheAccount(player, "New");
    // The flag is on, and still a new player isn't offered this login. The same view shows the
    // button once he has chosen "Returning".
    EXPECT_FALSE(Player::Exists("Login/Facebook"));
    player.Press("Login/Back");
    player.Press("Choice/Returning");
    for (auto [answer, told] : {std::pair{"Cancel", "You cancelled the login."},
                                {"Fail", "Facebook says: the network isn't responding"}}) {
      player.Press("Login/Facebook");
      player.Press(std::string("SocialLogin/") + answer);
      player.WaitFor("Error/Text");
      EXPECT_EQ(Player::TextOf("Error/Text"), told);
      // The message has to be closed before the next round, which presses the login button behind
      // it.
      player.Press("Error/Ok");
    }
    SignInWithFacebook(player);
    EXPECT_EQ(Cash(), *cash);
    EXPECT_TRUE(ZARService::IsFacebookLoginUsed());
  });
  phone.Play([&](Player& player) {
    Flags::SetFlag(Flags::SwitchToKvAccountFeature, 1);
    player.GoHome();
    player.Press("Bar/Settings");
    player.Press("Scroll/SwitchAccount");
    player.Wait(1);  // it springs up first
    // Taken while the button is still there. After the press the panel shows other buttons, and
    // the spot is needed for the stray second tap.
    const Vec2 finger = *Reach::PlaceOf(Player::Get("SwitchAccount/Send"));
    player.Press("SwitchAccount/Send");
    player.WaitFor("SwitchAccount/Logout");
    player.Tap(finger);  // the second half of a double tap
    // If that tap had counted, he would have been logged out without having read the panel.
    EXPECT_TRUE(Player::Exists("SwitchAccount/Logout"));
    player.Press("SwitchAccount/Logout");
    player.WaitUntil([] { return !ZARService::LoggedIn(); }, "the log-out");
    player.GoHome();
    EXPECT_NE(Cash(), *cash);
  });
  // "SwitchAccount/Send" has to have left a letter in the server's mail folder.
  EXPECT_FALSE(std::filesystem::is_empty(server.Folder() / "mail"));
}

// The tokens of the second device open nothing any more, and there is no account to sign in with.
TEST_F(Journey, ADeletedPlayersOtherDeviceGoesBackToItsGuest) {
  Phone phone(server, Phone::Owner::Seasoned), tablet(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) { CreateAnAccount(player); });
  Shared<int> cash;
  tablet.Play([&](Player& player) {
    *cash = Cash();
    // The guest's cash is noted before the sign-in, because from here on Cash() is that of the
    // account.
    SignInAsAda(player);
  });
  phone.Play([](Player& player) {
    player.GoHome();
    // Sent straight to the server while the tablet isn't playing, so the tablet keeps its login
    // and learns of the deletion only at its next start.
    player.Post("/api/gdpr/deleteData", R"({"email":"","force":true})");
  });
  tablet.Play([&](Player& player) {
    // The tablet asks for a login that can't succeed any more. Closing the page leads to the
    // error, which offers the new start.
    player.Press("Web/Close");
    player.Press("NetworkError/StartAnew");
    // Waits for Authenticated and not for LoggedIn, since the one who comes back is a guest
    // without an account.
    player.WaitUntil([] { return AuthenticationService::Authenticated; }, "the new start");
    player.GoHome();
    EXPECT_EQ(Cash(), *cash);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, ALetterWithAllThatTheServerKnows) {
  Phone(server, Phone::Owner::Seasoned).Play([this](Player& player) {
    // Opens the input only if it isn't open yet. After a refused address it stays open, and the
    // next call types over what is there; "way" is the button to press, "Ok" or "Cancel".
    auto ask = [&player](const char* way, const char* address = "ada@dust.example") {
      if (!Player::Exists("EmailInput/Field")) player.Press("PrivacyPanel/Panel/Copy");
      player.Type("EmailInput/Field", address);
      player.Press(std::string("EmailInput/") + way);
      player.Settle();
    };
    player.Press("Bar/Settings");
    player.Press("Scroll/Privacy");
    ask("Cancel");
    ask("Ok", "ada");
    player.Press("MessageBox/Ok");
    player.Settle();
    EXPECT_EQ(Player::TextOf("EmailInput/Field"), "ada") << "he can mend it";
    // Neither the cancelled request nor the refused address may send a letter. There isn't even a
    // folder yet, and is_empty below would throw without one.
    EXPECT_FALSE(std::filesystem::exists(server.Folder() / "mail"));
    ask("Ok");
    EXPECT_FALSE(std::filesystem::is_empty(server.Folder() / "mail"));
    player.Press("MessageBox/Ok");
    // A second request right after the first is turned down, and he is told so.
    ask("Ok");
    EXPECT_EQ(Player::TextOf("MessageBox/Text"), LocalizationHelper::Find("GDPR_DATA_REQUEST_FAILED"));
    player.Press("MessageBox/Ok");
    player.GoHome();
  });
}

TEST_F(Journey, WhoHasHisDataDeletedBeginsAnewAndHasNoCardAnyMore) {
  Phone phone(server, Phone::Owner::Seasoned), other(server, Phone::Owner::Seasoned);
  Shared<std::array<char, 64>> publicId;
  phone.Play([&](Player& player) {
    CreateAnAccount(player);
    Player::Record().publicId.copy(publicId->data(), 63);
    // Starts the deletion without the settings and cancels the question. The record on the server
    // must then be untouched, or the real deletion below would prove nothing.
    GdprService::Async_SendDeletionRequest();
    player.Press("MessageBox/Cancel");
    player.Settle();
    EXPECT_EQ(player.RecordOnServer().publicId, publicId->data());
    DeleteAllData(player);
    EXPECT_EQ(Player::TextOf("MessageBox/Title"), "Your data");
    player.Press("MessageBox/Ok");
    player.WaitUntil([&] { return Player::AtHome() || Player::Exists("Terms/Accept"); }, "the new start");
    EXPECT_NE(Player::Record().publicId, publicId->data());
    EXPECT_FALSE(ZARService::LoggedIn());
  });
  other.Play([&](Player& player) {
    // Another player asks for the card by the old id, so the deletion has to hold for others too
    // and not only on the phone that asked for it.
    PlayerCardService::Async_GetPlayerCard_PublicId(*NetworkClient::Instance(), publicId->data());
    player.Settle();
    EXPECT_TRUE(PlayerCardService::CardNotFound());
  });
}

// First the back key is pressed at each of the two questions, then one spot is tapped over and
// over. The record on the server has to keep its id through both.
TEST_F(Journey, NeitherTheBackKeyNorTapsOnOneSpotDeleteHisData) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    const std::string publicId = Player::Record().publicId;
    auto middle = [](const char* name) { return UiRect::Of(Player::Get(name)).OnScreen().Center(); };
    player.Press("Bar/Settings");
    player.Press("Scroll/Privacy");
    player.Press("PrivacyPanel/Panel/Delete");
    player.Wait(1);
    const Vec2 answer = middle("MessageBox/Ok"), row = middle("PrivacyPanel/Panel/Delete");
    // Halfway between the two centres: with the button at 300 and the row at 340 it is 320.
    // Repeated taps there could open the question and answer it, which is the accident tried
    // below.
    const Vec2 spot{answer.x, (answer.y + row.y) / 2};  // a tap there meets either
    player.Back();
    player.Press("PrivacyPanel/Panel/Delete");
    player.Press("MessageBox/Ok");
    player.Settle();
    // The first "Ok" has only brought the second question. Going back from here must cancel the
    // whole deletion.
    EXPECT_EQ(Player::TextOf("MessageBox/Title"), LocalizationHelper::Find("GDPR_DATA_DELETION_HEADER"));
    player.Back();
    player.Settle();
    EXPECT_EQ(player.RecordOnServer().publicId, publicId);

    // Ten taps at a slow pace and ten at a quick one, as a question may guard against a hasty
    // double tap and still give way to patient tapping.
    for (float pause : {0.45f, 0.15f})
      for (int taps = 0; taps < 10; ++taps) {
        player.Tap(spot);
        player.Wait(pause);
      }
    player.Settle();
    EXPECT_EQ(player.RecordOnServer().publicId, publicId);
  });
}

TEST_F(Journey, AWrongCodeIsRefusedInWordsAndTheRightOneBringsPointsInTheEvent) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    CreateAnAccount(player);
    constexpr int kWeek = 7 * 86'400;
    // Looks at the first event up to three times, a week of 604,800 seconds apart, until it has a
    // campaign and is in a phase. If none fits, the ASSERT of the next session reports a missing
    // campaign.
    for (int week = 0; week < 3; ++week) {
      const auto events = player.Fetch<std::vector<EventData>>("/api/events/");
      if (events.at(0).HasCampaign() && events.at(0).CurrentPhase()) return;
      player.LetPass(kWeek);
    }
  });
  phone.Play([](Player& player) {
    player.GoHome();
    const EventData event = *EventService::GetEvent(EventService::EventContext::Primary);
    ASSERT_TRUE(event.HasCampaign());
    // Registered in a session of its own, so that the next one starts with the registration
    // already known.
    player.Post("/api/event/register?eventId=" + event.id);
  });
  phone.Play([](Player& player) {
    player.GoHome();
    const EventData event = *EventService::GetEvent(EventService::EventContext::Primary);
    EventController::OpenEventView(event);
    player.WaitFor("Event/Content");
    player.Settle();
    player.Press("Heads/Prizes");
    player.Press("Codes/Enter");
    player.Press("EventInfo/Continue");
    EXPECT_FALSE(player.Get<Button>("CodeInput/Enter").interactable) << "there is no code yet";
    auto enter = [&player](const char* code) {
      player.Press("CodeInput/Field");
      // One backspace for each character that is there: after "dust" that makes four, at the first
      // call none. Press and release get a step each, so that the game sees them as separate
      // strokes.
      for (size_t left = player.Get<InputField>("CodeInput/Field").text.size(); left > 0; --left) {
        Input::InjectKey(Key::Backspace);
        player.Step();
        Input::InjectKey(Key::Backspace, false);
        player.Step();
      }
      player.Type("CodeInput/Field", code);
      player.Press("CodeInput/Enter");
      player.Settle();
    };
    enter("dust");
    EXPECT_THAT(Player::TextOf("MessageBox/Text"), HasSubstr("wrong"));
    player.Press("MessageBox/Ok");
    EXPECT_EQ(Player::Place(), "CODE_INPUT") << "he may try another one";
    // The refused code mustn't have brought any points, which also makes the full sum below the
    // work of the second code alone.
    EXPECT_EQ(Player::Record().GetPlayerEventData(&event).rewardPoints, 0);
    enter("kelvora");
    // Taken from the event itself, so the check holds whatever the tables grant.
    const int points = event.parameters->redeemRewardPoints;
    EXPECT_EQ(Player::Record().GetPlayerEventData(&event).rewardPoints, points);
    EXPECT_EQ(player.RecordOnServer().GetPlayerEventData(event.id).rewardPoints, points);
  });
}

}  // namespace
}  // namespace journeys
