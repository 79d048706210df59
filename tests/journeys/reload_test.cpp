/*
 * Reloads or restarts the game in the middle of purchases, choices, links, downloads and a login,
 * and checks that nothing is lost or done twice. A script acts through the Player, calls Reload(),
 * which must return an empty string, and then looks at the record or the page. Where a change has
 * to outlive the whole run, a second Play on the same Phone looks for it. HttpCall::delay
 * stretches network calls so that a reload catches them under way.
 */
#include "engine/core/engine.h"
#include "engine/net/http.h"
#include "game/backend/requests/network_client.h"
#include "game/boot/deep_linking.h"
#include "game/data/player/player_data.h"
#include "game/events/hosted/custom_event_link.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/ui/covers/fullscreen_busy_indicator.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/shared.h"
#include "tests/journeys/kit/timed_events.h"

// The game loads anew while the player is in the middle of something.
namespace journeys {
namespace {

const std::string kBike = "BIKE_TIER_1_KTM_125XC", kMentor = "MENTOR_KELUNE";

// An empty string stands for no helmet, so a comparison with an id fails plainly instead of
// following a null pointer.
std::string Helmet() {
  const ClothingData* worn = ClothingData::FindEquippedItem(ClothingData::ClothingGroup::Helmet);
  return worn ? worn->id : "";
}

// The game has listened for links since its start, and so hears of one before whatever he does later.
engine::Routine AwaitLink(engine::Component&, const bool* comes) {
  while (!*comes) co_await engine::NextFrame();
  // Runs in the first frame that finds the flag set. The routine was started before the flag
  // changed, so the link arrives without any further step by the script.
  DeepLinking::LinkActivated(platform::DeepLinks::Parse("vantoravale://open?route=GARAGE"));
}

TEST_F(Journey, NothingIsUndoneByAReload) {
  Phone phone(server, Phone::Owner::Seasoned);
  // Posted in a run of its own, so that the next run starts with what the shop gave.
  phone.Play([](Player& player) { player.Post("/api/dev/shop/mentors"); });
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("GARAGE");
    player.Press("Foot/Upgrade");
    player.Press("PartPanel/Upgrade");
    player.Press("Sheet/Tabs/Tires");
    player.Press("PartPanel/Upgrade");
    // Each part of this journey follows one pattern: change something, reload, then read the
    // record that was loaded anew. A change that had stayed in memory alone would be gone by the
    // check.
    EXPECT_EQ(player.Reload(), "");
    EXPECT_EQ(Player::Record().bikeUpgrades[kBike].tiresLevel, 1);

    player.GoHome();
    player.Press("GEAR");
    player.Wait(1);
    player.Press("Items/CLOTHING_HELMET_DUSK");
    EXPECT_EQ(player.Reload(), "");
    EXPECT_EQ(Helmet(), "CLOTHING_HELMET_DUSK");

    player.GoHome();
    player.Press("GEAR");
    player.Press("Trail/Face");
    player.Wait(1);
    player.Press("Items/FEATHERS");
    EXPECT_EQ(player.Reload(), "");
    EXPECT_EQ(Player::Record().trailEffectTrack.selectedEffect, "FEATHERS");

    player.GoHome();
    player.Press("GEAR");
    player.Press("Victory/Face");
    player.Press("Safe/Next");
    player.Press("Buttons/Select");
    EXPECT_EQ(player.Reload(), "");
    EXPECT_EQ(Player::Record().victoryAnimationTrack.selectedAnimation, "SALUTE");

    player.GoHome();
    player.Press("Bar/Profile");
    player.Press("List/" + kMentor);
    player.Settle();
    // Read before the tap, because it names the button as well as the expected result: at level 2
    // he presses "Level3/LevelUp/Face" and must have level 3 after the reload.
    const int level = Player::Record().GetMentorLevel(kMentor);
    player.Press("Level" + std::to_string(level + 1) + "/LevelUp/Face");
    EXPECT_EQ(player.Reload(), "");
    EXPECT_EQ(Player::Record().GetMentorLevel(kMentor), level + 1);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, ALinkThatWasDamagedOnItsWay) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    player.GoHome();
    // %FF decodes to a byte that can't occur in UTF-8, so the code of the event arrives as broken
    // text. The game has to answer with its usual message.
    DeepLinking::LinkActivated(platform::DeepLinks::Parse("vantoravale://open?route=DEZEVIV&param=AB%FFCD"));
    player.WaitFor("MessageBox/Ok", 60);
    EXPECT_EQ(player.TextOf("MessageBox/Title"), "Event not found");
    EXPECT_EQ(player.TextOf("MessageBox/Text"), "No event has this code. Is there a typo?");
    player.Press("MessageBox/Ok");
    EXPECT_EQ(player.Reload(), "");
    // Leaves time for a second message, which would show that the reload had kept the link.
    player.Wait(2);
    EXPECT_TRUE(Player::AtHome()) << "he has been told";
  });
}

TEST_F(Journey, TheWordsAboutALinkWaitUntilHeHasAnsweredAQuestion) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    player.GoHome();
    // Going back from the main page raises a question. Its title is kept, to tell later whether
    // the link's message has pushed it aside.
    player.Back();
    const std::string question = player.TextOf("MessageBox/Title");
    CustomEventLink::HandleDeepLinkRedirect("ABC234", [](bool) {});
    player.Settle();
    player.Wait(1);
    EXPECT_EQ(player.TextOf("MessageBox/Title"), question);
    // Only the answer makes room: the message about the link must have waited behind the question
    // and not been dropped.
    player.Press("MessageBox/Cancel");
    player.WaitFor("MessageBox/Ok");
    EXPECT_EQ(player.TextOf("MessageBox/Title"), "Event not found");
  });
}

TEST_F(Journey, ARaceWithoutAConnectionOutlastsTheGame) {
  Phone phone(server, Phone::Owner::Beginner);
  Shared<int> points;
  phone.Play([&](Player& player) {
    player.GoHome();
    *points = Player::Record().reputationTrack.playerReputation;
    player.Press("Race");
    player.GoToTheStart();
    // Stopped after the start and before the finish, so the result of the race can't reach the
    // server while this run lasts.
    player.server().Stop();
    ASSERT_TRUE(player.Ride(SimulatedRider::kGood));
    player.WaitFor("NetworkError/Reload", 120);
  });
  // Has to be up before the next run, in which the reputation from the race must appear and agree
  // with the server.
  server.Start();
  phone.Play([&](Player& player) {
    player.GoHome();
    EXPECT_GT(Player::Record().reputationTrack.playerReputation, *points);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, TheBikeThatHeHasChosenStaysInFront) {
  Phone phone(server, Phone::Owner::Seasoned);
  const std::string other = "BIKE_TIER_1_KTM_85SX";
  phone.Play([&](Player& player) {
    player.GoHome();
    player.Press("GARAGE");
    player.Press("Tabs/Bikes");
    player.Press("Shelf/Bikes/" + other);
    EXPECT_EQ(Player::Record().recentBike, other);
  });
  // A fresh run knows only what was stored, so the choice must have been saved without a race on
  // that bike.
  phone.Play([&](Player&) { EXPECT_EQ(Player::Record().recentBike, other); });
}

TEST_F(Journey, PicturesThatAReloadHasCutOffComeAfterIt) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.GoHome();
    // With 600 frames of delay the pictures are still on their way when the reload comes. The
    // delay is lifted before it, so that the calls which follow aren't held up as well.
    engine::HttpCall::delay = [] { return 600; };  // frames
    player.Press("Signs/Event");
    player.Wait(2);
    engine::HttpCall::delay = {};
    EXPECT_EQ(player.Reload(), "");
    EnterTheEvent(player);
  });
}

TEST_F(Journey, ALinkWhileHeJoinsAnEventLeavesNothingOfTheOldGame) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.GoHome();
    bool comes = false;
    // The routine reads this local flag through a pointer in each frame, so the flag has to live
    // until the routine has seen it turn true.
    AwaitLink(*NetworkClient::Instance(), &comes);
    ReadTheInvitation(player);
    engine::HttpCall::delay = [] { return 60; };  // frames
    player.Press("Registration/Join");
    // Set right after the tap on Join, whose answer is held back by 60 frames, so the link strikes
    // while he is joining.
    comes = true;
    // allLoaded turns false as the reload begins. The indicator is looked at shortly after that,
    // and the delay is lifted only then.
    player.WaitUntil([] { return !BootState::allLoaded; }, "the reload");
    player.Wait(0.2f);
    EXPECT_FALSE(FullscreenBusyIndicator::Enabled()) << "the event's page is being opened";
    engine::HttpCall::delay = {};
    player.Settle();
    // The joining itself must have counted on the server, although the page that asked for it is
    // gone.
    EXPECT_FALSE(PartOnServer(player).phases.empty());
    EnterTheEvent(player);
  });
}

TEST_F(Journey, TheSocialLoginWaitsForTheTermsThroughAReload) {
  Phone phone(server, Phone::Owner::New);
  phone.Play([](Player& player) {
    // The terms have to be open before the reload, or it would prove nothing about them.
    ASSERT_TRUE(Player::Exists("Terms/Accept"));
    EXPECT_EQ(player.Reload(), "");
    Flags::SetFlag(Flags::IsFacebookLoginButtonEnabled, 1);
    player.Press("Terms/Accept");
    player.Press("Choice/Returning", 20);
    player.Press("Login/Facebook");
    player.WaitFor("SocialLogin/Accept");
  });
}

}  // namespace
}  // namespace journeys
