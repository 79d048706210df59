/*
 * Plays the daily challenge as one rider on a developer's server: entering a tier, racing its
 * missions, claiming boxes and getting new attempts. Unlock has to come before a tier can be
 * entered. The server keeps the progress, and the tests copy its answers into today.progress,
 * because Race reads the selected tier from there. Days end by moving `now`.
 */
#include <set>

#include "game/data/find.h"
#include "game/data/goals/challenge_data.h"
#include "game/data/races/level_data.h"
#include "game/data/rewards/claim_answers.h"
#include "server/calendar/calendar.h"
#include "tests/server/career.h"
#include "tests/server/running_server.h"

using game::ChallengeData;
using game::ChallengeProgress;

namespace {

class ServerChallenge : public RunningServer {
 protected:
  // Unlock, Race and the checks look up tables on the test's own thread. The member `rider` is
  // made before this body runs, so NewDeveloper can't use them.
  ServerChallenge() { ReadTables(); }

  // A developer's server hands out reputation and books faked finishes.
  PlayerClient NewDeveloper() {
    options.developer = true;
    return NewPlayer();
  }

  // More than a read: the first call after Unlock brings an alert that the next one no longer has.
  ChallengeData Today() { return rider.Read<ChallengeData>(rider.Post("/api/challenge/daily")); }
  void Unlock() {
    const int score =
        game::DataContext::Current().tables->reputationTrack->FindItemOfType("UNLOCK_DAILY")->score;
    rider.Post("/api/dev/shop/reputation?change=" + std::to_string(score));
    rider.Post("/api/reputationTrack/claim?playerReputation=" + std::to_string(score));
  }
  PlayerClient::Answer Ask(const std::string& what, const ChallengeData& challenge,
                           const std::string& more = "") {
    return rider.Post("/api/challenge/" + what + "?id=" + challenge.id + more);
  }
  ChallengeProgress Enter(const ChallengeData& challenge, int tier) {
    return rider.Read<ChallengeProgress>(Ask("enter", challenge, "&tier=" + std::to_string(tier)));
  }
  // The progress that a race's answer carries; none when the race isn't on.
  std::optional<ChallengeProgress> Race(const ChallengeData& challenge, bool won) {
    // Needs progress that came from Enter; before that no tier is selected to take the track and
    // bike from.
    const game::ChallengeTier& tier = *challenge.SelectedTier();
    const std::string race =
        PlayerClient::NewRace("CHALLENGE&gameModeParam=" + challenge.id,
                              game::LevelData::FindLevel(tier.trackId)->scene, tier.bikeId);
    auto announced = rider.Post("/api/dev/opponents?" + race);
    // The announcement is already refused when no attempt is left or the day is over; callers see
    // that as an empty result.
    if (announced.status != 200) return {};
    EXPECT_EQ(rider.Read<game::GhostDataResponseDev>(announced).opponents.size(), 1u);
    // The time is the same either way; the reported place decides, 1 for a win and 2 for a loss.
    return rider.Read<game::SendGhostDataResponse>(rider.Finish(race, 60'000, won ? 1 : 2)).challengeProgress;
  }
  // Missions count from 0, tiers from 1. A claim that isn't due is answered with an empty reward.
  game::ChallengeRewardData Claim(const ChallengeData& challenge, int mission) {
    return rider.Read<game::ChallengeRewardData>(
        Ask("reward/claim", challenge, "&mission=" + std::to_string(mission)));
  }
  // Goes to a minute past the end of the current day, whatever the hour is now.
  void Sleep() { now = server::kDays.At(now).end + 60; }

  PlayerClient rider = NewDeveloper();
};

TEST_F(ServerChallenge, EachDayHasFiveTiersOfFiveRacesThatGrowHarder) {
  std::set<std::string> hosts;
  for (int day = 0; day < 4; ++day, Sleep()) {
    const ChallengeData today = Today();
    hosts.insert(today.host);
    EXPECT_TRUE(today.endsAt > now && today.endsAt <= now + server::kDay);
    EXPECT_EQ(today.challengeTiers.size(), 5u);
    for (const game::ChallengeTier& tier : today.challengeTiers) {
      EXPECT_EQ(game::BikeData::Find(tier.bikeId)->tier, tier.tier);
      // Higher than any time expected, so that the first mission passes; after it each ghost must
      // be strictly faster than the one before.
      int before = 1'000'000;
      for (const game::ChallengeMission& mission : tier.missions) {
        // The time follows the first dot at position 8 or later. In a made-up 12345.78.61000 the
        // dot at position 5 is passed over and 61000 is read.
        const int time = std::stoi(mission.ghostId.substr(mission.ghostId.find('.', 8) + 1));
        EXPECT_LT(time, before) << mission.ghostId;
        before = time;
      }
      EXPECT_EQ(tier.missions.size(), 5u);
    }
    const auto own = [&](const game::ChallengeTier& tier) {
      return rider.Player().IsBikeAvailable(game::BikeData::Find(tier.bikeId));
    };
    EXPECT_TRUE(own(today.challengeTiers[0])) << "a new player can't ride";
  }
  EXPECT_EQ(hosts.size(), 4u);
}

TEST_F(ServerChallenge, OnlyALossCostsAnAttemptAndEachWinIsPaidOnce) {
  ChallengeData today = Today();
  EXPECT_EQ(Ask("enter", today, "&tier=1").status, 409) << "not unlocked";
  Unlock();
  today = Today();
  EXPECT_EQ(today.newAlerts.size(), 1u);
  EXPECT_TRUE(Today().newAlerts.empty());
  EXPECT_EQ(Ask("enter", today, "&tier=5").status, 409) << "he lacks the bike";
  today.progress = Enter(today, 1);
  const int attempts = today.progress.attemptsLeft;
  EXPECT_EQ(Ask("enter", today, "&tier=1").status, 409) << "the tier is fixed";

  today.progress = Race(today, true).value();
  EXPECT_EQ(today.progress.currentMission, 1);
  EXPECT_EQ(today.progress.attemptsLeft, attempts);
  EXPECT_FALSE(Claim(today, 0).reward.Empty());
  EXPECT_TRUE(Claim(today, 0).reward.Empty()) << "a second time";
  EXPECT_TRUE(Claim(today, 1).reward.Empty()) << "not won yet";

  EXPECT_EQ(Ask("attempt/ad", today).status, 409) << "he has attempts left";
  // With 3 attempts the losses must leave 2, 1 and 0.
  for (int left = attempts - 1; left >= 0; --left) EXPECT_EQ(Race(today, false)->attemptsLeft, left);
  EXPECT_FALSE(Race(today, true)) << "without an attempt";

  EXPECT_EQ(rider.Read<ChallengeProgress>(Ask("attempt/ad", today)).attemptsLeft, 1);
  EXPECT_EQ(Race(today, false)->attemptsLeft, 0);
  const int gold = rider.Player().GetCurrency("HARD_CURRENCY");
  // Read before buying, because each purchase raises the price of the next attempt.
  const int price = Today().progress.attemptPurchasePrice["HARD_CURRENCY"];
  auto bought = rider.Read<game::ChallengePurchaseResponse>(Ask("attempt/purchase", today));
  EXPECT_EQ(bought.progress.attemptsLeft, 1);
  EXPECT_GT(bought.progress.attemptPurchasePrice["HARD_CURRENCY"], price);
  EXPECT_EQ(bought.currencies["HARD_CURRENCY"], gold - price);
  // The answer lists the whole purse, not just the currency that was spent.
  EXPECT_EQ(bought.currencies.size(), rider.Player().currencies.size());
  // The second win overall: the losses in between haven't set the missions back.
  EXPECT_EQ(Race(today, true)->currentMission, 2);
}

TEST_F(ServerChallenge, ABoxOutlivesItsDayAndThenTheNewChallengeComes) {
  Unlock();
  ChallengeData today = Today();
  today.progress = Enter(today, 1);
  today.progress = Race(today, true).value();
  Sleep();
  EXPECT_FALSE(Race(today, true)) << "its day is over";
  // While a won box is unclaimed, the old challenge is still the one handed out; claiming it makes
  // room for the next.
  EXPECT_EQ(Today().id, today.id);
  EXPECT_FALSE(Claim(today, 0).reward.Empty());
  EXPECT_TRUE(Claim(today, 0).reward.Empty());
  const ChallengeData next = Today();
  EXPECT_NE(next.id, today.id);
  EXPECT_EQ(next.progress.selectedTier, 0);
  // The replaced challenge is answered with 410, unlike the 409 for a step that isn't allowed at
  // the moment.
  EXPECT_EQ(Ask("enter", today, "&tier=1").status, 410);
  EXPECT_EQ(Enter(next, 1).selectedTier, 1);
}

}  // namespace
