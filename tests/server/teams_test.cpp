#include "game/data/teams.h"
#include "game/data/claim_answers.h"
#include "game/data/find.h"
#include "tests/server/career.h"
#include "tests/server/running_server.h"

using game::TeamMember;
using game::TeamsTrack;

namespace {

constexpr int64_t kHour = 3600, kDay = 24 * kHour, kWeek = 7 * kDay;

class ServerTeams : public RunningServer {
 protected:
  ServerTeams() {
    ReadTables();
    SeedWorld(options.data, 7);
  }

  static TeamsTrack Track(PlayerClient& player) { return player.Read<TeamsTrack>(player.Get("/api/team")); }
  static TeamsTrack Post(PlayerClient& player, const std::string& target, const std::string& body = "{}") {
    return player.Read<TeamsTrack>(player.Post("/api/team/" + target, body));
  }
  static TeamsTrack Found(PlayerClient& player, const std::string& name) {
    return Post(player, "create",
                R"({"teamName":")" + name + R"(","description":"","teamIcon":{"id":"FLAG"}})");
  }
  static TeamsTrack Join(PlayerClient& player, int team) {
    return Post(player, "join", R"({"teamId":)" + std::to_string(team) + "}");
  }
  static std::vector<game::TeamInfo> Search(PlayerClient& player, const std::string& terms = "") {
    return player
        .Read<game::AvailableTeams>(player.Post("/api/team/search", R"({"searchTerms":")" + terms + "\"}"))
        .teams;
  }
};

TEST_F(ServerTeams, AnybodyFindsATeamJoinsAndLeavesIt) {
  PlayerClient anna = NewPlayer();
  EXPECT_FALSE(Track(anna).team);
  const auto teams = Search(anna);
  ASSERT_GE(teams.size(), 3u);
  for (const game::TeamInfo& team : teams) EXPECT_LT(team.teamSize, team.maxSize) << team.teamName;

  const TeamsTrack joined = Join(anna, teams[0].teamId);
  ASSERT_TRUE(joined.team);
  EXPECT_EQ(joined.team->members.size(), size_t(teams[0].teamSize) + 1);
  EXPECT_EQ(joined.team->FindPlayer()->role, TeamMember::TEAM_ROLE_MEMBER);
  ASSERT_TRUE(joined.progress && joined.CurrentBoard());
  EXPECT_EQ(joined.progress->missions.size(), joined.CurrentBoard()->missions.size());
  EXPECT_TRUE(Join(anna, teams[1].teamId).error) << "one team at a time";

  EXPECT_EQ(anna.Post("/api/team/leave").status, 200);
  EXPECT_FALSE(Track(anna).team);
}

}  // namespace
