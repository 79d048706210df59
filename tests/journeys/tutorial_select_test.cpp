/*
 * Tries the entries of the developers' menu that begin the tutorial at a chosen step. Choose opens
 * the menu on a fresh phone, presses one entry and waits for the game to reload; then the server's
 * record must hold the expected step. The two tests only supply tables of entries, one for rides
 * and one for the menu.
 */
#include "engine/core/scene.h"
#include "game/backend/player_data_service.h"
#include "tests/journeys/journey.h"

// Developers begin the tutorial wherever they like.
namespace journeys {
namespace {

using Step = game::FTUEProgress::Step;

// The label is at once the end of the button's path, the name of the wait and the trace of a
// failure. An empty seen asks for nothing beyond the scene.
struct Entry {
  const char* label;
  int step;  // in which the player finds himself after the reload
  const char* scene;
  const char* seen = "";  // stands there by then
};

void Choose(Server& server, const Entry& entry) {
  SCOPED_TRACE(entry.label);
  Phone::Options developer;
  developer.developer = true;
  Phone(server, Phone::Owner::Seasoned, developer).Play([&](Player& player) {
    player.GoHome();
    player.Bot("add flag EnableScrubsAndTricksInFtue");
    player.Press("Content/Developer");
    player.Settle();
    player.ScrollAndPress("DebugSettings/Content/OnClick_OpenFTUEMenu");
    player.Settle();
    player.Press(std::string("FtueSelect/Panel/Steps/") + entry.label);
    // The closed menu is asked for first because the player starts from home: for an entry that
    // ends in MainMenu, the scene alone could be found before the reload has begun.
    auto there = [&] {
      return !Player::Exists("FtueSelect") && game::PlayerDataService::PlayerData() &&
             game::Scenes::Find(entry.scene) && (!*entry.seen || Player::Exists(entry.seen));
    };
    player.WaitUntil(there, entry.label);
    player.Settle();
    EXPECT_EQ(player.RecordOnServer().FtueProgress(), entry.step);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, ADeveloperBeginsTheTutorialWithARide) {
  // Entry is named once so that the type of the list can be deduced; the bare braces after it are
  // converted.
  for (const Entry& entry : {Entry{"Start", Step::Tos, "BootStrap", "Terms/Accept"},
                             {"First Race", Step::Race1, "Desert_low_04_FTUE1"},
                             {"Second Race", Step::Race2, "Desert_low_04_FTUE2"},
                             {"Third Race", Step::Race3, "Desert_low_04_FTUE2"},
                             {"Scrubs", Step::ScrubsFtue, "Tutorial2"},
                             {"Tricks", Step::TricksFtue, "Tutorial2"}})
    Choose(server, entry);
}

TEST_F(Journey, ADeveloperBeginsTheTutorialInTheMenu) {
  for (const Entry& entry : {Entry{"Bike Upgrade", Step::BikeUpgrade1, "MainMenu"},
                             {"PVP Intro", Step::PvpIntroStart, "MainMenu"},
                             {"Rep Track Intro", Step::RepTrackIntro, "MainMenu"},
                             {"Personal Season Intro", Step::PersonalSeasonIntro, "MainMenu"},
                             {"Team Intro", Step::TeamsIntroForced, "MainMenu"},
                             {"Store", Step::Store, "MainMenu"},
                             {"FTUE Done", Step::Done, "MainMenu"},
                             {"Skip FTUE", Step::Skipped, "MainMenu"}})
    Choose(server, entry);
}

}  // namespace
}  // namespace journeys
