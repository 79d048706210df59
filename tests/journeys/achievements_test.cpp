/*
 * Collects achievements and the rewards that their points open, and compares the game with the
 * server after it. OnServer fetches the server's state afresh, while InGame reads what the game
 * holds at the moment. The first two tests collect through the lists, and the last one breaks off
 * sessions in the middle of a claim to show that it is still paid once. Bot commands take effect
 * in the session after the one that gives them.
 */
#include <unistd.h>

#include "game/data/find.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/services/achievements_service.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

AchievementTrack OnServer(Player& player) { return player.Fetch<AchievementTrack>("/api/achievements"); }

// A reference into the service, not a copy: a number that is to be compared later has to be taken
// out first. The track must have been loaded.
const AchievementTrack& InGame() { return *AchievementsService::AchievementTrack(); }

TEST_F(Journey, UpgradesCompleteAnAchievementWhosePointsOpenABox) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.GoHome();
    player.Press("GARAGE");
    player.Press("Foot/Upgrade");
    // Five upgrades, because the achievement below is complete at 5/5.
    for (int part = 0; part < 5; ++part) {
      player.Press("PartPanel/Upgrade");
      player.Wait(1);  // until the next step is shown
    }
    EXPECT_FALSE(Player::Exists("Cards/Achievement")) << "the server doesn't know yet";
    player.GoHome();
    player.WaitFor("Cards/Achievement/Check");
    EXPECT_EQ(Player::TextOf("Cards/Achievement/Points"), "5/5");
    EXPECT_TRUE(Player::Exists("Main/Achievements/Marker"));

    player.Press("Main/Achievements");
    // Noted before the claim, so the check is for a gain of 5 and not for a fixed sum.
    const int points = InGame().score;
    player.Press("PARTS/Collect/Button");
    player.Settle();
    EXPECT_EQ(InGame().score, points + 5);
    EXPECT_EQ(Player::TextOf("PARTS/Bar/Label"), "5/25");
    player.Press("Tabs/Rewards");
    player.Press("Reward5/Collect");
    player.WaitUntil([] { return LootboxController::LootboxOpen; }, "the box");
    player.PutAwayRewards();
    EXPECT_EQ(Player::Place(), "ACHIEVEMENTS");

    // Goes past the buttons, which no longer offer this claim. The level has to stay 1 and the
    // score at five more than before, on the server as in the game.
    player.Post("/api/achievements/claim?achievementId=PARTS&level=0");  // once more
    const AchievementTrack known = OnServer(player);
    for (const AchievementTrack* state : {&known, &InGame()}) {
      EXPECT_EQ(FindById(state->progress, "PARTS")->level, 1);
      EXPECT_EQ(state->score, points + 5);
      EXPECT_EQ(state->claimed, std::vector{5});
    }
    EXPECT_EQ(player.Disagreement(), "");
  });
}

// Taps each "Collect" of a list, wherever it is.
void CollectAll(Player& player, const std::string& list, const std::string& ending) {
  // Ends after 40 drags in a row that bring nothing to light, 20 one way and 20 back. Each find
  // sets the count to 0, so the search begins again after the list has changed.
  for (int idle = 0; idle < 40;) {
    // Read anew each round, since collecting and dragging both move the buttons.
    const std::vector<Player::Target> targets = Player::Targets();
    auto found = std::ranges::find_if(targets, [&ending](const Player::Target& target) {
      return target.path.starts_with("Achievements/") && target.path.ends_with(ending);
    });
    if (found == targets.end()) {
      player.Drag(list, {0, idle < 20 ? -200.0f : 200.0f}, 20);
      player.Wait(0.5f);
      ++idle;
      continue;
    }
    idle = 0;
    player.Tap(found->pixel);
    player.Settle();
    player.PutAwayRewards();
    // An ASSERT leaves this function only; the test goes on with its own checks.
    ASSERT_EQ(Player::Place(), "ACHIEVEMENTS") << found->path;
  }
}

TEST_F(Journey, EveryLevelAndEveryRewardOfTheAchievementsCanBeCollected) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) { player.Bot("complete achievement all"); });
  phone.Play([](Player& player) {
    player.GoHome();
    EXPECT_TRUE(Player::Exists("Main/Achievements/Marker"));
    player.Press("Main/Achievements");
    CollectAll(player, "Items/List", "/Collect/Button");
    EXPECT_FALSE(std::ranges::any_of(InGame().progress, [](const auto& one) { return !one.complete; }));
    // Goes by the tables and not by the list on the screen, so an item that the list has failed to
    // show is noticed too.
    for (const AchievementItemData& item : DataContext::Current().tables->achievements->achievements)
      EXPECT_TRUE(item.Claimed()) << item.id;
    player.Press("Tabs/Rewards");
    player.Wait(1);
    EXPECT_EQ(player.Disagreement(), "");
    CollectAll(player, "Rewards/Scroll", "/Collect");
    const AchievementTrack known = OnServer(player);
    EXPECT_EQ(known.claimed.size(), 25u);
    EXPECT_EQ(InGame().claimed, known.claimed);
    EXPECT_EQ(player.Disagreement(), "");
    player.GoHome();
    EXPECT_FALSE(Player::Exists("Main/Achievements/Marker"));
  });
}

// _exit ends the process at once, with no destructors or exit handlers, so the game can't finish
// or save anything after the press. The test goes on with the next Play, so each session has a
// process of its own; the status hands on the failed checks.
[[noreturn]] void DropThePhone() { _exit(Phone::checksFailed()); }

// Works whether or not an earlier claim has arrived: it presses only if the reward isn't marked as
// claimed.
void CollectOnce(Player& player, int score) {
  if (!Contains(InGame().claimed, score)) player.Press("Reward" + std::to_string(score) + "/Collect");
  player.Settle();
  player.PutAwayRewards();
}

TEST_F(Journey, ClaimsWhoseAnswersAreLostArePaidOnce) {
  static constexpr int kPrize = 200;  // for ten points
  Phone phone(server, Phone::Owner::Seasoned);
  Shared<int> cash;
  phone.Play([&](Player& player) {
    // Five points, and races enough for one claim worth five more: 5 + 5 = 10 opens the reward at
    // 10 as well as the one at 5.
    player.Bot("set achievement points 5");
    player.Bot("set achievement progress RACES 10");
    *cash = player.RecordOnServer().GetCurrency("SOFT_CURRENCY");
  });
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("Main/Achievements");
    player.Press("RACES/Collect/Button");
    DropThePhone();
  });
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("Main/Achievements");
    // The lost claim may have reached the server or not. A score of 5 means it hasn't, so it is
    // made again; with 10 it was booked and mustn't be repeated.
    if (InGame().score == 5) player.Press("RACES/Collect/Button");
    player.Settle();
    EXPECT_EQ(InGame().score, 10);
    player.Press("Tabs/Rewards");
    player.Press("Reward10/Collect");
    DropThePhone();
  });
  phone.Play([&](Player& player) {
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
    player.Press("Main/Achievements");
    player.Press("Tabs/Rewards");
    CollectOnce(player, 10);
    // Exactly one prize more than at the start: a lost claim would leave the old sum, a double one
    // 400 more.
    EXPECT_EQ(player.RecordOnServer().GetCurrency("SOFT_CURRENCY"), *cash + kPrize);

    // This time the session goes on, and only the server is out of reach. Leaving the view and
    // coming back has to show whether the box is still to be collected.
    player.PressWithoutServer("Reward5/Collect");  // a box
    player.GoHome();
    player.Press("Main/Achievements");
    player.Press("Tabs/Rewards");
    CollectOnce(player, 5);
    // In the order of collecting, so 10 stands before 5.
    EXPECT_EQ(OnServer(player).claimed, (std::vector{10, 5}));
    EXPECT_EQ(player.Disagreement(), "");
  });
}

}  // namespace
}  // namespace journeys
