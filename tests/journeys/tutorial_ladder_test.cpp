/*
 * Plays the way from the first ladder races through the mentor to the season and the teams, with
 * the lessons switched on and off. Newcomer does most of the playing: PlayUntil follows the
 * tutorial up to a step or a condition, and the tests step in between to look at the record,
 * wander off or quit. Several Plays on one phone are sessions that follow one another, so a later
 * one shows what a restart keeps.
 */
#include <cstdio>

#include "game/backend/player_data_service.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/tutorial/ftue_controller.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/newcomer.h"

// From the first race on the ladder to the season: reputation, the first mentor, and what a restart leaves.
namespace journeys {
namespace {

using enum FTUEProgress::Step;

constexpr const char* kMentor = "MENTOR_KELUNE";

void SwitchLessons(bool on) { Flags::SetLocalFlag(Flags::EnableScrubsAndTricksInFtue, on); }

// Goes home first, then looks for the dimmer, the tip and the glow, since a cover left behind
// would still lie over the menu.
void ExpectNothingLeftOver(Player& player) {
  player.GoHome();
  for (const char* cover : {"Overlay/Dimmer", "Overlay/ButtonTip", "Glow"})
    EXPECT_FALSE(Player::Exists(cover));
}

TEST_F(Journey, TheLadderLeadsThroughAMentorsLessonsToTheSeason) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = PvpIntroStart});
  phone.Play([](Player& player) {
    SwitchLessons(true);
    Newcomer newcomer(player);
    // Stopped at the page by a condition and not by a step, so that he can buy level 2 himself
    // before the tutorial goes on.
    newcomer.PlayUntil([] { return Player::Place() == "OVERLAY_MENTOR_INFO"; }, "his mentor's page");
    EXPECT_EQ(Player::Record().GetMentorLevel(kMentor), 1);
    player.Press("Level2/LevelUp/Face");  // he is curious, and can pay
    newcomer.PlayUntil(ScrubsFtue);
    EXPECT_EQ(Player::Record().GetMentorLevel(kMentor), 2);
    // The lessons come after one finished race; without them the next test counts two by the time
    // of TeamsIntro.
    EXPECT_EQ(Player::Record().statistics.gameplay.racesFinished, 1);
    newcomer.PlayUntil(TeamsIntro);
    EXPECT_EQ(player.Disagreement(), "");
    ExpectNothingLeftOver(player);
  });
}

TEST_F(Journey, WithoutLessonsTheLadderLeadsToTheSeason) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = PvpIntroStart});
  phone.Play([](Player& player) {
    Newcomer(player).PlayUntil(TeamsIntro);
    EXPECT_EQ(Player::Record().GetMentorLevel(kMentor), 1);
    EXPECT_EQ(Player::Record().statistics.gameplay.racesFinished, 2);
    EXPECT_EQ(player.Disagreement(), "");
    ExpectNothingLeftOver(player);
  });
}

// He reads every word and has a look at everything before he taps.
TEST_F(Journey, AfterTheFirstRaceTheNextOneComesWithinTwoMinutes) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = PvpIntroStart});
  phone.Play([](Player& player) {
    constexpr float kLook = 1, kWord = 0.3f;  // seconds
    int taps = 0, words = 0;
    double pressed = 0;
    const LevelData* announced = nullptr;
    std::string story, told;
    Newcomer newcomer(player);
    newcomer.looks = [&](const std::string& moment) {
      // The clock starts with the button for the next race. Until then announced is null and
      // nothing is counted.
      if (moment.ends_with("Ways/NextRace")) {
        pressed = Time::now;
        announced = LevelData::NextLevel();
      }
      if (!announced) return;
      ++taps;
      story += moment + "\n";
      told = moment;
      const std::string tip = Player::Exists("TipBody/TipText") ? Player::TextOf("TipBody/TipText") : "";
      // Words are spaces plus one: "says Go and win" loses its first five characters and counts 3.
      // Empty texts are skipped, or they would count as one word.
      for (const std::string& text : {moment.starts_with("says ") ? moment.substr(5) : "", tip})
        if (!text.empty()) words += 1 + static_cast<int>(std::ranges::count(text, ' '));
    };
    newcomer.PlayUntil([&] { return told.starts_with("points at MENU_RACE"); }, "his second race");
    player.GoToTheStart();
    taps += 2;  // the bike is chosen, and ridden
    EXPECT_EQ(RaceEvent::Current()->Level, announced);
    // Time played plus the time he would need to look and read: 20 taps and 100 words add 20 + 30
    // = 50 seconds, which leaves less than 70 for the game itself.
    const double seconds = Time::now - pressed + taps * kLook + words * kWord;
    std::printf("%s%d taps, %d words, %.0f s\n", story.c_str(), taps, words, seconds);
    EXPECT_LT(seconds, 120);
  });
}

// The game is killed in the moment in which each step is recorded.
TEST_F(Journey, WhoeverStopsOnTheWayToHisMentorGoesOnThere) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = PvpIntroStart});
  // One session for each step, ended as soon as that step is reached; the next has to go on from
  // there.
  for (int step : {PvpRacing, PvpIntroEnd, RepTrackIntro, RepTrackPostCollect})
    phone.Play([step](Player& player) { Newcomer(player).PlayUntil(step); });
  phone.Play([](Player& player) {
    EXPECT_EQ(Player::Record().FtueProgress(), RepTrackIntro);  // his present still waits
    Newcomer(player).PlayUntil(PersonalSeasonIntroPreStep);
    EXPECT_EQ(Player::Record().GetMentorLevel(kMentor), 1);
  });
  phone.Play([](Player& player) {
    // He quit at PersonalSeasonIntroPreStep; the start itself has moved him on to
    // PersonalSeasonIntro.
    EXPECT_EQ(Player::Record().FtueProgress(), PersonalSeasonIntro);
    EXPECT_TRUE(SceneLoader::IsMainMenuLoaded());
    EXPECT_EQ(player.Disagreement(), "");
  });
}

// Players who are anywhere on the way through the lessons, which the server may switch off at any time.
TEST_F(Journey, WhereverLessonsAreSwitchedOffTheSeasonFollows) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = RepTrackIntro});
  phone.Play([](Player& player) {
    SwitchLessons(false);
    for (int step : {RepTrackPostCollect, RepTrackIntroFinal, ScrubsFtue, PersonalSeasonIntroPreStep}) {
      // The step is set by hand in each round, from the second on out of TeamsIntro, where the
      // round before has ended.
      PlayerDataService::SendSetFtueStep(step, true);
      FtueController::StartFtueFlow();  // as the next start would
      Newcomer(player).PlayUntil(TeamsIntro);
      ExpectNothingLeftOver(player);
    }
  });
}

TEST_F(Journey, WithoutASeasonTheTutorialGoesOnToTheTeams) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = PvpRacing});
  phone.Play([](Player& player) {
    Flags::SetLocalFlag(Flags::PersonalSeason, false);
    FtueController::SetUpPersonalSeasonInfoAfterTricks();
    FtueController::LoadNextTutorial();
    Newcomer(player).PlayUntil(TeamsPageVisited);
  });
}

TEST_F(Journey, WhoeverLooksAtHisReputationEarlyMayLeaveAgain) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = PvpRacing});
  phone.Play([](Player& player) {
    // He collects the first reward before the tutorial leads him there, so its later steps must
    // not wait for that reward.
    player.Press("Main/Reputation");
    player.Press("Reward0/Collect");
    player.Wait(1);
    player.PutAwayRewards();
    player.Press("RepTrack/Back");
    Newcomer(player).PlayUntil(PersonalSeasonIntroPreStep);  // there is nothing to collect for the first time
  });
}

TEST_F(Journey, WhoeverRidesOnTheMapInsteadIsLedOnAfterwards) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = PvpRacing});
  phone.Play([](Player& player) {
    player.GoToTheMap();
    player.Press("Story/Plate");
    player.Press("StoryPanel/Panel/Race");
    player.GoToTheStart();
    EXPECT_TRUE(player.Ride());
    player.WaitFor("Results", 40);
    player.GoHome();
    Newcomer(player).PlayUntil(PersonalSeasonIntroPreStep);
  });
}

TEST_F(Journey, TheCalendarComesBeforeTheTutorialGoesOn) {
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = PvpRacing});
  for (int race = 0; race < 3; ++race)
    phone.Play([race](Player& player) {
      Newcomer(player).PlayUntil(PvpIntroEnd);
      // Rounds 0 and 1 post PvpRacing, so the next session plays up to PvpIntroEnd again; round 2
      // posts RepTrackIntro, and the last session goes on from that.
      player.Post("/api/tutorial/ftue?stepCompleted=" +
                  std::to_string(race == 2 ? RepTrackIntro : PvpRacing));
    });
  phone.Play([](Player& player) {
    // The calendar has to be up before Newcomer takes over, or he might go past it and the test
    // would not show that it came first.
    player.WaitUntil([] { return Player::Place() == "LOYALTY_TRACK"; }, "the calendar");
    Newcomer(player).PlayUntil(PersonalSeasonIntroPreStep);
  });
}

}  // namespace
}  // namespace journeys
