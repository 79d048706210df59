/*
 * Walks through the shop as a buyer: opens tabs, touches cards, answers the questions that follow,
 * and compares money, goods and offers with the server. The helpers find blocks and cards by their
 * ids in the page itself, so a tab has to be opened and filled before its cards are touched. Many
 * tests use one start to hand out money and a later one to shop with it. Days and deadlines are
 * reached by moving the clock, after which the shop is entered again to see the new offers.
 */
#include <set>

#include "engine/input/screen.h"
#include "game/backend/player_data_service.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/find.h"
#include "game/data/rewards/growth.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/text/time_utils.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/garage/shop/full_screen_offer_page.h"
#include "game/garage/shop/shop_page.h"
#include "game/garage/shop/ui_shop_item_timer.h"
#include "game/menus/main/main_menu_manager.h"
#include "game/services/purchases_service.h"
#include "game/tabs/main_tabs.h"
#include "game/ui/pages_stack.h"
#include "game/ui/ui_extensions.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

using Focus = MenuRedirect::ShopFocusType;

constexpr int kDay = 24 * 60 * 60;

// Looked up anew on every call, so no test holds on to a page while menus are loaded again. The
// shop must have been opened before.
ShopPage& Shop() { return *PagesStack::Find<ShopPage>("SHOP"); }

// Searches the tabs whether they are in view or not, and the first that has the block wins. A
// missing block throws with its name, which tells more than a null pointer would.
ShopTabViewBase& TabWith(const std::string& block) {
  for (const ShopTabs::TabConfig& tab : Shop().shopTabs->tabs)
    if (tab.tabView->FindBlock(block)) return *tab.tabView;
  throw std::runtime_error("the shop has no " + block);
}

// Gives the cards as they stand now. Across a refill the tests keep the ids as strings and ask for
// the cards again; those that take the first card count on a block that isn't empty.
std::vector<UIShopItem*> CardsOf(const std::string& block) {
  return TabWith(block).FindBlock(block)->object().FindAllInChildren<UIShopItem>();
}

// As long as a tab is being filled.
void OpenTab(Player& player, ShopTabs::TabType type) {
  if (Shop().CurrentTab() != type)
    player.Press(type == ShopTabs::TabType::TokenStore ? "Tabs/TokenStore" : "Tabs/Default");
  // False also when no tab has this type, so the wait runs out instead of passing.
  auto filled = [type] {
    for (const ShopTabs::TabConfig& tab : Shop().shopTabs->tabs)
      if (tab.button->type == type) return tab.tabView->Visible();
    return false;
  };
  player.WaitUntil(filled, "the offers");
  player.Settle();
}

// Takes any named object within the block, a card as well as a button such as Reroll or Refresh.
void Touch(Player& player, const std::string& block, const std::string& name) {
  ShopTabViewBase& tab = TabWith(block);
  Object* object = tab.FindBlock(block)->object().Descendant(name);
  if (!object) throw std::runtime_error(block + " has no " + name);
  ScrollRectExtension::Ext_FocusToChild(*tab.scrollRect, UiRect::Of(*object));
  // The list must stand still before the place is measured, or the finger would land where the
  // card was. The steps let the new position reach the screen.
  tab.scrollRect->StopMovement();
  player.Step(3);
  player.Tap(UiRect::Of(*object).OnScreen().Center());
  player.Step(3);
}

// Says yes to whatever is asked, and looks at whatever is shown, until the shop is in front again.
void BuyAndUnpack(Player& player, const std::string& place = "SHOP") {
  const char* buttons[] = {"SpecialOffer/Content/Safe/Buy",         "Purchase/Ok",    "StoreSheet/Buy",
                           "BikeReveal/Content/Front/Safe/Collect", "Unlock/Collect", "MessageBox/Cancel"};
  // All of it must hold at once: the right page in front, no purchase under way, no box open and
  // none of the known buttons to be seen.
  auto quiet = [&] {
    return Player::Place() == place && !PurchasesService::PurchaseInProgress() &&
           !LootboxController::LootboxOpen && std::ranges::none_of(buttons, Player::Exists);
  };
  // The next question may come late, and a page that slides away catches touches until it is gone.
  for (int i = 0, quietFor = 0; i < 80 && quietFor < 3; ++i) {
    quietFor = quiet() ? quietFor + 1 : 0;
    // The order is a ranking: one button is pressed in a round, the first that exists, and the
    // search begins again since the press may have changed the page. Cancel in a message box comes
    // last.
    for (const char* button : buttons)
      if (Player::Exists(button)) {
        player.Press(button);
        break;
      }
    if (LootboxController::LootboxOpen) player.Tap(Screen::Size() * 0.5f);
    player.Wait(0.5f);
  }
  player.Settle();
  EXPECT_TRUE(quiet()) << Player::Place();
}

// Somebody with money and without things.
void Enrich(Player& player) {
  player.GoHome();
  for (const char* grant : {"currencies", "techpoints"}) player.Post(std::string("/api/dev/shop/") + grant);
}

}  // namespace

TEST_F(Journey, OneOfEachKindOfCardIsBought) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play(Enrich);
  phone.Play([](Player& player) {
    player.Press("SHOP");
    std::set<std::string> bought;
    for (ShopTabs::TabType type : {ShopTabs::TabType::Default, ShopTabs::TabType::TokenStore}) {
      OpenTab(player, type);
      // A copy, as the purchases within the loop may change the list that is being walked.
      const PurchasesData shop = *PurchasesService::PurchasesData();
      for (const PurchasesBlock& block : shop.blocks) {
        // Blocks marked TOKEN_STORE are bought on that tab, all others on the default one, so
        // every touch finds its card in the open tab.
        if (block.hidden || (block.tab == "TOKEN_STORE") != (type == ShopTabs::TabType::TokenStore)) continue;
        for (const PurchasesItem& item : block.items) {
          // One card of each prefab is enough. The video card is passed over before its prefab is
          // noted, so another card that shares it still gets its turn.
          if (item.id == "reward.daily.ad" || !bought.insert(item.prefabId).second) continue;
          SCOPED_TRACE(item.id);
          const int spent = Player::Record().GetCurrency(item.priceData.currencyKey);
          Touch(player, block.id, item.id);
          BuyAndUnpack(player);
          EXPECT_FALSE(PurchasesService::LastPurchaseFailed());
          // The balance has to fall when the price is in a currency, and must not fall when the
          // card is free or paid in another way. Despite its name, spent holds the balance before
          // the purchase.
          const bool counted = item.PriceType() == PurchasesItem::PriceTypeEnum::Currency;
          EXPECT_EQ(Player::Record().GetCurrency(item.priceData.currencyKey) < spent, counted);
          EXPECT_EQ(player.Disagreement(), "");
        }
      }
    }
    // Counts the different prefabs over both tabs; a new kind of card in the shop changes this
    // number.
    EXPECT_EQ(bought.size(), 9u);
    for (const char* block : {"GEN_GEAR", "GEN_SKIN", "TRAILS", "VICTORIES"})
      EXPECT_EQ(CardsOf(block)[0]->GetState(), UIShopItem::State::Owned) << block;
  });
}

TEST_F(Journey, OtherOffersForGoldAndANewShopTheNextDay) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    Enrich(player);
    player.Post("/api/dev/shop/mentors");  // whose tokens are among the offers from now on
  });
  phone.Play([](Player& player) {
    auto ids = [] {
      std::vector<std::string> all;
      for (const UIShopItem* card : CardsOf("DAILY_REWARDS")) all.push_back(card->Id());
      return all;
    };
    player.Press("SHOP");
    OpenTab(player, ShopTabs::TabType::Default);
    Touch(player, "DAILY_REWARDS", "reward.daily.box");
    BuyAndUnpack(player);
    EXPECT_EQ(ids()[0], "reward.daily.ad") << "now it costs a video";

    const std::vector<std::string> before = ids();
    const int rich = Gold();
    Touch(player, "DAILY_REWARDS", "Reroll");
    player.Press("Purchase/Ok");
    player.Settle();
    EXPECT_NE(ids(), before);
    EXPECT_LT(Gold(), rich);
    EXPECT_EQ(player.Disagreement(), "");

    // Noted after the reroll was paid, so the next day is measured against what was left.
    const int left = Gold();
    player.LetPass(kDay);
    player.GoHome();
    player.Press("SHOP");
    OpenTab(player, ShopTabs::TabType::Default);
    player.Wait(1);
    EXPECT_EQ(ids()[0], "reward.daily.box");
    EXPECT_EQ(Gold(), left) << "time brings new offers for nothing";
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, WhoBuysAllDealsOfTheDayGetsOthersUntilNoneAreLeft) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play(Enrich);
  phone.Play([](Player& player) {
    // Built from the cards at each call, so it shrinks as deals are bought and grows again when
    // new ones arrive.
    auto onSale = [] {
      std::vector<std::string> ids;
      for (const UIShopItem* card : CardsOf("DAILY_REWARDS"))
        if (card->Sells()) ids.push_back(card->Id());
      return ids;
    };
    player.Press("SHOP");
    OpenTab(player, ShopTabs::TabType::Default);
    const size_t first = onSale().size();
    std::set<std::string> bought;
    while (!onSale().empty()) {
      EXPECT_FALSE(Player::Exists("DAILY_REWARDS/NothingLeft"));
      const std::string deal = onSale()[0];
      Touch(player, "DAILY_REWARDS", deal);
      BuyAndUnpack(player);
      // A deal that comes back after it was bought ends the test here, which also keeps the loop
      // from going round for ever.
      ASSERT_TRUE(bought.insert(deal).second) << deal;
    }
    // If six were on sale at first, say, a seventh purchase is only possible after a refill.
    EXPECT_GT(bought.size(), first) << "new ones come for nothing";
    EXPECT_TRUE(Player::Exists("DAILY_REWARDS/NothingLeft"));
    EXPECT_FALSE(Player::Exists("DAILY_REWARDS/Head/Reroll")) << "nobody pays for what isn't there";
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, NewDealsAlsoWaitForWhoClosedTheGameOverTheLastOne) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play(Enrich);
  phone.Play([](Player& player) {
    player.GoHome();
    const PurchasesData shop = *PurchasesService::PurchasesData();
    // Purchase and claim are sent to the server without the shop page, and then the start ends. So
    // the game is closed with every deal bought and had no chance to ask for new ones.
    for (const PurchasesItem& item : game::FindById(shop.blocks, "DAILY_REWARDS")->items) {
      if (item.type != "DAILYDEAL") continue;
      // The item's id serves as transaction id too: purchase and claim share it, and no two items
      // do.
      const std::string purchase = "?purchaseItemId=" + item.id + "&uniqueTransactionId=" + item.id;
      player.Post("/api/purchases" + purchase);
      player.Post("/api/claim" + purchase);
    }
  });
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("SHOP");
    OpenTab(player, ShopTabs::TabType::Default);
    player.Settle();
    EXPECT_TRUE(std::ranges::any_of(CardsOf("DAILY_REWARDS"), &UIShopItem::Sells));
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, TheDaysPresentsDontComeBackWithTheNextMenu) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    // Opens the shop by itself and lists the cards that are free and not yet taken, so it can be
    // asked before and after the menu is loaded again.
    auto presents = [&player] {
      player.Press("SHOP");
      OpenTab(player, ShopTabs::TabType::Default);
      std::vector<std::string> free;
      for (const UIShopItem* card : CardsOf("DAILY_REWARDS"))
        if (card->Item().PriceType() == PurchasesItem::PriceTypeEnum::Free && !card->Item().purchased)
          free.push_back(card->Id());
      return free;
    };
    const std::vector<std::string> given = presents();
    EXPECT_EQ(given.size(), 2u);
    for (const std::string& id : given) {
      Touch(player, "DAILY_REWARDS", id);
      BuyAndUnpack(player);
    }
    // The menu is loaded again within the same start, so what was taken must be known to the data
    // behind the page and not only to the old cards.
    SceneLoader::LoadMainMenu(LoadingSource::ReturnToMenu);  // as after a race
    player.WaitUntil(SceneLoader::IsMainMenuLoaded, "the menu");
    player.Settle();
    EXPECT_THAT(presents(), testing::IsEmpty());
  });
}

// Fuel prompt, garage and main page send players here before any offer stands there.
TEST_F(Journey, AWayToTheShopEndsAtTheRightBlock) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    const std::pair<Focus, const char*> ways[] = {
        {Focus::Fuel, "CONSUMABLE"}, {Focus::BikeSkin, "GEN_SKIN"}, {Focus::Gold, "HARD_CURRENCIES"}};
    for (auto [focus, block] : ways) {
      SCOPED_TRACE(block);
      player.GoHome();
      MainTabs::RedirectTab({.id = "SHOP", .type = MenuRedirect::Type::Tab, .shopFocus = focus});
      player.Wait(2);
      player.Settle();
      ASSERT_TRUE(TabWith(block).Visible());
      // The first card's middle has to lie in the middle four fifths of the screen: at a height of
      // 1000, between 100 and 900. A block that is open but scrolled out of view would fail.
      const float middle = UiRect::Of(CardsOf(block)[0]->object()).OnScreen().Center().y;
      EXPECT_GT(middle, Screen::Size().y * 0.1f);
      EXPECT_LT(middle, Screen::Size().y * 0.9f);
    }
  });
}

// Free once, then for up to three videos a day, here or on the main page.
TEST_F(Journey, TheSponsorsCrateIsFreeOnceAndThenCostsAVideoThatWasWatched) {
  constexpr int kGold = 5, kVideo = 8;  // in each crate at least, and seconds
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.AllowVideos();
    player.Press("SHOP");
    OpenTab(player, ShopTabs::TabType::Default);
    int had = Gold();
    // Compares with the balance at the last call and remembers the new one. With 100 before and
    // 105 now it finds 5, passes, and had becomes 105. So it is asked just once for each crate.
    auto gained = [&had] { return Gold() - std::exchange(had, Gold()) >= kGold; };
    Touch(player, "DAILY_REWARDS", "reward.daily.box");
    BuyAndUnpack(player);
    EXPECT_TRUE(gained());

    Touch(player, "DAILY_REWARDS", "reward.daily.box");
    player.Wait(1);
    // Closed before its end, the video brings no gold, and it doesn't count towards the three of
    // the day either: one watched below and two on the main page still go through.
    player.Press("Video/Close");
    player.Wait(3);
    player.Settle();
    EXPECT_EQ(Gold(), had) << "skipped";
    Touch(player, "DAILY_REWARDS", "reward.daily.box");
    player.Wait(kVideo);
    BuyAndUnpack(player);
    EXPECT_TRUE(gained());
    EXPECT_EQ(player.Disagreement(), "");

    player.GoHome();
    for (int i = 0; i < 2; ++i) {
      player.Press("VideoCrate");
      player.Wait(kVideo);
      BuyAndUnpack(player, "MAIN");
      EXPECT_TRUE(gained());
    }
    player.Wait(1);
    EXPECT_FALSE(player.Get("VideoCrate").Find<Button>()->interactable) << "three are enough for a day";
    player.Press("SHOP");
    OpenTab(player, ShopTabs::TabType::Default);
    // A fourth try gets a message instead of a video, and the gold stays as it was.
    Touch(player, "DAILY_REWARDS", "reward.daily.box");
    player.Press("MessageBox/Ok");
    EXPECT_EQ(Gold(), had);

    player.LetPass(kDay);
    player.GoHome();
    player.Press("SHOP");
    OpenTab(player, ShopTabs::TabType::Default);
    // Set anew, so that only the crate is measured and not whatever else the new day changed.
    had = Gold();
    Touch(player, "DAILY_REWARDS", "reward.daily.box");
    BuyAndUnpack(player);
    EXPECT_TRUE(gained()) << "the free one is back";
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, PaintForABikeThatHeLacksBringsTheBikeAndEachPriceIsPaidOnce) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    Enrich(player);
    player.LetPass(kDay);  // the first day's offers were drawn before he had a bike
  });
  phone.Play([](Player& player) {
    player.Press("SHOP");
    OpenTab(player, ShopTabs::TabType::TokenStore);
    for (const PurchasesItem* item : PurchasesService::PurchasesData()->FindAllItems()) {
      if (!item->id.starts_with("bundle.tokenstore.nextskin")) continue;
      // The ids are copied before anything is bought, since the purchase may replace the shop data
      // that item points into.
      const std::string id = item->id, skinId = item->contents.bikeSkin->id;
      const int tokens = item->priceData.priceUnitValue;
      const BikeData& bike = *BikeData::Find(BikeSkinData::Find(skinId)->bikeId);
      const TechTreeData& tree = *bike.TechTree();
      const TechTreeNode& node = *tree.FindNodeByUnlock(&bike);
      // Points are due only while the bike's node is still locked; once it is unlocked, only the
      // money remains to be paid.
      const int points = tree.IsNodeUnlocked(&node) ? 0 : node.unlockPrice;
      const auto [currency, cash] = node.PurchasePrice();
      const PlayerData before = player.RecordOnServer();
      // If he had the bike already, the paint alone would be sold and the checks on the bike's
      // price would mean nothing.
      ASSERT_FALSE(before.bikes.Contains(bike.id));

      Touch(player, "GEN_SKIN", id);
      // The first round brings the bike, the second the paint.
      BuyAndUnpack(player);
      player.Wait(2);  // the question for the paint comes after the bike
      BuyAndUnpack(player);
      const PlayerData after = player.RecordOnServer();
      EXPECT_TRUE(after.bikes.Contains(bike.id));
      EXPECT_FALSE(BikeSkinData::Find(skinId)->Locked());
      // Both sides come from the server's records before and after, and the difference must equal
      // the price. At a price of 1000, a double charge would show as 2000.
      EXPECT_EQ(before.GetCurrency(currency) - after.GetCurrency(currency), cash);
      EXPECT_EQ(before.GetCurrency("TOKEN_STORE_CURRENCY") - after.GetCurrency("TOKEN_STORE_CURRENCY"),
                tokens);
      EXPECT_EQ(before.techTrees.Find(tree.id)->techPoints - after.techTrees.Find(tree.id)->techPoints,
                points);
      EXPECT_EQ(player.Disagreement(), "");
      // One such paint is enough. Leaving here also keeps the test from reaching the FAIL after
      // the loop, which is meant for a shop without any.
      return;
    }
    FAIL() << "no paint for a bike that he could have next";
  });
}

TEST_F(Journey, PacksGrowWithTheFirstBikeOfAHigherTier) {
  constexpr const char* kPack = "bundle.cash.large";
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    Enrich(player);
    for (const char* grant : {"add cash 50000", "add gold 500"}) player.Bot(grant);
  });
  phone.Play([](Player& player) {
    player.GoHome();
    // Reads the pack's contents from the shop's current data at each call, so a later call sees
    // the grown pack.
    auto worth = [] {
      return PurchasesService::PurchasesData()->FindItemById(kPack)->contents.currencies["SOFT_CURRENCY"];
    };
    const int small = worth();
    // Each round takes every bike up to tier 2 that the tree allows now, which can open the way to
    // more, until the first bike above tier 1 is his.
    while (BestTier(Player::Record()) == 1) {
      const size_t bikes = Player::Record().bikes.size();
      for (const BikeData* bike : Player::Record().LockedBikes()) {
        const TechTreeData* tree = bike->TechTree();
        const TechTreeNode* node = tree ? tree->FindNodeByUnlock(bike) : nullptr;
        if (!node || bike->tier > 2 || !tree->CanUnlockNow(*node)) continue;
        // The unlocking has to go first, as the purchase is for a bike that is already unlocked.
        PlayerDataService::SendUnlockBike(bike, "", ItemSource::Garage);
        PlayerDataService::SendPurchaseBike(bike, "", ItemSource::Garage);
        player.Settle();
      }
      // A round that brings no new bike would be repeated without end, so it fails the test.
      ASSERT_GT(Player::Record().bikes.size(), bikes);
    }
    player.Press("SHOP");
    OpenTab(player, ShopTabs::TabType::Default);
    EXPECT_GT(worth(), small);
    const int cash = Cash();
    player.Wait(1);  // the cards spring up
    Touch(player, "SOFT_CURRENCIES", kPack);
    BuyAndUnpack(player);
    EXPECT_EQ(Cash(), cash + worth());
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, OffersThatEndWhileHeLooksAtThemMakeRoomForOthers) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play(Enrich);
  phone.Play([](Player& player) {
    auto ids = [](const char* block) {
      std::vector<std::string> all;
      for (const UIShopItem* card : CardsOf(block)) all.push_back(card->Id());
      return all;
    };
    constexpr int kShortly = 60;  // seconds
    player.Press("SHOP");
    OpenTab(player, ShopTabs::TabType::TokenStore);
    const int64_t end =
        PurchasesService::PurchasesData()->FindItemById(CardsOf("TRAILS")[0]->Id())->expirationTime;
    // Leaves one minute before the trails run out. Home and shop are then entered again, so the
    // page is open with offers that are about to end.
    player.LetPass(TimeUtils::GetTimeLeft(end) - kShortly);
    player.GoHome();
    player.Press("SHOP");
    OpenTab(player, ShopTabs::TabType::TokenStore);
    const int gold = Gold();
    const std::vector<std::string> gear = ids("GEN_GEAR"), trails = ids("TRAILS");
    // Only the server's clock is moved; the game lives through the same 120 seconds with the page
    // open. Both end a minute past the deadline without a new visit to the shop.
    player.LetPassOnServer(2 * kShortly);
    player.Wait(2 * kShortly);
    player.Settle();
    EXPECT_NE(ids("GEN_GEAR"), gear) << "filled anew by itself";
    // Unlike the gear, the trails don't change by themselves: the old cards stay, marked as
    // expired, until Refresh is touched.
    EXPECT_EQ(ids("TRAILS"), trails);
    EXPECT_EQ(CardsOf("TRAILS")[0]->GetState(), UIShopItem::State::Expired);
    Touch(player, "TRAILS", "Refresh");
    OpenTab(player, ShopTabs::TabType::TokenStore);
    EXPECT_NE(ids("TRAILS"), trails);
    EXPECT_EQ(CardsOf("TRAILS")[0]->GetState(), UIShopItem::State::Enabled);
    EXPECT_EQ(Gold(), gold);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, TheMenuOpensWithTheStarterKitAndSellsItOnce) {
  constexpr const char* kKit = "offer.special.starter";
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    auto onSale = [] { return PurchasesService::PurchasesData()->FindItemById(kKit); };
    // The kit isn't on sale all the time. Up to twenty jumps of three days, 60 days in all, look
    // for it, and the ASSERT stops the test if it never came.
    for (int i = 0; i < 20 && !onSale(); ++i) {
      player.LetPass(3 * kDay);
      player.GoHome();
    }
    ASSERT_TRUE(onSale());
    EXPECT_FALSE(onSale()->triggerAtMainMenu) << "a newcomer is left in peace";
    for (int race = 0; race < 5; ++race) {
      player.GoHome();
      player.Race();
    }
  });
  phone.Play([](Player& player) {
    player.WaitFor("Day1/Now", 20);  // the calendar comes first
    player.Press("Day1/Now");
    player.Settle();
    // The flag must be cleared before the menu is loaded, as the offer opens with the menu only
    // while it counts as not yet shown.
    MainMenuManager::mainMenuOfferShown = false;  // journeys go without
    SceneLoader::LoadMainMenu(LoadingSource::ReturnToMenu);
    player.WaitFor("SpecialOffer/Content/Safe/Buy", 20);
    const int gold = Gold();
    BuyAndUnpack(player, "MAIN");
    EXPECT_EQ(Gold(), gold + 150);
    EXPECT_EQ(player.Disagreement(), "");
  });
  // A third start asks for the shop afresh; the kit must be gone from the data itself, not just
  // from the page.
  phone.Play([](Player&) { EXPECT_FALSE(PurchasesService::PurchasesData()->FindItemById(kKit)); });
}

TEST(ShopWords, TellHowLongAndHowMuchLess) {
  EXPECT_EQ(UIShopItemTimer::Countdown(59), "00:00:59");
  // Two days are 48 hours and 3661 seconds are 1:01:01, so hours run on past 24 instead of turning
  // into days. Time that is already over is shown as zero.
  EXPECT_EQ(UIShopItemTimer::Countdown(2 * kDay + 3661), "49:01:01");
  EXPECT_EQ(UIShopItemTimer::Countdown(-5), "00:00:00");
  // The number says how many times its price an offer is worth, and the saving is 1 - 1/n,
  // rounded: for 3 it is 66.7, shown as 67%.
  EXPECT_EQ(FullScreenOfferPage::Discount(2), "50%");
  EXPECT_EQ(FullScreenOfferPage::Discount(3), "67%");
  EXPECT_EQ(FullScreenOfferPage::Discount(5), "80%");
}

}  // namespace journeys
