/*
 * Buys, upgrades and paints bikes through the garage's own buttons, then checks prices, the chosen
 * bike and the server's record. Amounts are read before the first press and compared after the
 * last, so a payment that is made twice or not at all shows up. Several tests tap faster than the
 * garage can follow, close the game early or let a price run out while its tag is on the screen.
 * Where a bike or a paint job is revealed, the reveal must be gone before the next press.
 */
#include "engine/ui/reach.h"
#include "game/backend/player_data_service.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_context.h"
#include "game/garage/bikes/garage_page.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/services/purchases_service.h"
#include "game/ui/ui_bank.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

// Both stand in the tree KTM_1, whose points TechPoints reads. The paint jobs are named after the
// bike, with a suffix.
const std::string kFirst = "BIKE_TIER_1_KTM_125XC", kSecond = "BIKE_TIER_1_KTM_85SX";

// Reads the record anew on each call, so the values before and after a tap can be compared.
int TechPoints() { return Player::Record().techTrees["KTM_1"].techPoints; }

// Unlocking takes tech points and buying takes cash. The test keeps the two steps apart and checks
// that neither pays for the other.
TEST_F(Journey, TheSecondBike) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    player.GoHome();
    // Counts points and not races, so a race that brings none only makes the loop longer.
    while (TechPoints() < 60) {  // three wins
      player.Race(SimulatedRider::kGood);
      player.GoHome();
    }
    player.Bot("add cash 500");
  });
  phone.Play([](Player& player) {
    player.GoHome();  // a present may wait in front of it
    int cash = Cash(), techPoints = TechPoints();
    EXPECT_EQ(Player::TextOf("TechPoints/Safe/Strip/Ridgeline/Price"), "/60") << "what they are for";
    player.Press("GARAGE");
    player.Press("Ridgeline");
    auto tapTwice = [&player] {
      player.Wait(1);
      // The place is looked up once for both taps, so the second lands on the same spot whatever
      // the first has opened.
      const Vec2 card = *Reach::PlaceOf(Player::Get("Tree/" + kSecond));
      for (int i = 0; i < 2; ++i) player.Tap(card);
    };
    tapTwice();  // shows its price
    EXPECT_EQ(TechPoints(), techPoints);
    // Two quick taps count as one step: 60 points go, not 120, and the cash stays, so the second
    // tap hasn't bought the bike either.
    tapTwice();  // unlocks it
    EXPECT_EQ(TechPoints(), techPoints - 60);
    EXPECT_EQ(Cash(), cash);
    player.Press("Tree/" + kSecond);  // buys it
    player.Press("BikeReveal/Content/Front/Safe/Collect");
    player.WaitUntil([] { return !BikeUnlockView::Visible(); }, "the garage");
    EXPECT_EQ(Cash(), cash - 500);
    EXPECT_EQ(Player::Record().recentBike, kSecond);
    EXPECT_EQ(player.Disagreement(), "");
    player.Press("Tabs/Bikes");
    // Back to the first bike, so that choosing the second one before the race really changes
    // something.
    player.Press("Shelf/Bikes/" + kFirst);
    player.GoHome();

    player.Press("Race");
    player.Press("Shelf/Bikes/" + kSecond, 40);
    player.GoToTheStart();
    ASSERT_TRUE(player.Ride());
    player.WaitFor("Results", 40);
    EXPECT_EQ(player.RecordOnServer().recentBike, kSecond);
    // The reputation has to go to the bike picked just before the start, not to the one that was
    // chosen in the garage.
    EXPECT_GT(player.RecordOnServer().bikes[kSecond].bikeReputation, 0) << "the result is that bike's";
    EXPECT_EQ(player.Disagreement(), "");
  });
}

// Two steps are bought and a paint job is tried on when the game is closed.
TEST_F(Journey, TheWorkshopIsLeftInAHurry) {
  // The first block ends right after its last press, without settling. The second starts the game
  // again and sees what was kept.
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.Press("GARAGE");
    player.Press("Foot/Upgrade");
    player.Press("PartPanel/Upgrade");
    player.Press("Sheet/Tabs/Tires");
    player.Press("PartPanel/Upgrade");
    // Only tried on, not bought, so it must not be found as the selected skin afterwards.
    player.Press("Paints/" + kFirst + "_GLACIER");
  });
  phone.Play([](Player& player) {
    const BikeUpgradeProgress& levels = Player::Record().bikeUpgrades[kFirst];
    EXPECT_EQ(levels.engineLevel, 1);
    EXPECT_EQ(levels.tiresLevel, 1);
    EXPECT_EQ(Player::Record().bikes[kFirst].selectedSkin, "");
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, SeveralNewThingsInARow) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    // Counts the calls at the end: one for the whole row, not one for each thing shown.
    int ends = 0;
    using Unlock = BikeUnlockView::Unlock;
    // Bikes and paint jobs are given as two lists that belong together. Three of one and two of
    // the other make no row at all.
    EXPECT_TRUE(Unlock::CreateUnlocks({"A", "B", "C"}, {"a", "b"}).empty());
    BikeUnlockView::Show(Unlock::CreateUnlocks({kFirst, kSecond}, {"", kSecond + "_GLACIER"}), 0,
                         [&] { ++ends; });
    player.Press("BikeReveal/Content/Front/Safe/Collect");
    player.WaitFor("Words/Perk");  // the paint job's
    player.Wait(2);                // until then the key hurries its entrance
    player.Back();
    player.WaitUntil([] { return !BikeUnlockView::Visible(); }, "the menu");
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(Player::Record().recentBike, kSecond);
    // The view has to give the screen back to the main camera when it closes.
    EXPECT_TRUE(Camera::Main() && Camera::Main()->IsActive());
  });
}

// Each tap asks for another bike before the last one is ready. What counts is the last tap, both
// in the record and on the stage.
TEST_F(Journey, TenTapsInASecondEndOnTheLastBike) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.Press("GARAGE");
    player.Press("Bikes/" + kSecond);
    auto middle = [&](const std::string& bike) {
      return UiRect::Of(player.Get("Bikes/" + bike)).OnScreen().Center();
    };
    // Both places are worked out beforehand, so that nothing delays the taps between them.
    const Vec2 places[] = {middle(kFirst), middle(kSecond)};
    // Even turns tap the first bike and odd ones the second, so the tenth, with i = 9, ends on the
    // second.
    for (int i = 0; i < 10; ++i) player.Tap(places[i % 2]);
    player.Settle();
    player.Wait(1);
    EXPECT_EQ(Player::Record().recentBike, kSecond);
    AvatarSet* stage = GaragePage::CombinerTarget();
    const BikeSkinData* skin = BikeSkinData::FindDefaultSkinForBike(BikeData::Find(kSecond));
    // A different number of parts would mean that a piece of the new bike is missing or one of the
    // other bike was left on the stage.
    EXPECT_EQ(stage->FindSubset(AvatarSubsetType::Bike)->avatarInfo->boundTargets().size(),
              skin->avatarAssembly.assemblyPoints.size());
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, APaintJobForGold) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    int gold = Gold();
    player.Press("GARAGE");
    player.Press("Foot/Upgrade");
    player.Press("Paints/" + kFirst + "_GLACIER");
    player.Press("Buy/Gold");
    player.Press("BikeReveal/Content/Front/Safe/Collect");
    player.WaitUntil([] { return !BikeUnlockView::Visible(); }, "the workshop");
    player.Press("UpgradeView/Close");
    player.GoHome();
    EXPECT_EQ(Gold(), gold - 20);
    // Buying also puts the paint on: he never selects it in a step of its own.
    EXPECT_EQ(player.RecordOnServer().bikes[kFirst].selectedSkin, kFirst + "_GLACIER");
    EXPECT_EQ(player.Disagreement(), "");
  });
}

// The price in store tokens is reduced, and a perk stands beside it.
TEST_F(Journey, APaintJobForTokens) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    const std::string paint = kFirst + "_NIGHTFALL";
    int tokens = Player::Record().GetCurrency("TOKEN_STORE_CURRENCY");
    // Asked for before the purchase, as the reduced price isn't a fixed number.
    int price = BikeSkinData::Find(paint)->PriceToPay("TOKEN_STORE_CURRENCY");
    player.Press("GARAGE");
    player.Press("Foot/Upgrade");
    player.Press("Paints/" + paint);
    player.Press("Buy/Tokens");
    player.Press("BikeReveal/Content/Front/Safe/Collect");
    player.WaitUntil([] { return !BikeUnlockView::Visible(); }, "the workshop");
    player.Press("UpgradeView/Close");
    player.GoHome();
    EXPECT_EQ(Player::Record().GetCurrency("TOKEN_STORE_CURRENCY"), tokens - price);
    EXPECT_EQ(player.RecordOnServer().bikes[kFirst].selectedSkin, paint);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

// The shop offers it for less until midnight, and he looks at it for longer.
TEST_F(Journey, PaintCostsWhatItsTagSaysAlsoAfterMidnight) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    const PurchasesItem* offer = nullptr;
    // Takes the last offer whose paint job is reduced now. Without one there is no price that
    // could change at its end.
    for (const PurchasesItem* item : PurchasesService::PurchasesData()->FindAllItems())
      if (item->contents.bikeSkin &&
          BikeSkinData::Find(item->contents.bikeSkin->id)->DiscountPercentage() > 0)
        offer = item;
    ASSERT_TRUE(offer);
    const BikeSkinData& paint = *BikeSkinData::Find(offer->contents.bikeSkin->id);
    const int64_t end = offer->expirationTime;
    // The workshop shows the paint jobs of the recent bike, so the offer's bike has to be that
    // one.
    Player::Record().SetRecentBike(BikeData::Find(paint.bikeId));
    player.Press("GARAGE");
    player.Press("Foot/Upgrade");
    player.ScrollAndPress("Paints/" + paint.id);
    // Reads what the screen says, not what the data says. The two differ once the offer has run
    // out.
    auto tag = [] { return std::stoi(Player::TextOf("Buy/Tokens/Amount")); };
    auto tokens = [] { return Player::Record().GetCurrency("TOKEN_STORE_CURRENCY"); };
    const int before = tokens(), reduced = tag();
    EXPECT_EQ(reduced, paint.PriceToPay("TOKEN_STORE_CURRENCY"));
    // Five seconds past the end of the offer, while the page stays open with the old tag.
    player.LetPassOnServer(end - DataContext::Current().Now() + 5);
    player.Settle();
    // If the price were still the same, the presses below would prove nothing.
    ASSERT_NE(paint.PriceToPay("TOKEN_STORE_CURRENCY"), reduced);
    // Say the tag reads 80 and the price is now 100: this press takes nothing and changes the tag
    // to 100, and the next one takes 100.
    player.Press("Buy/Tokens");
    EXPECT_EQ(tokens(), before) << "first he is told the new price";
    const int price = tag();
    player.Press("Buy/Tokens");
    EXPECT_EQ(tokens(), before - price);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, TheNextRankRaisesEveryStatistic) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.Press("GARAGE");
    player.Press("Foot/Upgrade");
    player.Press("Sheet/Tabs/RankTab");
    for (BikePerformanceBar* bar : player.Get("Sheet/Performance").FindAllInChildren<BikePerformanceBar>()) {
      // The name must sit inside its own bar, or the colour checked next could be that of another
      // bar.
      EXPECT_EQ(bar->statNameText->object().FindInParents<BikePerformanceBar>(), bar);
      EXPECT_EQ(bar->statNameText->color, UIBank::FindColor("STAT_BAR_HIGHLIGHT"));
      EXPECT_TRUE(bar->extraAmountText->object().IsActive());
    }
  });
}

}  // namespace
}  // namespace journeys
