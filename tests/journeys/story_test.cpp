#include "game/foundation/scene_loader.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

using game::SceneLoader;

void OpenTheMap(Player& player) {
  player.GoHome();
  player.Press("Challenges");
  player.WaitUntil(SceneLoader::IsMapSceneLoaded, "the map");
  player.Settle();
}

TEST_F(Journey, ADuelOfTheStoryIsWonAndTheNextOneWaits) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    OpenTheMap(player);
    player.Press("Story/Plate");
    player.WaitFor("StoryPanel/Panel");
    player.Back();  // the panel's
    EXPECT_FALSE(Player::Exists("StoryPanel/Panel"));
    EXPECT_TRUE(SceneLoader::IsMapSceneLoaded());
    player.Wait(0.5f);
    player.Press("Story/Plate");
    player.Press("StoryPanel/Panel/Race");
    player.WaitUntil(Player::AtTheStart, "the start");
    ASSERT_TRUE(player.Ride(game::SimulatedRider::kGood));
    player.WaitFor("Results", 40);
    player.Settle();
    EXPECT_EQ(Player::Record().story.currentMission, "DESERT_2");
    EXPECT_EQ(player.Disagreement(), "");

    while (Player::Exists("ContinueRow/Continue")) {  // the loser has something to say
      player.Press("ContinueRow/Continue");
      player.Wait(1);
    }
    player.Press("ToRewards");
    player.Press("RewardsPage/Panel/Ways/BackToMenu");
    player.WaitFor("StoryPanel/Panel", 40);
    EXPECT_TRUE(player.TextOf("StoryPanel/Panel/Head/Place").ends_with("Race 2"));
  });
  phone.Play([](Player& player) {
    OpenTheMap(player);
    EXPECT_FALSE(Player::Exists("StoryPanel/Panel"));
    EXPECT_EQ(Player::Record().story.currentMission, "DESERT_2");
    player.Back();
    player.Settle();
    EXPECT_TRUE(Player::AtHome());
  });
}

TEST_F(Journey, AnActOfTheStorylineEndsWithItsBox) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.GoHome();
    player.Bot("advance storyline");
    player.Bot("advance storyline");
  });
  phone.Play([](Player& player) {
    OpenTheMap(player);
    const int gold = Player::Record().GetCurrency("HARD_CURRENCY");
    player.Press("STORYLINE/Storyline/Plate");
    player.Press("Storyline/Content/Safe/Column/Bottom/Race");
    player.Settle();
    for (int taps = 0; taps < 30 && !Player::Exists("Celebration"); ++taps) {
      player.Tap(Player::Targets().back().pixel);
      player.Wait(1);
    }
    EXPECT_EQ(player.TextOf("Celebration/Title"), "Act 1 complete!");
    player.Press("Celebration/Close");
    EXPECT_GE(Player::Record().GetCurrency("HARD_CURRENCY"), gold + 10);
    EXPECT_EQ(Player::Record().storyline.currentMission, "TOUR_2_1");
    EXPECT_EQ(player.Disagreement(), "");
    player.Back();  // the storyline's screen
    EXPECT_FALSE(Player::Exists("Storyline/Content"));
    EXPECT_TRUE(SceneLoader::IsMapSceneLoaded());
  });
}

}  // namespace
}  // namespace journeys
