/*
 * Leads newcomers from the first page through login, first bike, present and rider, and also past
 * all of it by skipping. Small helpers bring the player to a known place, such as ToTheFirstBike
 * or ToTheRider, and the tests go on from there. Progress is mostly read from the server's record,
 * because that is what a restarted game begins with; a second Play on the same Phone is such a
 * restart. The steps met on the way from the lessons to the first race are FirstRide, SelectBike,
 * Notifications and Race1.
 */
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/render/render_quality.h"
#include "game/backend/logins/zar_service.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/flags.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/race/race_setup.h"
#include "game/telemetry/consents.h"
#include "game/tutorial/first_bike/first_bike_selection.h"
#include "game/tutorial/tutorial_phases.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/accounts.h"
#include "tests/journeys/kit/pupil.h"

// Whom a new player rides as, and on what.
namespace journeys {
namespace {

// Asks the server and not the phone, so a step that was taken but not yet sent does not count.
int StepOnServer(Player& player) { return player.RecordOnServer().FtueProgress(); }

// Ready to be played is not yet at rest, so it also lets the game settle before callers read
// records or press on.
void WaitForTheTrack(Player& player) {
  player.WaitUntil(GameSessionSetup::GameplayReady, "the track");
  player.Settle();
}

// The record must already stand at the first ride when the track appears, before he has ridden at
// all.
TEST_F(Journey, ANewPlayerRidesAfterTwoTaps) {
  Phone(server, Phone::Owner::New).Play([](Player& player) {
    player.Press("Terms/Accept");
    player.Press("TutorialLogin/Safe/SkipLogin");
    WaitForTheTrack(player);
    EXPECT_EQ(StepOnServer(player), FTUEProgress::FirstRide);
  });
}

// Every answer lies in front of the page that has caused it.
TEST_F(Journey, ANewPlayerIsToldWhyNoPageOpensAndAskedBeforeASocialLogin) {
  Phone(server, Phone::Owner::New).Play([this](Player& player) {
    // With the server away the page can't be opened, which is what brings up the message. The
    // lambda captures this to reach the fixture's server.
    server.Stop();
    player.Press("Terms/TermsOfService");
    player.Press("MessageBox/Ok");
    server.Start();
    player.Press("Terms/Accept");
    // Without this consent the social login has to ask first, and it is that question which is
    // cancelled below. The button itself is switched on by the flag in the next line.
    Consents::SetBool(Consents::FUNCTIONALITY_SDKS, false);
    Flags::SetFlag(Flags::IsFacebookLoginButtonEnabled, 1);
    player.Press("Choice/Returning");
    player.Press("Login/Facebook");
    player.Press("MessageBox/Cancel");
    server.Stop();
    player.Press("Login/Kelvora");
    player.Press("MessageBox/Ok");
    // Back again before the login is skipped, because the way to the track is meant to work from
    // here on.
    server.Start();
    player.Press("TutorialLogin/Safe/SkipLogin");
    WaitForTheTrack(player);
  });
}

TEST_F(Journey, WhoSignsInBeforeHisFirstRideRidesToo) {
  Phone phone(server, Phone::Owner::New);
  phone.Play([](Player& player) {
    player.Press("Terms/Accept");
    player.Press("Choice/New");
    OpenTheLoginPage(player);
    player.Press("Web/Close");  // he thinks better of it, and then again
    // The old page must be gone before the next one is opened, or the second visit might find the
    // frame of the first.
    player.WaitUntilGone("Web/Frame");
    OpenTheLoginPage(player);
    FillInANewAccount(player);
    // The login is awaited on its own: reaching the track alone would not show that the account
    // was accepted.
    player.WaitUntil([] { return ZARService::LoggedIn(); }, "the login");
    WaitForTheTrack(player);
    EXPECT_EQ(StepOnServer(player), FTUEProgress::FirstRide);
  });
}

// He has played before, on another phone, and isn't taught again.
TEST_F(Journey, WhoSignsInWithAnOldAccountGoesOnWithIt) {
  // Two phones share one server. The old one makes the account and the new one signs in with it,
  // so whatever the new one then owns has come by way of the server.
  Phone old(server, Phone::Owner::Seasoned), phone(server, Phone::Owner::New);
  // Carries the sum from one Play to the other. BadLine hands its port across a fork with the same
  // type, which a plain local could not do.
  Shared<int> cash;
  old.Play([&](Player& player) {
    CreateAnAccount(player);
    *cash = Cash();
  });
  phone.Play([&](Player& player) {
    player.Press("Terms/Accept");
    player.Press("Choice/Returning");
    player.Back();  // to the choice, not into the first ride
    player.Press("Choice/Returning");
    OpenTheLoginPage(player);
    // Has to match the address and password that CreateAnAccount registers.
    player.Type("Content/email", "ada@dust.example");
    player.Type("Content/password", "long enough");
    player.Press("Content/signIn");
    player.WaitUntil(Player::AtHome, "the menu");
    // The step and the cash come from the old account; the new phone's own beginning is dropped,
    // so the lessons are not given.
    EXPECT_EQ(StepOnServer(player), FTUEProgress::Skipped);
    EXPECT_EQ(Cash(), *cash);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

// Expects a player who is about to take his first ride, and leaves him behind the dialog that
// closes it. What comes next depends on the record: the choice of a bike, or the reveal if he owns
// one already.
void FinishTheLessons(Player& player) {
  TakeTheFirstLessons(player);
  player.Press("MentorDialog/Continue");
}

// Both bikes have a loader of their own, and both must be gone before either is tapped.
void ToTheFirstBike(Player& player) {
  FinishTheLessons(player);
  player.WaitFor("FirstBike/Front");
  player.WaitUntilGone("FirstBike/Front/Safe/UpperLoader");
  player.WaitUntilGone("FirstBike/Front/Safe/LowerLoader");
}

// Three sessions on one phone: a choice without a confirmation, a choice with every kind of second
// thought, and a restart after it. The first leaves no trace on the server, so the second begins
// with the lessons again.
TEST_F(Journey, TheFirstBikeIsTheOneThatHeConfirms) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::FirstRide});
  phone.Play([](Player& player) {
    ToTheFirstBike(player);
    player.Press("FirstBike/Front/Safe/Upper");
    player.Wait(1);
    EXPECT_TRUE(player.RecordOnServer().bikes.empty()) << "nothing is his before he says so";
  });
  phone.Play([](Player& player) {
    ToTheFirstBike(player);
    auto& choice = player.Get<FirstBikeSelection>("FirstBike");
    player.Press("FirstBike/Front/Safe/Upper");
    // Called directly, because the button could not be pressed any more once the first choice
    // takes effect. The earlier finger wins, and so the lower bike disappears.
    choice.OnClick_SelectLowerBike();  // a second finger
    player.Wait(1);
    EXPECT_FALSE(Player::Exists("FirstBike/Front/Safe/Lower"));
    player.Press("Ways/Back");
    player.Wait(1);
    player.Press("FirstBike/Front/Safe/Lower");
    player.Wait(1);
    // The phone's own back key has to undo the choice just as the button on the page did.
    player.Back();
    player.Wait(1);
    player.Back();  // there is nothing to take back any more
    player.Press("FirstBike/Front/Safe/Lower");
    player.Wait(1);
    player.Press("Ways/Confirm");
    // Confirms a second time, straight after the button. A single bike in the record below shows
    // that the claim was not made twice.
    choice.ConfirmBike();
    player.WaitFor("BikeReveal/Content/Front/Safe/Collect");
    // While the bike is being shown the step is still the choice; collecting it moves the record
    // on to the notifications.
    EXPECT_EQ(StepOnServer(player), FTUEProgress::SelectBike);
    EXPECT_EQ(player.RecordOnServer().bikes.size(), 1u);
    EXPECT_TRUE(player.RecordOnServer().bikes.Contains(FirstBikeSelection::BIKE_CHOICE_2));
    EXPECT_EQ(player.Disagreement(), "");
    player.Press("Safe/Collect");
    player.WaitFor("MentorDialog/Yes");
    EXPECT_EQ(StepOnServer(player), FTUEProgress::Notifications);
  });
  // He left at the question about notifications, yet the restart puts him on the track of the
  // first race and asks neither that nor for a bike.
  phone.Play([](Player& player) {
    WaitForTheTrack(player);
    EXPECT_EQ(StepOnServer(player), FTUEProgress::Race1) << "the choice is behind him";
    EXPECT_EQ(Player::Record().RecentBike()->id, FirstBikeSelection::BIKE_CHOICE_2);
  });
}

// The server has given it, and has heard of nothing else.
TEST_F(Journey, AGameThatEndsBehindTheChoiceOfABikeDoesNotAskAgain) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::FirstRide});
  // Claims the bike past the game: the server then has the bike while the step is still the first
  // ride, as if the game had ended between the two.
  phone.Play([](Player& player) { player.Post("/api/bikes/claim?bikeId=BIKE_TIER_1_KTM_85SX&coupon=FTUE"); });
  phone.Play([](Player& player) {
    // Not ToTheFirstBike, which would wait for a choice that must not appear; the reveal has to
    // follow the lessons at once.
    FinishTheLessons(player);
    player.WaitFor("BikeReveal/Content/Front/Safe/Collect");
    player.Press("Safe/Collect");
    player.WaitFor("MentorDialog/Yes");
    EXPECT_EQ(StepOnServer(player), FTUEProgress::Notifications);
    EXPECT_EQ(player.Disagreement(), "");

    player.Wait(6);
    player.Press("MentorDialog/Yes");
    player.WaitUntil([] { return LootboxController::LootboxOpen; }, "the present");
    player.Wait(1);
    EXPECT_FALSE(player.Get<engine::Canvas>("Skip").enabled()) << "over a box it would seem to skip that";
  });
}

// The present opens a box over the track.
TEST_F(Journey, WhoWantsToBeCalledGetsHisPresentBeforeTheFirstRace) {
  Phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::FirstRide}).Play([](Player& player) {
    ToTheFirstBike(player);
    player.Press("FirstBike/Front/Safe/Lower");
    player.Wait(1);
    player.Press("Ways/Confirm");
    player.WaitFor("BikeReveal/Content/Front/Safe/Collect");
    player.Press("Safe/Collect");
    player.WaitFor("MentorDialog/Yes");
    player.Wait(2);
    // Read before he agrees, so that the present shows up as the difference.
    const int gold = Gold();
    player.Press("MentorDialog/Yes");
    player.WaitUntil([] { return Player::Place() == "OVERLAY_LOOT_BOX"; }, "the box");
    player.PutAwayRewards();
    // The phone's record moves on first; then the track has to load before the gold is compared.
    player.WaitUntil([] { return Player::Record().FtueProgress() == FTUEProgress::Race1; }, "the first race");
    WaitForTheTrack(player);
    EXPECT_GT(Gold(), gold);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

// ---------------------------------------------------------------- the rider

void ToTheRider(Player& player) {
  WaitForTheTrack(player);
  TutorialRoot::Instance()->ForceHide();
  // As after the first race.
  RenderQuality::showsOff = false;
  TutorialRoot::Instance()->ExecuteSequence({TutorialStep::CreateNameQuery()});
  player.WaitFor("RiderCreation");
  player.WaitUntilGone("Safe/FemaleLoader");
}

TEST_F(Journey, ANewPlayerBecomesSomebody) {
  // One pass with many detours: he changes the rider, presses what is about to vanish, gives a bad
  // name and erases it. In the end the server must hold just the last answers.
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::Race1});
  phone.Play([](Player& player) {
    ToTheRider(player);
    EXPECT_TRUE(RenderQuality::showsOff) << "a race's coarse faces are nobody to choose from";
    player.Press("Riders/Choices/Male");
    player.Back();  // only hurries his entrance
    player.Wait(1);
    player.Press("Outfit/Panel/Ways/Back");
    player.Wait(1);
    player.Press("Riders/Choices/Female");
    player.Press("Outfits/FTUE_OUTFIT_TORVEK");
    // The icons follow the chosen rider, so after the change from one to the other the picture
    // must be the female one.
    EXPECT_TRUE(player.Get<engine::RawImage>("FTUE_OUTFIT_TORVEK/Icon").picture.ends_with("_female"));
    player.Press("SkinTone/Tone7");
    player.Press("Outfit/Panel/Ways/Done");
    // Done was pressed first and has to win. The name page is then open, and the next Back leads
    // from it to the outfit, where Done can be pressed again.
    player.Press("Outfit/Panel/Ways/Back");  // which is about to go
    player.Wait(1);
    player.Back();
    player.Press("Outfit/Panel/Ways/Done");
    player.WaitFor("Naming/Panel/Field");
    // Markup in a name is refused with a message, and the page stays open for another try.
    player.Type("Naming/Panel/Field", "<b>Ada");
    player.Press("Naming/Panel/Ways/Ok");
    EXPECT_TRUE(Player::Exists("Naming/Panel/Refusal"));
    player.Erase("Naming/Panel/Field");
    EXPECT_FALSE(player.Get<Button>("Naming/Panel/Ways/Ok").interactable) << "there is no name yet";
    player.Type("Naming/Panel/Field", "Ada");
    player.Press("Naming/Panel/Ways/Ok");
    player.WaitUntilGone("RiderCreation");
    // The finer rendering lasts as long as the page does; the race must get its own setting back.
    EXPECT_FALSE(RenderQuality::showsOff);
    EXPECT_EQ(player.Disagreement(), "") << "what he chose is his to wear";
    const PlayerData record = player.RecordOnServer();
    EXPECT_EQ(record.playerName, "Ada");
    EXPECT_EQ(record.SelectedGender(), ClothingData::Gender::Female);
    // The buttons count from one and the record from zero, so Tone7 is stored as 6.
    EXPECT_EQ(record.SkinTone(), 6);
    // The outfit pressed above is the second in the table, at index 1, and the whole of its
    // clothing must have reached the record.
    EXPECT_EQ(record.characterCustomization.female.clothing,
              DataContext::Current().tables->ftueOutfits->outfits.at(1).clothing);
  });
}

TEST_F(Journey, ThePauseInTheFirstRideLeadsToAnAccount) {
  Phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::FirstRide}).Play([](Player& player) {
    ListenToKelune(player);
    player.Ride(SimulatedRider::kPlain, 2);
    player.Back();
    player.Press("PauseMenu/SignIn");
    player.WaitUntil([] { return Player::Place() == "POPUP_ZAR"; }, "the page for accounts");
    // Closes the page for accounts and no more: the pause menu must still be there for the resume.
    player.Back();
    player.Press("PauseMenu/Panel/Resume");
    player.WaitUntil(Player::Riding, "the ride");
  });
}

// ---------------------------------------------------------------- past it all

void ExpectTheTutorialToBeOver(Player& player) {
  player.WaitUntil(Player::AtHome, "the menu");
  // Leaves time for a late explanation to appear; a check made at once would miss it.
  player.Wait(5);
  EXPECT_TRUE(Player::AtHome()) << "nobody explains anything any more";
  EXPECT_FALSE(TutorialRoot::Instance()->Visible());
  EXPECT_EQ(StepOnServer(player), FTUEProgress::Skipped);
  EXPECT_EQ(player.Disagreement(), "");
  // ASSERT leaves this helper but not the test that called it, so the caller goes on after a
  // failure here.
  ASSERT_TRUE(Player::Record().RecentBike());
  // Whoever skips the lessons must still get the moves that they would have unlocked.
  for (Flags::Flag move :
       {Flags::Cornering, Flags::LandingBoost, Flags::BigAir, Flags::Scrubs, Flags::Tricks})
    EXPECT_TRUE(Flags::IsFlagEnabled(move)) << move;
}

TEST_F(Journey, TheFirstRideCanBeSkipped) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::FirstRide});
  phone.Play([](Player& player) {
    ListenToKelune(player);
    Pupil(player).RideUntilTold("TUTORIAL_FINGER_FLY");  // time stands still
    player.Press("Skip/Safe/Button");
    ExpectTheTutorialToBeOver(player);
    // The pupil left his finger on the screen when time stood still, and it has to be lifted
    // before the next race. The point is at two fifths of both sides, such as (400, 200) on a
    // screen of 1000 by 500.
    Input::InjectTouch(1, TouchPhase::Ended, Screen::Size() * 0.4f);  // the pupil's
    player.Press("Race");
    player.GoToTheStart();
    EXPECT_FALSE(Player::Exists("Skip/Safe/Button"));
  });
  // A restart must find the same state, so the skip has been kept and not just shown.
  phone.Play([](Player& player) { ExpectTheTutorialToBeOver(player); });
}

// The system asks for a while, and the way past it all stays in reach.
TEST_F(Journey, ALateAnswerAboutNotificationsCallsNobodyBack) {
  Phone(server, Phone::Owner::Beginner).Play([](Player& player) {
    player.WaitUntil(Player::AtHome, "the menu");
    // Plays the answer that comes in when he is already in the menu; it must not start the
    // tutorial's next phase there.
    TutorialPhases::NotificationsDisabled();
    ExpectTheTutorialToBeOver(player);
  });
}

// Expects the step Race1. The mentor speaks before the race, and waiting for that makes sure that
// GoToTheStart has something to put away.
void BeginTheFirstRace(Player& player) {
  player.WaitUntil(MentorDialog::Visible, "what is said before");
  player.GoToTheStart();
  player.Ride(SimulatedRider::kPlain, 5);
}

// A touch in the corner that was meant for the throttle would throw the race away.
TEST_F(Journey, OnTheHomeStretchOfTheFirstRaceNothingEndsTheTutorial) {
  Phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::Race1}).Play([](Player& player) {
    BeginTheFirstRace(player);
    EXPECT_TRUE(Player::Exists("Skip/Safe/Button"));
    player.Ride(SimulatedRider::kPlain, 20);
    // Without this, a missing button could just mean that the race is over.
    EXPECT_TRUE(Player::Riding());
    EXPECT_FALSE(Player::Exists("Skip/Safe/Button"));
  });
}

TEST_F(Journey, TheFirstRaceCanBeSkippedWithThreeTapsInTheCorner) {
  Phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::Race1}).Play([](Player& player) {
    BeginTheFirstRace(player);
    player.Press("Skip/Safe/Secret");
    player.Press("Skip/Safe/Secret");
    // After two taps and a pause nothing may have happened yet; the third tap still counts
    // together with them.
    player.Wait(1);
    EXPECT_EQ(StepOnServer(player), FTUEProgress::Race1);
    player.Press("Skip/Safe/Secret");
    ExpectTheTutorialToBeOver(player);
  });
}

}  // namespace
}  // namespace journeys
