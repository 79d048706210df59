/*
 * Plays the season through the game's own buttons: a mission earns points, points open levels, and
 * days and seasons turn over. The checks compare the season that the running game holds with the
 * one the server answers with. Bot commands and LetPass stand in for long play and waiting. A
 * change made by a Bot command has to be followed by something that fetches the season, or the
 * page goes on showing the old points.
 */
#include "game/backend/requests/network_client.h"
#include "game/data/find.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/riders/clothing_data.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/services/season_service.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

// The answer is parsed into a local object and handed back by value, so it can be set beside the
// game's own track.
SeasonTrack OnServer(Player& player) {
  SeasonResponse answer;
  EXPECT_TRUE(engine::FromJson(player.Post("/api/season"), answer));
  return answer.seasonState;
}

// Refers to what the service holds at the moment of the call, so the checks ask again each time.
// Whoever needs the old values later has to take a copy. The season must have been loaded before.
const SeasonTrack& InGame() { return *SeasonService::SeasonTrack(); }

void PutAwayTheBox(Player& player) {
  // Forty rounds of 0.7 seconds, about 28 seconds of waiting, are the limit, so a box that never
  // closes fails the check below instead of holding up the run.
  for (int taps = 0; taps < 40 && LootboxController::LootboxOpen; ++taps) {
    player.Press(Player::Exists("Summary/Collect") ? "Summary/Collect" : "Tap");
    player.Wait(0.7f);
  }
  EXPECT_FALSE(LootboxController::LootboxOpen);
}

TEST_F(Journey, AMissionIsRiddenAndItsPointsOpenALevel) {
  Phone(server, Phone::Owner::Beginner).Play([](Player& player) {
    player.GoHome();
    EXPECT_EQ(FindById(InGame().missions, "RACES")->score, 0);
    player.Press("Race");
    player.GoToTheStart();
    ASSERT_TRUE(player.Ride());
    player.WaitFor("Cards/Mission");
    EXPECT_EQ(FindById(InGame().missions, "RACES")->score, 1);
    player.WaitFor("Results", 40);
    player.Settle();
    // One race has counted as one; the command completes the mission without riding the rest.
    player.Bot("season complete season-mission RACES");
    player.GoHome();
    player.Race();  // its answer brings the game up to date
    player.GoHome();

    player.Press("Main/Season");
    player.Press("RACES/Collect/Button");
    EXPECT_EQ(InGame().rewardPoints, 10);
    EXPECT_EQ(FindById(InGame().missions, "RACES")->score, 0);
    player.Press("Tabs/Rewards");
    // The ten points just reach this level. Its halves are claimed one by one, and each track
    // keeps its own list, so both lists must end as {10}.
    player.Press("Reward10/Halves/Free/Collect");
    player.Press("Reward10/Halves/Premium/Collect");
    player.WaitUntil([] { return LootboxController::LootboxOpen; }, "the box");
    PutAwayTheBox(player);
    EXPECT_EQ(player.Disagreement(), "");
    const SeasonTrack known = OnServer(player);
    EXPECT_EQ(known.rewardPoints, 10);
    EXPECT_EQ(FindById(known.missions, "RACES")->score, 0);
    for (const SeasonTrack* track : {&known, &InGame()}) {
      EXPECT_EQ(track->freeTrackState.claimed, std::vector{10});
      EXPECT_EQ(track->paidTrackState.claimed, std::vector{10});
    }

    player.Bot("set season points 2400");  // and now to the best of all
    SeasonService::Async_GetSeason(*NetworkClient::Instance());
    player.Settle();
    player.Press("Tabs/Missions");
    player.Press("Tabs/Rewards");
    player.Press("Season/Progress/ToTop");
    player.Wait(1);
    // The outfit's name is read from the last reward of the track, so another season's outfit
    // needs no change here; the level itself stays fixed at 2400.
    const std::string outfit =
        SeasonService::SeasonData()->seasonRewardTrack.rewardTrack.back().subItem->parameter;
    player.Press("Reward2400/Halves/Premium/Collect");
    player.WaitUntil([] { return Player::Place() == "REPTRACK_UNLOCK"; }, "the outfit");
    player.Press("Panel/Collect");
    EXPECT_EQ(Player::Place(), "SEASON");
    EXPECT_TRUE(Contains(Player::Record().unlocks, ClothingData::Find(outfit)->unlockGroup));
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, ANewDayBringsMissionsAndANewSeasonBeginsFromNothing) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    // On a season's last day the missions end together with it, and the new day would be a new
    // season too. Letting a day pass first keeps the two apart.
    if (InGame().missionsDeadline == SeasonService::SeasonData()->endsAt) player.LetPass(24 * 3600);
    player.GoHome();
    for (const char* button : {"Main/Season", "Tabs/Rewards", "Tabs/Missions"}) player.Press(button);
    player.GoHome();  // the list of rewards stays behind the page, whatever the next days bring
    player.Bot("add season points 30");
    const SeasonTrack today = InGame();
    const std::string season = SeasonService::SeasonData()->id;
    player.LetPass(today.missionsDeadline - DataContext::Current().Now() + 5);
    player.GoHome();
    player.Press("Main/Season");
    EXPECT_GT(InGame().missionGenerationTime, today.missionGenerationTime);
    // Points outlive the day. Nothing has been claimed yet, so the bar stops at the first level
    // and shows 10, not 30.
    EXPECT_EQ(InGame().rewardPoints, 30);
    EXPECT_EQ(Player::TextOf("Season/Points/Bar/Numbers/Points"), "10") << "the first level waits, 10/10";

    player.LetPass(SeasonService::SeasonData()->endsAt - DataContext::Current().Now() + 5);
    // What he has left behind comes to meet him.
    player.WaitUntil([] { return LootboxController::LootboxOpen; }, "the box");
    PutAwayTheBox(player);
    player.GoHome();
    player.Press("Main/Season");
    EXPECT_NE(SeasonService::SeasonData()->id, season);
    EXPECT_EQ(InGame().rewardPoints, 0);
    EXPECT_TRUE(InGame().freeTrackState.claimed.empty());
    EXPECT_EQ(player.Disagreement(), "");
    player.GoHome();
    EXPECT_EQ(Player::TextOf("Main/Season/Name"), SeasonService::SeasonData()->LocalizedName());
  });
}

TEST_F(Journey, ASeasonThatEndsDuringARaceGivesWayToTheNext) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    const auto left = [] { return SeasonService::SeasonData()->endsAt - DataContext::Current().Now(); };
    player.GoHome();
    const std::string season = SeasonService::SeasonData()->id;
    // A minute is left, so he reaches the start while the old season still runs. The next jump,
    // counted anew, ends five seconds past its end, before the ride.
    player.LetPass(left() - 60);
    player.GoHome();
    player.Press("Race");
    player.GoToTheStart();
    player.LetPass(left() + 5);
    player.Ride();
    player.WaitFor("Results", 40);
    player.GoHome();
    player.Press("Main/Season");
    EXPECT_EQ(Player::Place(), "SEASON");
    EXPECT_NE(SeasonService::SeasonData()->id, season);
    EXPECT_TRUE(Player::Exists("Missions/RACES")) << "the page tells of the old season's end";
  });
}

}  // namespace
}  // namespace journeys
