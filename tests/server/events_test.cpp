#include "game/data/claim_answers.h"
#include "game/data/event_data.h"
#include "game/data/event_leaderboard.h"
#include "game/data/find.h"
#include "game/data/level_data.h"
#include "tests/server/career.h"
#include "tests/server/running_server.h"

using game::EventData;
using game::EventPhase;
using game::PlayerEventData;

namespace {

class ServerEvents : public RunningServer {
 protected:
  ServerEvents() { ReadTables(); }

  // The one that is on; each type always has one.
  EventData On(const std::string& type) {
    for (const EventData& event : rider.Read<std::vector<EventData>>(rider.Get("/api/events/")))
      if (event.type == type && event.startTime <= now && now < event.endTime) return event;
    ADD_FAILURE() << "nothing is on for " << type << " at " << now;
    return {};
  }
  // Waits until a plan begins its turn.
  EventData Await(const std::string& plan) {
    for (const char* type : {"primary", "map"})
      for (int week = 0; week < 4; ++week) {
        now = On(type).endTime + 10;
        if (EventData event = On(type); event.id.starts_with(plan + "-")) return event;
      }
    ADD_FAILURE() << plan << " never has its turn";
    return {};
  }
  PlayerEventData Join(const EventData& event) {
    return rider.Read<PlayerEventData>(rider.Post("/api/event/register?eventId=" + event.id));
  }
  PlayerEventData Part(const EventData& event) { return rider.Player().GetPlayerEventData(event.id); }
  int Race(const EventPhase& phase, int time) {
    const game::LevelData* level = game::LevelData::FindLevel(phase.track);
    std::string race = "gameMode=EVENT&gameModeParam=" + phase.id + "&sceneName=" + level->scene +
                       "&bikeId=" + rider.Player().recentBike + "&raceUuid=" + engine::NewGuid();
    auto opponents = rider.Post("/api/dev/opponents?" + race);
    if (opponents.status != 200) return opponents.status;
    EXPECT_EQ(rider.Read<game::GhostDataResponseDev>(opponents).opponents.size(), 3u);
    return rider.Post("/api/dev/record?" + race + "&racePosition=4&raceTimeMillis=" + std::to_string(time))
        .status;
  }

  PlayerClient rider = NewPlayer();
};

TEST_F(ServerEvents, ARiderJoinsRacesWithTicketsAndIsPaidOnce) {
  const EventData event = Await("DUST_CUP");
  PlayerEventData part = Join(event);
  const int tickets = part.ticketCount;
  ASSERT_GT(tickets, 1);
  EXPECT_EQ(Race(event.phases[0], 90'000), 200);
  part = Part(event);
  EXPECT_EQ(part.ticketCount, tickets - 1);
  ASSERT_EQ(part.phases.size(), 1u);
  EXPECT_EQ(part.phases[0].bestTimeMillis, 90'000);
  EXPECT_GT(part.rewardPoints, 0);
  EXPECT_EQ(Race(event.phases[0], 95'000), 200);
  EXPECT_EQ(Part(event).phases[0].bestTimeMillis, 90'000);

  auto claim = [&] {
    return rider.Read<game::EventPhaseClaimResponse>(
        rider.Post("/api/event/claim/v2?phaseId=" + event.phases[0].id));
  };
  EXPECT_FALSE(claim().lootboxReward) << "it isn't over";
  EXPECT_EQ(Race(event.phases[1], 90'000), 410);
  now = event.phases.back().endTime + event.phases.back().cooldownTime * 60 + 1;
  EXPECT_EQ(Race(event.phases[0], 80'000), 410);
  EXPECT_TRUE(claim().lootboxReward);
  EXPECT_FALSE(claim().lootboxReward);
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
  EXPECT_LE(std::ranges::count(rows, true, &game::EventLeaderboardEntryData::player), 1);
}

}  // namespace
