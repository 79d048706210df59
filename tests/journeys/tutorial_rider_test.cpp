#include "game/backend/zar_service.h"
#include "game/dialogue/mentor_dialog.h"
#include "game/race/race_setup.h"
#include "game/tutorial/first_bike/first_bike_selection.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/accounts.h"
#include "tests/journeys/kit/pupil.h"

// Whom a new player rides as, and on what.
namespace journeys {
namespace {

int StepOnServer(Player& player) { return player.RecordOnServer().FtueProgress(); }

void WaitForTheTrack(Player& player) {
  player.WaitUntil(GameSessionSetup::GameplayReady, "the track");
  player.Settle();
}

TEST_F(Journey, ANewPlayerRidesAfterTwoTaps) {
  Phone(server, Phone::Owner::New).Play([](Player& player) {
    player.Press("Terms/Accept");
    player.Press("TutorialLogin/Safe/SkipLogin");
    WaitForTheTrack(player);
    EXPECT_EQ(StepOnServer(player), FTUEProgress::FirstRide);
  });
}

TEST_F(Journey, WhoSignsInBeforeHisFirstRideRidesToo) {
  Phone phone(server, Phone::Owner::New);
  phone.Play([](Player& player) {
    player.Press("Terms/Accept");
    player.Press("Choice/New");
    OpenTheLoginPage(player);
    player.Press("Web/Close");  // he thinks better of it, and then again
    player.WaitUntilGone("Web/Frame");
    OpenTheLoginPage(player);
    FillInANewAccount(player);
    player.WaitUntil([] { return ZARService::LoggedIn(); }, "the login");
    WaitForTheTrack(player);
    EXPECT_EQ(StepOnServer(player), FTUEProgress::FirstRide);
  });
}

void FinishTheLessons(Player& player) {
  TakeTheFirstLessons(player);
  player.Press("MentorDialog/Continue");
}

void ToTheFirstBike(Player& player) {
  FinishTheLessons(player);
  player.WaitFor("FirstBike/Front");
  player.WaitUntilGone("FirstBike/Front/Safe/UpperLoader");
  player.WaitUntilGone("FirstBike/Front/Safe/LowerLoader");
}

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
    choice.OnClick_SelectLowerBike();  // a second finger
    player.Wait(1);
    EXPECT_FALSE(Player::Exists("FirstBike/Front/Safe/Lower"));
    player.Press("Ways/Back");
    player.Wait(1);
    player.Press("FirstBike/Front/Safe/Lower");
    player.Wait(1);
    player.Back();
    player.Wait(1);
    player.Back();  // there is nothing to take back any more
    player.Press("FirstBike/Front/Safe/Lower");
    player.Wait(1);
    player.Press("Ways/Confirm");
    choice.ConfirmBike();
    player.WaitFor("BikeReveal/Content/Front/Safe/Collect");
    EXPECT_EQ(StepOnServer(player), FTUEProgress::SelectBike);
    EXPECT_EQ(player.RecordOnServer().bikes.size(), 1u);
    EXPECT_TRUE(player.RecordOnServer().bikes.Contains(FirstBikeSelection::BIKE_CHOICE_2));
    EXPECT_EQ(player.Disagreement(), "");
    player.Press("Safe/Collect");
    player.WaitFor("MentorDialog/Yes");
    EXPECT_EQ(StepOnServer(player), FTUEProgress::Notifications);
  });
  phone.Play([](Player& player) {
    WaitForTheTrack(player);
    EXPECT_EQ(StepOnServer(player), FTUEProgress::Race1) << "the choice is behind him";
    EXPECT_EQ(Player::Record().RecentBike()->id, FirstBikeSelection::BIKE_CHOICE_2);
  });
}

// The server has given it, and has heard of nothing else.
TEST_F(Journey, AGameThatEndsBehindTheChoiceOfABikeDoesNotAskAgain) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::FirstRide});
  phone.Play([](Player& player) { player.Post("/api/bikes/claim?bikeId=BIKE_TIER_1_KTM_85SX&coupon=FTUE"); });
  phone.Play([](Player& player) {
    FinishTheLessons(player);
    player.WaitFor("MentorDialog/Yes");
    EXPECT_EQ(StepOnServer(player), FTUEProgress::Notifications);
    EXPECT_EQ(player.Disagreement(), "");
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
    const int gold = Player::Record().GetCurrency("HARD_CURRENCY");
    player.Press("MentorDialog/Yes");
    player.WaitUntil([] { return Player::Place() == "OVERLAY_LOOT_BOX"; }, "the box");
    player.PutAwayRewards();
    player.WaitUntil([] { return Player::Record().FtueProgress() == FTUEProgress::Race1; }, "the first race");
    WaitForTheTrack(player);
    EXPECT_GT(Player::Record().GetCurrency("HARD_CURRENCY"), gold);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

}  // namespace
}  // namespace journeys
