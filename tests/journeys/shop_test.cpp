#include <set>

#include "engine/input/screen.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/garage/shop/full_screen_offer_page.h"
#include "game/garage/shop/shop_page.h"
#include "game/garage/shop/ui_shop_item_timer.h"
#include "game/services/purchases_service.h"
#include "game/tabs/main_tabs.h"
#include "game/ui/pages_stack.h"
#include "game/ui/ui_extensions.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

using Focus = MenuRedirect::ShopFocusType;

constexpr int kDay = 24 * 60 * 60;

ShopPage& Shop() { return *PagesStack::Find<ShopPage>("SHOP"); }

ShopTabViewBase& TabWith(const std::string& block) {
  for (const ShopTabs::TabConfig& tab : Shop().shopTabs->tabs)
    if (tab.tabView->FindBlock(block)) return *tab.tabView;
  throw std::runtime_error("the shop has no " + block);
}

std::vector<UIShopItem*> CardsOf(const std::string& block) {
  return TabWith(block).FindBlock(block)->object().FindAllInChildren<UIShopItem>();
}

// As long as a tab is being filled.
void OpenTab(Player& player, ShopTabs::TabType type) {
  if (Shop().CurrentTab() != type)
    player.Press(type == ShopTabs::TabType::TokenStore ? "Tabs/TokenStore" : "Tabs/Default");
  auto filled = [type] {
    for (const ShopTabs::TabConfig& tab : Shop().shopTabs->tabs)
      if (tab.button->TabType() == type) return tab.tabView->Visible();
    return false;
  };
  player.WaitUntil(filled, "the offers");
  player.Settle();
}

void Touch(Player& player, const std::string& block, const std::string& name) {
  ShopTabViewBase& tab = TabWith(block);
  Object* object = tab.FindBlock(block)->object().Descendant(name);
  if (!object) throw std::runtime_error(block + " has no " + name);
  ScrollRectExtension::Ext_FocusToChild(*tab.scrollRect, UiRect::Of(*object));
  tab.scrollRect->StopMovement();
  player.Step(3);
  player.Tap(UiRect::Of(*object).OnScreen().Center());
  player.Step(3);
}

// Says yes to whatever is asked, and looks at whatever is shown, until the shop is in front again.
void BuyAndUnpack(Player& player) {
  const char* buttons[] = {"SpecialOffer/Content/Safe/Buy",
                           "Purchase/Ok",
                           "StoreSheet/Buy",
                           "BikeReveal/Content/Front/Safe/Collect",
                           "Unlock/Collect",
                           "MessageBox/Cancel"};
  auto quiet = [] {
    return Player::Place() == "SHOP" && !PurchasesService::PurchaseInProgress() &&
           !LootboxController::LootboxOpen;
  };
  for (int i = 0; i < 60 && !quiet(); ++i) {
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
  Phone phone(server, Phone::Owner::New);
  phone.Play(Enrich);
  phone.Play([](Player& player) {
    player.Press("SHOP");
    std::set<std::string> bought;
    for (ShopTabs::TabType type : {ShopTabs::TabType::Default, ShopTabs::TabType::TokenStore}) {
      OpenTab(player, type);
      const PurchasesData shop = *PurchasesService::PurchasesData();
      for (const PurchasesBlock& block : shop.blocks) {
        if (block.hidden || (block.tab == "TOKEN_STORE") != (type == ShopTabs::TabType::TokenStore)) continue;
        for (const PurchasesItem& item : block.items) {
          if (item.id == "reward.daily.ad" || !bought.insert(item.prefabId).second) continue;
          SCOPED_TRACE(item.id);
          const int spent = Player::Record().GetCurrency(item.priceData.currencyKey);
          Touch(player, block.id, item.id);
          BuyAndUnpack(player);
          EXPECT_FALSE(PurchasesService::LastPurchaseFailed());
          const bool counted = item.PriceType() == PurchasesItem::PriceTypeEnum::Currency;
          EXPECT_EQ(Player::Record().GetCurrency(item.priceData.currencyKey) < spent, counted);
          EXPECT_EQ(player.Disagreement(), "");
        }
      }
    }
    EXPECT_EQ(bought.size(), 9u);
    for (const char* block : {"GEN_GEAR", "GEN_SKIN", "TRAILS", "VICTORIES"})
      EXPECT_EQ(CardsOf(block)[0]->GetState(), UIShopItem::State::Owned) << block;
  });
}

TEST_F(Journey, OtherOffersForGoldAndANewShopTheNextDay) {
  Phone phone(server, Phone::Owner::New);
  phone.Play(Enrich);
  phone.Play([](Player& player) {
    auto ids = [] {
      std::vector<std::string> all;
      for (const UIShopItem* card : CardsOf("DAILY_REWARDS")) all.push_back(card->Id());
      return all;
    };
    auto gold = [] { return Player::Record().GetCurrency("HARD_CURRENCY"); };
    player.Press("SHOP");
    OpenTab(player, ShopTabs::TabType::Default);
    Touch(player, "DAILY_REWARDS", "reward.daily.free");
    BuyAndUnpack(player);
    EXPECT_EQ(ids()[0], "reward.daily.ad") << "now it costs a video";

    const std::vector<std::string> before = ids();
    const int rich = gold();
    Touch(player, "DAILY_REWARDS", "Reroll");
    player.Press("Purchase/Ok");
    player.Settle();
    EXPECT_NE(ids(), before);
    EXPECT_LT(gold(), rich);
    EXPECT_EQ(player.Disagreement(), "");

    const int left = gold();
    player.LetPass(kDay);
    player.GoHome();
    player.Press("SHOP");
    OpenTab(player, ShopTabs::TabType::Default);
    player.Wait(1);
    EXPECT_EQ(ids()[0], "reward.daily.free");
    EXPECT_EQ(gold(), left) << "time brings new offers for nothing";
    EXPECT_EQ(player.Disagreement(), "");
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
      const float middle = UiRect::Of(CardsOf(block)[0]->object()).OnScreen().Center().y;
      EXPECT_GT(middle, Screen::Size().y * 0.1f);
      EXPECT_LT(middle, Screen::Size().y * 0.9f);
    }
  });
}

TEST(ShopWords, TellHowLongAndHowMuchLess) {
  EXPECT_EQ(UIShopItemTimer::Countdown(59), "00:00:59");
  EXPECT_EQ(UIShopItemTimer::Countdown(2 * kDay + 3661), "49:01:01");
  EXPECT_EQ(UIShopItemTimer::Countdown(-5), "00:00:00");
  EXPECT_EQ(FullScreenOfferPage::Discount(2), "50%");
  EXPECT_EQ(FullScreenOfferPage::Discount(3), "67%");
  EXPECT_EQ(FullScreenOfferPage::Discount(5), "80%");
}

}  // namespace journeys
