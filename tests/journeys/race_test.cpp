/*
 * Plays races through a Phone joined to the fixture's server, and checks that cash and fuel come
 * out right after a restart, a long pause or play beside a second phone. Play takes a script that
 * drives a Player, and a Shared carries a value from one script to a later one. Scripts note a
 * value, act, then compare, and an empty Disagreement() is the usual last check.
 */
#include "game/backend/requests/network_client.h"
#include "game/data/player/fuel.h"
#include "game/race/results/session_score.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

TEST_F(Journey, ThePrizeOfAFirstRaceOutlastsGameAndServer) {
  Phone phone(server, Phone::Owner::Beginner);
  Shared<int> cash;
  phone.Play([&](Player& player) {
    player.GoHome();
    int before = Cash();
    player.Race();
    EXPECT_EQ(SessionScore::Scores().size(), 4u);
    // One rival has to finish within 8 of him, ahead or behind: with his time at 100, a score of
    // 107 will do and 108 won't.
    EXPECT_TRUE(std::ranges::any_of(SessionScore::Scores(), [](const SessionScore::ScoreData& row) {
      return !row.IsPlayer() && std::abs(row.score - SessionScore::GetPlayerFinishTime()) < 8;
    })) << "he had the track to himself";
    player.GoHome();
    EXPECT_GT(Cash(), before);
    EXPECT_EQ(player.Disagreement(), "");
    *cash = Cash();
  });
  server.Restart();
  phone.Play([&](Player& player) {
    EXPECT_TRUE(Player::AtHome());
    EXPECT_EQ(Cash(), *cash);
    // The record matched up to here, so a change of 1 has to make Disagreement() speak. That gives
    // its empty answers elsewhere their meaning.
    Player::Record().AdjustCurrency("SOFT_CURRENCY", 1);
    EXPECT_NE(player.Disagreement(), "");
  });
}

TEST_F(Journey, AServerThatRestartsDuringARaceStillPays) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    int before = Cash();
    player.Press("Race");
    player.GoToTheStart();
    // This ride stops short of the finish, so the restart falls inside the race.
    player.Ride(SimulatedRider::kPlain, 10);
    player.server().Restart();
    ASSERT_TRUE(player.Ride());
    player.WaitFor("Results", 40);
    player.GoHome();
    EXPECT_GT(Cash(), before);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, TheTankFillsWhileThePhoneLiesInADrawer) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    int full = Fuel::GetCurrentFuelValue().fuelLeft;
    player.Press("Race");
    player.GoToTheStart();
    player.Ride(SimulatedRider::kPlain, 6);
    player.GoHome();
    EXPECT_LT(Fuel::GetCurrentFuelValue().fuelLeft, full);
    int64_t then = NetworkClient::ServerTimeStamp();
    player.LetPass(5 * 3600);
    player.GoHome();
    // Five hours are let pass but only four demanded, which leaves an hour of slack.
    EXPECT_GE(NetworkClient::ServerTimeStamp(), then + 4 * 3600);
    EXPECT_EQ(Fuel::GetCurrentFuelValue().fuelLeft, full);
  });
}

TEST_F(Journey, TwoPlayersOnOneServerKeepTheirOwnMoney) {
  Phone anna(server, Phone::Owner::Seasoned), ben(server, Phone::Owner::Beginner);
  Shared<int> bensCash;
  Phone::Running beside = ben.PlayBeside([&](Player& player) {
    player.GoHome();
    player.Race();
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
    *bensCash = Cash();
  });
  anna.Play([](Player& player) {
    int before = Cash();
    player.Press("GARAGE");
    player.Press("Foot/Upgrade");
    player.Press("PartPanel/Upgrade");
    player.GoHome();
    EXPECT_LT(Cash(), before);
    EXPECT_EQ(player.Disagreement(), "");
  });
  // Ben's script writes bensCash as its last step, so the comparison has to wait for its end.
  beside.Wait();
  ben.Play([&](Player&) { EXPECT_EQ(Cash(), *bensCash); });
}

TEST_F(Journey, AFailedGameFailsItsJourney) {
  Phone phone(server, Phone::Owner::Beginner);
  // Both a logged error and a button that can't be found must come out of Play as an exception.
  EXPECT_THROW(phone.Play([](Player&) { Log::Error("Journey", "on purpose"); }), std::runtime_error);
  EXPECT_THROW(phone.Play([](Player& player) { player.Press("NoSuchButton"); }), std::runtime_error);
}

TEST_F(Journey, TheRaceAfterARaceCanBePaused) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.GoHome();
    player.Race();
    player.Press("ToRewards", 20);
    player.Press("NextRace", 20);
    player.GoToTheStart();
    player.Ride(SimulatedRider::kPlain, 8);
    player.Press("PauseButton");
    player.Press("Resume");
  });
}

}  // namespace
}  // namespace journeys
