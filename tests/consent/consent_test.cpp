/*
 * Drives the consent screens as a player would and compares the buttons pressed with the consents
 * stored in the end. A test opens a screen through TermsOfServiceView or ConsentManagementHelper,
 * presses objects by their path and reads the result back through Consents. Tables of presses run
 * within one fixture, so stored answers are cleared before the next row starts. The later tests
 * walk the same popups for their service descriptions, their fit in other languages and the links
 * inside the terms.
 */
#include "engine/core/preferences.h"
#include "engine/ui/font.h"
#include "engine/ui/reach.h"
#include "game/social/settings/consent/consent_management_helper.h"
#include "game/social/settings/consent/terms_of_service_view.h"
#include "game/telemetry/consents.h"
#include "platform/browser.h"
#include "tests/consent/screens_fixture.h"

namespace game {
namespace {

using Entry = ConsentManagement::EntryPoint;
using testing::HasSubstr;

// "F", "P" and "M" for each group that is allowed.
std::string Allowed() {
  // The letters keep this order, so functionality and marketing without performance read "FM", and
  // a refusal of the three reads as an empty string.
  return std::string(Consents::FunctionalitySdksEnabled() ? "F" : "") +
         (Consents::PerformanceSdksEnabled() ? "P" : "") + (Consents::MarketingSdksEnabled() ? "M" : "");
}

TEST_F(Screens, WhatTheTermsAllowDependsOnTheAdvancedSettings) {
  // In the last row the marketing switch is flipped, the preferences are closed, opened again and
  // saved. The result is empty, because closing drops a switch that was never saved.
  struct Case {
    // Pressed in this order between opening the terms and accepting them. An empty list means that
    // the advanced settings stay untouched, which allows the three groups.
    std::vector<const char*> presses;
    const char* allowed;
  } cases[] = {
      {{}, "FPM"},
      {{"Terms/Advanced", "Query/Deny"}, ""},
      {{"Terms/Advanced", "Query/AllowAll"}, "FPM"},
      {{"Terms/Advanced", "Query/Choose", "sdk_consent_performance", "Switch", "Save"}, "P"},
      {{"Terms/Advanced", "Query/Choose", "Preferences/AllowAll"}, "FPM"},
      {{"Terms/Advanced", "Query/Choose", "sdk_consent_marketing", "Switch", "Preferences/Close",
        "Query/Choose", "Save"},
       ""},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.presses.size());
    // The row before has left its answers in the preferences, and ConsentAsked() could pass on
    // those alone.
    Consents::ClearConsents();
    int accepted = 0;
    TermsOfServiceView::Show([&] { ++accepted; });
    EXPECT_THAT(player.TextOf("Terms/Text"),
                HasSubstr("at least 16 years old, agree to the Terms of Service"));
    for (const char* button : each.presses) player.Press(button);
    player.Step(2);
    // The note is expected only in the row that presses nothing.
    EXPECT_EQ(player.Exists("Terms/Note"), each.presses.empty());
    // Measured before the press, since the button may be gone when the second tap falls on the
    // same spot.
    const Vec2 finger = *Reach::PlaceOf(player.Get("Terms/Accept"));
    player.Press("Terms/Accept");
    player.Tap(finger);  // the second half of a double tap
    // The callback may come some steps after the press. The count is compared with 1 only after
    // this wait, so a second call made by the double tap shows up as 2.
    EXPECT_TRUE(player.StepUntil([&] { return accepted > 0; }, 1));
    EXPECT_EQ(Allowed(), each.allowed);
    EXPECT_TRUE(Consents::ConsentAsked());
    EXPECT_EQ(accepted, 1);
  }
}

// Both taps hit the same spot. The first opens the preferences, and the second must not press
// whatever has appeared under the finger: AllowAll still stands there and no answer is stored.
TEST_F(Screens, ADoubleTapOpensTheChoicesAndAllowsNothing) {
  ConsentManagementHelper::ShowConsentManagement(Entry::PrivacyQuery, nullptr, nullptr);
  player.Step(30);
  const Vec2 finger = *Reach::PlaceOf(player.Get("Query/Choose"));
  for (int i = 0; i < 2; ++i) player.Tap(finger);
  EXPECT_TRUE(player.Exists("Preferences/AllowAll"));
  EXPECT_FALSE(Consents::ConsentAsked());
}

// The rows start from "F". Closing and the back key drop the flipped marketing switch and leave
// "F", Save stores marketing on and functionality off as "M", and AllowAll overrules the switches.
TEST_F(Screens, EveryWayOutOfThePreferencesAcceptsOnce) {
  struct Case {
    std::vector<const char*> presses;  // "": the back key
    const char* allowed;
  } cases[] = {
      {{"sdk_consent_marketing", "Switch", "Preferences/Close"}, "F"},
      {{"sdk_consent_marketing", "Switch", ""}, "F"},
      {{"sdk_consent_marketing", "Switch", "sdk_consent_functionality", "Switch", "Save"}, "M"},
      {{"sdk_consent_functionality", "Switch", "Preferences/AllowAll"}, "FPM"},
  };
  for (const Case& each : cases) {
    Consents::ClearConsents();
    Consents::SetBool(Consents::FUNCTIONALITY_SDKS, true);
    // SetInt is used because a bool can't carry a 2. If other values than 1 counted as a yes, the
    // first row would end in "FP".
    Preferences::SetInt(Consents::PERFORMANCE_SDKS, 2);  // only 1 is a yes
    int accepted = 0, declined = 0;
    ConsentManagementHelper::ShowConsentManagement(
        Entry::Preferences, [&] { ++accepted; }, [&] { ++declined; });
    for (std::string_view button : each.presses) button.empty() ? player.Back() : player.Press(button);
    EXPECT_EQ(Allowed(), each.allowed);
    // No row touches this group, and it has to read as true whichever way out was taken.
    EXPECT_TRUE(Consents::GetBool(Consents::STRICTLY_NECESSARY_SDKS));
    EXPECT_EQ(std::pair(accepted, declined), std::pair(1, 0));
    EXPECT_FALSE(player.Exists("Consent"));
  }
}

// The knob stands at 15 for on and at -15 for off. The necessary group is shown first and its
// switch doesn't move. Marketing starts at -15 and slides, so right after the press the knob is
// still short of 15, and it has arrived 15 steps later.
TEST_F(Screens, TheSwitchShowsItsGroupAndTheNecessaryOneStaysOn) {
  ConsentManagementHelper::ShowConsentManagement(Entry::Preferences, nullptr, nullptr);
  auto knob = [] { return TestDriver::Get<Image>("Preferences/Knob").rect().position.x; };
  EXPECT_EQ(knob(), 15);
  player.Press("Preferences/Switch");
  player.Step(15);
  EXPECT_EQ(knob(), 15);
  player.Press("sdk_consent_marketing");
  EXPECT_EQ(knob(), -15);
  player.Press("Preferences/Switch");
  EXPECT_LT(knob(), 15);
  player.Step(15);
  EXPECT_EQ(knob(), 15);
  EXPECT_TRUE(player.Exists("sdk_consent_marketing/On"));
}

TEST_F(Screens, EachServiceExplainsItself) {
  std::vector<std::string> opened;
  platform::Browser::launch = [&](const std::string& url) { opened.push_back(url); };
  ConsentManagementHelper::ShowConsentManagement(Entry::Preferences, nullptr, nullptr);
  // The test walks the same configuration that fills the screen, so a service added there is
  // covered here too.
  for (const ContentDefinition& group : ConsentManagementHelper::GetConfiguration().contentDefinitions) {
    player.Press(group.id);
    player.Press("SeeServices");
    for (const SDKInfo& sdk : group.sdkInfos) {
      player.Press(sdk.name);
      EXPECT_EQ(player.TextOf("Service/Description"), LocalizationHelper::Find(sdk.description));
      // The comparison above would also hold if both sides had the same placeholder, so the tree
      // is searched for one.
      EXPECT_THAT(TestDriver::Tree(), testing::Not(HasSubstr("<NF")));
      // Emptied before the press, so that exactly one page must have been opened for this service.
      opened.clear();
      player.Press("Service/Link");
      EXPECT_THAT(opened, testing::ElementsAre(server.Address() + "/storage/files/legal/en/privacy.html"));
      player.Back();
    }
    player.Press("Services/Close");
  }
  // Reading about the services is not an answer.
  EXPECT_FALSE(Consents::ConsentAsked());
}

TEST_F(Screens, EveryWordFitsInEveryLanguage) {
  // Looks under the roots of all scenes, so a screen beneath a popup is checked together with it.
  // An object named Address may overflow, but it may not show "<NF" either.
  auto check = [this](const std::string& language) {
    player.Step(2);
    for (Object* root : Scenes::AllRoots())
      for (Text* text : root->FindAllInChildren<Text>()) {
        EXPECT_THAT(text->text, testing::Not(HasSubstr("<NF"))) << language;
        EXPECT_TRUE(text->Fits() || text->object().name == "Address") << language << ": " << text->text;
      }
  };
  for (const auto& folder : std::filesystem::directory_iterator(CONTENT_DIR "/Data/Localization")) {
    if (!folder.is_directory()) continue;
    std::string language = folder.path().filename();
    // Texts and fonts are switched first and the labels are told last, so they refresh with both
    // in place.
    texts.SetLanguange(Language::Deserialize(language));
    Fonts::SetLanguage(language);
    Text::LanguageChanged();
    Object& video = Object::Instantiate("videos/card");
    check(language);
    player.Step(3 * 60);  // its second slogan
    check(language);
    video.DestroyNow();
    TermsOfServiceView::Show(nullptr);
    ConsentManagementHelper::ShowConsentManagement(Entry::PrivacyQuery, nullptr, nullptr);
    player.Press("Query/Choose");
    for (const ContentDefinition& group : ConsentManagementHelper::GetConfiguration().contentDefinitions) {
      player.Press(group.id);
      ConsentManagement::Instance().ShowListPopup(group);
      for (const SDKInfo& sdk : group.sdkInfos) {
        ConsentManagement::Instance().ShowInfoPopup(sdk);
        check(language);
      }
      // Two presses leave the group: one for the service popup that the loop left showing, one for
      // the list beneath it.
      player.Back();
      player.Back();
    }
  }
}

TEST_F(Screens, TheColouredWordsOfTheTermsOpenTheirPages) {
  TermsOfServiceView::Show(nullptr);
  player.Step(60);
  Text& text = TestDriver::Get<Text>("Terms/Text");
  Rect box = text.rect().OnScreen();
  Vec2 pixel{box.x, box.y + 10};
  while (pixel.x < box.x + box.width && text.LinkAt(pixel) != "LINK_PRIVACY") pixel.x += 4;
  player.Tap(pixel + Vec2{4, 0});
  // An ASSERT, because the next line takes the first request and there must be one.
  ASSERT_TRUE(player.StepUntil([this] { return server.CountSeen() > 0; }));
  EXPECT_EQ(server.TakeSeen()[0].target, "/storage/files/legal/en/privacy.html");
}

}  // namespace
}  // namespace game
