/*
 * Checks what a shop offer says about itself, who can pay for it, which offer the main menu brings
 * up, and how lookup components answer in a scene. The shop tests build on the small world: they
 * load tables and texts into the shared data context, parse offers from JSON, then ask those
 * offers for strings and decisions. The last test stands apart and starts a headless engine,
 * because its databases are components added to engine objects.
 */
#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "game/data/shipped/scene_databases.h"
#include "tests/data/small_world.h"

using namespace game;

namespace {

class Shop : public SmallWorld {
 protected:
  // Joins the ids in list order with no separator, so one string comparison covers both content
  // and order. That stays unambiguous because the ids passed in are single letters: items c and d
  // give "cd".
  static std::string Ids(const std::vector<PurchasesItem*>& items) {
    std::string ids;
    for (const PurchasesItem* item : items) ids += item->id;
    return ids;
  }
};

}  // namespace

TEST_F(Shop, TheFirstKindOfGoodsSpeaksForAnOffer) {
  Load("clothing_1_1_0", R"({"clothing":[{"id":"C","name":"NAME_C"}]})");
  Load("victory_animations", R"({"victoryAnimations":[{"id":"V","title":"TITLE_V"}]})");
  // Keys without an entry here come back as themselves, which is why SHOP_HARD_TITLE appears
  // unchanged in the expectations.
  texts = {{"SHOP_DESCRIPTION_GOLD_BUNDLE", "{0} gold"},
           {"SHOP_DESCRIPTION_STORE_TOKENS_BUNDLE", "{0} tokens"},
           {"SHOP_DESCRIPTION_MENTORS_BUNDLE", "{0} mentors"},
           {"SHOP_DESCRIPTION_TECH_BOOSTER_BUNDLE", "{0} tech"},
           {"SHOP_DESCRIPTION_FUEL_BUNDLE", "{0} fuel"},
           {"SHOP_DESCRIPTION_BIKE_RANK_TOKENS_BUNDLE", "{0} ranks"}};
  struct Case {
    // The flag of GetDescription leaves the amounts out, so withAmounts belongs to false and
    // without to true. The label is title, space, icon id; a lone space therefore means that both
    // are empty.
    const char *contents, *withAmounts, *without, *label;
  };
  // A zero amount does not count as goods: SOFT_CURRENCY 0 is passed over and 1500 HARD_CURRENCY
  // speaks, shortened to 1.5K. The two forms can pick different goods from one offer: skin A1 with
  // 4 mentor tokens reads "NICK_A - PAINT" with amounts but SHOP_MENTOR_TOKENS without. Likewise 7
  // fixed rank tokens yield to "3 fuel" with amounts, yet win without them.
  const Case cases[] = {
      {R"({"currencies":{"SOFT_CURRENCY":0,"HARD_CURRENCY":1500}})", "1.5K gold", "SHOP_HARD_TITLE",
       "1.5K HARD_CURRENCY"},
      {R"({"currencies":{"TOKEN_STORE_CURRENCY":5}})", "5 tokens", "TOKEN_STORE_CURRENCY",
       "5 TOKEN_STORE_CURRENCY"},
      {R"({"gear":{"id":"C"},"bikeSkin":{"id":"A1"}})", "NAME_C", "UNDEFINED (a)", " "},
      {R"({"bikeSkin":{"id":"A1"},"mentors":{"draw":{"count":4}}})", "NICK_A - PAINT", "SHOP_MENTOR_TOKENS",
       "4 MENTOR_TOKEN_ICON"},
      {R"({"mentors":{"draw":{"count":4}}})", "4 mentors", "SHOP_MENTOR_TOKENS", "4 MENTOR_TOKEN_ICON"},
      {R"({"boosters":{"oneShot":{"TECH_POINTS":2},"fuelTokens":3}})", "2 tech", "SHOP_TECH_BOOSTERS",
       "2 BOOSTER_TECH_POINTS"},
      {R"({"bikeRankTokens":{"draw":{"count":6}}})", "6 ranks", "SHOP_BIKE_TOKENS", "6 BIKE_RANK_TOKEN"},
      {R"({"bikeRankTokens":{"fixed":{"A":7}},"boosters":{"fuelTokens":3}})", "3 fuel",
       "NICK_A\nSHOP_BIKE_TOKENS", "7 BIKE_RANK_TOKEN"},
      {R"({"mentors":{"fixed":{"MENTOR_ODRIM":8}}})", "UNSUPPORTED (FIXED MENTOR TOKEN)",
       "MENTOR_ODRIM_NAME\nSHOP_MENTOR_TOKENS", "8 MENTOR_TOKEN_ICON"},
      {R"({"victoryAnimation":{"id":"V"}})", "TITLE_V", "TITLE_V", " "},
      {R"({"gear":{"id":"gone"}})", "UNDEFINED (b)", "UNDEFINED (a)", " "}};
  for (const Case& each : cases) {
    auto contents = Read<LootboxPurchase>(each.contents);
    EXPECT_EQ(contents.GetDescription(false), each.withAmounts) << each.contents;
    EXPECT_EQ(contents.GetDescription(true), each.without) << each.contents;
    EXPECT_EQ(contents.DailyDealConfig().title + " " + contents.DailyDealConfig().iconId, each.label)
        << each.contents;
  }
  // The popup has its own wording: fuel that reads "3 fuel" in a description becomes a title
  // followed by "+3".
  auto deal = Read<PurchasesItem>(R"({"type":"DAILYDEAL","contents":{"boosters":{"fuelTokens":3}}})");
  EXPECT_EQ(deal.LocalizedPopupDescription(), "SHOP_FUEL +3");
}

TEST_F(Shop, ThePriceDecidesWhoCanBuyAndWhoIsAskedFirst) {
  player.SetCurrency("HARD_CURRENCY", 10);
  player.AdjustTechPoints("T", 5);
  struct Case {
    const char *type, *priceType, *key;
    int price;
    bool affordable, asks;
  };
  // Holding 10 pays a price of 10 but not 11. A price of 0 in tech points still fails for the key
  // "other", so a low number alone is not enough. Real money ignores the balance. Price types are
  // matched by case: "FREE" is affordable, "free" is not.
  for (const Case& each : {Case{"DAILYDEAL", "CURRENCY", "HARD_CURRENCY", 10, true, true},
                           {"NORMAL", "CURRENCY", "HARD_CURRENCY", 11, false, true},
                           {"SPECIAL", "TECH_POINTS", "T", 5, true, false},
                           {"NORMAL", "TECH_POINTS", "other", 0, false, true},
                           {"NORMAL", "REAL_MONEY", "gold.1", 99, true, false},
                           {"NORMAL", "FREE", "", 0, true, false},
                           {"DAILYREWARD", "WATCH_AD", "", 0, true, false},
                           {"NORMAL", "free", "", 0, false, true}}) {
    PurchasesItem item;
    item.type = each.type;
    item.priceData = {each.priceType, each.key, each.price};
    EXPECT_EQ(item.CanAfford(), each.affordable) << each.priceType << each.price;
    EXPECT_EQ(item.ShowPurchasePopup(), each.asks) << each.priceType << each.price;
  }
  auto item = Read<PurchasesItem>(
      R"({"icon":"PURCHASE_GOLD","priceData":{"currencyKey":"gold.1"},"behaviour":{"showLootbox":true}})");
  EXPECT_EQ(item.IapId(), "com.kelvora.zelt.gold.1");
  EXPECT_NE(item.PurchasePopupSprite(), "");
  EXPECT_EQ(item.PurchaseOutputType(), PurchasesItem::OutputType::Lootbox);
  // showLootbox is still set, so this shows that a needed claim request takes precedence and
  // delays the lootbox until the backend has answered.
  item.behaviour.needClaimRequest = true;
  EXPECT_EQ(item.PurchaseOutputType(), PurchasesItem::OutputType::LootboxAfterBackendResponse);
}

TEST_F(Shop, TheMenuPresentsEachOfferOnce) {
  auto shop = Read<PurchasesData>(R"({"blocks":[
    {"id":"one","tab":"DEFAULT","tags":["REROLL"],"items":[{"id":"a","triggerAtMainMenu":true},{"id":"b","triggerAtMainMenu":true}]},
    {"id":"two","tab":"TOKENS","items":[{"id":"c","priceData":{"type":"REAL_MONEY"}},{"id":"d","triggerAtMainMenu":true}]}]})");
  EXPECT_EQ(Ids(shop.FindAllItems()), "abcd");
  EXPECT_EQ(Ids(shop.FindAllItems("TOKENS")), "cd");
  EXPECT_EQ(Ids(shop.FindRealMoneyItems()), "c");
  EXPECT_TRUE(shop.blocks[0].HasReroll() && !shop.blocks[1].HasReroll());
  EXPECT_EQ(shop.GetMainMenuTriggerItem()->id, "a");
  // Replacement goes by block id. Block "one" loses a and b and gains x in the same place, while
  // "three" matches nothing and is not appended, hence "xcd" without y.
  shop.ReplaceBlock(Read<PurchasesBlock>(R"({"id":"one","items":[{"id":"x","triggerAtMainMenu":true}]})"));
  shop.ReplaceBlock(Read<PurchasesBlock>(R"({"id":"three","items":[{"id":"y"}]})"));
  EXPECT_EQ(Ids(shop.FindAllItems()), "xcd");
  // The call remembers what it has presented, so the order of these calls matters. It gave a
  // before the replacement; now x is passed over despite its flag, d follows, and after that the
  // answer stays null.
  EXPECT_EQ(shop.GetMainMenuTriggerItem()->id, "d");
  EXPECT_EQ(shop.GetMainMenuTriggerItem(), nullptr);
  EXPECT_EQ(shop.GetMainMenuTriggerItem(), nullptr);
}

TEST(SceneDatabases, TheFirstOfAKindAnswersWhileItLives) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  EXPECT_EQ(SeasonMissionIconDatabase::FindIcon("WIN"), "");
  engine::Object& first = engine::Object::Make("First");
  // The entry with the empty key is there to show that asking for an empty key gives an empty
  // answer, not "nameless".
  first.Add<ShopTemplateDatabase>().templates = {{"", "nameless"}, {"CARD", "shop/card"}};
  first.Add<SeasonMissionIconDatabase>().icons = {{"WIN", "trophy"}};
  engine::Object::Make("Second").Add<ShopTemplateDatabase>().templates = {{"CARD", "other"}};
  EXPECT_EQ(ShopTemplateDatabase::FindTemplate("CARD"), "shop/card");
  EXPECT_EQ(ShopTemplateDatabase::FindTemplate(""), "");
  EXPECT_EQ(SeasonMissionIconDatabase::FindIcon("WIN"), "trophy");
  // After the first database is gone, the second one does not step in: CARD gives an empty string
  // although "other" is still registered for it.
  first.Destroy();
  engine.Frame(0.02f);
  EXPECT_EQ(ShopTemplateDatabase::FindTemplate("CARD"), "");
}
