/*
 * Rides in a server's events over days and months by moving `now`, the clock that the server goes
 * by as well. On finds the event that can be ridden, and Await moves the clock until a given plan
 * has its turn; then a rider joins, races and claims his prizes. A race takes two requests,
 * Announce and Finish, and tests that need time to pass between them call these one by one. The
 * moments that matter are the end of a phase, the end of its cooldown and the end of the event.
 */
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "game/data/find.h"
#include "game/data/goals/event_data.h"
#include "game/data/goals/event_leaderboard.h"
#include "game/data/races/level_data.h"
#include "game/data/rewards/claim_answers.h"
#include "tests/server/career.h"
#include "tests/server/running_server.h"

using game::EventData;
using game::EventPhase;
using game::PlayerEventData;

namespace {

class ServerEvents : public RunningServer {
 protected:
  // The tests look up levels and bikes themselves, so this process needs the tables too.
  ServerEvents() { ReadTables(); }

  // The one that can be ridden; each type always has one.
  EventData On(const std::string& type) {
    // The list can also hold an event whose phases are over, so the type alone isn't enough.
    for (const EventData& event : rider.Read<std::vector<EventData>>(rider.Get("/api/events/")))
      if (event.type == type && event.CurrentPhase(now)) return event;
    // Not an ASSERT, which can't be used in a function that returns a value.
    ADD_FAILURE() << "nothing is on for " << type << " at " << now;
    return {};
  }
  // Waits until a plan begins its turn.
  EventData Await(const std::string& plan) {
    for (const char* type : {"primary", "map"})
      for (int week = 0; week < 4; ++week) {
        // Leaps before it looks, so a plan that is on already is awaited anew, and the test starts
        // 10 seconds after the event before it. The clock stays where this leaves it. The dash
        // keeps a plan apart from one whose name merely begins alike.
        now = On(type).endTime + 10;
        if (EventData event = On(type); event.id.starts_with(plan + "-")) return event;
      }
    ADD_FAILURE() << plan << " never has its turn";
    return {};
  }
  // With an account of the login service.
  void SignIn() {
    // Written straight into the running server's file. The table wants the inner id, while the
    // rider only knows his public one.
    server::Database(options.data / "players.sqlite")
        .Run("INSERT INTO brandAccounts SELECT 'ada', id FROM players WHERE publicId = ?",
             rider.Player().publicId);
  }
  PlayerEventData Join(const EventData& event) {
    return rider.Read<PlayerEventData>(rider.Post("/api/event/register?eventId=" + event.id));
  }
  PlayerEventData Part(const EventData& event) { return rider.Player().GetPlayerEventData(event.id); }
  // What goes with both of its requests. On a bike that the phase allows; empty when the server refuses.
  std::string Announce(const EventPhase& phase) {
    const game::LevelData* level = game::LevelData::FindLevel(phase.track);
    const game::BikeData* bike = game::BikeData::FindByTier(phase.bikeTier);
    // The mode carries a second parameter with it, which tells the server for which phase the race
    // is. If the tier has no bike, the one that he rode last will do.
    const std::string race = PlayerClient::NewRace("EVENT&gameModeParam=" + phase.id, level->scene,
                                                   bike ? bike->id : rider.Player().recentBike);
    auto opponents = rider.Post("/api/dev/opponents?" + race);
    refused = opponents.status;
    if (opponents.status != 200) return "";
    EXPECT_EQ(rider.Read<game::GhostDataResponseDev>(opponents).opponents.size(), 3u);
    return race;
  }
  int Finish(const std::string& race, int time) {
    // Fourth, behind all three opponents: the prizes in these tests depend on the time and not on
    // the place.
    return rider.Finish(race + "&starCount=12", time, 4).status;
  }
  int Race(const EventPhase& phase, int time) {
    const std::string race = Announce(phase);
    // Gives one status for both requests: that of the announcement if it was refused, else that of
    // the finish.
    return race.empty() ? refused : Finish(race, time);
  }

  // Members are initialized in this order, so it has to stand above `rider`, whose creation needs
  // a running server.
  const bool grantsBikes = options.developer = true;  // before the server starts
  int refused = 0;                                    // the status of the last announcement
  PlayerClient rider = NewPlayer();
};

TEST_F(ServerEvents, ARiderJoinsRacesWithTicketsAndIsPaidOnce) {
  const EventData event = Await("DUST_CUP");
  PlayerEventData part = Join(event);
  const int tickets = part.ticketCount;
  // One ticket is spent on each of the two races below.
  ASSERT_GT(tickets, 1);
  EXPECT_EQ(Race(event.phases[0], 90'000), 200);
  part = Part(event);
  EXPECT_EQ(part.ticketCount, tickets - 1);
  ASSERT_EQ(part.phases.size(), 1u);
  EXPECT_EQ(part.phases[0].bestTimeMillis, 90'000);
  EXPECT_GT(part.rewardPoints, 0);
  // A slower race is accepted, but the best time stays at 90,000.
  EXPECT_EQ(Race(event.phases[0], 95'000), 200);
  EXPECT_EQ(Part(event).phases[0].bestTimeMillis, 90'000);

  auto claim = [&] {
    return rider.Read<game::EventPhaseClaimResponse>(
        rider.Post("/api/event/claim/v2?phaseId=" + event.phases[0].id));
  };
  EXPECT_FALSE(claim().lootboxReward) << "it isn't over";
  // The second phase hasn't begun yet, and gets the same 410 as one that is over.
  EXPECT_EQ(Race(event.phases[1], 90'000), 410);
  // The cooldown is in minutes. One second after it the results are final: no race counts any
  // more, and the prize can be fetched, once.
  now = event.phases.back().endTime + event.phases.back().cooldownTime * 60 + 1;
  EXPECT_EQ(Race(event.phases[0], 80'000), 410);
  EXPECT_TRUE(claim().lootboxReward);
  EXPECT_FALSE(claim().lootboxReward);
}

TEST_F(ServerEvents, TheyGoOnWhenSecondsNoLongerFitInto32Bits) {
  // The largest number in 32 bits with a sign is 2,147,483,647.
  now = 2'200'000'000;
  for (const char* type : {"primary", "map"}) EXPECT_GT(On(type).CurrentPhase(now)->endTime, now);
}

TEST_F(ServerEvents, AnEventForAccountsLetsNobodyElseIn) {
  const EventData event = Await("SUNSET_SCRAMBLE");
  EXPECT_EQ(rider.Post("/api/event/register?eventId=" + event.id).status, 403);
  SignIn();
  EXPECT_EQ(Join(event).id, event.id);
}

TEST_F(ServerEvents, TheLeaderboardHoldsTheRiderAmongTheOthers) {
  const EventData event = Await("ONE_BIKE_DASH");
  const EventPhase& phase = event.phases[0];
  now = phase.endTime - 100;
  Join(event);
  EXPECT_EQ(Race(phase, 70'000), 200);
  auto rows = rider.Read<std::vector<game::EventLeaderboardEntryData>>(
      rider.Get("/api/event/highscores?final=False&phaseId=" + phase.id));
  EXPECT_EQ(rows.size(), 50u);
  EXPECT_TRUE(std::ranges::is_sorted(rows, {}, &game::EventLeaderboardEntryData::raceTime));
  // None is allowed too, as his time need not be among the fifty.
  EXPECT_LE(std::ranges::count(rows, true, &game::EventLeaderboardEntryData::player), 1);
  for (const auto& row : rows) EXPECT_TRUE(row.icon && !row.icon->id.empty()) << row.playerName;
}

// What the game does when it starts: it collects what waits in the menu, and the prizes of phases.
TEST_F(ServerEvents, AllYearSomethingIsOnAndEachPrizeIsPaidOnce) {
  rider.Post("/api/dev/shop/bikes");
  // Some plans let in only riders with such an account.
  SignIn();
  std::set<std::string> ridden;
  std::map<std::string, int> paid;  // by phase
  std::set<std::string> parcels, plans;
  auto collect = [&] {
    const auto events = rider.Read<std::vector<EventData>>(rider.Get("/api/events/"));
    const game::PlayerData player = rider.Player();
    for (const game::UnfinishedPurchase& parcel : player.unfinishedPurchases) {
      EXPECT_FALSE(parcel.reward.Empty());
      // The set holds the parcels of the whole year, so one that shows up again after it was
      // claimed fails here.
      EXPECT_TRUE(parcels.insert(parcel.uniqueTransactionId).second) << parcel.uniqueTransactionId;
      rider.Post("/api/claim?purchaseItemId=x&uniqueTransactionId=" + parcel.uniqueTransactionId);
    }
    for (const PlayerEventData& part : player.eventStates) {
      // Whatever he has a part in must still be listed, or the game couldn't show him his prizes.
      const EventData* event = game::FindById(events, part.id);
      ASSERT_TRUE(event) << part.id;
      // `claimed` comes from the copy read above, so the second attempt is made although the first
      // has been paid. Only answers with a box are counted, which is why each phase must end at
      // exactly 1.
      for (const PlayerEventData::Phase& phase : part.phases)
        for (int attempt = 0; attempt < 2 && event->endTime < now && phase.HasResult() && !phase.claimed;
             ++attempt)
          paid[phase.id] +=
              rider.Read<game::EventPhaseClaimResponse>(rider.Post("/api/event/claim/v2?phaseId=" + phase.id))
                  .lootboxReward.has_value();
    }
  };

  const int64_t year = now + 365 * 86'400;
  // Uneven on purpose: after short jumps the same event may still be on, and the long ones are a
  // rider who stays away for weeks and whose prizes must wait for him. One round takes about 78
  // days, so the year has more than four.
  const int64_t jumps[] = {7'000,  86'400,      3 * 86'400 + 5, 9 * 86'400,
                           40'000, 47 * 86'400, 2 * 86'400,     16 * 86'400};
  for (size_t i = 0; now < year; now += jumps[i++ % std::size(jumps)]) {
    collect();
    for (const char* type : {"primary", "map"}) {
      const EventData event = On(type);
      const EventPhase* phase = event.CurrentPhase(now);
      ASSERT_TRUE(phase);
      plans.insert(event.id.substr(0, event.id.rfind('-')));
      // Where entry costs a ticket and he has none left, he can't race; the clock just goes on.
      if (!event.parameters->freeEntry && Join(event).ticketCount == 0) continue;
      if (event.parameters->freeEntry) Join(event);
      const game::LevelData* level = game::LevelData::FindLevel(phase->track);
      ASSERT_TRUE(level) << phase->track;
      const auto board = rider.Read<std::vector<game::EventLeaderboardEntryData>>(
          rider.Get("/api/event/highscores?final=False&phaseId=" + phase->id));
      // As fast as the leader of the board, or 70 seconds when nobody is on it yet.
      EXPECT_EQ(Race(*phase, board.empty() ? 70'000 : board[0].raceTime), 200) << phase->id;
      ridden.insert(phase->id);
    }
  }
  // The last jump ends less than 47 days after the year, so this doesn't turn the clock back, and
  // the events that he rode last are over by now.
  now = year + 60 * 86'400;
  collect();
  EXPECT_EQ(plans.size(), 6u);
  EXPECT_GT(ridden.size(), 15u);
  EXPECT_GT(parcels.size(), 3u);
  for (const std::string& phase : ridden) EXPECT_EQ(paid[phase], 1) << phase;
}

// Every second event that he rides well brings him a crate of the raffle.
TEST_F(ServerEvents, ABoxLooksLikeThePrizeThatHasBeenPromised) {
  std::set<std::string> looks;
  for (int events = 0; events < 8 && !looks.contains("LOOTBOX_RAFFLE"); ++events) {
    const EventData event = Await("KELVORA_OPEN");
    for (const EventPhase& phase : event.phases) {
      // Waits for the phase to begin, but stays where it is when the phase is on already.
      now = std::max<int64_t>(now, phase.startTime + 10);
      Join(event);
      const auto tiers =
          rider.Read<game::EventRewardTiers>(rider.Get("/api/event/rewardTiers?phaseId=" + phase.id));
      // Exactly the time of the first tier, which has to be enough for its prize.
      ASSERT_EQ(Race(phase, tiers.tiers.at(0).time), 200);
    }
    now = event.endTime + 10;
    for (const EventPhase& phase : event.phases)
      looks.insert(
          rider.Read<game::EventPhaseClaimResponse>(rider.Post("/api/event/claim/v2?phaseId=" + phase.id))
              .lootboxVisual);
  }
  EXPECT_THAT(looks, testing::IsSupersetOf({"LOOTBOX_EPIC", "LOOTBOX_RAFFLE"}));
}

// Else every event would be a purse for whoever doesn't even ride.
TEST_F(ServerEvents, PointsForGoldNeverBringTheGoldBack) {
  SignIn();
  // Enough for all offers of eight events, as each purchase has to succeed.
  rider.Order("add gold 9000");
  auto gold = [&] { return rider.Player().GetCurrency("HARD_CURRENCY"); };
  int bought = 0;
  for (const char* type : {"primary", "map"})
    for (int week = 0; week < 4; ++week) {
      const EventData event = On(type);
      for (const auto& offer : Join(event).purchasableRewardPoints) {
        const int before = gold();
        // Begins with the event's id, because both requests below put it behind their own
        // "eventId=".
        const std::string prize = event.id + "&rewardPoints=" + std::to_string(offer.score);
        ASSERT_EQ(rider.Post("/api/event/purchaseRewardPoints?eventId=" + prize).status, 200);
        ASSERT_EQ(rider.Post("/api/event/rewardTrack/claim?eventId=" + prize).status, 200);
        // The prize may hold gold, but less than its points have cost.
        EXPECT_LT(gold(), before) << prize;
        ++bought;
      }
      now = event.endTime + 10;
    }
  // Without offers, the loops would have shown nothing.
  EXPECT_GT(bought, 10);
}

// It comes with the last prize that he fetches. One that he had already would come as store tokens.
TEST_F(ServerEvents, ATrailThatWasNotCollectedInTimeIsNotLost) {
  const EventData event = Await("STAR_JAM");
  const auto* trail =
      game::FindBy(event.rewardTrack, &game::RewardTrackItemBase::type, std::string("TRAIL_EFFECT"));
  ASSERT_TRUE(trail);
  rider.Order("add gold 900");
  // Rides until his points reach the trail, but doesn't claim it from the track. The gold pays for
  // new tickets when he has run out.
  for (PlayerEventData part = Join(event); part.rewardPoints < trail->score; part = Part(event)) {
    if (part.ticketCount == 0) rider.Post("/api/event/ticket?clientTicketCount=0&eventId=" + event.id);
    ASSERT_EQ(Race(event.phases[0], 90'000), 200);
  }
  now = event.endTime + 10;
  // He rode only this phase, so its prize is the last one that he can fetch, and the trail must be
  // in the same box.
  const auto prize = rider.Read<game::EventPhaseClaimResponse>(
      rider.Post("/api/event/claim/v2?phaseId=" + event.phases[0].id));
  ASSERT_TRUE(prize.lootboxReward);
  EXPECT_THAT(prize.lootboxReward->trailEffects, testing::ElementsAre(trail->parameter));
  EXPECT_TRUE(game::Contains(rider.Player().trailEffectTrack.unlockedEffects, trail->parameter));
}

// The game shows the first of a kind that hasn't ended.
TEST_F(ServerEvents, TheNextEventWaitsOnlyForWhoeverHasPrizesToCollect) {
  const EventData event = Await("DUST_CUP");
  PlayerClient stranger = NewPlayer();
  Join(event);
  const auto shown = [](PlayerClient& player) {
    return player.Read<std::vector<EventData>>(player.Get("/api/events/")).at(0).id;
  };
  // All phases are over, but the event itself isn't: only its riders still see it first.
  now = event.phases.back().endTime + 10;
  EXPECT_EQ(shown(rider), event.id);
  EXPECT_NE(shown(stranger), event.id);
  EXPECT_EQ(rider.Post("/api/event/ticket?clientTicketCount=5&eventId=" + event.id).status, 410)
      << "a ticket for nothing";
  // Now the event has ended for him too, although he has fetched nothing.
  now = event.endTime + 10;
  EXPECT_EQ(shown(rider), shown(stranger));
}

TEST_F(ServerEvents, ARaceThatEndsAfterItsPhaseCountsUntilTheResultsAreFinal) {
  rider.Post("/api/dev/shop/bikes");
  const EventData event = Await("PUDDLE_DERBY");
  const EventPhase &first = event.phases[0], &last = event.phases.back();
  Join(event);
  now = first.endTime - 5;
  const std::string race = Announce(first);
  // Announced 5 seconds before the end and finished a minute after it, within the cooldown.
  now = first.endTime + 60;
  EXPECT_EQ(Finish(race, 100'000), 200);
  EXPECT_EQ(Part(event).phases[0].bestTimeMillis, 100'000);

  now = last.endTime - 5;
  Join(event);
  const std::string late = Announce(last);
  // This time the finish comes one second after the cooldown, too late to change results that are
  // final.
  now = last.endTime + last.cooldownTime * 60 + 1;
  EXPECT_EQ(Finish(late, 90'000), 410) << "by which the game knows what to say";
  // The phase has an entry without a result. If the entry were missing, back() would be the first
  // phase, which has one.
  EXPECT_FALSE(Part(event).phases.back().HasResult());
}

}  // namespace
