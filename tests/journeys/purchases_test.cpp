/*
 * Plays purchases through to their awkward ends: the game killed midway, the server gone, the
 * store refusing, a video skipped. The common rule is that a price and its goods come together and
 * once, or not at all. A typical test notes gold and tech points, buys, interrupts, starts or
 * loads anew, lets unfinished purchases complete, and compares with the server's record. Plays run
 * in processes of their own, so one can be ended abruptly while the test goes on, and values pass
 * between them through Shared.
 */
#include <gmock/gmock.h>

#include "engine/core/preferences.h"
#include "engine/input/screen.h"
#include "game/data/player/fuel.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/services/ad_service.h"
#include "game/services/purchases_service.h"
#include "tests/journeys/journey.h"

namespace journeys {

namespace {

constexpr const char* kBox = "bundle.shop.box.tech";  // tech points for gold
constexpr int kPrice = 15;

// Starts a purchase as the shop would, with the price from the item's own data written as text.
// The id must be in the catalogue, as the item found is used without a check. The call merely
// begins the purchase; the test then presses what appears.
void Buy(const std::string& id) {
  const PurchasesItem* item = PurchasesService::PurchasesData()->FindItemById(id);
  PurchasesService::PurchaseHandler().BuyItem(*item, std::to_string(item->priceData.priceUnitValue));
}

int Gold(const PlayerData& player) { return player.GetCurrency("HARD_CURRENCY"); }
// Summed over all tech trees, so the tests needn't know which tree the box has put its points
// into.
int TechPoints(const PlayerData& player) {
  int points = 0;
  for (const auto& [id, tree] : player.techTrees) points += tree.techPoints;
  return points;
}

// The box must open first, or the loop would end before it began. Then the middle of the screen is
// tapped every half second until everything has been shown and the box closes.
void EmptyTheBox(Player& player) {
  player.WaitUntil([] { return LootboxController::LootboxOpen; }, "the box");
  while (LootboxController::LootboxOpen) {
    player.Tap(Screen::Size() * 0.5f);
    player.Wait(0.5f);
  }
  player.Settle();
}

// What an earlier run has left, as the menu does when a player comes home.
void CollectWhatWaits(Player& player) {
  // Goes on while something is waiting or under way. Claims are made one at a time: when none is
  // in progress, the loop's condition guarantees that the list isn't empty, so its first entry can
  // be taken. A claim may open a box, which has to be emptied before the next one.
  while (!Player::Record().unfinishedPurchases.empty() || PurchasesService::PurchaseInProgress()) {
    if (!PurchasesService::PurchaseInProgress())
      PurchasesService::ClaimUnfinishedPurchase(Player::Record().unfinishedPurchases[0]);
    if (LootboxController::LootboxOpen) EmptyTheBox(player);
    player.Wait(0.2f);
  }
  player.Settle();
}

// Ends the process on the spot: no destructors run and nothing is saved on the way out, much like
// a killed game. The exit status carries checksFailed(), so checks that failed before this moment
// aren't lost with the process.
[[noreturn]] void DropThePhone() { _exit(Phone::checksFailed()); }

// A name for the trace and the steps from the purchase's start to the point where the game is
// killed.
struct Moment {
  const char* name;
  void (*until)(Player&);
};

}  // namespace

TEST_F(Journey, AKilledGamePaysForABoxOnceAndGetsItOnceOrNeither) {
  // The moments go from early to late: before he agrees, right after it, when the box opens, and
  // when its contents have been shown. The result may differ between them, but the rule checked
  // below is the same.
  const Moment moments[] = {{"asked", [](Player& player) { player.WaitFor("Purchase/Ok"); }},
                            {"accepted", [](Player& player) { player.Press("Purchase/Ok"); }},
                            {"the box falls in",
                             [](Player& player) {
                               player.Press("Purchase/Ok");
                               player.WaitUntil([] { return LootboxController::LootboxOpen; }, "the box");
                             }},
                            {"all is shown", [](Player& player) {
                               player.Press("Purchase/Ok");
                               EmptyTheBox(player);
                             }}};
  Phone phone(server, Phone::Owner::Seasoned);
  struct Wealth {
    int gold, points;
  };
  Shared<Wealth> before;
  for (const Moment& moment : moments) {
    SCOPED_TRACE(moment.name);
    phone.Play([&](Player& player) {
      // All moments share one phone, so the account carries over from one to the next. Leftovers
      // are collected before the wealth is noted, or they would be counted as part of this
      // purchase.
      CollectWhatWaits(player);
      *before = {Gold(Player::Record()), TechPoints(Player::Record())};
      Buy(kBox);
      moment.until(player);
      DropThePhone();
    });
    phone.Play([&](Player& player) {
      CollectWhatWaits(player);
      // Read from the server after the new start has finished what was open, since the phone's own
      // numbers might be ahead of it.
      const PlayerData record = player.RecordOnServer();
      const int paid = before->gold - Gold(record), got = TechPoints(record) - before->points;
      // 15 gold for some points passes, and so does 0 gold for 0 points. 15 for nothing, points
      // for 0, or 30 gold for two boxes would all fail.
      EXPECT_TRUE((paid == kPrice && got > 0) || (paid == 0 && got == 0))
          << paid << " gold, " << got << " points";
      EXPECT_TRUE(record.unfinishedPurchases.empty());
      EXPECT_EQ(player.Disagreement(), "");
    });
  }
}

TEST_F(Journey, ACrateThatIsOpenDuringAReloadComesAgainByItself) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.GoHome();
    const int gold = Gold(Player::Record()), points = TechPoints(Player::Record());
    Buy(kBox);
    player.Press("Purchase/Ok");
    player.WaitUntil([] { return LootboxController::LootboxOpen; }, "the box");
    // The reload happens while the box is open. EmptyTheBox() then waits for a box that nobody
    // asks for again, so the test stops there if it doesn't come back by itself.
    EXPECT_EQ(player.Reload(), "");
    EmptyTheBox(player);
    const int got = TechPoints(Player::Record()) - points;
    EXPECT_GT(got, 0);
    EXPECT_EQ(gold - Gold(Player::Record()), kPrice);
    EXPECT_EQ(player.Disagreement(), "");
    // After the box has been emptied, a second reload must not bring it back. The five seconds
    // give it time to appear if it were still waiting, and the points must be the same as before.
    EXPECT_EQ(player.Reload(), "");
    player.Wait(5);
    EXPECT_FALSE(LootboxController::LootboxOpen) << "once is enough";
    EXPECT_EQ(TechPoints(Player::Record()) - points, got);
  });
}

// The game lives on, but hears nothing: it loads anew, and finds what the server has booked.
TEST_F(Journey, APurchaseWhoseAnswerNeverComesIsPaidOnceOrNotAtAll) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    // Whether the server stops just after or just before he agrees makes the difference. In the
    // first round the request may have been booked and the answer lost; in the second it can't
    // arrive at all.
    for (const bool heard : {true, false}) {
      SCOPED_TRACE(heard ? "the server has heard of it" : "the server was gone");
      player.GoHome();
      const int gold = Gold(Player::Record()), points = TechPoints(Player::Record());
      Buy(kBox);
      player.WaitFor("Purchase/Ok");
      if (!heard) player.server().Stop();
      player.Press("Purchase/Ok");
      if (heard) player.server().Stop();
      player.Wait(2);
      // The server is back before the game goes home, so that the game can load anew and learn
      // what was booked.
      player.server().Start();
      player.Settle();
      player.GoHome();
      CollectWhatWaits(player);
      const PlayerData record = player.RecordOnServer();
      const int paid = gold - Gold(record), got = TechPoints(record) - points;
      EXPECT_TRUE((paid == kPrice && got > 0) || (paid == 0 && got == 0))
          << paid << " gold, " << got << " points";
      EXPECT_EQ(player.Disagreement(), "");
    }
  });
}

TEST_F(Journey, RealMoneyIsCancelledFailsAndIsThenWorthItsGoldOnce) {
  constexpr const char* kPack = "bundle.gold.bag";
  constexpr int kWorth = 450;
  Phone phone(server, Phone::Owner::Seasoned);
  Shared<int> gold;
  phone.Play([&](Player& player) {
    *gold = Gold(Player::Record());
    Buy(kPack);
    // Cancelling and failing both leave the gold as it was, but they look different: his own
    // cancelling brings no message, a failure of the store does.
    player.Press("StoreSheet/Cancel");
    player.Settle();
    EXPECT_TRUE(PurchasesService::LastPurchaseFailed());
    EXPECT_FALSE(player.Exists("MessageBox/Ok")) << "he knows that he has cancelled";
    Buy(kPack);
    player.Press("StoreSheet/Fail");
    player.Press("MessageBox/Ok");
    EXPECT_EQ(Gold(player.RecordOnServer()), *gold);
    Buy(kPack);
    player.Press("StoreSheet/Buy");
    DropThePhone();  // paid, and nobody has been told
  });
  phone.Play([&](Player& player) {
    CollectWhatWaits(player);
    // The payment was made just before the process ended, so the gold comes from the claim at this
    // start, and comes once: 450 more than at the beginning.
    EXPECT_EQ(Gold(player.RecordOnServer()), *gold + kWorth);
    Buy(kPack);
    player.Press("StoreSheet/Buy");
    player.Settle();
    EXPECT_EQ(player.Disagreement(), "");
  });
  phone.Play([&](Player& player) {
    CollectWhatWaits(player);
    // Two packs have been paid for, which makes 900. A third start shows that neither of them is
    // claimed again.
    EXPECT_EQ(Gold(player.RecordOnServer()), *gold + 2 * kWorth);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

// He rides until the tank is empty, and on with what a video brings.
TEST_F(Journey, AVideoPutsFuelIntoTheEmptyTankOnce) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    auto left = [&player] {
      player.RecordOnServer();  // tells the time
      return Fuel::GetCurrentFuelValue().fuelLeft;
    };
    for (const char* button :
         {"Bar/Settings", "Scroll/Privacy", "PrivacyPanel/Panel/Choices", "Preferences/AllowAll"})
      player.Press(button);
    player.Wait(1);
    player.WaitUntil(Player::AtHome, "the menu");
    auto offered = [] { return AdService::IsVideoAvailable(AdService::OUT_OF_FUEL_VIDEO_PLACEMENT); };
    player.WaitUntil(offered, "a video");
    // Entering a race takes the can, so each round goes to the start and straight home again
    // without riding.
    while (left() > 0) {
      player.Press("Race");
      player.GoToTheStart();
      player.GoHome();
    }
    player.Press("Race");
    player.Press("FuelPrompt/Video");
    player.Wait(1);
    player.Press("Video/Close");  // skipped: worth nothing
    player.Settle();
    EXPECT_EQ(left(), 0);
    player.Press("Race");
    player.Press("FuelPrompt/Video");
    player.Wait(8);
    player.Settle();
    EXPECT_EQ(left(), 3);
    // The three cans behave like any others: one race leaves two.
    player.Race();
    EXPECT_EQ(left(), 2);
    EXPECT_EQ(player.Disagreement(), "");

    // He watches all others of the day on another device, and rides until the tank is empty.
    player.GoHome();
    // The video he watched above was the first of the day, so these four make it five. They are
    // booked with the server directly, past the game on this phone.
    for (int video = 2; video <= 5; ++video) player.Post("/api/ad/fuel?amount=3");
    // While the phone still counts a can, the server isn't asked. At zero, left() looks again
    // after hearing the time, as a can may have refilled meanwhile.
    while (Fuel::GetCurrentFuelValue().fuelLeft > 0 || left() > 0) {
      player.Press("Race");
      player.GoToTheStart();
      player.GoHome();
    }
    player.Press("Race");
    player.Press("FuelPrompt/Video");
    player.Wait(8);
    // The sixth video plays but is refused with a message. The prompt that comes next must no
    // longer offer one.
    player.Press("MessageBox/Ok");
    player.Press("Race");
    player.WaitFor("FuelPrompt/Close");
    EXPECT_FALSE(Player::Exists("FuelPrompt/Video"));
  });
}

// An update has taken the product off the shelves between his payment and the next start.
TEST_F(Journey, WhatThePlayerHasPaidForIsNotGivenUpWhenTheServerRefusesIt) {
  constexpr const char* kPending = "StorePurchases";
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player&) {
    // Plants a payment that the store has taken and the server hasn't heard of, for a product that
    // isn't sold. It is saved at once, so the next start finds it.
    Preferences::SetString(kPending,
                           R"([{"id":"com.kelvora.zelt.offer_gone","transactionId":"paid","receipt":"{}"}])");
    Preferences::Save();
  });
  phone.Play([](Player& player) {
    player.Wait(3);
    EXPECT_FALSE(Player::Exists("MessageBox/Title")) << "he isn't told anew at every start";
    player.GoHome();
    // The transaction must still be stored after the refused claim. Were it dropped, nothing would
    // be left to prove his payment.
    EXPECT_THAT(Preferences::GetString(kPending), testing::HasSubstr("paid"));
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, GoldFillsTheEmptyTankWhereItIsMissed) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    while (Fuel::ConsumeFuel()) continue;
    // The tank is empty by now, as fuel was consumed until there was none left to take. The gold
    // is noted before either way out of the prompt is tried.
    const int gold = Gold(Player::Record());
    player.Press("Race");
    player.Press("FuelPrompt/Shop");
    player.Settle();
    EXPECT_EQ(Player::Place(), "SHOP");
    player.GoHome();
    player.Press("Race");
    player.Press("FuelPrompt/Cans");
    player.Press("Purchase/Ok");
    player.Settle();
    // Less gold and more fuel is enough here; the price isn't fixed in this test. The last check
    // makes sure that the server has taken the same amount.
    EXPECT_LT(Gold(Player::Record()), gold);
    EXPECT_GT(Fuel::GetCurrentFuelValue().fuelLeft, 0);
    EXPECT_FALSE(Player::Exists("FuelPrompt/Cans"));
    EXPECT_EQ(Gold(player.RecordOnServer()), Gold(Player::Record()));
  });
}

TEST_F(Journey, WhatTheServerRefusesIsTakenBack) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    const int gold = Gold(Player::Record());
    // A copy of a real item under an id the server doesn't know: the phone can show and start the
    // purchase, and the server has to turn it down.
    PurchasesItem gone = *PurchasesService::PurchasesData()->FindItemById("bundle.consumable.fuel");
    gone.id = "bundle.consumable.gone";
    bool ended = false;
    // The end must be reported after a refusal too, or whoever waits for it would wait forever.
    // The flag lives until the play is over, so the callback may refer to it.
    gone.cb_PurchaseEnded = [&ended] { ended = true; };
    PurchasesService::PurchaseHandler().BuyItem(gone, "8");
    player.Press("Purchase/Ok");
    player.Press("MessageBox/Ok");
    player.Settle();
    EXPECT_TRUE(ended);
    EXPECT_EQ(Gold(Player::Record()), gold);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

}  // namespace journeys
