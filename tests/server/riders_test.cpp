/*
 * Checks the riders with whom the server fills its world, first as plain objects and then over
 * HTTP. Population tests build people from the riders table and a seed and compare their names,
 * bikes, cards and teams. Activity tests ask for races, contributions and standings at several
 * moments and hold the answers against each other. The Cards tests run a whole server and compare
 * what a race told of its opponents with what is fetched later under their ids.
 */
#include <gmock/gmock.h>

#include <set>

#include "game/data/bikes/bike_skins.h"
#include "game/data/player/league.h"
#include "game/data/player/names.h"
#include "server/riders/activity.h"
#include "server/riders/course.h"
#include "server/riders/population.h"
#include "server/subjects/subject.h"
#include "tests/server/career.h"
#include "tests/server/running_server.h"

using namespace game;
using namespace server;

namespace {

// The same second at which the clock of RunningServer starts.
constexpr int64_t kNow = 1'800'000'000;
const std::string kLevel = "TRACK_DESERT_MED_2";

// Reads the riders table anew at each call, so People(1) and People(2) differ by nothing but their
// seed.
Population People(int64_t seed) {
  ReadTables();
  return Population(ReadServerTable<RiderTable>(CONTENT_DIR, "riders"), seed);
}

class Cards : public RunningServer {
 protected:
  static PlayerCardData Card(PlayerClient& client, const std::string& query) {
    return PlayerClient::Read<PlayerCardData>(client.Get("/api/game/card?" + query));
  }
};

}  // namespace

TEST(Population, EverybodyIsSomebody) {
  const Population people = People(1);
  ASSERT_GE(people.All().size(), 300u);
  std::set<std::string> names, looks, leagues;
  for (const Rider& rider : people.All()) {
    SCOPED_TRACE(rider.name);
    // The insertion fails on a duplicate, so no two riders may share a name.
    EXPECT_TRUE(names.insert(rider.name).second);
    EXPECT_TRUE(IsValidName(rider.name, 15));
    EXPECT_EQ(BikeData::Find(rider.bikeId)->tier, rider.tier);
    EXPECT_EQ(BikeSkinData::Find(rider.skinId)->bikeId, rider.bikeId);
    EXPECT_GT(League::Step(rider.league), 0);
    EXPECT_FALSE(
        rider.look.CreateAssembly(ClothingData::DeserializeGender(rider.look.selectedGender)).Empty());
    EXPECT_FALSE(rider.icon.id.empty() || rider.victoryAnimation.empty());
    const PlayerCardData card = people.Card(rider, kNow);
    EXPECT_EQ(card.bikes.Find(rider.bikeId)->selectedSkin, rider.skinId);
    // Team 0 means no team: such a rider's card has no team status, and the others must have one.
    EXPECT_EQ(card.teamStatus.has_value(), rider.teamId != 0);
    looks.insert(engine::ToJson(rider.look));
    leagues.emplace(League::Key(rider.league));
  }
  EXPECT_GT(looks.size(), 200u);
  EXPECT_EQ(leagues.size(), 11u);
  // Two names are joined, so that a single one that happens to agree under both seeds doesn't fail
  // the test.
  EXPECT_NE(People(2).All()[0].name + People(2).All()[1].name, people.All()[0].name + people.All()[1].name);
}

TEST(Population, TeamsHaveALeaderAndSomeHaveSeats) {
  const Population people = People(1);
  ASSERT_GE(people.TeamCount(), 20);
  int full = 0;
  std::set<std::string> regions;
  for (int id = 1; id <= people.TeamCount(); ++id) {
    const TeamContent team = people.Team(id, kNow);
    EXPECT_TRUE(IsValidName(team.name, 15)) << team.name;
    EXPECT_LE(std::ssize(team.members), team.maxSize);
    // One leader in the whole team, and by the next check he sits in the first place.
    EXPECT_EQ(std::ranges::count(team.members, "LEADER", &TeamMember::role), 1);
    EXPECT_EQ(team.members.at(0).role, "LEADER");
    full += std::ssize(team.members) == team.maxSize;
    regions.insert(team.region);
  }
  // With 20 teams, 2 to 10 may be full, so at least half still have a free seat.
  EXPECT_THAT(full, testing::AllOf(testing::Ge(2), testing::Le(people.TeamCount() / 2)));
  EXPECT_GE(regions.size(), 5u);
  EXPECT_GT(people.Team(1, kNow).trophies, 3 * people.Team(people.TeamCount(), kNow).trophies);
}

// Contributions must be additive: cutting a week into 336 half hours gives the same sum as asking
// for it at once. A deed that falls on a border has to count in exactly one of the two pieces.
TEST(Activity, WhatHasHappenedAddsUpHoweverTheTimeIsCut) {
  const Population people = People(1);
  int races = 0;
  for (const Rider* rider : people.MembersOf(1)) {
    for (Deed::Kind kind : {Deed::Kind::RaceFinished, Deed::Kind::RaceWon, Deed::Kind::Stars}) {
      constexpr int64_t kStep = kWeek / 336;
      int pieces = 0;
      for (int64_t from = kNow; from < kNow + kWeek; from += kStep)
        pieces += Contribution(*rider, kind, from, from + kStep);
      EXPECT_EQ(pieces, Contribution(*rider, kind, kNow, kNow + kWeek));
    }
    const std::vector<int64_t> week = RacesOf(*rider, kNow, kNow + kWeek);
    EXPECT_EQ(Contribution(*rider, Deed::Kind::RaceFinished, kNow, kNow + kWeek), std::ssize(week));
    // A race counts as seen in its own second, and one second earlier the race before it is the
    // last. This also demands that the times ascend without duplicates.
    for (size_t i = 1; i < week.size(); ++i) {
      EXPECT_EQ(LastSeen(*rider, week[i]), week[i]);
      EXPECT_EQ(LastSeen(*rider, week[i] - 1), week[i - 1]);
    }
    races += static_cast<int>(week.size());
  }
  // That is about 13 to 47 races a rider.
  EXPECT_THAT(races, testing::AllOf(testing::Ge(200), testing::Le(700))) << "of fifteen riders in a week";
}

TEST(Activity, StandingsFillAndImproveUntilTheContestEnds) {
  const Population people = People(1);
  const Course course = Course::Read(CONTENT_DIR "/generated/ghosts/" + kLevel).value();
  Contest contest{"cup 1", {0, kNow, kNow + 3 * kDay}};
  // Gives the time of each rider by his number, so that the same rider can be looked up at another
  // moment. The order of the standings is checked on the way, before the map loses it.
  auto at = [&](int64_t now) {
    std::map<int, int> times;
    const std::vector<Standing> standings = Standings(people, course, contest, now);
    EXPECT_TRUE(std::ranges::is_sorted(standings, {}, &Standing::time));
    for (const Standing& standing : standings) times[standing.rider->number] = standing.time;
    return times;
  };
  EXPECT_TRUE(at(kNow - 1).empty());
  const auto early = at(kNow + 12 * kHour), final = at(contest.period.end);
  EXPECT_GT(early.size(), 20u);
  EXPECT_GT(final.size(), 2 * early.size());
  int improved = 0;
  for (auto [rider, time] : early) {
    // A missing key makes at() throw, so whoever stands in the list early must also stay in it to
    // the end.
    EXPECT_LE(final.at(rider), time);
    improved += final.at(rider) < time;
  }
  EXPECT_GT(improved, 5);
  EXPECT_EQ(at(kNow + 400 * kDay), final);

  // Course, people and period stay the same; the new name alone must lead to other times.
  contest.name = "cup 2";
  EXPECT_NE(at(contest.period.end), final);
  contest.tier = 1;
  const auto own = at(contest.period.end);
  // The comparison is with the same contest without lent power, and every listed rider must be
  // faster by it.
  contest.lentPower = 800;
  for (auto [rider, time] : at(contest.period.end)) {
    EXPECT_EQ(people.Find(rider)->tier, 1);
    EXPECT_LT(time, own.at(rider));
  }
}

TEST_F(Cards, AnOpponentIsTheSameByEveryIdAndAfterARestart) {
  SeedWorld(options.data, 1);
  PlayerClient client = NewPlayer();
  const std::vector<OpponentData> field = Career(client).Race(kLevel, "", 60000).riders;
  // The second Start replaces the server but keeps its data folder. The old client still holds the
  // old port, so a new one goes on with its token.
  Start();
  PlayerClient back = Returning(client.refreshToken);
  int inTeams = 0;
  for (const OpponentData& rider : field) {
    const PlayerCardData card = Card(back, "ghostId=" + rider.ghostId);
    EXPECT_EQ(card.playerName, rider.playerName);
    EXPECT_EQ(engine::ToJson(card.characterCustomization), engine::ToJson(rider.characterCustomization));
    EXPECT_EQ(engine::ToJson(Card(back, "publicId=" + rider.publicId)), engine::ToJson(card));
    EXPECT_EQ(engine::Sha256Hex(back.Get("/ghosts/" + rider.ghostId).body), rider.checksum);
    if (!card.teamStatus) continue;
    ++inTeams;
    const TeamContent& team = *card.teamStatus->team;
    const std::string seat =
        "&membershipId=" + std::to_string(team.FindMemberWithPublicId(rider.publicId)->id);
    EXPECT_EQ(engine::ToJson(Card(back, "teamId=" + std::to_string(team.id) + seat)), engine::ToJson(card));
    // A seat is valid only together with its own team; with the id of the next team it names
    // nobody.
    EXPECT_EQ(back.Get("/api/game/card?teamId=" + std::to_string(team.id + 1) + seat).status, 404);
  }
  EXPECT_GT(inTeams, 0);
}

TEST_F(Cards, NobodyIsFoundByAnIdThatIsNone) {
  PlayerClient client = NewPlayer();
  for (const char* query :
       {"", "publicId=52696465-7200-4000-8000-000000000000", "publicId=52696465-7200-4000-8000-000000009999",
        "teamId=1&membershipId=-2147483648", "teamId=0&membershipId=0", "ghostId=shipped"})
    EXPECT_EQ(client.Get(std::string("/api/game/card?") + query).status, 404) << query;
  // The well-formed id comes first. Each variant below spoils one part of it, and even a leading
  // zero is enough to be refused.
  EXPECT_EQ(client.Get("/ghosts/shipped." + kLevel + ".50000.7").status, 200);
  for (const char* rest :
       {".1.7", ".2000000000.7", ".-50000.7", ".50000.0", ".50000.9999", ".050000.7", "X.50000.7"})
    EXPECT_EQ(client.Get("/ghosts/shipped." + kLevel + rest).status, 404) << rest;
}
