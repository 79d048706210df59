/*
 * Follows the player from the finish of a race through the results and rewards pages, and checks
 * prizes, videos, boosters, team missions and lost duels. Most scripts take Cash() before a race,
 * ride, press on to the rewards and compare the numbers on the page with the change in the record.
 * RideOn expects a race to have been asked for already, while Player::Race() is used from the main
 * page. What a run needs from the start, such as a consent or a team, is set up in an earlier
 * Play.
 */
#include "game/data/races/boosters.h"
#include "game/data/races/level_data.h"
#include "game/data/teams/teams.h"
#include "game/race/results/session_score.h"
#include "game/services/ad_service.h"
#include "game/telemetry/consents.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

// As soon as it can be touched.
void TapTwice(Player& player, const std::string& button) {
  // Keeps the spot where the button was found, so the second tap lands there even if the first has
  // already taken the button away.
  std::optional<Vec2> finger;
  auto found = [&] {
    for (const Player::Target& target : Player::Targets())
      if (target.path.ends_with(button)) finger = target.pixel;
    return finger.has_value();
  };
  player.WaitUntil(found, button);
  for (int i = 0; i < 2; ++i) player.Tap(*finger);
}

// Into the race that has been asked for, and to its results.
void RideOn(Player& player, const Player::Habits& habits) {
  // Does not ask for a race itself: a button such as "Race" or "NextRace" has to be pressed
  // before.
  player.GoToTheStart();
  ASSERT_TRUE(player.Ride(habits));
  player.WaitFor("Results", 40);
}

TEST_F(Journey, ARaceOffersNothingThatHeHasAlready) {
  Phone phone(server, Phone::Owner::Seasoned);  // with every trail, also that of the next reward
  // The added 49 must leave him under 750 but within reach of it by a single race. The two
  // assertions around the race check both sides, so that the reward there is really passed.
  phone.Play([](Player& player) { player.Post("/api/dev/shop/reputation?change=49"); });
  phone.Play([](Player& player) {
    const int next = 750;
    ASSERT_LT(Player::Record().reputationTrack.playerReputation, next);
    player.Race(SimulatedRider::kDaring);
    ASSERT_GE(Player::Record().reputationTrack.playerReputation, next);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, FiveRacesInARowWhateverIsPressedAfterThem) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.Race(SimulatedRider::kGood);
    // Levels are compared by address here, to see whether a tap has moved on to another race.
    const LevelData* first = LevelData::CurrentLevel();
    TapTwice(player, "ToRewards");
    player.Wait(0.3f);
    TapTwice(player, "NextRace");  // at once, while the rewards still count
    EXPECT_NE(LevelData::CurrentLevel(), first);
    const LevelData* second = LevelData::CurrentLevel();

    RideOn(player, SimulatedRider::kCareless);
    // Had the second tap counted too, the current level would have moved on again after it was
    // noted.
    EXPECT_EQ(LevelData::CurrentLevel(), second) << "two taps had begun two races";
    player.Press("ToRewards");
    player.Press("ToResults");
    player.Press("ToRewards");
    player.Press("NextRace");

    RideOn(player, SimulatedRider::kGood);
    player.Press("ToRewards");
    // This time the rewards have finished counting before he goes on, unlike in the first round.
    player.Wait(8);
    player.Press("NextRace");

    RideOn(player, SimulatedRider::kGood);
    player.Press("ToRewards");
    player.Press("RewardsPage/BackToMenu");
    player.Settle();
    EXPECT_TRUE(Player::AtHome());

    player.Race();
    // Race() ends on the results, so these two steps back are taken from there, and the way home
    // must still work afterwards.
    player.Back();
    player.Back();
    player.Settle();
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, ARaceFillsTheMissionsOfHisTeam) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.Race();
    player.Press("ToRewards");
    player.Wait(3);
    player.Press("JoinTeam");
    player.Settle();
    EXPECT_TRUE(player.Exists("TeamList/TeamRow")) << "the way to a team";
    // Founded on the server at the end of this run; the next one starts as a member and can fill
    // missions.
    player.Post("/api/team/create", R"({"teamName":"Mudlarks","description":"","teamIcon":{"id":"FLAG"}})");
  });
  phone.Play([](Player& player) {
    player.Race();
    player.Press("ToRewards");
    player.Wait(6);
    auto team = player.Fetch<TeamsTrack>("/api/team");
    // The least advanced comes first.
    std::ranges::stable_sort(team.progress->missions, MissionProgress::MissionProgressComparer());
    // Missions to which he has given nothing are dropped. Erasing keeps the sorted order, so the
    // first one left is the one the page should show, as in "3/10" for 3 of 10.
    std::erase_if(team.progress->missions, [](const MissionProgress& each) { return each.contributed == 0; });
    ASSERT_FALSE(team.progress->missions.empty());
    const MissionProgress& first = team.progress->missions.front();
    EXPECT_EQ(player.TextOf("Content/TeamMission/Bar/Count"),
              std::to_string(first.current) + "/" + std::to_string(first.target));
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, AVideoDoublesThePrizeOfARaceOnce) {
  Phone phone(server, Phone::Owner::Seasoned);
  // The consent is given in a run of its own, so the next one has it from the start.
  phone.Play([](Player&) { Consents::SetBool(Consents::FUNCTIONALITY_SDKS, true); });
  phone.Play([](Player& player) {
    int before = Cash();
    player.Race();
    // The prize is measured, not assumed. If 1000 became 1200, the page must say 200, and after
    // the video there must be 1400 in all and 400 on the page.
    int prize = Cash() - before;
    ASSERT_GT(prize, 0);
    player.Press("ToRewards");
    player.Wait(3);
    EXPECT_EQ(player.TextOf("SOFT_CURRENCY/Number"), std::to_string(prize));
    player.Press("Double");
    player.WaitFor("Video");
    player.WaitUntilGone("Video");
    player.Settle();
    EXPECT_EQ(Cash(), before + 2 * prize);
    player.Wait(3);
    EXPECT_EQ(player.TextOf("SOFT_CURRENCY/Number"), std::to_string(2 * prize));
    EXPECT_FALSE(player.Exists("Double"));

    std::optional<PurchaseResponse> answer;
    // The button is gone, so the script asks the service directly for the same placement. A second
    // claim must come back with an error.
    AdService::Async_GetRewardsForAd(*NetworkClient::Instance(),
                                     *RaceEvent::Current()->RaceRewardsPvp->adPlacement,
                                     [&](const PurchaseResponse& given) { answer = given; });
    // The answer arrives by callback some frames later, and reading the optional before that would
    // find it empty.
    player.WaitUntil([&] { return answer.has_value(); }, "the answer");
    EXPECT_TRUE(answer->error.has_value());
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, AVideoThatIsClosedEarlyDoublesNothingNorDoesTheNextOne) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player&) { Consents::SetBool(Consents::FUNCTIONALITY_SDKS, true); });
  phone.Play([](Player& player) {
    player.Race();
    int cash = Cash();
    player.Press("ToRewards");
    player.Press("Double");
    player.WaitFor("Video");
    // Sixty steps into the video he closes it, before its end.
    player.Step(60);
    player.Press("Video/Close");
    player.Settle();
    while (Fuel::ConsumeFuel()) continue;
    // The tank has been emptied, so the way to the next race leads through the prompt for fuel and
    // its video.
    player.Press("NextRace");
    player.Press("FuelPrompt/Video");
    player.WaitFor("Video");
    player.WaitUntilGone("Video");
    player.GoToTheStart();
    // The second video was watched to its end and paid in fuel. Neither the game nor the server
    // may have added the doubling that the first one missed.
    EXPECT_EQ(Cash(), cash);
    EXPECT_EQ(player.RecordOnServer().GetCurrency("SOFT_CURRENCY"), cash);
  });
}

// The crate of boosters on the track of rewards has some for cash and some for tech points.
TEST_F(Journey, ABoosterAddsToThePrizeAndIsUsedUp) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) { player.Earn("LOOTBOX_BOOSTERS"); });
  phone.Play([](Player& player) {
    player.GoHome();
    const int boosters = BoosterData::GetOneShotBoosterCount("SOFT_CURRENCY");
    ASSERT_GT(boosters, 0);
    for (int race = 1; race <= 2; ++race) {
      const int before = Cash();
      // Only the first race starts from the main page. The second follows from "NextRace" at the
      // foot of the loop.
      if (race == 1) player.Press("Race");
      RideOn(player, SimulatedRider::kGood);
      player.Press("ToRewards");
      player.Wait(4);
      const int prize = std::stoi(player.TextOf("SOFT_CURRENCY/Number"));
      EXPECT_EQ(player.TextOf("SOFT_CURRENCY/Booster/Plus"), "+" + std::to_string(prize));
      // The booster adds the prize once more: with a prize of 120 the page shows "+120" and the
      // cash grows by 240.
      EXPECT_EQ(Cash(), before + 2 * prize);
      // One is used for each race, so 3 at first become 2 and then 1. The count on the server is
      // compared after both.
      EXPECT_EQ(player.TextOf("CashBooster/Count"), std::to_string(boosters - race));
      player.Press("NextRace");
    }
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
    EXPECT_EQ(*player.RecordOnServer().boosters.oneShot.Find("SOFT_CURRENCY"), boosters - 2);
  });
}

// No to the workshop, a look at the empty page of rewards, and the same duel again.
TEST_F(Journey, ALostDuelCanBeTriedAgainAtOnce) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.GoToTheMap();
    player.Press("Story/Plate", 30);
    player.Press("StoryPanel/Panel/Race");
    std::string level;
    for (int attempt = 0; attempt < 2; ++attempt) {
      player.GoToTheStart();
      if (attempt > 0) {
        // On the second attempt the level must be the one noted on the first; on the first there
        // is nothing to compare with yet.
        EXPECT_EQ(RaceEvent::Current()->Level->id, level);
      }
      level = RaceEvent::Current()->Level->id;
      player.Ride(SimulatedRider::kPlain, 8);
      // The long stop halfway costs him the duel, though he still reaches the finish.
      player.Wait(60);  // to admire the view
      ASSERT_TRUE(player.Ride());
      player.WaitFor("MentorDialog/Continue", 20);
      player.Press("MentorDialog/Continue");  // ends the typing
      // The dialog may already have closed after the first press, and pressing a button that isn't
      // there would fail the journey.
      if (player.Exists("MentorDialog/Continue")) player.Press("MentorDialog/Continue");
      player.Press("ToRewards", 10);
      player.Wait(6);  // until the question is written out
      player.Press("MentorDialog/No");
      player.Wait(1);
      EXPECT_FALSE(player.Exists("Ways/Continue"));
      player.Press("Ways/Restart");
    }
    // The second "Restart" has begun a third try, which he leaves at the start.
    player.GoToTheStart();
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, ALostDuelLeadsThroughTheWorkshopToAnotherTry) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.GoToTheMap();
    player.Press("Story/Plate", 30);
    player.Press("StoryPanel/Panel/Race");
    player.GoToTheStart();
    // Copied as a string, because the current event may be another one after the workshop.
    std::string level = RaceEvent::Current()->Level->id;
    player.LoseAndUpgrade();
    player.GoToTheStart();
    EXPECT_EQ(RaceEvent::Current()->Level->id, level);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

}  // namespace
}  // namespace journeys
