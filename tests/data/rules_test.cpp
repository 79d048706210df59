/*
 * Checks the rules of the player record against small JSON tables: fuel, bikes, upgrades, skins,
 * story, races, clothes, teams, mentors and saved records. The Rules fixture plugs its own player,
 * a fixed clock and itself as the receiver of game calls into the shared DataContext, then loads
 * the basic tables; tests add or replace tables as needed. Lookups such as BikeData::Find and the
 * player's methods work through that context, so it must be filled before they are used. Races,
 * previews and the context outlive a test, which is why several tests clear them at the end. The
 * last two suites need no context set up.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/json.h"
#include "engine/core/resources.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/bikes/physics_mapper.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_context.h"
#include "game/data/goals/challenge_data.h"
#include "game/data/player/player_card.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/data/tables.h"

using namespace game;
using testing::ElementsAre;

namespace {

// The two maxima set the scale of displayed numbers: 100 performance points make 10 on screen. A
// is open to everyone, H is hidden. B, C and H share the upgrades of A, whose own upgradeId
// differs in case from the table's id and still finds them.
constexpr const char* kBikes = R"({"maxBikePerformance":100,"maxBikeVisualPower":10,"bikes":[
  {"id":"A","tier":1,"upgradeId":"a","alwaysUnlocked":true}, {"id":"B","tier":2,"upgradeId":"A"},
  {"id":"C","tier":2,"upgradeId":"A"}, {"id":"H","tier":2,"upgradeId":"A","hidden":true}]})";
// Statistic names are matched whatever their case and unknown ones are skipped. Both engine steps
// together turn topSpeed 10 into 15 and traction 20 into 21.
constexpr const char* kUpgrades =
    R"({"bikes":[{"id":"A","baseStats":{"topSpeed":10,"traction":20},"upgrades":{
  "engine":[{"price":{"SOFT_CURRENCY":100},"statChanges":{"topspeed":3}},
            {"price":{"SOFT_CURRENCY":500,"BIKE_RANK_TOKEN":10},"statChanges":{"TopSpeed":2,"traction":1,"nonsense":9}}],
  "rank":[{"price":{},"statChanges":{"acceleration":5}}]}}]})";
// n2 points to a node that doesn't exist, and n1 names no connections, so links have to be found
// from the other end.
constexpr const char* kTree = R"({"techTrees":[{"id":"T","rootNodes":["n1"],"nodeData":[
  {"id":"n1","unlockBikeId":"A"}, {"id":"n2","unlockBikeId":"B","unlockPrice":300,"purchasePrice":{"SOFT_CURRENCY":50},
  "connectedNodes":["n1","gone"]}, {"id":"n3","unlockBikeId":"C","connectedNodes":["n2"],"comingSoon":true}]}]})";
constexpr const char* kSkins = R"({"skins":[{"id":"s0","bikeId":"A","defaultSkin":true},
  {"id":"s1","bikeId":"A","price":{"TOKEN_STORE_CURRENCY":1000}}]})";

// The fixture is also the GameCalls object, so calls from the game code land in these overrides
// and can be checked or answered here.
class Rules : public testing::Test, public GameCalls {
 protected:
  void InventoryModified(const InventoryChange& change) override { reported.push_back(change.amount); }
  // Only TIER_2 has a colour. The zero colour stands for "not found", which TierColor must turn
  // into white.
  Color FindColor(std::string_view id) override {
    return id == "TIER_2" ? Color{0, 0, 1, 1} : Color{0, 0, 0, 0};
  }
  // The date pattern puts the second value first, to show that placeholders go by number. Keys
  // other than these two come back unchanged.
  std::string FindText(std::string_view key) override {
    if (key == "DATE_JOINED") return "{1} {0} {2}";
    return key == "ORDER_THIRD" ? "RD" : std::string(key);
  }

  // The context is shared by the whole process, so each test sets it anew and reloads the basic
  // tables over what an earlier test left.
  void SetUp() override {
    data.player = &player;
    // Reads the member at each call, so changing now moves the clock for the game code.
    data.now = [this] { return now; };
    data.calls = this;
    data.storyline = nullptr;
    Load("bikes_2_3_2", kBikes);
    Load("bike_upgrades", kUpgrades);
    Load("tech_tree", kTree);
    Load("bike_skins", kSkins);
  }
  // The assertion leaves just this function on a parse error; the calling test is marked as failed
  // but goes on.
  void Load(const char* type, const char* json) {
    std::string error;
    ASSERT_TRUE(data.tables->Parse(type, json, &error)) << error;
  }
  static std::vector<std::string> Ids(const std::vector<const BikeData*>& bikes) {
    std::vector<std::string> ids;
    for (const BikeData* bike : bikes) ids.push_back(bike->id);
    return ids;
  }

  int64_t now = 1000000;
  PlayerData player;
  DataContext& data = DataContext::Current();
  std::vector<int> reported;
  // Looks the bike up on each call instead of keeping a pointer, which a reload of the table could
  // leave behind. The id must exist, as the result isn't checked.
  const BikeData& a() { return *BikeData::Find("A"); }
  const BikeData& b() { return *BikeData::Find("B"); }
};

}  // namespace

TEST_F(Rules, FuelFillsUpByTheClockAndIsSpentOneByOne) {
  // The tank is given as capacity, start of filling, stock and seconds per unit. A start of 0
  // means that no clock is running; toNext is -1 when nothing is being filled.
  struct Case {
    const char* what;
    Fuel before;
    int credit;  // 0: spend one
    int left, toNext;
  };
  const int64_t t = now;
  // After 1900 seconds at 600 a unit there are 3 units and 100 seconds of progress; one is spent,
  // leaving 2 and 500 seconds to go. After 90000 seconds the stock stops at 5, and spending starts
  // a fresh 600. Credits come on top of what has been filled: 2500 seconds give 4, plus 2 is 6,
  // above the capacity, and the clock stops.
  for (const Case& c : std::initializer_list<Case>{
           {"filling: the progress stays", {5, t - 1900, 0, 600}, 0, 2, 500},
           {"full for long: a whole unit to go", {5, t - 90000, 0, 600}, 0, 4, 600},
           {"full at rest", {5, 0, 5, 600}, 0, 4, 600},
           {"above the capacity", {5, 0, 7, 600}, 0, 6, -1},
           {"empty", {5, t - 100, 0, 600}, 0, 0, 500},
           {"credit below the capacity", {5, t - 700, 0, 600}, 2, 3, 500},
           {"credit to the brim", {5, t - 1900, 0, 600}, 2, 5, -1},
           {"credit beyond it", {5, t - 2500, 0, 600}, 2, 6, -1},
           {"a stock at rest below its capacity starts to fill", {5, 0, 1, 600}, 2, 3, 600}}) {
    player.fuel = c.before;
    // A credit of 0 selects spending. Of those rows just "empty" has nothing left and 500 seconds
    // to go, so it is the one where ConsumeFuel must return false.
    if (c.credit)
      Fuel::CreditFuel(c.credit);
    else
      EXPECT_EQ(Fuel::ConsumeFuel(), c.left > 0 || c.toNext != 500) << c.what;
    EXPECT_EQ(Fuel::GetCurrentFuelValue().fuelLeft, c.left) << c.what;
    EXPECT_EQ(Fuel::GetCurrentFuelValue().timeToNext, c.toNext) << c.what;
  }
  EXPECT_EQ((Fuel::FuelResult{0, 65}.formattedTime()), "1:05");
  EXPECT_EQ((Fuel::FuelResult{0, 600}.formattedTime()), "10:00");
}

TEST_F(Rules, BikesThatMayBeRidden) {
  // H is hidden and the last id isn't in the catalogue, so owning them doesn't make them
  // available. A isn't owned but comes in as always unlocked.
  player.bikes = {{"B", {}}, {"H", {}}, {"unknown", {}}};
  EXPECT_THAT(Ids(player.AvailableBikes()), ElementsAre("A", "B"));
  EXPECT_THAT(Ids(player.AvailableBikes(3)), ElementsAre("A")) << "open to all, whatever the tier";
  EXPECT_THAT(player.AvailableTiers(), ElementsAre(1, 2));
  EXPECT_THAT(Ids(player.LockedBikes()), ElementsAre("A")) << "C is only announced";
  EXPECT_EQ(player.GetEligibleBikeForTier(2), &b());
  // Unlike AvailableBikes, this one insists on the tier, so A doesn't help out in tier 3.
  EXPECT_EQ(player.GetEligibleBikeForTier(3), nullptr);
  EXPECT_EQ(player.RecentBike(), &a()) << "the first of the catalogue until one has been chosen";
  player.recentBike = "B";
  EXPECT_EQ(player.RecentBike(), &b());
  EXPECT_EQ(BikeData::Find("a"), nullptr);
  EXPECT_EQ(BikeData::FindByTier(2), &b());
}

TEST_F(Rules, UpgradesCostTheirPriceAndChangeTheStatistics) {
  player.currencies = {{"SOFT_CURRENCY", 1000}};
  // The level asked for must be exactly one above the current one; a refused call takes no money,
  // as the balance below shows.
  EXPECT_FALSE(player.UpgradeBike(&a(), UpgradeType::Engine, 2, false)) << "one step at a time";
  EXPECT_TRUE(player.UpgradeBike(&a(), UpgradeType::Engine, 1, false));
  EXPECT_TRUE(player.UpgradeBike(&a(), UpgradeType::Engine, 2, false));
  EXPECT_FALSE(player.UpgradeBike(&a(), UpgradeType::Engine, 3, false)) << "there is no third step";
  EXPECT_EQ(player.GetCurrency("SOFT_CURRENCY"), 400);
  // The upgrade books its price without looking at the balance: 0 tokens less 10 is -10. Whether a
  // price can be met is the question CanAfford answers.
  EXPECT_EQ(player.GetBikeTokens("A"), -10);
  EXPECT_THAT(reported, ElementsAre(-100, -500, -10));
  EXPECT_TRUE(player.IsMaxedOut(&a(), UpgradeType::Engine));
  EXPECT_EQ(player.GetBikeStats(&a()), (BikeStats{15, 0, 0, 21}));
  // Levels passed in replace the player's own and are limited to the steps there are: 99 counts as
  // both engine steps and -1 as none. The last number is the rank, whose step brings the 5
  // acceleration.
  EXPECT_EQ(player.GetBikeStats(&a(), {99, 0, 0, -1, 1}), (BikeStats{15, 5, 0, 21}));
  EXPECT_TRUE(player.UpgradeBike(&a(), UpgradeType::Rank, 1, false));
  EXPECT_EQ(player.GetCurrency("SOFT_CURRENCY"), 399) << "a step without a price costs one";
}

TEST_F(Rules, NumbersOnTheScreenRoundHalvesToEven) {
  // The scale makes these 1.5, 2.5 and 3.5. Halves go to the even neighbour, so both 15 and 25
  // show as 2.
  EXPECT_EQ(BikeData::GetVisualBikeStat(15), 2);
  EXPECT_EQ(BikeData::GetVisualBikeStat(25), 2);
  EXPECT_EQ(BikeData::GetVisualBikeStat(35), 4);
  // Four full statistics are 400 of 400, hence 10. The second argument is a floor on the
  // performance scale: 20 of 100 shows as 2.
  EXPECT_EQ(PlayerData::GetPowerByStats({100, 100, 100, 100}, 1), 10);
  EXPECT_EQ(PlayerData::GetPowerByStats({0, 0, 0, 0}, 0), 0);
  EXPECT_EQ(PlayerData::GetPowerByStats({0, 0, 0, 0}, 20), 2) << "the minimum holds, also above the sum";
}

TEST_F(Rules, AnUpgradeNeedsEveryPartOfItsPrice) {
  // Level 1 is set directly, so the next step is the second one, which costs 500 coins and 10
  // tokens.
  player.bikeUpgrades["A"].engineLevel = 1;
  const BikeUpgrade* step = player.GetNextUpgrade(&a(), UpgradeType::Engine);
  ASSERT_NE(step, nullptr);
  struct Case {
    int cash, ownTokens, otherTokens;
    bool affordable;
  };
  // One row meets the price exactly, the others miss one part by a single unit. Tokens of B don't
  // count towards A, however many there are.
  for (const Case& c : {Case{500, 10, 0, true}, {499, 10, 0, false}, {500, 9, 99, false}}) {
    player.currencies = {{"SOFT_CURRENCY", c.cash}};
    player.bikeRankTokens = {{"A", c.ownTokens}, {"B", c.otherTokens}};
    EXPECT_EQ(player.CanAfford(step->FullPrice(), "A"), c.affordable) << c.cash << ", " << c.ownTokens;
  }
  EXPECT_EQ(player.GetNextUpgrade(&a(), UpgradeType::Tires), nullptr);
  EXPECT_EQ(player.GetNextUpgrade(nullptr, UpgradeType::Engine), nullptr);
}

TEST_F(Rules, RichesNeverTurnIntoDebts) {
  // The sum of 4,000,000,000 doesn't fit into 32 bits; it stops at the maximum instead of wrapping
  // to a negative balance.
  for (int i = 0; i < 2; ++i) player.AdjustCurrency("SOFT_CURRENCY", 2'000'000'000);
  EXPECT_EQ(player.GetCurrency("SOFT_CURRENCY"), INT32_MAX);
}

TEST_F(Rules, ATierWithoutAColourIsWhite) {
  EXPECT_EQ(b().TierColor(), (engine::Color{0, 0, 1, 1}));
  EXPECT_EQ(a().TierColor(), (engine::Color{1, 1, 1, 1}));
}

TEST_F(Rules, AStorylineGoesOnWithItsOwnActs) {
  Load("pve_races", R"({"acts":[{"missions":[{"id":"m1"}]},{"missions":[{"id":"m2"}]}]})");
  std::vector<PvERaceAct> acts;
  ASSERT_TRUE(engine::FromJson(R"([{"missions":[{"id":"s1"}]},{"missions":[{"id":"s2"}]}])", acts));
  // The acts are a local, and the context just points to them; SetUp clears the pointer for the
  // next test.
  data.storyline = &acts;
  player.storyline.currentMission = "s1";
  player.story.currentMission = "m1";
  player.AdvanceStoryline_Local();
  EXPECT_EQ(player.storyline.currentMission, "s2");
  EXPECT_EQ(player.storyline.lastCompletedMission, "s1");
  // The main story still stands at m1, so its next mission is m2. Both lookups step over the end
  // of an act.
  EXPECT_EQ(player.GetNextMission(*player.GetPveRaceProgress())->id, "m2");
}

TEST_F(Rules, BikesAreUnlockedThenBought) {
  const TechTreeData& tree = *TechTreeData::Find("T");
  const TechTreeNode &first = *tree.FindNode("n1"), &second = *tree.FindNode("n2"),
                     &third = *tree.FindNode("n3");
  EXPECT_TRUE(tree.IsNodeUnlocked(&first)) << "a root";
  EXPECT_TRUE(tree.CanUnlock(second)) << "connections count both ways";
  EXPECT_FALSE(tree.CanUnlock(third));
  // The result keeps the order of the node's own list, with null for an id that isn't found, so
  // callers must check each entry. n3, which names n2, isn't part of it.
  EXPECT_THAT(tree.FindConnections(&second), ElementsAre(&first, nullptr));
  player.techTrees = {{"T", {500, {}}}};
  player.currencies = {{"SOFT_CURRENCY", 60}};
  // Unlocking takes tech points, 500 less 300, and buying takes money, 60 less 50. They are
  // separate steps with separate prices.
  player.LocalUnlockBike(b(), true);
  EXPECT_EQ(tree.TechPoints(), 200);
  EXPECT_TRUE(tree.IsNodeUnlocked(&second));
  player.LocalPurchaseBike(b(), true);
  EXPECT_EQ(player.GetCurrency("SOFT_CURRENCY"), 10);
  EXPECT_TRUE(player.IsBikeAvailable(&b()));
  EXPECT_EQ(tree.HighestPurchasedBike(), &b());
}

TEST_F(Rules, SkinsAreOwnedAndChosen) {
  const BikeSkinData &standard = *BikeSkinData::Find("s0"), &rare = *BikeSkinData::Find("s1");
  EXPECT_FALSE(standard.Locked());
  EXPECT_TRUE(rare.Locked());
  // A currency in which the skin isn't sold gives -1, so a price must be checked before it is used
  // as an amount.
  EXPECT_EQ(rare.PurchasePrice("HARD_CURRENCY"), -1);
  player.bikes = {{"A", {}}};
  EXPECT_TRUE(standard.IsSelected());
  player.bikes["A"].UnlockAndSelectSkin(&rare);
  EXPECT_EQ(player.GetSelectedSkin(&a()), &rare);
  // Takes the skin off but leaves it owned. Unlocking it again then changes nothing, and the bike
  // falls back to its default skin.
  player.bikes["A"].selectedSkin = "";
  player.bikes["A"].UnlockAndSelectSkin(&rare);
  EXPECT_EQ(player.GetSelectedSkin(&a()), &standard) << "what is owned already isn't put on again";

  // A shop offer makes it cheaper.
  player.currencies = {{"TOKEN_STORE_CURRENCY", 800}};
  EXPECT_FALSE(rare.CanAfford("TOKEN_STORE_CURRENCY"));
  PurchasesData shop;
  ASSERT_TRUE(engine::FromJson(
      R"({"blocks":[{"items":[{"contents":{"bikeSkin":{"id":"s1"}},"priceData":{"priceUnitValue":750}}]}]})",
      shop));
  // The shop is asked for on each price question, so the change to the expiry time below takes
  // effect at once. At 750 instead of 1000 the discount is 25 percent, and 800 coins suffice.
  data.shop = [&shop] { return &shop; };
  EXPECT_TRUE(rare.CanAfford("TOKEN_STORE_CURRENCY"));
  EXPECT_EQ(rare.DiscountPercentage(), 25);
  // An offer is over at its expiry second, not one later.
  shop.blocks[0].items[0].expirationTime = now;
  EXPECT_EQ(rare.PriceToPay("TOKEN_STORE_CURRENCY"), 1000) << "the offer has ended";
  // The function refers to a local shop and must not stay in the shared context.
  data.shop = nullptr;

  BikeSkinData::SetAsPreview(&a(), &rare);
  EXPECT_EQ(a().Assembly(), &rare.avatarAssembly);
  BikeSkinData::SetAsPreview(&b(), &standard);
  EXPECT_EQ(BikeSkinData::GetPreviewFor(&a()), nullptr) << "one preview at a time";
  BikeSkinData::SetAsPreview(&a(), &rare);
  auto& skins = data.tables->bikeSkins;
  // Replaces the table by copies of itself. The preview must then be the skin from the newest
  // table, so it can't be kept as a pointer into an older one.
  for (int download = 0; download < 2; ++download) skins.Replace(*skins);
  EXPECT_EQ(BikeSkinData::GetPreviewFor(&a()), BikeSkinData::Find("s1")) << "the old tables are gone";
  // The preview is shared state and would carry over into other tests.
  BikeSkinData::ClearPreviews();
}

TEST_F(Rules, LadderRewardsAreCreditedAtTheLine) {
  player.bikes = {{"A", {}}};
  player.boosters.oneShot = {{"SOFT_CURRENCY", 1}, {"TECH_POINTS", 1}};
  Load("boosters", R"([{"type":"SOFT_CURRENCY","multiplier":2,"gameMode":"PVP_LADDER"}])");
  RaceEvent::CreateNewRaceEvent("", GameMode::PvpLadder, 3, true, "");
  RaceEndHook::Hook_GetRaceRewards(0);
  EXPECT_TRUE(player.currencies.empty()) << "nothing has been announced";

  // Places count from 0, so the filled entry is second place.
  RaceRewardsPvp rewards;
  ASSERT_TRUE(engine::FromJson(R"({"placement":[{}, {"reputationGain":{"baseGain":20,"perkGain":2},
      "currencyGain":[{"resourceId":"SOFT_CURRENCY","baseValue":{"baseGain":50,"perkGain":5},"boosterValue":{"baseGain":55}}],
      "techPointsGain":[{"baseValue":{"baseGain":7}}]}],
      "flatPerks":[{"category":"SOFTCURRENCY","tokenId":"SOFT_CURRENCY","amount":3},{"category":"?","amount":9}]})",
                               rewards));
  RaceEvent::Current()->RaceRewardsPvp = rewards;
  RaceEndHook::Hook_GetRaceRewards(5);
  EXPECT_TRUE(player.currencies.empty()) << "beyond the announced places";
  RaceEndHook::Hook_GetRaceRewards(1);
  // Base 50, perk 5, booster 55 and the flat perk of 3 add up to 113. The perk of unknown category
  // is left out.
  EXPECT_EQ(player.GetCurrency("SOFT_CURRENCY"), 113);
  // The gain names no tree, and the points go to T.
  EXPECT_EQ(player.techTrees["T"].techPoints, 7);
  EXPECT_EQ(player.bikes["A"].bikeReputation, 22);
  // A one-shot booster is used up when its resource's gain has a booster part.
  EXPECT_EQ(player.boosters.oneShot["SOFT_CURRENCY"], 0);
  EXPECT_EQ(player.boosters.oneShot["TECH_POINTS"], 1) << "it had no part in the gain";
  RaceEvent::Clear();
}

TEST_F(Rules, StoryGoesFromActToAct) {
  Load("levels", R"([{"id":"L","scene":"S"}])");
  // The mission's sceneName holds a level id; the race resolves it to level L, whose scene is S.
  Load("pve_races", R"({"acts":[{"id":"1","missions":[{"id":"m1","constraints":{"sceneName":"L"},
       "rewards":{"currencies":{"HARD_CURRENCY":5},"bikeReputation":2}},{"id":"m2"}]},{"id":"2","missions":[{"id":"m3"}]}]})");
  player.story.currentMission = "m1";
  RaceEvent::CreateNewRaceEvent(*player.GetCurrentMission(), false);
  EXPECT_EQ(RaceEvent::Current()->Level->scene, "S");
  EXPECT_EQ(RaceEvent::Current()->AnalyticsSource, ItemSource::PVERace);
  // Place 1 is second and earns nothing in the story; 0 is the win.
  RaceEndHook::Hook_GetRaceRewards(1);
  EXPECT_EQ(player.GetCurrency("HARD_CURRENCY"), 0) << "only a win pays";
  RaceEndHook::Hook_GetRaceRewards(0);
  EXPECT_EQ(player.GetCurrency("HARD_CURRENCY"), 5);
  RaceEvent::Clear();
  player.AdvanceStory_Local();
  player.AdvanceStory_Local();
  EXPECT_EQ(player.story.currentMission, "m3");
  EXPECT_EQ(player.story.lastCompletedMission, "m2");
  // The first call completes m3 and ends the story. The second finds no mission and must not count
  // again, so the total stays at 3.
  player.AdvanceStory_Local();
  player.AdvanceStory_Local();
  EXPECT_EQ(player.GetCurrentMission(), nullptr);
  EXPECT_EQ(player.story.missionsCompleted, 3);
  EXPECT_TRUE(player.GetPveRaceProgress()->IsWholeStoryComplete());
}

TEST_F(Rules, RacesKnowWhatTheyNeed) {
  Load("levels", R"([{"id":"L","scene":"S"}])");
  RaceEvent::SetOverrideBike("B");  // no race yet: nothing happens
  // Here the level is found by its scene, S, while the later race gives the level id, L.
  RaceEvent::CreateNewRaceEvent("S", GameMode::Ftue, 1, false, "");
  ASSERT_NE(RaceEvent::Current()->Level, nullptr) << "tutorials name their scene";
  EXPECT_TRUE(RaceEvent::Current()->PreloadGhosts());
  EXPECT_FALSE(RaceEvent::Current()->HasStartMinigame());
  std::string uuid = RaceEvent::Current()->Uuid;
  // The usual text form has 32 hexadecimal digits and 4 hyphens.
  EXPECT_EQ(uuid.size(), 36u);
  RaceEvent::GenerateNewUuid();
  EXPECT_NE(RaceEvent::Current()->Uuid, uuid);

  RaceEvent::CreateNewRaceEvent("L", GameMode::Event, 3, true, "phase");
  EXPECT_TRUE(RaceEvent::Current()->HasStartMinigame());
  // The number of opponents follows the list, 2 in place of the 3 the race was created with.
  RaceEvent::OverrideOpponents({"g1", "g2"});
  EXPECT_EQ(RaceEvent::Current()->GhostCount, 2);
  // For the race the override wins over the player's own bike and levels. B uses A's upgrades, so
  // 10 plus the first engine step of 3 gives 13.
  RaceEvent::SetOverrideBike("B", BikeUpgradeProgress{.engineLevel = 1});
  EXPECT_EQ(player.RecentBike(), &b());
  EXPECT_EQ(player.CurrentBikeStats().topSpeed, 13);
  RaceEvent::Clear();
  EXPECT_EQ(GameModeExtension::ToSnakeCaseString(GameMode::CustomEvent), "CUSTOM_EVENT");
  EXPECT_EQ(GameModeExtension::FromSnakeCaseString("PVP_LADDER"), GameMode::PvpLadder);
}

TEST_F(Rules, TheNextLevelIsTheOneThatWasAnnounced) {
  Load(
      "levels",
      R"([{"id":"A","inRandomPool":true},{"id":"x"},{"id":"B","inRandomPool":true},{"id":"C","inRandomPool":true}])");
  LevelData::InitializeRandomLevels();
  EXPECT_EQ(LevelData::randomizedLevelsList.size(), 3u);
  // Fifty rounds run past the end of a three-level list many times. The announced level must hold
  // across that point too, and no level may follow itself.
  for (int i = 0; i < 50; ++i) {
    const LevelData* announced = LevelData::NextLevel();
    LevelData::AdvanceRandomLevelsList();
    ASSERT_EQ(LevelData::CurrentLevel(), announced);
    ASSERT_NE(LevelData::NextLevel(), announced);
  }
  // With no level in the random pool there must still be one to play.
  Load("levels", R"([{"id":"only"}])");
  LevelData::InitializeRandomLevels();
  LevelData::AdvanceRandomLevelsList();
  EXPECT_EQ(LevelData::NextLevel()->id, "only");
  EXPECT_EQ(LevelData::FindLevel(""), nullptr);
}

TEST_F(Rules, ClothesReplaceWhatHangsInTheSamePlace) {
  Load("clothing_1_1_0",
       R"({"clothing":[{"id":"h1","group":"Helmet"},{"id":"h2","group":"Helmet"},{"id":"h3","group":"helmet"},
       {"id":"old","group":"deprecated"},{"id":"suit","group":"Outfit","male":{"assembly":{"id":"M","assemblyPoints":[{"attachPoint":"RIDER_BOOTS"}]}}}]})");
  // A reference to the male outfit, so it shows each change made through the player below.
  AvatarConstructInfo& worn = player.characterCustomization.male;
  worn.clothing = {"old", "h1"};
  player.ChangeClothing(ClothingData::Find("h2"));
  EXPECT_THAT(worn.clothing, ElementsAre("old", "h1")) << "no gender yet";
  player.ChangeGender(ClothingData::Gender::Male);
  player.ChangeClothing(ClothingData::Find("h2"));
  EXPECT_THAT(worn.clothing, ElementsAre("old", "h2"));
  player.ChangeClothing(ClothingData::Find("h3"));
  EXPECT_THAT(worn.clothing, ElementsAre("old", "h2", "h3")) << "places are told apart by their exact text";
  player.ChangeClothing(ClothingData::Find("suit"));
  // The suit drives out the deprecated item, which the helmets had left alone, and leaves both
  // helmets on.
  EXPECT_THAT(worn.clothing, ElementsAre("h2", "h3", "suit"));
  EXPECT_EQ(player.RiderAssembly().id, "COMBINED_M");
  EXPECT_EQ(ClothingData::FindEquippedItem(ClothingData::ClothingGroup::Helmet)->id, "h2");
}

TEST_F(Rules, TeamsAskForBikesUntilTheirMissionIsReached) {
  // Mission 5 names bike A but asks for tier 2, while A is tier 1, so the conditions must hold
  // together.
  Load("team_coop",
       R"({"tiers":[{"tier":2,"boards":[{"board":1,"missions":[{"mission":4,"target":10,"bikeTier":"2"},
      {"mission":5,"target":10,"bikeTier":"2","bike":"A"},{"mission":6,"target":10}]}]}]})");
  EXPECT_FALSE(b().HasTeamMission());
  TeamsTrack teams;
  ASSERT_TRUE(engine::FromJson(
      R"({"team":{},"progress":{"board":{"tier":2,"board":1},"missions":[{"mission":4,"current":9}]}})",
      teams));
  data.teams = &teams;
  EXPECT_TRUE(b().HasTeamMission());
  EXPECT_FALSE(a().HasTeamMission()) << "another tier, whatever else fits";
  // At 10 of 10 the mission is reached and no longer asks for a bike; 9 was still short.
  teams.progress->missions[0].current = 10;
  EXPECT_FALSE(b().HasTeamMission());
  data.teams = nullptr;
}

TEST_F(Rules, ACardSaysSinceWhen) {
  player.dateJoined = 1779494400;  // 23 May 2026
  player.reputationTrack = {.league = "GOLD_2", .playerReputation = 7};
  PlayerCardData card = PlayerCardData::CreateFromPlayerData();
  // The values are month, day and year, and the pattern puts the day first. The ordinal ending
  // "RD" is shown in small letters.
  EXPECT_EQ(card.LocalizedJoinDate(), "23rd MONTH_MAY 2026");
  EXPECT_EQ(card.league, "GOLD_2");
}

TEST_F(Rules, AlertsComeAllOrNotAtAll) {
  player.AddAlerts({{1, "a", "RankUp"}, {2, "b", "NewStory"}});
  // Ordinal 2 is already there, so the whole batch is dropped, the new 3 included.
  player.AddAlerts({{3, "", ""}, {2, "", ""}});
  EXPECT_EQ(player.alerts.size(), 2u);
  // Alerts are cleared by ordinal alone; the other fields needn't match.
  player.LocalClearAlert({1, "", ""});
  EXPECT_FALSE(player.HasAlert("RankUp"));
  EXPECT_TRUE(player.HasAlert("NewStory"));
}

TEST_F(Rules, TheAnswerToARaceReplacesWhatTheServerKnowsBetter) {
  player.story.currentMission = "mine";
  player.eventStates = {{.id = "e1", .rewardPoints = 1}};
  SendGhostDataResponse answer;
  ASSERT_TRUE(engine::FromJson(R"({"story":{"currentMission":""},"reputationTrack":{"playerReputation":40},
       "eventStates":[{"id":"e1","rewardPoints":5},{"id":"e2"}],"newAlerts":[{"ordinal":7}]})",
                               answer));
  // Event states are merged by id: e1 is replaced, going from 1 to 5 points, and e2 is added. New
  // alerts join the list.
  player.Hook_SentGhostDataResponse(answer);
  EXPECT_EQ(player.story.currentMission, "mine") << "an empty story says nothing";
  EXPECT_EQ(player.GetPlayerReputation(), 40);
  EXPECT_EQ(player.GetPlayerEventData("e1").rewardPoints, 5);
  EXPECT_EQ(player.eventStates.size(), 2u);
  EXPECT_EQ(player.alerts.size(), 1u);
}

TEST_F(Rules, MentorsAddToEveryBike) {
  Load(
      "mentors",
      R"({"mentors":[{"id":"K","levels":[{"statModifiers":{"topSpeed":2},"effects":[{"type":"MODIFIER","value":"CORNERING"}]},
       {"statModifiers":{"topSpeed":3},"tokenLimit":4,"effects":[{"type":"TRICK","value":"whip"},{"type":"MODIFIER","value":"CORNERING"}]}]}]})");
  Load("mentor_secondary_boosts", R"([{"id":"CORNERING","baseStat":20,"increment":10}])");
  // The first tokens bring the mentor in at level 1. The next level asks for 4, so 3 aren't
  // enough.
  player.AdjustMentorTokenCount("K", 3);
  EXPECT_EQ(player.mentors["K"].level, 1);
  EXPECT_FALSE(player.CanLevelUpMentor("K", 1));
  EXPECT_EQ(player.CurrentBikeStats().topSpeed, 10) << "mentors are switched off";
  player.gameFlags = {"Mentors"};
  EXPECT_EQ(player.CurrentBikeStats().topSpeed, 12);
  // The boost is a percentage on top of 1: 20 gives 1.2, and at level 2 one increment of 10 makes
  // it 1.3.
  EXPECT_FLOAT_EQ(MentorData::GetSecondaryStats().cornering, 1.2f);
  player.mentors["K"].level = 2;
  EXPECT_FLOAT_EQ(MentorData::GetSecondaryStats().cornering, 1.3f);
  engine::Resources::SetRoot(CONTENT_DIR);
  // The trick "whip" comes from the mentor's second level, set above.
  EXPECT_THAT(player.GetUnlockedTricks(), ElementsAre("TRICK_HANDS_FREE", "whip"));
}

TEST(PhysicsMapper, MapsStatisticsAndCurves) {
  // The input is limited to the span from 0 to 1 before interpolating, and a range may run
  // downwards: 10 less a quarter of 8 is 8. A result below zero comes out as 0, as with -5 plus
  // 2.5.
  EXPECT_EQ((Range{2, 10}.OutValue(-1)), 2);
  EXPECT_EQ((Range{2, 10}.OutValue(0.5f)), 6);
  EXPECT_EQ((Range{2, 10}.OutValue(3)), 10);
  EXPECT_EQ((Range{10, 2}.OutValue(0.25f)), 8);
  EXPECT_EQ((Range{-5, 5}.OutValue(0.25f)), 0);
  CurveData curve;
  ASSERT_TRUE(engine::FromJson(
      R"({"keypoints":[{"time":0,"value":1,"weightMode":"BOTH"},{"time":1,"value":3,"weightMode":"?"}]})",
      curve));
  EXPECT_EQ(curve.Deserialize().Keys()[0].weightMode, engine::Curve::Both);
  // An unknown weight mode is accepted when read and written back as "none".
  EXPECT_EQ(CurveData(curve.Deserialize()).keypoints[1].weightMode, "none");
  EXPECT_TRUE(CurveData().Deserialize().Empty());
  EXPECT_EQ(StartMinigameSettings().GetOutput(StartMinigameSettings::MinigameResult::Undefined), 0);
}

TEST(Records, KeepTheOrderOfTheirMaps) {
  PlayerData player;
  // Z stands before A to show that maps keep the order of insertion and aren't sorted. An unknown
  // key and a null list don't make reading fail.
  ASSERT_TRUE(engine::FromJson(
      R"({"currencies":{"Z":1,"A":2},"dateJoined":1798267625,"unknown":[],"alerts":null})", player));
  std::string text = engine::ToJson(player);
  EXPECT_NE(text.find(R"({"Z":1,"A":2})"), std::string::npos);
  PlayerData copy;
  ASSERT_TRUE(engine::FromJson(text, copy));
  // Comparing texts covers each written field and its order at once: reading and writing again
  // must change nothing.
  EXPECT_EQ(engine::ToJson(copy), text);
  EXPECT_EQ(copy.dateJoined, 1798267625);
}
