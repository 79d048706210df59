/*
 * Plays several players against a running server over HTTP and checks what it does with teams:
 * joining and leaving, the rights of roles, the limit of seats, a board's rewards and the badges
 * of seasons. The helpers send a request and read the answer as typed data, and the tests often
 * read again with another request to see what the server has kept. Time passes by adding to `now`.
 * The races of a test share one counter, which decides their level and result, while claiming also
 * borrows the global data context for a moment.
 */
#include "game/data/teams/teams.h"
#include <set>

#include "game/data/find.h"
#include "game/data/player/player_card.h"
#include "game/data/rewards/claim_answers.h"
#include "tests/server/career.h"
#include "tests/server/running_server.h"

using game::TeamMember;
using game::TeamsTrack;

namespace {

constexpr int64_t kHour = 3600, kDay = 24 * kHour, kWeek = 7 * kDay;

class ServerTeams : public RunningServer {
 protected:
  // Counts the races of everybody in a test together, so a second player would go on in the rhythm
  // of wins and levels where the first stopped. The loops of the tests also take it as their
  // limit.
  int races = 0;

  // Besides the tables this gives the tests teams that none of their players has founded: the
  // first search below counts on three or more.
  ServerTeams() {
    ReadTables();
    SeedWorld(options.data, 7);
  }

  static TeamsTrack Track(PlayerClient& player) { return player.Read<TeamsTrack>(player.Get("/api/team")); }
  static TeamsTrack Post(PlayerClient& player, const std::string& target, const std::string& body = "{}") {
    return player.Read<TeamsTrack>(player.Post("/api/team/" + target, body));
  }
  // The name goes into the JSON as it is, so it may hold no quotation mark or backslash. The same
  // holds for the terms in Search.
  static TeamsTrack Found(PlayerClient& player, const std::string& name) {
    return Post(player, "create",
                R"({"teamName":")" + name + R"(","description":"","teamIcon":{"id":"FLAG"}})");
  }
  static TeamsTrack Join(PlayerClient& player, int team) {
    return Post(player, "join", R"({"teamId":)" + std::to_string(team) + "}");
  }
  // Needs a track with a team in it, for neither the team nor the member found is checked. Callers
  // that pass a temporary track read the field within the same expression, before the track is
  // gone.
  static const TeamMember& Own(const TeamsTrack& track) { return *track.team->FindPlayer(); }

  // A ladder race as a plain rider rides it: every second one is won.
  game::SendGhostDataResponse Race(PlayerClient& player, const std::string& mode = "PVP_LADDER") {
    now += 200;  // for a new can of fuel
    const auto levels = LadderLevels();
    // The levels are taken in turn and start over after the last one. The list may not be empty,
    // or this would divide by zero.
    const std::string race = PlayerClient::NewRace(mode, levels[size_t(races) % levels.size()]);
    const std::vector<int> times = TimesOf(player, player.Announce(race).opponents);
    // The counter is tested before it grows: races 0, 2 and 4 are won, 1 and 3 are lost.
    const bool won = races++ % 2 == 0;
    // A win is one less than the first of the opponents' times. Without opponents there is nothing
    // to undercut, so a won race then takes 150'000 like a lost one, but still finishes with 1
    // instead of 4.
    const int time = won && !times.empty() ? times.front() - 1 : 150'000;
    const std::string counters =
        "&starCount=15&timesBoostGained=4&timesLandedDownhill=2&timesFlawlessCorners=1&timesScrubs=1";
    return player.Read<game::SendGhostDataResponse>(player.Finish(race + counters, time, won ? 1 : 4));
  }
  static game::BoardLootboxClaimResponse Claim(PlayerClient& player, const std::string& what) {
    return player.Read<game::BoardLootboxClaimResponse>(player.Post("/api/team/claim?" + what));
  }
  // Everything that his board has earned him; the number of missions and boxes.
  int ClaimAll(PlayerClient& player) {
    TeamsTrack track = Track(player);
    // The context points to a local track, so it may only do so until this call returns.
    game::DataContext::Current().teams = &track;
    // A copy of the board as it was before the first claim; the answers to the claims don't alter
    // what the loops go through.
    const game::Board board = *track.CurrentBoard();
    int claimed = 0;
    for (const game::Mission& mission : board.missions)
      if (mission.Claimable()) {
        EXPECT_FALSE(Claim(player, "instant=" + mission.reward).error);
        ++claimed;
      }
    for (const game::RewardLootbox& box : board.rewardLootboxes)
      if (box.Claimable()) {
        EXPECT_FALSE(Claim(player, "lootbox=" + box.reward).lootbox.Empty()) << box.reward;
        ++claimed;
      }
    // The track is destroyed on return and must not stay in the context. The checks above are
    // EXPECT, which carry on after a failure, so this line is reached even then.
    game::DataContext::Current().teams = nullptr;
    return claimed;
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
  // A search without terms lists teams with a seat left, which is why the join below can't fail
  // for want of one.
  for (const game::TeamInfo& team : teams) EXPECT_LT(team.teamSize, team.maxSize) << team.teamName;

  const TeamsTrack joined = Join(anna, teams[0].teamId);
  ASSERT_TRUE(joined.team);
  // The size was read before the join, hence the one more.
  EXPECT_EQ(joined.team->members.size(), size_t(teams[0].teamSize) + 1);
  EXPECT_EQ(joined.team->FindPlayer()->role, TeamMember::TEAM_ROLE_MEMBER);
  ASSERT_TRUE(joined.progress && joined.CurrentBoard());
  EXPECT_EQ(joined.progress->missions.size(), joined.CurrentBoard()->missions.size());
  EXPECT_TRUE(Join(anna, teams[1].teamId).error) << "one team at a time";

  EXPECT_EQ(anna.Post("/api/team/leave").status, 200);
  EXPECT_FALSE(Track(anna).team);
}

// Tries out the rights in two steps: first what must be refused, which may change nothing, then
// the permitted deeds in an order where one prepares the next.
TEST_F(ServerTeams, ARoleMayDoWhatItsRulesSayAndNothingElse) {
  std::vector<PlayerClient> players;
  std::vector<int> seats;
  // The comma puts the founder into the list first, for Found already needs players[0].
  const int team = (players.push_back(NewPlayer()), Found(players[0], "Mudlarks").team->id);
  seats.push_back(Own(Track(players[0])).id);
  for (int i = 1; i < 5; ++i) {
    // Gives each member a joining time of his own. The last part of the test depends on it, when
    // the one who has been there longest inherits the lead.
    ++now;
    players.push_back(NewPlayer());
    seats.push_back(Own(Join(players.back(), team)).id);
  }
  players.push_back(NewPlayer());  // who is in no team
  players.push_back(NewPlayer());
  Found(players.back(), "The others");
  // The order is that in which the players were added, and it also indexes roles. The first five
  // have an entry in seats, so just these can be `whom` in act.
  enum { Leader, CoLeader, OtherCoLeader, Member, OtherMember, Stranger, LeaderElsewhere };
  auto act = [&](int who, const std::string& action, int whom, const std::string& role = "") {
    return Post(players[size_t(who)], action + "?membershipId=" + std::to_string(seats[size_t(whom)]) +
                                          (role.empty() ? "" : "&targetRole=" + role));
  };
  // Must come before the attempts below, which take the roles to be as the array lists them.
  for (int coLeader : {CoLeader, OtherCoLeader})
    EXPECT_FALSE(act(Leader, "promote", coLeader, "CO_LEADER").error);

  // It is the player without a team who asks, so a member's card is open to outsiders too.
  const auto card = players[Stranger].Read<game::PlayerCardData>(players[Stranger].Get(
      "/api/game/card?teamId=" + std::to_string(team) + "&membershipId=" + std::to_string(seats[Member])));
  EXPECT_EQ(card.playerName, players[Member].Player().playerName);
  EXPECT_EQ(card.teamStatus->team->name, "Mudlarks");

  // Everybody tries everything with everybody, himself included. What is listed here is done below.
  const std::set<std::string> allowed = {"LEADER kick CO_LEADER",
                                         "LEADER kick MEMBER",
                                         "LEADER promote MEMBER CO_LEADER",
                                         "LEADER promote CO_LEADER LEADER",
                                         "LEADER demote CO_LEADER MEMBER",
                                         "CO_LEADER kick MEMBER",
                                         "CO_LEADER promote MEMBER CO_LEADER"};
  const std::string roles[] = {"LEADER", "CO_LEADER", "CO_LEADER", "MEMBER", "MEMBER", "nobody", "elsewhere"};
  // One actor for a role is enough, but the targets include a second co-leader and a second
  // member, so that equals are tried as well as oneself. Of the 5 * 5 * 5 = 125 combinations 14
  // are allowed and skipped, which leaves 111 to be refused.
  for (int who : {Leader, CoLeader, Member, Stranger, LeaderElsewhere})
    for (int whom = Leader; whom <= OtherMember; ++whom)
      for (const std::string deed :
           {"kick", "promote LEADER", "promote CO_LEADER", "demote CO_LEADER", "demote MEMBER"}) {
        // "kick" has no space, so find gives npos and the gap becomes 4, the length. "promote
        // LEADER" gives 7, and the rest from there on, with its space, completes the key for the
        // set.
        const size_t gap = std::min(deed.find(' '), deed.size());
        const std::string action = deed.substr(0, gap),
                          attempt = roles[who] + " " + action + " " + roles[whom] + deed.substr(gap);
        if (allowed.contains(attempt)) continue;
        // Without the min a kick would ask for substr(5) of four characters, which throws. With it
        // the role stays empty and act leaves out targetRole.
        EXPECT_TRUE(act(who, action, whom, deed.substr(std::min(gap + 1, deed.size()))).error) << attempt;
      }
  const std::string profile = R"({"teamName":"Mine now","description":"","teamIcon":{"id":"STAR"}})";
  for (int who : {Member, Stranger}) EXPECT_TRUE(Post(players[size_t(who)], "edit", profile).error);
  TeamsTrack track = Track(players[Member]);
  EXPECT_EQ(track.team->name, "Mudlarks");
  // The refused attempts must not have had any effect either, whatever they answered.
  for (int who = Leader; who <= OtherMember; ++who)
    EXPECT_EQ(track.team->FindMember(seats[size_t(who)])->role, roles[who]);

  EXPECT_FALSE(Post(players[CoLeader], "edit", profile).error);
  // The member goes up and down again, because a co-leader may kick him below only as a member.
  EXPECT_FALSE(act(CoLeader, "promote", OtherMember, "CO_LEADER").error);
  EXPECT_FALSE(act(Leader, "demote", OtherMember, "MEMBER").error);
  // Sets the flag by hand, so that the check after the kick shows the server clearing it without a
  // request from the one who was kicked.
  players[OtherMember].Post("/api/gameFlags?condition=TEAM_JOIN");
  EXPECT_TRUE(game::Contains(players[OtherMember].Player().gameFlags, "InTeam"));
  EXPECT_FALSE(act(CoLeader, "kick", OtherMember).error);
  EXPECT_FALSE(Track(players[OtherMember]).team);
  EXPECT_FALSE(game::Contains(players[OtherMember].Player().gameFlags, "InTeam"));
  // There is one leader at a time: handing over the lead makes the old leader a co-leader, as the
  // next two lines show.
  EXPECT_FALSE(act(Leader, "promote", OtherCoLeader, "LEADER").error);
  EXPECT_EQ(Own(Track(players[OtherCoLeader])).role, "LEADER");
  EXPECT_EQ(Own(Track(players[Leader])).role, "CO_LEADER");
  EXPECT_FALSE(act(OtherCoLeader, "kick", CoLeader).error);

  // The leader goes, and his whole account: somebody else leads. With the last one goes the team.
  EXPECT_EQ(players[OtherCoLeader].Post("/api/gdpr/deleteData", R"({"force":true})").status, 200);
  track = Track(players[Member]);
  // Five members less two kicked and one deleted.
  EXPECT_EQ(track.team->members.size(), 2u);
  EXPECT_EQ(Own(Track(players[Leader])).role, "LEADER") << "he has been there longest";
  for (int who : {Leader, Member}) players[size_t(who)].Post("/api/team/leave");
  // The team bears the name from the co-leader's edit by now. Lower case is no reason for finding
  // nothing, as the search for "crowd" in the next test shows.
  EXPECT_TRUE(Search(players[Stranger], "mine now").empty());
}

TEST_F(ServerTeams, ATeamTakesNoMoreThanItHasSeatsFor) {
  PlayerClient anna = NewPlayer();
  const game::TeamContent team = *Found(anna, "Crowd ").team;  // as a phone's keyboard leaves it
  EXPECT_EQ(team.name, "Crowd");
  std::vector<PlayerClient> players;
  // Starts at 1 because the founder has the first seat.
  for (int seat = 1; seat < team.maxSize; ++seat) {
    players.push_back(NewPlayer());
    EXPECT_FALSE(Join(players.back(), team.id).error);
  }
  PlayerClient late = NewPlayer();
  // A full team drops out of the open list but not out of a search by name, which also ignores
  // case and outer spaces.
  EXPECT_TRUE(std::ranges::none_of(Search(late), [&](const auto& found) { return found.teamId == team.id; }));
  EXPECT_EQ(Search(late, " crowd ").at(0).teamSize, team.maxSize) << "who looks for it still finds it";
  TeamsTrack refused = Join(late, team.id);
  EXPECT_EQ(refused.error.value().message, "TEAM_ERROR_FULL");
  EXPECT_FALSE(refused.team);
  players.front().Post("/api/team/leave");
  // One has left and one has come, so the team is exactly full again.
  EXPECT_EQ(Join(late, team.id).team.value().members.size(), size_t(team.maxSize));
}

TEST_F(ServerTeams, AFounderFinishesHisBoardAlone) {
  PlayerClient anna = NewPlayer();
  Found(anna, "Only me");
  EXPECT_FALSE(Race(anna, "PVP").teamsChallengesProgress) << "live duels cost nothing";
  // The duel before was race 0, so this is race 1, a lost one. Even that has to bring something
  // for each mission.
  const game::SendGhostDataResponse first = Race(anna);
  ASSERT_TRUE(first.teamsChallengesProgress);
  for (const game::MissionProgress& mission : first.teamsChallengesProgress->missions) {
    EXPECT_EQ(mission.previous + mission.contributionNormal + mission.contributionPerk, mission.current);
    EXPECT_GT(mission.contributionNormal, 0);
  }
  int claimed = ClaimAll(anna);
  while (Track(anna).progress->board->board == 1 && races < 30) Race(anna), claimed += ClaimAll(anna);
  // The duel is counted too, so the board takes between 5 and 14 ladder races.
  EXPECT_GT(races, 5);
  EXPECT_LT(races, 16);
  EXPECT_EQ(claimed, 6 + 3);
  EXPECT_EQ(Track(anna).progress->board->board, 2);
  EXPECT_EQ(anna.Post("/api/team/claim?instant=T1B2M1").status, 409) << "not done yet";
  EXPECT_TRUE(Claim(anna, "lootbox=T1B1BOX3").error) << "it has been opened";
}

TEST_F(ServerTeams, AFasterTeamMateLeavesTheOthersTheirPrizes) {
  PlayerClient anna = NewPlayer(), bert = NewPlayer();
  const int team = Found(anna, "We two").team->id;
  Join(bert, team);
  while (Track(anna).progress->board->board < 2 && races < 40) Race(anna), ClaimAll(anna);
  EXPECT_EQ(Track(bert).progress->board->board, 1);
  EXPECT_EQ(ClaimAll(bert), 6 + 3);
  EXPECT_EQ(Track(bert).progress->board->board, 2);
  // Whoever comes later doesn't collect for what was done without him.
  while (ClaimAll(anna) == 0 && races < 60) Race(anna);
  PlayerClient late = NewPlayer();
  Join(late, team);
  EXPECT_EQ(ClaimAll(late), 0);
  Post(anna, "kick?membershipId=" + std::to_string(Own(Track(bert)).id));
  EXPECT_TRUE(Claim(bert, "instant=T1B2M1").error->rebootRequired);
}

TEST_F(ServerTeams, WhoeverStaysAwayForMonthsFindsEachBadgeThatHisTeamHasWon) {
  PlayerClient anna = NewPlayer(), bert = NewPlayer();
  // The team with the highest score is the one likely to win badges. The search must find
  // something, for max of an empty range is undefined.
  Join(anna, std::ranges::max(Search(anna), {}, &game::TeamInfo::teamScore).teamId);
  for (int week = 0; week < 30; ++week) now += kWeek, bert.Player();  // he has each round settled
  std::set<int> hers, won;
  // This is her first request in 30 weeks, so the badges must have been kept for her or be handed
  // out now.
  for (const game::SeasonBadgeData& badge : anna.Player().earnedBadges) hers.insert(badge.seasonNumber);
  for (const game::SeasonBadgeData& badge : Track(anna).seasonBadges) won.insert(badge.seasonNumber);
  // With one badge or none the test wouldn't show that several missed seasons are made up for.
  EXPECT_GT(won.size(), 1u);
  EXPECT_EQ(hers, won);
}

TEST_F(ServerTeams, AYearInUnevenStepsPaysEachSeasonOnce) {
  PlayerClient anna = NewPlayer();
  Join(anna, std::ranges::max(Search(anna), {}, &game::TeamInfo::teamScore).teamId);
  std::set<int> seasons;
  // One round of the seven steps is 61 days and 7 hours, from an hour to five weeks at a time, so
  // a step may fall within a season or leap far ahead.
  for (int step = 0; now < 1'800'000'000 + 52 * kWeek; ++step) {
    const int64_t steps[] = {kHour, 3 * kDay, 9 * kDay, 5 * kWeek, kDay, 12 * kDay, 30 * kHour};
    now += steps[step % 7];
    const auto alert = anna.Read<game::TeamAlertResponse>(anna.Post("/api/team/alerts/check"));
    const game::PlayerData player = anna.Player();
    // Alerts are cleared at one step in three, so badges are also met while an older alert still
    // stands.
    if (step % 3 == 0) anna.Post("/api/alerts/clear?ordinals=" + std::to_string(alert.ordinal));
    for (const game::SeasonBadgeData& badge : player.earnedBadges) {
      // `seasons` holds what this test has claimed, so a badge must be marked as claimed exactly
      // when its number is in there.
      EXPECT_EQ(badge.claimed, seasons.contains(badge.seasonNumber));
      if (badge.claimed) continue;
      const std::string claim = "/api/team/claim/season?seasonNumber=" + std::to_string(badge.seasonNumber);
      // Read anew for each badge, because `player` dates from before the claims of this step.
      const int gold = anna.Player().GetCurrency("HARD_CURRENCY");
      EXPECT_FALSE(anna.Read<game::BoardLootboxClaimResponse>(anna.Post(claim)).lootbox.Empty());
      const int paid = anna.Player().GetCurrency("HARD_CURRENCY");
      EXPECT_GT(paid, gold);
      // The same claim a second time must fail and leave the balance as it is.
      EXPECT_TRUE(anna.Read<game::BoardLootboxClaimResponse>(anna.Post(claim)).error);
      EXPECT_EQ(anna.Player().GetCurrency("HARD_CURRENCY"), paid);
      seasons.insert(badge.seasonNumber);
    }
  }
  std::set<int> won;
  for (const game::SeasonBadgeData& badge : Track(anna).seasonBadges) won.insert(badge.seasonNumber);
  // Two empty sets would be equal as well, and the next check would prove nothing.
  EXPECT_FALSE(won.empty());
  EXPECT_EQ(seasons, won);
  auto board = anna.Read<game::TeamsLeaderboardData>(anna.Post("/api/team/leaderboard"));
  EXPECT_EQ(board.teams.size(), 24u);
  EXPECT_TRUE(std::ranges::is_sorted(board.teams, std::greater(), &game::TeamInfo::teamScore));
  EXPECT_LT(board.regional->teams.size(), board.teams.size());
  EXPECT_FALSE(board.regional->teams.empty());
}

}  // namespace
