/*
 * Plays through the events that a player hosts for others: he pays the prize in gold, friends join
 * by code, race on tickets, and claim their share after the event has closed and cooled down. The
 * fixture's helpers turn each step into a request by one of the clients and read the answer. Time
 * passes only where a test sets the shared clock to the event's end or to the end of its cooldown.
 * Two tests also open the server's database, to remove scores or to learn a course's length.
 */
#include <gmock/gmock.h>

#include <set>

#include "game/data/bikes/bike_data.h"
#include "game/data/find.h"
#include "game/data/goals/event_leaderboard.h"
#include "game/data/races/level_data.h"
#include "game/data/rewards/claim_answers.h"
#include "server/riders/ghosts.h"
#include "tests/server/career.h"
#include "tests/server/made_up_ride.h"
#include "tests/server/own_content.h"
#include "tests/server/running_server.h"

using game::CustomEventData;
using game::CustomEventResponse;
using game::PlayerEventData;
using testing::ElementsAre;

namespace {

// Two friends, the first of whom has the gold to host.
class HostedEvents : public RunningServer {
 protected:
  HostedEvents() {
    ReadTables();
    GiveGold(host, 1000);
  }

  static int Gold(PlayerClient& player) { return player.Player().GetCurrency("HARD_CURRENCY"); }
  static void GiveGold(PlayerClient& player, int gold) {
    // An ASSERT returns from this function only, so a test goes on after a failed gift and fails
    // at its next look at the gold.
    ASSERT_EQ(player.Order("add gold " + std::to_string(gold)).status, 200);
  }
  // Both arguments are pieces of the query, so a test can change the bike and keep the rest. With
  // the defaults an event costs 100 gold.
  CustomEventResponse Host(const std::string& bike = "bikeTier=1",
                           const std::string& rest = "biome=Random&prizeValue=100&hourDuration=0.5") {
    return host.Read<CustomEventResponse>(host.Post("/api/custom-events/v2/create?" + rest + "&" + bike));
  }
  static CustomEventResponse Join(PlayerClient& player, const std::string& id) {
    return player.Read<CustomEventResponse>(player.Post("/api/custom-events/v2/join?eventId=" + id));
  }
  static std::string RaceOf(PlayerClient& player, const CustomEventData& event) {
    // The bike is read from the player's record for each race, so it follows whatever he rode
    // last.
    return PlayerClient::NewRace("CUSTOM_EVENT&gameModeParam=" + event.phase.id,
                                 game::LevelData::FindLevel(event.phase.track)->scene,
                                 player.Player().recentBike);
  }
  static int Race(PlayerClient& player, const CustomEventData& event, int time) {
    const std::string race = RaceOf(player, event);
    // A refusal when the opponents are asked for is returned at once and no result is sent, so
    // callers see the first status that isn't 200.
    if (int status = player.Post("/api/dev/opponents?" + race).status; status != 200) return status;
    return player.Finish(race, time, 1).status;
  }
  static int Claim(PlayerClient& player, const CustomEventData& event) {
    auto answer = player.Read<game::CustomEventClaimResponse>(
        player.Post("/api/custom-events/claim?phaseId=" + event.phase.id));
    // Holds for a repeated claim too: it pays nothing, but still has to report the phase as
    // claimed.
    EXPECT_TRUE(answer.state && answer.state->LastPhaseClaimed());
    return answer.lootboxReward ? answer.lootboxReward->currencies["HARD_CURRENCY"] : 0;
  }
  static std::vector<CustomEventData> List(PlayerClient& player) {
    return player.Read<std::vector<CustomEventData>>(player.Post("/api/custom-events/get-events"));
  }

  // Gold is given by the developers' bot.
  bool given = options.developer = true;
  // These must stay below the flag above: members are initialised in the order of their
  // declaration, so the developer option is on before the first player is made.
  PlayerClient host = NewPlayer(), guest = NewPlayer();
};

TEST_F(HostedEvents, HaveATrackAlsoWhenNoneIsInTheRandomPool) {
  OwnContent content;
  // A copy, so the flags change only in the content written for the restarted server and not in
  // the tables that this process shares.
  std::vector<game::LevelData> levels = *game::DataContext::Current().tables->levels;
  for (game::LevelData& level : levels) level.inRandomPool = false;
  content.Write("tables/levels", engine::ToJson(levels));
  options.content = content.path();
  Start();
  // The same player comes back to the restarted server with his refresh token, and so still has
  // the gold from the constructor.
  PlayerClient again = Returning(host.refreshToken);
  const auto made = again.Read<CustomEventResponse>(
      again.Post("/api/custom-events/v2/create?biome=Random&prizeValue=100&hourDuration=0.5&bikeTier=1"));
  // With an empty pool the choice must fall on the first level of the table.
  EXPECT_EQ(made.customEvent.value().phase.track, levels.front().id);
}

TEST_F(HostedEvents, AreFoundByTheirCodeRacedTogetherAndPaidOnce) {
  const int before = Gold(host), guestBefore = Gold(guest);
  const CustomEventData event = Host().customEvent.value();
  EXPECT_EQ(Gold(host), before - 100);
  EXPECT_EQ(event.code.size(), 6u);

  // A code as people type it, in small letters and with a space in the middle: ABCDEF is sent as
  // abc%20def.
  std::string typed = event.code;
  std::ranges::transform(typed, typed.begin(), [](char letter) { return std::tolower(letter); });
  typed.insert(3, "%20");
  EXPECT_EQ(guest.Read<CustomEventData>(guest.Get("/api/custom-events/search?code=" + typed)).id, event.id);
  // An unknown code is answered with an event without an id, not with an error.
  EXPECT_TRUE(guest.Read<CustomEventData>(guest.Get("/api/custom-events/search?code=NOBODY")).id.empty());
  EXPECT_EQ(Race(guest, event, 80'000), 410) << "he isn't in yet";
  // The state at the moment of joining; its ticket count is the base for the check after the
  // races.
  const PlayerEventData part = Join(guest, event.id).customEventState.value();
  EXPECT_EQ(List(guest).size(), 1u);

  EXPECT_EQ(Race(host, event, 90'000), 200);
  EXPECT_EQ(Race(guest, event, 85'000), 200);
  EXPECT_EQ(Race(guest, event, 95'000), 200);
  const game::PlayerData record = guest.Player();
  const PlayerEventData* raced = game::FindById(record.customEvents, event.id);
  ASSERT_TRUE(raced);
  // Two races cost two tickets, though the second was slower and left the best time alone.
  EXPECT_EQ(raced->ticketCount, part.ticketCount - 2);
  EXPECT_EQ(raced->phases[0].bestTimeMillis, 85'000);

  for (PlayerClient* player : {&host, &guest}) {
    auto rows = player->Read<std::vector<game::EventLeaderboardEntryData>>(
        player->Get("/api/custom-events/highscores?final=True&eventId=" + event.id));
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].raceTime, 85'000);
    EXPECT_EQ(rows[1].raceTime, 90'000);
    // The flag marks the reader's own row, so the fastest row carries it for the guest and not for
    // the host.
    EXPECT_EQ(rows[0].player, player == &guest);
    // Both rows are held against the guest's icon, which relies on new players starting with the
    // same one.
    for (const auto& row : rows) EXPECT_TRUE(row.icon && row.icon->id == record.icon.id);
  }

  // The end itself is already too late for a race. Claims open only when the cooldown has passed
  // as well, so between the two neither works.
  now = event.endTime;
  EXPECT_EQ(Race(host, event, 70'000), 410);
  EXPECT_EQ(host.Post("/api/custom-events/claim?phaseId=" + event.id).status, 409) << "not final yet";
  now = event.endTime + event.cooldownTime;
  // Of the prize of 100 the first gets 50 and the second 30. With only two riders the remaining 20
  // are paid to nobody.
  EXPECT_EQ(Claim(guest, event), 50);
  EXPECT_EQ(Claim(guest, event), 0);
  EXPECT_EQ(Claim(host, event), 30);
  EXPECT_EQ(Gold(guest), guestBefore + 50);
  EXPECT_EQ(Gold(host), before - 100 + 30);
  EXPECT_TRUE(List(host).empty());
  EXPECT_TRUE(List(guest).empty());
}

TEST_F(HostedEvents, TakeANewcomersLastGoldAndNoMore) {
  // Adds just the difference, so that he holds exactly 100 whatever a new player starts with.
  GiveGold(guest, 100 - Gold(guest));
  // Tries to host for 100 gold and tells whether an event came of it.
  auto hosts = [this] {
    const auto answer =
        guest.Post("/api/custom-events/v2/create?biome=Random&prizeValue=100&hourDuration=1&bikeTier=1");
    return guest.Read<CustomEventResponse>(answer).customEvent.has_value();
  };
  EXPECT_TRUE(hosts()) << "as much as the prize is enough";
  EXPECT_EQ(Gold(guest), 0);
  EXPECT_FALSE(hosts());
  EXPECT_EQ(Gold(guest), 0);
}

// Whoever leaves makes room above: those behind him move up, but the pot is what the host has put in.
TEST_F(HostedEvents, NeverPayMoreThanTheHostHasPaid) {
  const CustomEventData event = Host().customEvent.value();
  std::vector<PlayerClient> riders;
  // Times of 80000, 80001 and 80002 rank the riders in the order in which they claim below.
  for (int i = 0; i < 3; ++i) {
    riders.push_back(NewPlayer());
    Join(riders.back(), event.id);
    ASSERT_EQ(Race(riders.back(), event, 80'000 + i), 200);
  }
  now = event.endTime + event.cooldownTime;
  int paid = 0;
  for (PlayerClient& rider : riders) {
    paid += Claim(rider, event);
    // Takes the rider's score away once he has been paid. He holds the lowest time left, so the
    // next one to claim is now first in the table.
    server::Database(options.data / "players.sqlite")
        .Run("DELETE FROM eventScores WHERE name = ? AND time = (SELECT min(time) FROM eventScores)",
             rider.Player().playerName);
  }
  // Paying each by his rank at the moment of his claim would give 50 three times, 150 in all.
  EXPECT_EQ(paid, 100);
}

// The next race is against those who were closest to his own time; riders from elsewhere fill the field.
TEST_F(HostedEvents, AreRiddenAgainstFriends) {
  const CustomEventData event = Host().customEvent.value();
  const std::string scene = game::LevelData::FindLevel(event.phase.track)->scene;
  server::Database database(options.data / "players.sqlite");
  // The made-up rides below have to be as long as the course, and the ghosts know its length.
  const float course = server::Ghosts(database, CONTENT_DIR "/generated/ghosts").CourseLength(scene);
  // Rides one race and returns the opponents in the order in which they were announced. They are
  // chosen before the result is sent, so the time given here can only affect later races.
  auto field = [&](PlayerClient& rider, int time) {
    const std::string race = RaceOf(rider, event);
    auto answer = rider.Announce(race);
    EXPECT_EQ(rider.Finish(race, time, 4, MadeUpRide(course, time)).status, 200);
    std::vector<std::string> ids;
    for (const game::OpponentData& opponent : answer.opponents) ids.push_back(opponent.publicId);
    // A set drops repeated ids, so three entries mean three different opponents.
    EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), 3u) << "nobody rides twice";
    return ids;
  };
  std::vector<std::string> friends;
  for (int time : {80'000, 90'000, 91'000, 92'000}) {
    PlayerClient rider = NewPlayer();
    Join(rider, event.id);
    friends.push_back(rider.Player().publicId);
    field(rider, time);
  }
  // The host has no time yet and meets the three slowest friends, the slowest first.
  EXPECT_THAT(field(host, 81'000), ElementsAre(friends[3], friends[2], friends[1])) << "an easy start";
  // Now his 81000 counts: the friends are 1000, 9000, 10000 and 11000 ms away, so the last one is
  // left out and the nearest comes first.
  EXPECT_THAT(field(host, 82'000), ElementsAre(friends[0], friends[1], friends[2]));
}

TEST_F(HostedEvents, PayWhenTheirHostHasHadHisDataDeleted) {
  host.Post("/api/game/player", R"({"name":"Ada Dust"})");
  const CustomEventData event = Host().customEvent.value();
  EXPECT_EQ(Join(guest, event.id).customEvent->hostName, "Ada Dust");
  ASSERT_EQ(Race(host, event, 80'000), 200);
  // Deletes the host's data in the middle of the event, which must go on for the guest: he can
  // still race, see it in his list and claim.
  ASSERT_EQ(host.Post("/api/gdpr/deleteData", R"({"email":"","force":true})").status, 200);
  EXPECT_EQ(Race(guest, event, 90'000), 200);
  now = event.endTime + event.cooldownTime;
  ASSERT_EQ(List(guest).size(), 1u);
  // The host's 80000 was faster, so 50 is only right if his score went with his data.
  EXPECT_EQ(Claim(guest, event), 50) << "he is the first of those who are left";
  // The server is stopped first, so the search looks at the files as it leaves them.
  server.reset();
  EXPECT_EQ(FilesWith("Ada Dust"), "");
}

// The name becomes part of the test's name, where only letters, digits and underscores are
// allowed. The other two are the pieces of the query that Host takes.
struct Wish {
  const char *name, *bike, *rest;
};
class RefusedWishes : public HostedEvents, public testing::WithParamInterface<Wish> {};
// Each wish spoils one thing. The same order with bikeTier=1, a random biome, a prize of 100 and
// one hour is accepted in the newcomer's test above.
INSTANTIATE_TEST_SUITE_P(
    Each, RefusedWishes,
    testing::Values(Wish{"NoBike", "bikeTier=0", "biome=Random&prizeValue=100&hourDuration=1"},
                    Wish{"ATierThatHeLacks", "bikeTier=4", "biome=Random&prizeValue=100&hourDuration=1"},
                    Wish{"ABikeThatHeLacks", "bikeId=BIKE_TIER_3_X",
                         "biome=Random&prizeValue=100&hourDuration=1"},
                    Wish{"AnotherBiomesLevel", "bikeTier=1",
                         "biome=Desert&levelId=TRACK_FOREST_LOW_3&prizeValue=100&hourDuration=1"},
                    Wish{"AnOddPrize", "bikeTier=1", "biome=Random&prizeValue=1&hourDuration=1"},
                    Wish{"ForEver", "bikeTier=1", "biome=Random&prizeValue=100&hourDuration=100000"}),
    [](const auto& each) { return std::string(each.param.name); });

TEST_P(RefusedWishes, CostNothing) {
  // The host has been given 1000 gold, so a refusal can't come from an empty purse.
  const int before = Gold(host);
  EXPECT_FALSE(Host(GetParam().bike, GetParam().rest).customEvent);
  EXPECT_EQ(Gold(host), before);
}

TEST_F(HostedEvents, ALentBikeIsForAllAndAnOwnBikeForOwners) {
  const std::string own = host.Player().recentBike;
  const CustomEventData lent = Host("bikeId=" + own + "&ownershipRequired=false").customEvent.value();
  // A lent bike comes with its upgrades fixed by the event; where owners ride their own, the event
  // names the bike without them.
  EXPECT_TRUE(lent.phase.fixedBike->upgrades);
  Join(guest, lent.id);
  EXPECT_EQ(Race(guest, lent, 90'000), 200);
  const CustomEventData owned = Host("bikeId=" + own + "&ownershipRequired=true").customEvent.value();
  EXPECT_FALSE(owned.phase.fixedBike->upgrades);
  // Both events are on at the same time, so a shared code would be ambiguous.
  EXPECT_NE(owned.code, lent.code);
  EXPECT_EQ(Race(host, owned, 90'000), 200);
}

TEST_F(HostedEvents, ALinkJoinsWhatIsOnAndTellsWhatIsOver) {
  using game::CustomEventJoinByCodeResponse;
  // Follows a link as the guest. The answer has no event for an unknown code, his state when the
  // link has let him in, and a mark when the event is over.
  auto follow = [&](const std::string& code) {
    return guest.Read<CustomEventJoinByCodeResponse>(guest.Post("/api/custom-events/deep-link?code=" + code));
  };
  const CustomEventData event = Host().customEvent.value();
  EXPECT_FALSE(follow("NOBODY").customEvent);
  EXPECT_TRUE(follow(event.code).customEventState);
  now = event.endTime;
  // Somebody who wasn't in before the end, so the refusal is about joining and not about an old
  // membership.
  PlayerClient late = NewPlayer();
  EXPECT_FALSE(Join(late, event.id).customEvent);
  EXPECT_TRUE(follow(event.code).hasEnded);
}

TEST_F(HostedEvents, MoreTicketsCostCash) {
  const CustomEventData event = Host().customEvent.value();
  const int cash = host.Player().GetCurrency("SOFT_CURRENCY");
  // Sends the number of tickets that the player believes he has. A number other than the server's
  // is refused with 409.
  auto buy = [&](int held) {
    return host.Post("/api/custom-events/ticket?eventId=" + event.id +
                     "&clientTicketCount=" + std::to_string(held));
  };
  EXPECT_EQ(buy(4).status, 409) << "he has five";
  EXPECT_EQ(host.Read<PlayerEventData>(buy(5)).ticketCount, 6);
  // One ticket costs 250, and the refused order before it must have cost nothing.
  EXPECT_EQ(host.Player().GetCurrency("SOFT_CURRENCY"), cash - 250);
}

}  // namespace
