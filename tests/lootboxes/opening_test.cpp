/*
 * Opens loot boxes on the real page and taps through them as a player would. A box gets its reward
 * in one of two ways: SetupLootbox is handed it directly, while OpenLootboxPopup takes it from
 * LootboxService::LastRewards, if need be after a claim routine has finished. The tests watch the
 * name of the card, the number still left and the count of close calls. Timing matters throughout,
 * because a tap means something else during a movement than after it.
 */
#include "game/backend/game_answers.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/localization_database.h"
#include "game/data/tables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/garage/lootboxes/lootbox_page.h"
#include "game/services/lootbox_service.h"
#include "tests/english_texts.h"
#include "tests/pages/pages.h"

namespace game {
namespace {

// An amount of 0 leaves its currency out, so Money(0, 0) is a reward without any card.
LootboxReward Money(int cash, int gold) {
  LootboxReward reward;
  if (cash) reward.currencies["SOFT_CURRENCY"] = cash;
  if (gold) reward.currencies["HARD_CURRENCY"] = gold;
  return reward;
}

// Stands for a server that answers when the test says so. The routine keeps a reference to the
// flag, which therefore has to outlive it.
Routine Claim(Component&, const bool& answered) {
  auto isAnswered = [&answered] { return answered; };
  co_await Until(isAnswered);
  LootboxService::LastRewards() = Money(100, 5);
}

Routine FailingClaim(Component&) {
  co_await Seconds(1);
  throw Abandoned();
}

class Opening : public Pages {
 protected:
  void SetUp() override {
    Pages::SetUp();
    DataContext::Current().player = &record;
    for (const char* table : {"bikes_2_3_2", "bike_upgrades", "mentors", "clothing_1_1_0", "tech_tree"})
      DataContext::Current().tables->Parse(table,
                                           *Resources::ReadText("tables/" + std::string(table) + ".json"));
    // The only bike given here. The summary test needs it: tokens for this bike are not locked,
    // those for another one are.
    record.LocalGiveBike("BIKE_TIER_1_KTM_85SX");
    Object::Instantiate("pages/lootbox");
    player.Step();
  }
  void TearDown() override { DataContext::Current() = {}; }

  void Wait(float seconds) { player.Step(RoundToInt(seconds * 60)); }
  // Presses whatever the page offers at the moment, the summary's button or the card area. The
  // usual 2.5 seconds let a card come to rest, and shorter waits catch it in movement.
  void Tap(float wait = 2.5f) {
    player.Press(TestDriver::Exists("Summary/Collect") ? "Summary/Collect" : "Content/Tap");
    Wait(wait);
  }
  static std::string Name() { return TestDriver::TextOf("Overlay/Name"); }
  static std::string Left() { return TestDriver::TextOf("Left/Amount"); }
  static bool IsOpen() { return PageManager::IsTopmostPageOfId("OVERLAY_LOOT_BOX"); }

  GameAnswers answers;
  EnglishTexts texts;
  PlayerData record;
  int closed = 0;
  std::function<void()> close = [this] { ++closed; };
};

TEST_F(Opening, ShowsCardByCardThenAllAndCloses) {
  LootboxReward reward = Money(100, 0);
  // Tokens together with what they turn into: the card first names the tokens and, two seconds
  // later, the 50 gold.
  reward.convertableRewards.mentorTokens = {{{"MENTOR_KELUNE", 5}, Reward{"HARD_CURRENCY", 50}}};
  reward.boosters.fuelTokens = 2;
  reward.bikes = {"BIKE_TIER_1_KTM_85SX"};
  LootboxController::SetupLootbox(reward, "LOOTBOX_EPIC", ItemSource::Shop, close);
  Wait(1);
  EXPECT_EQ(Left(), "4");
  Tap();
  EXPECT_EQ(Name(), "Cash");
  Tap(0.5f);
  EXPECT_EQ(Name(), "Mentor tokens");
  Wait(2);
  EXPECT_EQ(Name(), "Gold") << "nobody needs these tokens any more";
  // The first of these two taps brings the fuel, the second the bike, the last of the four cards.
  Tap();
  Tap();
  EXPECT_EQ(Name(), "New bike");
  EXPECT_EQ(Left(), "0");
  Tap(0.1f);
  EXPECT_FALSE(TestDriver::Exists("Summary")) << "the last badge is finished first";
  Tap();
  EXPECT_TRUE(TestDriver::Exists("Summary"));
  EXPECT_EQ(closed, 0);
  Tap(0.1f);
  EXPECT_FALSE(IsOpen() || LootboxController::LootboxOpen);
  EXPECT_EQ(closed, 1);
}

TEST_F(Opening, FewCardsNeedNoSummary) {
  LootboxController::SetupLootbox(Money(100, 5), "", ItemSource::Shop, close);
  Wait(1);
  // Four seconds let a card finish completely, so the next tap closes the box at once. With the
  // usual wait the last badge would still need a tap of its own.
  for (int cards = 0; cards < 2; ++cards) Tap(4);
  EXPECT_EQ(closed, 0);
  Tap(0.1f);
  EXPECT_EQ(closed, 1);
}

TEST_F(Opening, ATapDuringAMovementOnlyHurriesIt) {
  LootboxController::SetupLootbox(Money(100, 5), "", ItemSource::Shop, close);
  Wait(1);
  Tap(0.2f);
  // Two more taps while the first card is moving. Had they counted as steps, none of the two cards
  // would be left instead of one.
  Tap(0.05f);
  Tap(0.05f);
  EXPECT_EQ(Left(), "1");
  Wait(1);
  Tap(0.1f);
  EXPECT_EQ(Left(), "0");
}

// The box falls in while the server still answers.
TEST_F(Opening, WaitsForItsClaimWithOneTap) {
  bool answered = false;
  LootboxController::OpenLootboxPopup(close, ItemSource::RepTrack, "Lucky day",
                                      Claim(*PageManager::Instance(), answered));
  Wait(1);
  EXPECT_EQ(TestDriver::TextOf("Safe/Title"), "Lucky day");
  // Three taps before the answer are remembered as one. Once the two cards are there, a single one
  // is dealt and 2 - 1 = 1 is left.
  for (int taps = 0; taps < 3; ++taps) Tap(0.5f);
  answered = true;
  Wait(2.5f);
  EXPECT_EQ(Left(), "1");
  EXPECT_FALSE(LootboxService::LastRewards()) << "shown once";
}

TEST_F(Opening, ClosesWhenItsClaimFails) {
  LootboxService::SetupLocalLootbox(Money(0, 0), "LOOTBOX_SMALL");
  LootboxRewardsHandler::ClearLastRewards();
  LootboxController::OpenLootboxPopup(close, ItemSource::RepTrack, "",
                                      FailingClaim(*PageManager::Instance()));
  // Half a second in, the claim is still running. The next wait reaches 1.5 seconds, past its
  // failure after one.
  Tap(0.5f);
  EXPECT_TRUE(IsOpen());
  Wait(1);
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(LootboxController::ShownRewards());

  // The tap that still waited for the first box leaves the next one alone.
  LootboxController::SetupLootbox(Money(100, 5), "LOOTBOX_SMALL", ItemSource::Shop);
  Wait(2);
  EXPECT_EQ(Left(), "2");
  EXPECT_EQ(TestDriver::TextOf("Safe/Title"), "Small crate") << "another title counts once";
}

TEST_F(Opening, ClosesWhenAnotherDeviceHasBeenFaster) {
  // There is an answer, but with nothing in it. The box closes without a tap, still uses up the
  // answer and still tells whoever waits.
  LootboxService::LastRewards() = Money(0, 0);
  LootboxController::OpenLootboxPopup(close, ItemSource::RepTrack);
  Wait(0.1f);
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(LootboxService::LastRewards());
}

TEST_F(Opening, WithoutAPageWhoeverWaitsGoesOn) {
  PagesStack::Find("OVERLAY_LOOT_BOX")->object().DestroyNow();
  // No frame is stepped before the check, so the callback has to run within this call.
  LootboxController::SetupLootbox(Money(100, 0), "LOOTBOX_SMALL", ItemSource::Shop, close);
  EXPECT_EQ(closed, 1);
}

// A trail has no card of its own.
TEST_F(Opening, AnEventsBoxIsFollowedByTheTrailThatCameWithIt) {
  DataContext::Current().tables->Parse("trail_effects", *Resources::ReadText("tables/trail_effects.json"));
  Object::Instantiate("pages/unlock");
  player.Step();
  auto collectTrail = [this] {
    ASSERT_TRUE(PageManager::IsTopmostPageOfId("REPTRACK_UNLOCK"));
    EXPECT_TRUE(TestDriver::Exists("Unlock/Content/TrailEffect"));
    player.Press("Panel/Collect");
    EXPECT_EQ(PagesStack::Depth(), 0);
  };
  LootboxReward reward = Money(100, 0);
  reward.trailEffects = {"SWIRLY_MAGENTA"};
  LootboxController::OpenEventPhaseEndLootbox(reward, "LOOTBOX_EPIC", close);
  Wait(1);
  Tap(4);
  Tap(0.1f);
  // The box is gone, but its caller has to wait until the trail has been collected too.
  EXPECT_EQ(closed, 0);
  collectTrail();
  EXPECT_EQ(closed, 1);

  // Only the trail remains in the reward, so its page has to come up directly, with no box before
  // it.
  reward.currencies.clear();
  LootboxController::OpenEventPhaseEndLootbox(reward, "LOOTBOX_EPIC", close);
  EXPECT_FALSE(LootboxController::LootboxOpen) << "nobody opens an empty box";
  collectTrail();
  EXPECT_EQ(closed, 2);
}

TEST_F(Opening, TheSummaryAddsUpWhatBecameMoney) {
  LootboxReward reward = Money(7, 0);
  // The tokens of both mentors turn into gold and share one entry, 10 + 15 = 25. Bike tokens with
  // an empty conversion stay as they are, and the bike the player lacks is marked as locked.
  reward.convertableRewards.mentorTokens = {{{"MENTOR_KELUNE", 1}, Reward{"HARD_CURRENCY", 10}},
                                            {{"MENTOR_DORVEN", 2}, Reward{"HARD_CURRENCY", 15}}};
  reward.convertableRewards.bikeRankTokens = {{{"BIKE_TIER_1_KTM_125XC", 3}, {}},
                                              {{"BIKE_TIER_1_KTM_85SX", 4}, {}}};
  std::vector<std::string> entries;
  for (const auto& [card, locked, converted] :
       LootboxSummary::CreateSummaryList(LootboxCardData::CardsOf(reward)))
    entries.push_back(card.Id() + " " + std::to_string(card.Amount()) + (locked ? " locked" : "") +
                      (converted ? " converted" : ""));
  EXPECT_THAT(entries, testing::ElementsAre("SOFT_CURRENCY 7", "BIKE_TIER_1_KTM_125XC 3 locked",
                                            "BIKE_TIER_1_KTM_85SX 4", "HARD_CURRENCY 25 converted"));
}

TEST_F(Opening, SeveralCardsOfAMoneyCountOnFromEachOther) {
  record.SetCurrency("SOFT_CURRENCY", 100);
  // Remembers the 100 from the line above, so it has to come after it. The first badge counts from
  // 100 to 103 and the second from 103 to 106, although the record itself is never changed in
  // between.
  LootboxCurrencyGainBadge::CacheCurrencyState();
  auto* badge = PagesStack::Find("OVERLAY_LOOT_BOX")->object().FindInChildren<LootboxCurrencyGainBadge>(true);
  PagesStack::Find("OVERLAY_LOOT_BOX")->Show();
  for (int end : {103, 106}) {
    badge->Initialize(
        {LootboxCardData::Type::Currency, LootboxCardData::CardRewards::Create("SOFT_CURRENCY", 3)});
    EXPECT_EQ(badge->amountLabel->text, std::to_string(end - 3));
    badge->BeginAnimation();
    EXPECT_FALSE(badge->IsFinished());
    badge->Skip();
    EXPECT_EQ(badge->amountLabel->text, std::to_string(end));
  }
}

}  // namespace
}  // namespace game
