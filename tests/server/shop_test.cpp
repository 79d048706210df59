/*
 * Plays one rider against a running server and checks what the shop offers, charges and hands out.
 * A test reads the catalogue, buys or rerolls by request, and then compares the answer with the
 * player that the server reports. Some purchases hand out their goods at once; others wait in
 * unfinishedPurchases until a claim names the same transaction. The clock is the fixture's own, so
 * a test moves it a day on to see offers drawn anew. Where the game's own code is run beside the
 * server, both share the rules but not the player, and DataContext has to be pointed at the right
 * one first.
 */
#include "game/data/rewards/shop_rules.h"

#include <gmock/gmock.h>

#include <set>

#include "engine/net/crypto.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_context.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/localization_database.h"
#include "platform/store/products/store_receipt.h"
#include "server/shop/shop_table.h"
#include "tests/server/career.h"
#include "tests/server/running_server.h"

using namespace game;
using testing::Contains;
using testing::IsEmpty;
using testing::Not;

namespace {

// 86400 seconds, the unit of the test clock and of the offers' expiration times.
constexpr int kDay = 24 * 3600;

class Shop : public RunningServer {
 protected:
  // The option and the tables come first, since making the player already talks to a server that
  // needs them.
  Shop() {
    options.developer = true;
    ReadTables();
    client.emplace(NewPlayer());
  }
  // The context outlives the fixture, and a test may have left a clock in it that captures this
  // fixture. Without the reset the next test could call into a destroyed object.
  ~Shop() override { DataContext::Current() = {}; }

  PurchasesData Catalogue() { return PlayerClient::Read<PurchasesData>(client->Post("/api/stores")); }
  // Fetches the catalogue anew at each call, so two calls show whether the offers stay put. An id
  // that isn't on sale gives an empty block, whose items.at(0) would throw.
  PurchasesBlock Block(const std::string& id) {
    for (PurchasesBlock& block : Catalogue().blocks)
      if (block.id == id) return block;
    return {};
  }
  // The default transaction is made anew at each call, so that buying twice counts as two
  // purchases; pass the same name twice to ask again for one purchase. It goes into the query as
  // it stands, which lets a test append a further parameter such as "&until=". The body carries
  // the store's receipt where there is one.
  PurchaseResponse Buy(const std::string& id, const std::string& transaction = engine::NewGuid(),
                       const std::string& body = "{}") {
    return PlayerClient::Read<PurchaseResponse>(
        client->Post("/api/purchases?purchaseItemId=" + id + "&uniqueTransactionId=" + transaction, body));
  }
  static std::string Reason(const PurchaseResponse& answer) {
    return answer.error ? answer.error->message : "";
  }
  void Claim(const PurchaseResponse& answer) {
    EXPECT_EQ(client
                  ->Post("/api/claim?purchaseItemId=" + answer.purchaseItemId +
                         "&uniqueTransactionId=" + answer.uniqueTransactionId)
                  .status,
              200);
  }
  // Takes the block's id together with whatever flags follow it, as in
  // "DAILY_REWARDS&keepRerollCount=True". The raw answer is returned because a refusal is told by
  // its status, 409.
  PlayerClient::Answer Reroll(const std::string& query) {
    return client->Post("/api/store/reroll?blockId=" + query);
  }
  int Balance(const char* currency) { return client->Player().GetCurrency(currency); }
  int Gold() { return Balance("HARD_CURRENCY"); }
  // Covers the different kinds of price, so that a refusal in a test that calls this isn't for
  // lack of money.
  void Rich() {
    for (const char* grant : {"add gold 5000", "add cash 500000", "add store tokens 5000",
                              "add tech points KTM_1 1000", "add tech points UNBRANDED_2 1000"})
      client->Order(grant);
  }
  // So that every kind of offer is of use to him.
  void MeetEverybody() {
    for (const char* grant : {"mentors", "bikes"}) client->Post(std::string("/api/dev/shop/") + grant);
  }
  // The clock moves before the refresh, so that the new session is dated on the new day.
  void NextDay() {
    now += kDay;
    client->Refresh();
  }
  // Keeps the order of the cards, so comparing two lists also notices cards that have changed
  // places.
  static std::vector<std::string> Ids(const PurchasesBlock& block) {
    std::vector<std::string> ids;
    for (const PurchasesItem& item : block.items) ids.push_back(item.id);
    return ids;
  }

  // Filled in the constructor's body, once the options are set. A test may put another player in
  // its place; that destroys the first client, so whatever is still needed of it must be copied
  // before.
  std::optional<PlayerClient> client;
};

}  // namespace

// Runs the game's own reward code on a copy of the player, lets the server do the same purchase,
// and wants both players to be equal down to the last field of their JSON.
TEST_F(Shop, EveryOfferGivesWhatItShowsForItsPrice) {
  client->Post("/api/dev/shop/bikes");
  Rich();
  int offers = 0;
  for (const PurchasesBlock& block : Catalogue().blocks)
    for (const PurchasesItem& item : block.items) {
      // Real money needs a receipt, which other tests cover, and a purchased card can't be bought
      // again.
      if (item.PriceType() == PurchasesItem::PriceTypeEnum::RealMoney || item.purchased) continue;
      SCOPED_TRACE(item.id);
      ++offers;
      // Read afresh for each offer, so that the comparison starts from what the server holds after
      // the purchases before. The context points to this local, hence the reset at the end of the
      // round.
      PlayerData mine = client->Player();
      DataContext::Current().player = &mine;
      DataContext::Current().now = [this] { return now.load(); };
      ASSERT_TRUE(item.CanAfford());
      PurchaseResponse answer = Buy(item.id);
      ASSERT_EQ(Reason(answer), "");
      ASSERT_TRUE(answer.rewards);

      // The game charges and, unless it must claim, hands out its own copy of the contents.
      if (item.PriceType() == PurchasesItem::PriceTypeEnum::Currency)
        mine.AdjustCurrency(item.priceData.currencyKey, -item.priceData.priceUnitValue);
      if (item.PriceType() == PurchasesItem::PriceTypeEnum::TechPoints)
        mine.AdjustTechPoints(item.priceData.currencyKey, -item.priceData.priceUnitValue);
      EXPECT_EQ(answer.mustCallClaimEndpoint, item.NeedClaiming());
      // Goods that need claiming come from the server's answer, since the offer doesn't settle
      // them beforehand; otherwise the contents on the card are what he gets. The server is told
      // to hand out claimed goods only afterwards, and must have done so before the two players
      // are compared.
      LootboxRewardsHandler::GiveLootboxRewards(
          item.NeedClaiming() ? *answer.rewards : item.contents.GetAsLootboxReward(), ItemSource::Shop);
      if (item.NeedClaiming()) Claim(answer);
      EXPECT_EQ(engine::ToJson(mine), engine::ToJson(client->Player()));
      DataContext::Current().player = nullptr;
    }
  // Keeps the test from passing on a catalogue that is nearly empty or consists of skipped cards.
  EXPECT_GE(offers, 25);
}

// The game asks what is on sale before he has chosen his first bike.
TEST_F(Shop, OnTheFirstDayThereIsPaintForTheBikeHeHasChosen) {
  // The answer doesn't matter; asking makes the server draw paint while he has no bike yet.
  Block("GEN_SKIN");
  const std::string bike = "BIKE_TIER_1_KTM_125XC";
  client->Post("/api/bikes/claim?coupon=FTUE&bikeId=" + bike);
  int own = 0;
  for (const PurchasesItem& item : Block("GEN_SKIN").items)
    own += BikeSkinData::Find(item.contents.bikeSkin->id)->bikeId == bike;
  EXPECT_EQ(own, 2);
  // Choosing the bike may change the cards, but from then on two looks in a row show the same
  // ones.
  EXPECT_EQ(Ids(Block("GEN_SKIN")), Ids(Block("GEN_SKIN")));
}

// Today's only card is paint for a bike that he unlocks and buys along with it.
TEST_F(Shop, PaintForTheNextBikeIsStillThereOnceHeHasThatBike) {
  Rich();
  // Buys the paint for bikes that he has and leaves the other cards, so that tomorrow's draw finds
  // nothing more for his own.
  for (const PurchasesItem& item : Block("GEN_SKIN").items)
    if (client->Player().bikes.Contains(BikeSkinData::Find(item.contents.bikeSkin->id)->bikeId))
      Claim(Buy(item.id));
  NextDay();
  const PurchasesBlock morning = Block("GEN_SKIN");
  ASSERT_EQ(morning.items.size(), 1u) << "he has all paint for his own";
  const std::string bike = BikeSkinData::Find(morning.items[0].contents.bikeSkin->id)->bikeId;
  for (const std::string deed : {"unlock", "purchase"})
    client->Post("/api/bikes/" + deed + "?bikeId=" + bike);
  // The card was drawn for a bike that he lacked. Owning it now mustn't make the server draw
  // again, or the card would vanish under his finger.
  EXPECT_EQ(Ids(Block("GEN_SKIN")), Ids(morning));
  EXPECT_EQ(Reason(Buy(morning.items[0].id)), "");
}

// Walks the table itself and not the catalogue, so that offers which aren't on sale today are
// checked too.
TEST_F(Shop, EveryOfferHasANameAndAPicture) {
  LocalizationDatabase texts;
  texts.SetLanguange(SystemLanguage::English);
  for (const auto& block : server::ShopTable::Read(CONTENT_DIR).blocks)
    for (const auto& shelf : block.shelves)
      for (const auto& offer : shelf.offers) {
        EXPECT_TRUE(texts.Contains(offer.label)) << offer.id << " is called " << offer.label;
        EXPECT_NE(DataManager::PurchasesImageDatabase().FindSprite(offer.icon), "")
            << offer.id << " shows " << offer.icon;
      }
}

TEST_F(Shop, GoodsWaitUntilTheGameHasShownThemAndComeOnce) {
  const int gold = Gold(), cash = Balance("SOFT_CURRENCY");
  PurchaseResponse box = Buy("bundle.shop.box.tech", "t");
  EXPECT_EQ(Gold(), gold - 15);
  // The same transaction again is the same purchase: it is answered as before, and the 15 gold are
  // taken once.
  EXPECT_EQ(Buy("bundle.shop.box.tech", "t").uniqueTransactionId, "t") << "asked again after a lost answer";
  EXPECT_EQ(Gold(), gold - 15);
  PlayerData player = client->Player();
  ASSERT_EQ(player.unfinishedPurchases.size(), 1u);
  EXPECT_EQ(engine::ToJson(player.unfinishedPurchases[0].reward), engine::ToJson(*box.rewards));

  // The first entry of the box's tech points, a tree and an amount. The player was read after the
  // purchase but before the claim, so his points don't contain the amount yet.
  const auto [tree, points] = *box.rewards->techPoints.begin();
  const int before = player.techTrees.Get(tree, {}).techPoints;
  // The second claim is answered with 200 like the first, but adds nothing: he ends with before +
  // points, not twice the points.
  for (int claim = 0; claim < 2; ++claim) Claim(box);
  player = client->Player();
  EXPECT_EQ(player.techTrees.Get(tree, {}).techPoints, before + points);
  EXPECT_THAT(player.unfinishedPurchases, IsEmpty());
  EXPECT_EQ(player.GetCurrency("SOFT_CURRENCY"), cash);
}

TEST_F(Shop, WhoLetsAHundredPurchasesWaitClaimsSomeFirst) {
  client->Order("add gold 5000");
  const std::string offer = "/api/purchases?purchaseItemId=bundle.shop.box.tech&uniqueTransactionId=";
  EXPECT_EQ(client->Post(offer + std::string(7000, 'x')).status, 400) << "the name is the caller's choice";
  // A box costs 15 gold, so a hundred take 1500 of the 5000 and more. The 409 below is therefore
  // for the waiting purchases and not for the price.
  for (int i = 0; i < 100; ++i) ASSERT_EQ(client->Post(offer + std::to_string(i)).status, 200);
  const int gold = Gold();
  EXPECT_EQ(client->Post(offer + "more").status, 409);
  // The limit holds for new transactions. This name is known, so it gets its answer again although
  // a hundred are waiting.
  EXPECT_EQ(client->Post(offer + "0").status, 200) << "that one is paid for";
  const std::string receipt = platform::StoreReceipt{"purchase_hc_bag", "paid", now}.Write();
  // The refusal must not use up the receipt: the same one is accepted at the end, once there is
  // room.
  EXPECT_TRUE(Buy("bundle.gold.bag", "paid", receipt).error) << "the store keeps it, and the game goes on";
  EXPECT_EQ(Gold(), gold);
  EXPECT_EQ(client->Player().unfinishedPurchases.size(), 100u);
  // Two claims bring the hundred down to 98, which leaves one place for "more" and one for the
  // gold.
  client->Post("/api/claim?uniqueTransactionId=0");
  client->Post("/api/claim?uniqueTransactionId=1");
  EXPECT_EQ(client->Post(offer + "more").status, 200);
  EXPECT_TRUE(Buy("bundle.gold.bag", "paid", receipt).rewards);
}

TEST_F(Shop, NobodyIsSoldWhatHeOnlyHasToCollect) {
  client->Post("/api/dev/shop/reputation?change=500");
  // One day shows a part of the assortment, so that an absence means something only over many
  // days. The helmet, which must turn up, proves that such goods are drawn at all.
  std::set<std::string> offered;
  for (int day = 0; day < 40; ++day, NextDay())
    for (const PurchasesBlock& block : Catalogue().blocks)
      for (const PurchasesItem& item : block.items) offered.insert(item.id);
  EXPECT_THAT(offered, Contains("bundle.tokenstore.gear.CLOTHING_HELMET_VIXEN")) << "far ahead on the track";
  EXPECT_THAT(offered, Not(Contains("bundle.tokenstore.gear.CLOTHING_GOGGLES_LAGOON")));
  EXPECT_THAT(offered, Not(Contains("bundle.tokenstore.trail.AUTUMN")));
}

TEST_F(Shop, WhatCannotBeHadIsRefusedAndCostsNothing) {
  const std::string before = engine::ToJson(client->Player());
  // He has been granted nothing, so the first two are too dear. The vault is bought with an empty
  // body in place of a receipt. An offer that isn't on sale gets the same reason as one that
  // doesn't exist.
  const std::pair<const char*, const char*> refusals[] = {
      {"bundle.shop.box.epic", "SHOP_ERROR_PRICE"},
      {"bundle.tokenstore.ktm", "SHOP_ERROR_PRICE"},
      {"bundle.gold.vault", "SHOP_ERROR_RECEIPT"},
      {"bundle.tokenstore.skin.BIKE_TIER_5_HALBREK_450_GLACIER", "SHOP_ERROR_GONE"},
      {"no.such.offer", "SHOP_ERROR_GONE"}};
  for (const auto& [offer, reason] : refusals) EXPECT_EQ(Reason(Buy(offer)), reason) << offer;
  EXPECT_EQ(engine::ToJson(client->Player()), before);
}

TEST_F(Shop, TheFreeBoxIsThereOnceADayAndThreeMoreForVideos) {
  // Looks at the first card afresh each time, since its price changes with every box taken.
  auto box = [this] {
    const PurchasesBlock block = Block("DAILY_REWARDS");
    return block.items.at(0);
  };
  EXPECT_EQ(box().PriceType(), PurchasesItem::PriceTypeEnum::Free);
  EXPECT_EQ(Reason(Buy("reward.daily.box")), "");
  EXPECT_EQ(box().PriceType(), PurchasesItem::PriceTypeEnum::Ad);
  // After the free box three more are given, and the id of the free one counts as a video here.
  // That makes four in all, so the fifth request of the day is refused.
  for (const char* id : {"reward.daily.ad", "reward.daily.box", "reward.daily.ad"})
    EXPECT_EQ(Reason(Buy(id)), "") << "the game has turned the free box into one for a video";
  EXPECT_TRUE(box().purchased);
  EXPECT_EQ(Reason(Buy("reward.daily.ad")), "SHOP_ERROR_SOLD");
  NextDay();
  EXPECT_EQ(Reason(Buy("reward.daily.box")), "");
}

TEST_F(Shop, RerollsCostGoldAndEndButATableIsSetAnewWhenAllIsSold) {
  Rich();
  MeetEverybody();
  const int gold = Gold();
  const std::vector<std::string> first = Ids(Block("DAILY_REWARDS"));
  EXPECT_EQ(Ids(Block("DAILY_REWARDS")), first);
  // These flags ask for new cards without paying. While cards are still for sale the block comes
  // back as it was.
  for (const char* free :
       {"DAILY_REWARDS&keepRerollCount=True", "DAILY_REWARDS&keepRerollCount=True&increaseOffset=True"})
    EXPECT_EQ(Ids(*PlayerClient::Read<RerollResponse>(Reroll(free)).block), first) << "nothing has ended";

  // The three rerolls cost 30 gold together. A list counts as new if one card differs, as the free
  // one stays.
  for (int count = 1; count <= 3; ++count) {
    const std::vector<std::string> before = Ids(Block("DAILY_REWARDS"));
    auto answer = PlayerClient::Read<RerollResponse>(Reroll("DAILY_REWARDS"));
    EXPECT_EQ(answer.rerollState.rerollCount, count);
    EXPECT_GT(answer.block->items.at(0).expirationTime, now.load());
    EXPECT_EQ(answer.block->items.size(), first.size());
    EXPECT_NE(Ids(*answer.block), before);
  }
  EXPECT_EQ(Gold(), gold - 30);
  // The fourth reroll of the day is refused, and the gold is the same before and after.
  EXPECT_EQ(Reroll("DAILY_REWARDS").status, 409);
  EXPECT_EQ(Gold(), gold - 30);

  const PurchasesBlock block = Block("DAILY_REWARDS");
  for (const PurchasesItem& item : block.items)
    if (item.type == "DAILYDEAL") {
      EXPECT_EQ(Reason(Buy(item.id)), "");
    }
  // With the paid deals sold, the request that did nothing above now brings a new set. The third
  // card keeps its place, being the free deal that has been taken.
  const std::vector<std::string> next = Ids(
      *PlayerClient::Read<RerollResponse>(Reroll("DAILY_REWARDS&keepRerollCount=True&increaseOffset=True"))
           .block);
  EXPECT_NE(next, Ids(block));
  EXPECT_EQ(next.at(2), block.items.at(2).id) << "one free deal a day";

  NextDay();
  // The count was 3 yesterday. An absent state reads as 0 too, so either form of starting anew
  // will do.
  EXPECT_EQ(client->Player().shopRerollStates.Get("DAILY_REWARDS", {}).rerollCount, 0);
}

TEST_F(Shop, NobodyPaysForNewOffersUnlessEachOfThemIsNew) {
  Rich();
  // The game's rule and the server must agree: IsExhausted says so, the reroll is refused, and the
  // gold stays. The reroll is sent only if the rule says that nothing is left, so a failing check
  // doesn't spend gold.
  auto nothingNew = [this](const char* id) {
    const int gold = Gold();
    return ShopRules::IsExhausted(Block(id)) && Reroll(id).status == 409 && Gold() == gold;
  };
  // Cards that are gone or free may stay after a paid reroll; each of the others must be one that
  // the block didn't show just before.
  auto allNew = [this](const char* id) {
    const PurchasesBlock before = Block(id);
    const PurchasesBlock after = PlayerClient::Read<RerollResponse>(Reroll(id)).block.value();
    EXPECT_EQ(after.items.size(), before.items.size());
    for (const PurchasesItem& item : after.items)
      if (!ShopRules::IsGone(item) && item.PriceType() != PurchasesItem::PriceTypeEnum::Free) {
        EXPECT_THAT(Ids(before), Not(Contains(item.id)));
      }
  };
  NextDay();  // the first day's paint was drawn before he had a bike
  EXPECT_TRUE(nothingNew("GEN_SKIN")) << "his only bike has no other paint";
  const std::vector<std::string> morning = Ids(Block("DAILY_REWARDS"));
  for (int count = 0; count < 2; ++count) allNew("DAILY_REWARDS");  // also for who has met nobody yet
  // allNew compares a set with the one before it. After two rerolls this also compares the third
  // set with the first.
  for (const PurchasesItem& item : Block("DAILY_REWARDS").items)
    if (item.PriceType() == PurchasesItem::PriceTypeEnum::Currency) {
      EXPECT_THAT(morning, Not(Contains(item.id))) << "he has seen that today";
    }
  EXPECT_TRUE(nothingNew("DAILY_REWARDS"));
  // Some of these purchases may be refused; what matters is that nothing buyable is left, which
  // earns a free set.
  for (const PurchasesItem& item : Block("DAILY_REWARDS").items) Buy(item.id);
  const PurchasesBlock free =
      *PlayerClient::Read<RerollResponse>(Reroll("DAILY_REWARDS&keepRerollCount=True&increaseOffset=True"))
           .block;
  EXPECT_FALSE(std::ranges::all_of(free.items, ShopRules::IsGone)) << "who buys all gets others for nothing";

  MeetEverybody();
  NextDay();
  for (const char* id : {"DAILY_REWARDS", "GEN_GEAR", "GEN_SKIN"}) allNew(id);

  client->Order("unlock clothes");
  EXPECT_TRUE(nothingNew("GEN_GEAR")) << "he has everything";
  NextDay();
  EXPECT_TRUE(nothingNew("GEN_GEAR"));
  EXPECT_EQ(Block("GEN_GEAR").tags.size(), 2u) << "and the game can tell him";
}

TEST_F(Shop, AReceiptCountsOnceForOnePlayer) {
  const std::string receipt = platform::StoreReceipt{"purchase_hc_bag", "paid-1", now}.Write();
  std::string forged = receipt;
  // Searches from position 60 on and puts a name of the same length there, so that the receipt
  // changes in its content but not in its size. If nothing were found, replace would throw.
  forged.replace(forged.find("paid-1", 60), 6, "paid-2");
  EXPECT_EQ(Reason(Buy("bundle.gold.bag", "a", forged)), "SHOP_ERROR_RECEIPT");
  EXPECT_EQ(Reason(Buy("bundle.gold.vault", "b", receipt)), "SHOP_ERROR_RECEIPT")
      << "it paid for something else";

  // Both are taken before they can change: the gold before the purchase that counts, the token
  // before another player replaces this client.
  const int gold = Gold();
  const std::string first = client->refreshToken;
  PurchaseResponse answer = Buy("bundle.gold.bag", "c", receipt);
  EXPECT_EQ(answer.purchaseStatistics->latestPurchaseEstimatedUsdCents, 499);
  // The store's own name for the product is accepted as well. The answer bears transaction "c",
  // not "d", so the second delivery leads back to the first purchase.
  EXPECT_EQ(Buy("purchase_hc_bag", "d", receipt).uniqueTransactionId, "c") << "the store delivers it again";
  Claim(answer);
  // Once claimed, the receipt yields nothing under a new transaction, and the 450 gold have come
  // once.
  EXPECT_FALSE(Buy("bundle.gold.bag", "e", receipt).rewards);
  EXPECT_EQ(Gold(), gold + 450);
  EXPECT_EQ(client->Player().statistics.purchases.purchaseCount, 1);

  client.emplace(NewPlayer());
  EXPECT_FALSE(Buy("bundle.gold.bag", "f", receipt).rewards);
  // Deleting the buyer's account must not free his receipt for another player.
  EXPECT_EQ(Returning(first).Post("/api/gdpr/deleteData", R"({"force":true})").status, 200);
  EXPECT_FALSE(Buy("bundle.gold.bag", "g", receipt).rewards) << "who bought it has begun anew";
  EXPECT_THAT(client->Player().unfinishedPurchases, IsEmpty());
}

// He accepts a card, and the purchase arrives when the next offers are there: the line dropped, or he took
// his time in the store.
TEST_F(Shop, WhoPaysGetsTheTokensThatTheCardHasShown) {
  MeetEverybody();
  using Tokens = engine::OrderedMap<std::string, int>;
  // Adds up the amounts by id over both lists, as one id may stand on several cards.
  auto tokens = [](const ConvertableRewards& cards) {
    Tokens found;
    for (const auto* each : {&cards.mentorTokens, &cards.bikeRankTokens})
      for (const ConvertableReward& card : *each) found[card.defaultReward.id] += card.defaultReward.amount;
    return found;
  };
  int delivered = 0;
  // Goes on in steps of three days, for thirty rounds at most, since not every day has a card with
  // tokens.
  for (int day = 0; delivered < 6 && day < 90; day += 3) {
    std::vector<PurchasesItem> seen = Block("SPECIAL_OFFERS").items;
    const int64_t paid = now;
    for (int days = 0; days < 3; ++days) NextDay();
    // Makes the server draw the current offers, so that the remembered cards are really out of
    // date when the purchases arrive.
    Catalogue();
    for (const PurchasesItem& item : seen) {
      const auto& shown = item.contents.mentors ? item.contents.mentors : item.contents.bikeRankTokens;
      if (!shown) continue;
      SCOPED_TRACE(item.id);
      // The first, third and fifth took their time: the receipt is dated now, and "until" names
      // the card by its end. The others lost the line: the receipt bears the day on which the card
      // was shown, and no "until" is sent.
      const bool lineDropped = ++delivered % 2 == 0;
      const std::string transaction = engine::NewGuid(),
                        receipt = platform::StoreReceipt{item.priceData.currencyKey, transaction,
                                                         lineDropped ? paid : now.load()}
                                      .Write();
      const PurchaseResponse answer =
          Buy(item.id, transaction + (lineDropped ? "" : "&until=" + std::to_string(item.expirationTime)),
              receipt);
      ASSERT_TRUE(answer.rewards);
      EXPECT_EQ(tokens(answer.rewards->convertableRewards), shown->fixed);
    }
  }
  EXPECT_EQ(delivered, 6);
}

TEST_F(Shop, ADealForAnotherMentorThanHeHasSeenIsRefused) {
  Rich();
  MeetEverybody();
  for (int day = 0; day < 30; ++day, NextDay())
    for (const PurchasesItem& item : Block("DAILY_REWARDS").items) {
      if (!item.HasMentorTokensPreroll()) continue;
      // A deal keeps its id while the mentor on it changes, so the card's end tells which one he
      // saw. A day earlier means yesterday's card. Both requests use transaction "t", so a refusal
      // doesn't use up the name.
      const std::string before = "t&until=" + std::to_string(item.expirationTime - kDay),
                        today = "t&until=" + std::to_string(item.expirationTime);
      EXPECT_EQ(Reason(Buy(item.id, before)), "SHOP_ERROR_GONE");
      EXPECT_EQ(Reason(Buy(item.id, today)), "");
      return;
    }
  FAIL() << "no deal for a mentor in a month";
}

TEST_F(Shop, ThePresentsOfTheTutorialComeOnce) {
  for (const char* id :
       {"ftue.reward.daily.free", "ftue.onetime.allow.notifications", "ftue.onetime.chain.intro"}) {
    EXPECT_TRUE(Buy(id).rewards) << id;
    // This is a new transaction, so it is judged as a second purchase and not answered as a
    // repetition of the first.
    EXPECT_EQ(Reason(Buy(id)), "SHOP_ERROR_GONE") << id;
  }
  EXPECT_EQ(Block("TUTORIAL").id, "");
}
