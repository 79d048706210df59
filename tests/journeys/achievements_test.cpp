#include "game/data/find.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/services/achievements_service.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

AchievementTrack OnServer(Player& player) {
  AchievementTrack state;
  EXPECT_TRUE(engine::FromJson(player.Fetch("/api/achievements"), state));
  return state;
}

const AchievementTrack& InGame() { return *AchievementsService::AchievementTrack(); }

TEST_F(Journey, UpgradesCompleteAnAchievementWhosePointsOpenABox) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.GoHome();
    player.Press("GARAGE");
    player.Press("Foot/Upgrade");
    for (int part = 0; part < 5; ++part) {
      player.Press("PartPanel/Upgrade");
      player.Wait(1);  // until the next step is shown
    }
    EXPECT_FALSE(Player::Exists("Cards/Achievement")) << "the server doesn't know yet";
    player.GoHome();
    player.WaitFor("Cards/Achievement/Check");
    EXPECT_EQ(Player::TextOf("Cards/Achievement/Points"), "5/5");
    EXPECT_TRUE(Player::Exists("Main/Achievements/Marker"));

    player.Press("Main/Achievements");
    const int points = InGame().score;
    player.Press("PARTS/Collect/Button");
    player.Settle();
    EXPECT_EQ(InGame().score, points + 5);
    EXPECT_EQ(Player::TextOf("PARTS/Bar/Label"), "5/25");
    player.Press("Tabs/Rewards");
    player.Press("Reward5/Collect");
    player.WaitUntil([] { return LootboxController::LootboxOpen; }, "the box");
    player.PutAwayRewards();
    EXPECT_EQ(Player::Place(), "ACHIEVEMENTS");

    player.Post("/api/achievements/claim?achievementId=PARTS&level=0");  // once more
    const AchievementTrack known = OnServer(player);
    for (const AchievementTrack* state : {&known, &InGame()}) {
      EXPECT_EQ(FindById(state->progress, "PARTS")->level, 1);
      EXPECT_EQ(state->score, points + 5);
      EXPECT_EQ(state->claimed, std::vector{5});
    }
    EXPECT_EQ(player.Disagreement(), "");
  });
}

}  // namespace
}  // namespace journeys
