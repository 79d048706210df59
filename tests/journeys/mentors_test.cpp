/*
 * Follows two mentors and their tricks from the first meeting through the purchase of levels to
 * the race and the lesson in which a trick is used. The first journey is a chain of four Play
 * calls on one phone, each building on the cash, levels and chosen trick that the one before has
 * left, so their order cannot change. The second journey starts with a new beginner and goes to
 * the other mentor at once, to see that her trick opens the lesson too.
 */
#include "game/data/shipped/data_manager.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/menus/mentors/trick_selector.h"
#include "game/race/game_session.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/pupil.h"

namespace journeys {
namespace {

const std::string kFirst = "MENTOR_KELUNE", kSecond = "MENTOR_DORVEN", kTrick = "TRICK_SIDE_STEP";

// Needs the list of mentors on the screen, and fails the test if the press has led anywhere but to
// the mentor's page.
void VisitMentor(Player& player, const std::string& id) {
  player.Press("List/" + id);
  player.Settle();
  EXPECT_EQ(Player::Place(), "OVERLAY_MENTOR_INFO");
}

TEST_F(Journey, AMentorsTrick) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("Bar/Profile");
    VisitMentor(player, kFirst);
    EXPECT_FALSE(Player::Exists("Level2/LevelUp")) << "she is only known by name";
    player.GoHome();
    player.Press("Main/Reputation");
    player.Press("Reward0/Collect");
    player.Settle();
    // Taps through the box without knowing how much is in it: as long as there is no summary a tap
    // goes on to the next thing, and collecting the summary leaves the box and ends the loop.
    while (Player::Place() == "OVERLAY_LOOT_BOX") {
      player.Press(Player::Exists("Summary/Collect") ? "Summary/Collect" : "Tap");
      player.Wait(0.7f);
    }
    EXPECT_EQ(Player::Record().GetMentorLevel(kFirst), 1);
    player.GoHome();
    player.Post("/api/dev/shop/mentors");
    // Sends the difference, so that he ends up with 90 whatever he had: with 30 in hand it is 60.
    // That is ten short of the price of the next level.
    player.Bot("add cash " + std::to_string(90 - Cash()));
  });

  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("Bar/Profile");
    VisitMentor(player, kFirst);
    player.Press("Level2/LevelUp/Face");
    EXPECT_EQ(Player::Place(), "POPUP_GENERIC") << "90 of 100";
    player.Press("MessageBox/Ok");
    // A refused purchase must leave the level as it was.
    EXPECT_EQ(Player::Record().GetMentorLevel(kFirst), 1);
    player.GoHome();
    player.Bot("add cash 1000");
  });

  phone.Play([](Player& player) {
    player.GoHome();
    // Taken before the purchases, since the sum at the end of this Play is counted from here.
    int cash = Cash();
    Flags::SetLocalFlag(Flags::Tricks, false);  // as before the very first trick
    player.Press("Bar/Profile");
    VisitMentor(player, kFirst);
    player.Press("Level2/LevelUp/Face");
    player.Settle();
    EXPECT_EQ(Player::Place(), "REPTRACK_UNLOCK");
    // The purchase itself has to switch the flag on again, which was cleared above so that the
    // unlock page appears.
    EXPECT_TRUE(Flags::IsFlagEnabled(Flags::Tricks));
    player.Press("Panel/Collect");
    player.Wait(3);
    player.Press("ContinueRow/Continue");  // the mentor is as glad as he is
    player.Press("MentorInfo/Trick/Choice");
    EXPECT_EQ(Player::Record().selectedTrick, kTrick);
    player.Back();

    EXPECT_EQ(player.Get<CanvasGroup>("TrickBadge").alpha, 0) << "one trick leaves no choice";
    VisitMentor(player, kSecond);
    player.Press("Level2/LevelUp/Face");
    player.Settle();
    player.Back();
    // With two tricks in hand the badge takes the chosen one off and then puts the same one back;
    // it does not move on to the other. Changing to that one is done in the list.
    player.Press("TrickBadge");
    EXPECT_EQ(Player::Record().selectedTrick, "");
    player.Press("TrickBadge");
    EXPECT_EQ(Player::Record().selectedTrick, kTrick);
    player.Press("List/" + kSecond + "/Trick/Choice");
    EXPECT_EQ(Player::Record().selectedTrick, "TRICK_HEEL_TAP");
    // Back to the first trick, which the next Play expects to find chosen.
    player.Press("List/" + kFirst + "/Trick/Choice");
    player.Press("Mentors/Scroll/Content/Power");
    EXPECT_EQ(Player::Place(), "OVERLAY_MENTOR_SUMMARY");
    EXPECT_EQ(Player::TextOf("Power/Amounts/Amount"),
              std::to_string(Player::Record().GetOverallMentorPower()));
    player.Press("MentorSummary/Content/Popup/Close");

    VisitMentor(player, kFirst);
    player.Press("Level3/LevelUp/Face");
    // Two second levels at 100 and one third level at 250 make 450, so 1090 would leave 640.
    EXPECT_EQ(Cash(), cash - 100 - 100 - 250);
  });

  phone.Play([](Player& player) {
    player.GoHome();
    EXPECT_EQ(Player::Record().GetMentorLevel(kFirst), 3);
    EXPECT_EQ(Player::Record().GetMentorLevel(kSecond), 2);
    EXPECT_EQ(Player::Record().selectedTrick, kTrick);
    // The choice must have reached the server, not just the record on the phone.
    EXPECT_EQ(player.RecordOnServer().selectedTrick, kTrick);
    EXPECT_EQ(player.Disagreement(), "");
    player.Race();
    EXPECT_EQ(GameSession::SelectedTrick()->id, kTrick);

    player.GoToTheMap();
    player.Press("TUTORIAL_TRICK/Lesson/Plate");
    player.Press("LessonPanel/Panel/Race");
    player.GoToTheStart();
    // The lesson has to start with the chosen trick just as the ordinary race did.
    EXPECT_EQ(GameSession::SelectedTrick()->id, kTrick);
    EXPECT_TRUE(Pupil(player).Ride());
    // The lesson leads back to the map by itself, and its flag is looked at once things have
    // settled there.
    player.WaitUntil(SceneLoader::IsMapSceneLoaded, "the map");
    player.Settle();
    EXPECT_TRUE(Flags::IsFlagEnabled(Flags::TrickLessonComplete));
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, AMentorsTrickOpensItsLessonForWhoSkippedTheTutorial) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    player.Post("/api/dev/shop/mentors");
    player.Bot("add cash 1000");
  });
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("Bar/Profile");
    VisitMentor(player, kSecond);
    player.Press("Level2/LevelUp/Face");
    player.Settle();
    EXPECT_EQ(Player::Place(), "OVERLAY_MENTOR_INFO") << "tricks themselves are nothing new to him";
    player.GoToTheMap();
    player.Press("TUTORIAL_TRICK/Lesson/Plate");
    player.Settle();
    // Nothing but the purchase has prepared the lesson, and still its race must be open to him.
    EXPECT_TRUE(player.Get<Button>("LessonPanel/Panel/Race").interactable);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

}  // namespace
}  // namespace journeys
