/*
 * Plays through the choice of bikes between the menu and the race: when fuel is taken, and how
 * bikes are switched, upgraded and painted there. The tests come in by ToTheChoiceOfBikes and go
 * on by GoToTheStart. The upgrade and paint tests then look at the server's record and ride.
 */
#include "game/backend/requests/network_client.h"
#include "game/data/player/fuel.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/garage/selection/bike_selection_menu.h"
#include "game/race/game_session.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

void ToTheChoiceOfBikes(Player& player) {
  player.Press("Race");
  player.WaitFor("Ways/Start", 40);
  player.Settle();
}

TEST_F(Journey, FuelIsTakenWithTheRaceAndByNoOtherWayOut) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    const int full = player.FuelLeft();
    ToTheChoiceOfBikes(player);
    player.Back();
    player.Settle();
    ASSERT_TRUE(Player::AtHome());
    EXPECT_EQ(player.FuelLeft(), full);

    ToTheChoiceOfBikes(player);
    player.Press("Ways/Quit");
    player.Settle();
    ASSERT_TRUE(Player::AtHome());
    EXPECT_EQ(player.FuelLeft(), full);

    ToTheChoiceOfBikes(player);
    // The copy must be made before the loop, which empties the tank until ConsumeFuel refuses.
    const Fuel tank = Player::Record().fuel;
    while (Fuel::ConsumeFuel()) continue;
    // The fuel went without the menu's doing, so it has to look again before the start is pressed.
    BikeSelectionMenu::Instance()->RefreshGameMode();
    player.Press("Ways/Start");
    player.Press("FuelPrompt/Close");
    player.Wait(1);
    EXPECT_EQ(GameSession::SessionState(), GameSession::State::BikeSelection);
    Player::Record().fuel = tank;  // a can comes
    player.GoToTheStart();
    // Two visits that were broken off and one start refused for want of fuel cost nothing; only
    // the real start takes one.
    EXPECT_EQ(player.FuelLeft(), full - 1);
    EXPECT_EQ(BikeSelectionMenu::Instance(), nullptr) << "it has to make room for the race";
  });
}

TEST_F(Journey, TheLastOfManyBikesIsUpgradedAndRidden) {
  const std::string first = "BIKE_TIER_1_KTM_125XC", last = "BIKE_TIER_1_KTM_85SX";
  Phone(server, Phone::Owner::Seasoned).Play([&](Player& player) {
    ToTheChoiceOfBikes(player);
    // The taps alternate without a pause, the first on the last bike and the tenth on the first
    // one. The press after them decides, and a late answer to an earlier tap must not undo it.
    for (int tap = 0; tap < 10; ++tap) player.Press("Shelf/Bikes/" + (tap % 2 ? first : last));
    player.Press("Shelf/Bikes/" + last);
    EXPECT_EQ(Player::Record().recentBike, last);
    player.Wait(1);

    player.Press("Foot/Upgrade");
    player.Press("PartPanel/Upgrade");
    player.Press("UpgradeView/Close");
    player.GoToTheStart();
    EXPECT_EQ(player.RecordOnServer().bikeUpgrades[last].engineLevel, 1);
    EXPECT_EQ(player.RecordOnServer().recentBike, last);
    EXPECT_EQ(player.Disagreement(), "");
    EXPECT_TRUE(player.Ride());
  });
}

TEST_F(Journey, PaintThatIsBoughtBeforeARaceIsRevealedAndRidden) {
  const std::string bike = "BIKE_TIER_1_KTM_125XC", paint = bike + "_GLACIER";
  Phone(server, Phone::Owner::Seasoned).Play([&](Player& player) {
    ToTheChoiceOfBikes(player);
    player.Press("Shelf/Bikes/" + bike);
    player.Press("Foot/Upgrade");
    player.Press("Paints/" + paint);
    player.Press("Buy/Gold");
    player.Press("BikeReveal/Content/Front/Safe/Collect");
    // The reveal lies over the workshop, so its close button has to wait until the view is gone.
    player.WaitUntil([] { return !BikeUnlockView::Visible(); }, "the workshop");
    player.Press("UpgradeView/Close");
    player.GoToTheStart();
    EXPECT_EQ(player.RecordOnServer().bikes[bike].selectedSkin, paint);
    EXPECT_TRUE(player.Ride());
  });
}

}  // namespace
}  // namespace journeys
