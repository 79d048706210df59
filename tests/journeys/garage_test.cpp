#include "game/garage/bikes/bike_upgrade_view.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

const std::string kFirst = "BIKE_TIER_1_KTM_125XC", kSecond = "BIKE_TIER_1_KTM_85SX";

int Cash() { return Player::Record().GetCurrency("SOFT_CURRENCY"); }
int TechPoints() { return Player::Record().techTrees["KTM_1"].techPoints; }

TEST_F(Journey, TheSecondBike) {
  Phone phone(server, Phone::Owner::New);
  phone.Play([](Player& player) {
    player.GoHome();
    while (TechPoints() < 60) {  // three wins
      player.Race(SimulatedRider::kGood);
      player.GoHome();
    }
    player.Bot("add cash 500");
  });
  phone.Play([](Player& player) {
    int cash = Cash(), techPoints = TechPoints();
    player.Press("GARAGE");
    player.Press("Ridgeline");
    player.Press("Tree/" + kSecond);  // shows its price
    EXPECT_EQ(TechPoints(), techPoints);
    player.Press("Tree/" + kSecond);  // unlocks it
    EXPECT_EQ(TechPoints(), techPoints - 60);
    player.Press("Tree/" + kSecond);  // buys it
    player.Press("BikeReveal/Content/Front/Safe/Collect");
    player.WaitUntil([] { return !BikeUnlockView::Visible(); }, "the garage");
    EXPECT_EQ(Cash(), cash - 500);
    EXPECT_EQ(Player::Record().recentBike, kSecond);
    EXPECT_EQ(player.Disagreement(), "");
    player.GoHome();
    player.Race();
    EXPECT_EQ(player.RecordOnServer().recentBike, kSecond);
  });
}

// Two steps are bought and a paint job is tried on when the game is closed.
TEST_F(Journey, TheWorkshopIsLeftInAHurry) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.Press("GARAGE");
    player.Press("Foot/Upgrade");
    player.Press("PartPanel/Upgrade");
    player.Press("Sheet/Tabs/Tires");
    player.Press("PartPanel/Upgrade");
    player.Press("Paints/" + kFirst + "_GLACIER");
    Scenes::FindComponent<BikeUpgradeView>()->OnAppQuit();
    player.Settle();
  });
  phone.Play([](Player& player) {
    const BikeUpgradeProgress& levels = Player::Record().bikeUpgrades[kFirst];
    EXPECT_EQ(levels.engineLevel, 1);
    EXPECT_EQ(levels.tiresLevel, 1);
    EXPECT_EQ(Player::Record().bikes[kFirst].selectedSkin, "");
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, APaintJobForGold) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    int gold = Player::Record().GetCurrency("HARD_CURRENCY");
    player.Press("GARAGE");
    player.Press("Foot/Upgrade");
    player.Press("Paints/" + kFirst + "_GLACIER");
    player.Press("Buy/Gold");
    player.Press("BikeReveal/Content/Front/Safe/Collect");
    player.WaitUntil([] { return !BikeUnlockView::Visible(); }, "the workshop");
    player.Press("UpgradeView/Close");
    player.GoHome();
    EXPECT_EQ(Player::Record().GetCurrency("HARD_CURRENCY"), gold - 20);
    EXPECT_EQ(player.RecordOnServer().bikes[kFirst].selectedSkin, kFirst + "_GLACIER");
    EXPECT_EQ(player.Disagreement(), "");
  });
}

}  // namespace
}  // namespace journeys
