#include <algorithm>
#include <set>

#include "game/backend/network_client.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

// Taps a "Claim" that is in sight, and puts away what it has brought.
bool ClaimOne(Player& player) {
  for (const Player::Target& target : Player::Targets()) {
    if (target.path.find("/Collect") == std::string::npos) continue;
    player.Tap(target.pixel);
    player.Settle();
    player.Wait(1);
    if (Player::Place() != "REPTRACK") {
      player.Tap(Player::Targets().back().pixel);
      player.Wait(1);
    }
    EXPECT_EQ(Player::Place(), "REPTRACK") << target.path;
    return true;
  }
  return false;
}

// One trophy with each visit, as long as there are some: a tap hurries it on, another one leads to the track.
int AdmireTrophies(Player& player) {
  int trophies = 0;
  for (; Player::Record().HasAlert("RankUp"); ++trophies) {
    player.Press("Main/Reputation");
    player.Press("RankUp/Anywhere");
    player.Press("RankUp/Anywhere");
    player.WaitFor("RepTrack/Scroll");
    player.GoHome();
  }
  return trophies;
}

TEST_F(Journey, EveryRewardOfTheReputationTrackCanBeCollected) {
  Phone phone(server, Phone::Owner::New);
  phone.Play([](Player& player) {
    player.GoHome();
    player.Post("/api/dev/shop/reputation?change=20000");
  });
  phone.Play([](Player& player) {
    player.GoHome();
    PlayerData before = Player::Record();
    std::set<std::string> reported;
    AnalyticsService::OnEventBuffered.Add(*NetworkClient::Instance(), [&](const AnalyticsEvent& event) {
      if (event.eventId == "Clothing" || event.eventId.starts_with("Unlock_")) reported.insert(event.eventId);
    });
    EXPECT_GT(AdmireTrophies(player), 0);
    player.Press("Main/Reputation");
    player.Wait(1);
    for (int moves = 0; moves < 300 && !Player::Record().reputationTrack.unclaimed.empty(); ++moves) {
      if (ClaimOne(player)) continue;
      player.Drag("RepTrack/Scroll", {0, -150}, 30);  // the page opens at the far end
      player.Wait(1);
    }
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
    AnalyticsService::OnEventBuffered.Remove(*NetworkClient::Instance());
    EXPECT_TRUE(reported.contains("Clothing") && reported.contains("Unlock_Feature_SCRUBS"));

    PlayerData after = player.RecordOnServer();
    EXPECT_EQ(after.reputationTrack.unclaimed, std::vector<int>());
    EXPECT_TRUE(before.HasAlert("RankUp"));
    EXPECT_FALSE(after.HasAlert("RankUp"));
    EXPECT_FALSE(Player::Exists("Reputation/Waiting")) << "nothing is left to call him to the track";
    std::map<std::string, int> money;
    for (const RewardTrackItemBase& item : *DataContext::Current().tables->reputationTrack) {
      if (!item.Collectable()) continue;
      const RewardTrackItemBase& reward = item.subItem ? *item.subItem : item;
      if (reward.IsCurrency()) money[reward.type] += std::stoi(reward.parameter);
      if (reward.type == "UNLOCK_CLOTHING") {
        EXPECT_EQ(
            std::ranges::count(Player::Record().unlocks, ClothingData::Find(reward.parameter)->unlockGroup),
            1);
      }
    }
    ASSERT_EQ(money.size(), 2u);
    for (const auto& [currency, amount] : money)
      EXPECT_EQ(after.GetCurrency(currency), before.GetCurrency(currency) + amount) << currency;
  });
}

}  // namespace
}  // namespace journeys
