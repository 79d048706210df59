/*
 * Plays the duels of the story and the acts of the storyline as a player would, pressing parts of
 * the screen by their path and comparing the game's record with the server's. A run is one Play of
 * a Phone, and what one run leaves on the server is what the next one starts from. That is why
 * progress made without riding is prepared in a first run and looked at in a second. Helpers win
 * missions or tap a reward away, while the tests check the panels, the gold, and which mission
 * comes next.
 */
#include "engine/input/input.h"
#include "engine/ui/reach.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/menus/map/drag_plane.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

using game::SceneLoader;

TEST_F(Journey, ADuelOfTheStoryIsWonAndTheNextOneWaits) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.GoToTheMap();
    player.Press("Story/Plate");
    player.WaitFor("StoryPanel/Panel");
    player.Back();  // the panel's
    EXPECT_FALSE(Player::Exists("StoryPanel/Panel"));
    EXPECT_TRUE(SceneLoader::IsMapSceneLoaded());
    player.Wait(0.5f);
    player.Press("Story/Plate");
    player.Press("StoryPanel/Panel/Race");
    player.GoToTheStart();
    ASSERT_TRUE(player.Ride(game::SimulatedRider::kGood));
    player.WaitFor("Results", 40);
    player.Settle();
    EXPECT_EQ(Player::Record().story.currentMission, "DESERT_2");
    EXPECT_EQ(player.Disagreement(), "");

    // There may be no dialog at all, or several in a row. The second of waiting lets the next one
    // appear before the condition is asked again.
    while (Player::Exists("ContinueRow/Continue")) {  // the loser has something to say
      player.Press("ContinueRow/Continue");
      player.Wait(1);
    }
    player.Press("ToRewards");
    player.Press("RewardsPage/Panel/Ways/BackToMenu");
    player.WaitFor("StoryPanel/Panel", 40);
    EXPECT_TRUE(player.TextOf("StoryPanel/Panel/Head/Place").ends_with("Race 2"));
  });
  // A fresh start has to show the same progress, with no panel left open, and a single Back must
  // lead home.
  phone.Play([](Player& player) {
    player.GoToTheMap();
    EXPECT_FALSE(Player::Exists("StoryPanel/Panel"));
    EXPECT_EQ(Player::Record().story.currentMission, "DESERT_2");
    player.Back();
    player.Settle();
    EXPECT_TRUE(Player::AtHome());
  });
}

// Past the screens. The game learns of it when it next starts.
void WinAllButTheLastDuelOfTheAct(Player& player) {
  const std::vector<PvERaceMission>& missions =
      DataContext::Current().tables->pveRaces->acts.front().missions;
  // The last two entries stay open: the final duel and the box behind it. With six entries i runs
  // from 0 to 3, so four are won and the panel then says Race 5. Adding to i, instead of
  // subtracting from the unsigned size, keeps a list shorter than two from wrapping round to a
  // huge bound.
  for (size_t i = 0; i + 2 < missions.size(); ++i)
    player.WinWithoutRiding("PVE_STORY&gameModeParam=" + missions[i].id, missions[i].constraints.sceneName);
}

TEST_F(Journey, AnActEndsWithALostDuelAWonOneAndABox) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.GoHome();
    WinAllButTheLastDuelOfTheAct(player);
  });
  phone.Play([](Player& player) {
    player.GoToTheMap();
    const auto& land = *Scenes::FindComponent<DragPlane>();
    const Vec2 before = land.Place();
    player.Drag({200, 500}, {200, 600}, 30);
    player.Wait(1);
    // Any real movement will do; the distance need not match the 100 pixels of the drag.
    EXPECT_GT((land.Place() - before).Length(), 1);
    Input::InjectWheel(3);
    player.Wait(1);
    Input::InjectWheel(-3);
    player.Wait(1);
    player.Press("DESERT/Story/Plate");
    EXPECT_TRUE(player.TextOf("StoryPanel/Panel/Head/Place").ends_with("Race 5"));
    player.Press("StoryPanel/Panel/Race");

    player.GoToTheStart();
    player.LoseAndUpgrade();

    // The lost duel is still the current one, so it is ridden a second time after the upgrade.
    player.GoToTheStart();
    ASSERT_TRUE(player.Ride(SimulatedRider::kGood));
    player.WaitFor("MentorDialog/Continue", 20);
    player.Wait(5);
    player.Press("MentorDialog/Continue");
    player.Press("ToRewards", 10);
    player.Press("RewardsPage/Panel/Ways/BackToMenu", 10);

    player.WaitFor("StoryPanel/Panel", 40);
    player.Settle();
    player.Back();  // the panel's
    EXPECT_FALSE(Player::Exists("StoryPanel/Panel"));
    EXPECT_TRUE(SceneLoader::IsMapSceneLoaded());
    player.Wait(0.5f);
    // Read after the duel has been paid for, so that the gain checked below is the box's.
    const int gold = Gold();
    player.Press("DESERT/Story/Plate");
    player.Press("StoryPanel/Panel/Race");  // now it claims the box
    player.Settle();
    // Taps whatever target comes last until the next land has its plate. The limit of 30 turns a
    // screen that never yields into failed checks below instead of an endless loop.
    for (int taps = 0; taps < 30 && !Player::Exists("FOREST/Story/Plate"); ++taps) {
      player.Tap(Player::Targets().back().pixel);
      player.Wait(1);
    }
    EXPECT_FALSE(Player::Exists("StoryPanel/Panel"));
    EXPECT_FALSE(Player::Exists("DESERT/Story"));
    EXPECT_GE(Gold(), gold + 20);
    EXPECT_EQ(Player::Record().story.currentMission, "FOREST_1");
    EXPECT_EQ(player.Disagreement(), "");
    player.Back();
    player.Settle();
    EXPECT_TRUE(Player::AtHome());
  });
}

// Until the act is celebrated.
void ClaimTheStorylinesBox(Player& player) {
  player.Press("STORYLINE/Storyline/Plate");
  player.Press("Storyline/Content/Safe/Column/Bottom/Race");
  player.Settle();
  // Running out of taps is not reported here; the callers notice when they read the title of the
  // celebration.
  for (int taps = 0; taps < 30 && !Player::Exists("Celebration"); ++taps) {
    player.Tap(Player::Targets().back().pixel);
    player.Wait(1);
  }
}

TEST_F(Journey, AnActOfTheStorylineEndsWithItsBox) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.GoHome();
    // Two steps bring the first act to its box, which the next run claims without a race.
    player.Bot("advance storyline");
    player.Bot("advance storyline");
  });
  phone.Play([](Player& player) {
    player.GoToTheMap();
    const int gold = Gold();
    ClaimTheStorylinesBox(player);
    EXPECT_EQ(player.TextOf("Celebration/Title"), "Act 1 complete!");
    player.Press("Celebration/Close");
    EXPECT_GE(Gold(), gold + 10);
    EXPECT_EQ(Player::Record().storyline.currentMission, "TOUR_2_1");
    EXPECT_EQ(player.Disagreement(), "");
    player.Back();  // the storyline's screen
    EXPECT_FALSE(Player::Exists("Storyline/Content"));
    player.Press("STORYLINE/Storyline/Plate");
    player.Wait(1);
    // The place is looked up once, because the button may be gone by the second tap. That tap must
    // not fall through to the map and leave it as well.
    const Vec2 back = *Reach::PlaceOf(Player::Get("Storyline/Content/Safe/PageHeader/Back"));
    for (int i = 0; i < 2; ++i) player.Tap(back);
    player.Settle();
    EXPECT_FALSE(Player::Exists("Storyline/Content"));
    EXPECT_TRUE(SceneLoader::IsMapSceneLoaded());
  });
}

TEST_F(Journey, TheNextSideStoryOpensWhereTheLastOneEnds) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.GoHome();
    player.Post("/api/dev/shop/bikes");
    // The server's record is asked after each step, so the number of missions in the acts does not
    // matter here.
    while (player.RecordOnServer().storyline.currentMission != "TOUR_3_REWARD")
      player.Bot("advance storyline");
  });
  phone.Play([](Player& player) {
    player.GoToTheMap();
    ClaimTheStorylinesBox(player);
    EXPECT_EQ(player.TextOf("Celebration/Title"), "Act 3 complete!");
    player.Press("Celebration/Close");
    EXPECT_EQ(Player::Record().storyline.currentMission, "POST_1_1");
    for (const char* shown : {"Express post", "Dalen"})
      EXPECT_NE(Player::Tree().find(shown), std::string::npos) << shown;
    EXPECT_EQ(player.Disagreement(), "");
  });
}

}  // namespace
}  // namespace journeys
