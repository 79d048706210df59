/*
 * Plays the tutorial's duels on a phone against a server, from RACE_1 to the menu after RACE_3. A
 * test starts a beginner at some step and goes on by helpers that hand him over to one another:
 * ToTheDuel waits for the words before a race and taps them away, Ride ends with the words after
 * it still on the screen, and UpgradeForFree leads from the menu through the garage. After Ride
 * somebody therefore has to listen before the next duel is awaited.
 */
#include <set>

#include "game/backend/requests/network_manager.h"
#include "game/data/races/race_event.h"
#include "game/dialogue/mentor_dialog.h"
#include "game/dialogue/tutorial_button.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"
#include "game/tutorial/tutorial_phases.h"
#include "tests/journeys/journey.h"

// A new player's way from his own bike to the paddock: duels with The Dog and Dalen, and a first upgrade.
namespace journeys {
namespace {

using Step = FTUEProgress::Step;

constexpr const char* kUpgrade[] = {"GARAGE", "BIKE_UPGRADE", "UPGRADE_PART"};

// The server's record is asked, not the phone's, so a step counts here only when it has arrived
// there.
int StepOf(Player& player) { return player.RecordOnServer().FtueProgress(); }

// Empty while no race event is set, so comparing it with a race's name just fails until there is
// one.
std::string Duel() { return RaceEvent::Current() ? RaceEvent::Current()->GameModeParam : ""; }

// Taps through everything that is said, until somebody has to ride or press something else.
int Listen(Player& player) {
  // The start and the menu count too: where nobody speaks, the wait ends all the same and the
  // result is 0 taps.
  auto next = [] { return MentorDialog::Visible() || Player::AtTheStart() || Player::AtHome(); };
  player.WaitUntil(next, "somebody who speaks");
  int taps = 0;
  for (; MentorDialog::Visible(); ++taps) {
    // Twenty taps are allowed; a dialogue still open after the twentieth fails the test instead of
    // looping for ever.
    if (taps == 20) throw std::runtime_error("they never stop talking");
    player.Press(Player::Exists("MentorDialog/RaceRow") ? "MentorDialog/RaceRow" : "MentorDialog/Continue");
    player.Wait(0.5f);
  }
  player.Settle();
  return taps;
}

// Needs the right race, a bike and an open dialogue at the same time, so that Listen doesn't tap
// away words from elsewhere. The number of taps tells a test whether the rival said more than
// before.
int ToTheDuel(Player& player, const char* race) {
  auto there = [race] { return Duel() == race && PlayerSession::Bike() && MentorDialog::Visible(); };
  player.WaitUntil(there, race);
  const int taps = Listen(player);
  player.WaitUntil(Player::AtTheStart, "the start");
  for (Flags::Flag move : {Flags::Cornering, Flags::LandingBoost, Flags::BigAir})
    EXPECT_TRUE(Flags::IsFlagEnabled(move));
  return taps;
}

// What his rival says to him before the duel.
std::string Greeting(Player& player, const char* race) {
  auto there = [race] { return Duel() == race && PlayerSession::Bike() && MentorDialog::Visible(); };
  player.WaitUntil(there, race);
  // The line is read without a tap, so the dialogue is still open for the ToTheDuel that follows.
  player.Wait(2);
  return Player::TextOf("MentorDialog/Line");
}

// A true result of the ride doesn't mean victory: the careless rider passes here too and is sent
// into the same race again. Who has won shows in the recorded step or in the race that comes next.
void Ride(Player& player, const Player::Habits& habits) {
  ASSERT_TRUE(player.Ride(habits));
  player.WaitUntil(MentorDialog::Visible, "what they say to that");
}

void PressHighlighted(Player& player, const char* id) {
  auto* button = TutorialButton::FindButton(id);
  // The button is looked up anew at each check, as it may not exist yet; the last one found is the
  // one pressed.
  player.WaitUntil([&] { return (button = TutorialButton::FindButton(id)) && button->IsHighlighted(); }, id);
  player.Press(button->object().Path());
}

// Whoever has won his first race is asked who he is.
void TellHisName(Player& player) {
  Listen(player);
  player.WaitFor("RiderCreation");
  player.WaitUntilGone("Safe/MaleLoader");
  player.Press("Riders/Choices/Male");
  player.Press("Outfit/Panel/Ways/Done");
  player.WaitFor("Naming/Panel/Field");
  player.Type("Naming/Panel/Field", "Rusty");
  player.Press("Naming/Panel/Ways/Ok");
  player.WaitUntilGone("RiderCreation");
}

// From the menu to the next race.
void UpgradeForFree(Player& player) {
  player.WaitUntil(SceneLoader::IsMainMenuLoaded, "the menu");
  const auto money = Player::Record().currencies;
  for (const char* button : kUpgrade) PressHighlighted(player, button);
  player.WaitUntil(MentorDialog::Visible, "praise");
  EXPECT_EQ(Player::Record().currencies, money);
  // A bike without an entry is compared as one with default progress. The expected value names the
  // engine level alone, so a raise of another part fails as well.
  const BikeUpgradeProgress* levels = Player::Record().bikeUpgrades.Find(Player::Record().recentBike);
  EXPECT_EQ(levels ? *levels : BikeUpgradeProgress(), (BikeUpgradeProgress{.engineLevel = 1}));
  EXPECT_EQ(player.Disagreement(), "");
  Listen(player);
}

void WinTheLastDuel(Player& player) {
  ToTheDuel(player, "RACE_3");
  Ride(player, SimulatedRider::kPlain);
  Listen(player);
  player.WaitUntil(SceneLoader::IsMainMenuLoaded, "the menu");
  EXPECT_EQ(StepOf(player), Step::PvpIntroStart);
  EXPECT_EQ(player.Disagreement(), "");
}

TEST_F(Journey, ANewPlayerBeatsBothRivals) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = Step::Race1});
  phone.Play([](Player& player) {
    ToTheDuel(player, "RACE_1");
    Ride(player, SimulatedRider::kCareless);
    Listen(player);
    ToTheDuel(player, "RACE_1");
    Ride(player, SimulatedRider::kPlain);
    EXPECT_EQ(StepOf(player), Step::Race1Won);
    TellHisName(player);
    Listen(player);
    UpgradeForFree(player);

    // After a won RACE_1 and the upgrade comes RACE_3 at once; RACE_2 isn't met on this way.
    ToTheDuel(player, "RACE_3");
    player.Ride(SimulatedRider::kPlain, 5);
    // The fall comes in the middle of the ride, and WinTheLastDuel then waits for RACE_3 from its
    // opening words.
    PlayerSession::Bike()->Kill(false);
    player.Wait(1);
    WinTheLastDuel(player);
  });
}

TEST_F(Journey, WhoLosesAgainHearsOtherWords) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = Step::Race3});
  phone.Play([](Player& player) {
    std::set<std::string> greetings, comforts;
    for (int duel = 0; duel < 3; ++duel) {
      greetings.insert(Greeting(player, "RACE_3"));
      ToTheDuel(player, "RACE_3");
      Ride(player, SimulatedRider::kCareless);
      player.Wait(2);
      comforts.insert(Player::TextOf("MentorDialog/Line"));
      Listen(player);
    }
    // Sets drop duplicates: three entries after three lost duels mean that no words came twice.
    EXPECT_EQ(greetings.size(), 3u) << testing::PrintToString(greetings);
    EXPECT_EQ(comforts.size(), 3u) << testing::PrintToString(comforts);
  });
}

TEST_F(Journey, WhoDoesntWantToBeCalledRacesAtOnce) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = Step::SelectBike});
  phone.Play([](Player& player) {
    ToTheDuel(player, "RACE_1");
    TutorialPhases::LaunchTutorial(Step::Notifications);  // as when his first bike has been shown
    player.WaitFor("MentorDialog/No");
    player.Wait(6);
    player.Press("MentorDialog/No");
    ToTheDuel(player, "RACE_1");
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, ANewPlayerLosesToABetterBikeAndWinsTheRematch) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = Step::Race1});
  // The flag is set in a session of its own, so the next one starts with it. It puts RACE_2
  // between RACE_1 and the upgrade, and even the good rider loses that one.
  phone.Play([](Player& player) { player.Bot("add flag FTUEForcedLose"); });
  phone.Play([](Player& player) {
    ToTheDuel(player, "RACE_1");
    Ride(player, SimulatedRider::kPlain);
    TellHisName(player);
    ToTheDuel(player, "RACE_2");
    Ride(player, SimulatedRider::kGood);
    EXPECT_EQ(StepOf(player), Step::Race2Lost);
    Listen(player);
    UpgradeForFree(player);
    WinTheLastDuel(player);
  });
}

// Wherever the game was closed, it goes on with a bike at the beginning of that moment.
TEST_F(Journey, ANewPlayerMayStopAnywhereBetweenTheDuels) {
  // The name is the race ToTheDuel has to find after the start: Race1Lost and Race1Won both give
  // RACE_1, while BikeUpgrade1 has an empty name and goes through UpgradeForFree.
  constexpr struct {
    Step step;
    const char* duel;  // none: the menu shows the way to the garage
  } kStops[] = {{Step::SelectBike, "RACE_1"}, {Step::Notifications, "RACE_1"}, {Step::Race1Lost, "RACE_1"},
                {Step::Race1Won, "RACE_1"},   {Step::Race2, "RACE_2"},         {Step::Race2Won, "RACE_2"},
                {Step::Race2Lost, "RACE_2"},  {Step::BikeUpgrade1, ""},        {Step::Race3, "RACE_3"},
                {Step::Race3Lost, "RACE_3"},  {Step::Race3Won, "RACE_3"}};
  for (const auto& stop : kStops) {
    // Names the step in a failure, since all stops share the same lines.
    SCOPED_TRACE(static_cast<int>(stop.step));
    Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = stop.step});
    phone.Play([&](Player& player) {
      EXPECT_EQ(Player::Record().bikes.size(), 1u);
      if (*stop.duel)
        ToTheDuel(player, stop.duel);
      else
        UpgradeForFree(player);
      EXPECT_EQ(player.Disagreement(), "");
    });
  }
}

TEST_F(Journey, ADuelBeginsAnewFromThePause) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = Step::Race3});
  phone.Play([](Player& player) {
    for (float seconds : {0.5f, 8.0f}) {
      ToTheDuel(player, "RACE_3");
      player.Ride(SimulatedRider::kPlain, seconds);
      player.Press("PauseButton");
      EXPECT_FALSE(Player::Exists("PauseMenu/Panel/Quit")) << "there is no menu for him yet";
      player.Press("PauseMenu/Panel/Restart");
      player.Wait(1);
    }
    ToTheDuel(player, "RACE_3");
    Ride(player, SimulatedRider::kPlain);
  });
}

// Not even the menu is open to him yet.
TEST_F(Journey, ADuelThatNobodyComesToIsCalledAgain) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = Step::Race1});
  phone.Play([](Player& player) {
    // Kept to compare with the second call: words queued twice would need more taps.
    const int taps = ToTheDuel(player, "RACE_1");
    player.Ride(SimulatedRider::kPlain, 1);
    player.Press("PauseButton");
    player.Press("PauseMenu/Panel/Restart");
    NetworkManager::Instance()->SetEnabled(false);  // no answer, and no failure either
    player.WaitFor("MessageBox/Ok", 60);
    NetworkManager::Instance()->SetEnabled(true);
    player.Press("MessageBox/Ok");
    player.Wait(1);
    EXPECT_EQ(ToTheDuel(player, "RACE_1"), taps) << "his rival says his words once";
    player.Wait(3);
    EXPECT_FALSE(MentorDialog::Visible());
  });
}

}  // namespace
}  // namespace journeys
