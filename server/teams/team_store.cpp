/*
 * Keeps teams, seats and runs in the database and joins them with the teams of the other riders,
 * which come from Riders and have the ids from 1 to TeamCount. Much of the code branches on that
 * range through IsOfOtherRiders. A run is worked out on demand: RunOf loads or begins one and
 * advances it to the time asked, and it reaches the database when StoreRun is called. The end of a
 * membership leads through PutInOrder, which finds the next leader or removes the empty team.
 */
#include "server/teams/team_store.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "server/lines/lines.h"
#include "server/riders/riders.h"
#include "server/storage/accounts.h"
#include "server/storage/database.h"

namespace server {

namespace {

using game::TeamMember;

// The teams that no player is in. Nothing of them is stored, so they are worked out once a start.
class OtherTeams : public Subject {
 public:
  // By team id. RunOf advances these in place and hands out copies, so a caller that changes its
  // run doesn't change this one.
  std::map<int, TeamRun> runs;
};
SUBJECT(OtherTeams);

// The id is a random number: one that follows the last could be that of somebody who has left, and get what
// was his.
constexpr const char* kAddMember =
    "INSERT INTO teamMembers (id, team, player, role, joinedAt, lastSeenAt) "
    "VALUES (1000000 + abs(random() % 2000000000), ?1, ?2, ?3, ?4, ?4)";
// Ids begin at 1000000, far above those of the other riders, which count from 1. The highest is
// 2000999999, which still fits the 32-bit int that teams are passed around in.
constexpr const char* kAddTeam =
    "INSERT INTO teams (id, name, description, region, icon, foundedAt) "
    "VALUES (1000000 + abs(random() % 2000000000), ?, ?, ?, ?, ?)";

// Takes the columns by position, so a query for it has to select id, team, player, role, joinedAt
// and lastSeenAt in just this order.
Membership Read(const Database::Rows& row) {
  return {static_cast<int>(row.Int(0)),
          static_cast<int>(row.Int(1)),
          row.Int(2),
          row.Text(3),
          row.Int(4),
          row.Int(5)};
}

std::vector<game::SeasonBadgeData> BadgesOf(const Request& request, int team) {
  std::vector<game::SeasonBadgeData> badges;
  auto rows = request.database->Query(
      "SELECT badge, earnedAt, position, season FROM teamBadges WHERE team = ? ORDER BY season DESC", team);
  while (rows.Next())
    badges.push_back(
        {rows.Text(0), rows.Int(1), static_cast<int>(rows.Int(2)), static_cast<int>(rows.Int(3)), true});
  return badges;
}

// The same seat looks different to different callers: isPlayer is true just for the player who
// sends the request.
TeamMember MemberOf(const Request& request, const Membership& seat, const game::PlayerData& player) {
  return {.id = seat.id,
          .publicId = player.publicId,
          .name = player.playerName,
          .role = seat.role,
          .lastSeenAt = seat.lastSeenAt,
          .isPlayer = seat.player == request.playerId,
          .active = true,
          .trophies = player.GetPlayerReputation(),
          .league = player.reputationTrack.league,
          .icon = player.icon,
          .earnedBadges = player.earnedBadges};
}

// Who has served longest, co-leaders first.
void ChooseLeader(const Request& request, int team) {
  // PlayersIn sorts by the time of joining, so front() has served longest. With a member who
  // joined at 10 and a co-leader who joined at 30, the co-leader still goes first.
  const std::vector<Membership> players = PlayersIn(request, team);
  // A team that has a leader stays as it is, so this can be called again without harm to the
  // roles.
  if (players.empty() || game::FindBy(players, &Membership::role, TeamMember::TEAM_ROLE_LEADER)) return;
  const Membership* next = game::FindBy(players, &Membership::role, TeamMember::TEAM_ROLE_CO_LEADER);
  SetRole(request, (next ? *next : players.front()).id, TeamMember::TEAM_ROLE_LEADER);
}

}  // namespace

// Reads one row, so a player is taken to have one seat at most; without a seat the result is
// empty.
std::optional<Membership> MembershipOf(const Request& request, int64_t player) {
  auto row = request.database->Query(
      "SELECT id, team, player, role, joinedAt, lastSeenAt FROM teamMembers WHERE player = ?", player);
  return row.Next() ? std::optional(Read(row)) : std::nullopt;
}

std::vector<Membership> PlayersIn(const Request& request, int team) {
  std::vector<Membership> players;
  auto rows = request.database->Query(
      "SELECT id, team, player, role, joinedAt, lastSeenAt FROM teamMembers WHERE team = ? "
      "ORDER BY joinedAt, id",
      team);
  while (rows.Next()) players.push_back(Read(rows));
  return players;
}

Membership Join(const Request& request, int team, std::string_view role) {
  // Has to come before the insert. CrewOf counts the rows of teamMembers, so the time until now is
  // ridden without the newcomer, and later calls of RunOf find the stored row instead of the run
  // in memory.
  StoreRun(request, team, RunOf(request, team));  // from now on its way is the players' too
  request.database->Run(kAddMember, team, request.playerId, role, request.now);
  // Read back because the database has drawn the id.
  return MembershipOf(request, request.playerId).value();
}

void SetRole(const Request& request, int membership, std::string_view role) {
  request.database->Run("UPDATE teamMembers SET role = ? WHERE id = ?", role, membership);
}

void EndMembership(const Request& request, const Membership& member) {
  // The seat goes first, so that PutInOrder no longer counts him or finds him as the leader.
  request.database->Run("DELETE FROM teamMembers WHERE id = ?", member.id);
  request.lines->Close(request, member.player, "chat");
  PutInOrder(request, member.team);
}

// Teams of the other riders are left alone: they need no player to lead them and outlast the last
// one. A founded team without players loses its run, badges and chat along with its own row.
void PutInOrder(const Request& request, int team) {
  if (IsOfOtherRiders(request, team)) return;
  if (!PlayersIn(request, team).empty()) return ChooseLeader(request, team);
  request.database->Run("DELETE FROM teams WHERE id = ?", team);
  request.database->Run("DELETE FROM teamRuns WHERE team = ?", team);
  request.database->Run("DELETE FROM teamBadges WHERE team = ?", team);
  // The chat knows a team by its id as text.
  request.database->Run("DELETE FROM chatMessages WHERE channel = ?", std::to_string(team));
}

bool IsOfOtherRiders(const Request& request, int team) {
  return team >= 1 && team <= Riders::Of(request).TeamCount();
}

bool TeamExists(const Request& request, int team) {
  return IsOfOtherRiders(request, team) ||
         request.database->Number("SELECT count(*) FROM teams WHERE id = ?", team) > 0;
}

// Founded teams first, the oldest at the front, then those of the other riders by id.
std::vector<int> AllTeams(const Request& request) {
  std::vector<int> all;
  for (auto rows = request.database->Query("SELECT id FROM teams ORDER BY foundedAt, id"); rows.Next();)
    all.push_back(static_cast<int>(rows.Int(0)));
  for (int team = 1; team <= Riders::Of(request).TeamCount(); ++team) all.push_back(team);
  return all;
}

int SeatsIn(const Request& request) { return Riders::Of(request).Seats(); }

int FoundTeam(const Request& request, const game::CreateTeamRequest& profile, const std::string& region) {
  request.database->Run(kAddTeam, profile.teamName, profile.description, region,
                        engine::ToJson(profile.teamIcon), request.now);
  // Takes the id to be the rowid of the table. No other insert may come between on this
  // connection, or its id would be returned.
  return static_cast<int>(request.database->Number("SELECT last_insert_rowid()"));
}

// The region isn't among the columns, so it stays as it was at the founding.
void SetProfile(const Request& request, int team, const game::CreateTeamRequest& profile) {
  request.database->Run("UPDATE teams SET name = ?, description = ?, icon = ? WHERE id = ?", profile.teamName,
                        profile.description, engine::ToJson(profile.teamIcon), team);
}

game::TeamContent ProfileOf(const Request& request, int team) {
  if (IsOfOtherRiders(request, team)) return Riders::Of(request).Profile(team);
  auto row = request.database->Query("SELECT name, region, description, icon FROM teams WHERE id = ?", team);
  if (!row.Next()) throw Refusal(410, "there is no such team any more");
  game::TeamContent content{
      .id = team, .name = row.Text(0), .region = row.Text(1), .description = row.Text(2)};
  engine::FromJson(row.Text(3), content.teamIcon);
  content.maxSize = SeatsIn(request);
  return content;
}

game::TeamContent ContentOf(const Request& request, int team) {
  game::TeamContent content =
      IsOfOtherRiders(request, team) ? Riders::Of(request).Team(team, request.now) : ProfileOf(request, team);
  content.teamSeasonBadges = BadgesOf(request, team);
  // Done before the players are added, because the riders wear the team's badges while players
  // bring their own.
  for (TeamMember& rider : content.members) rider.earnedBadges = content.teamSeasonBadges;
  for (const Membership& seat : PlayersIn(request, team)) {
    if (seat.player == request.playerId) {
      content.members.push_back(MemberOf(request, seat, request.account->player));
    } else if (auto account = Accounts(*request.database).Find(seat.player)) {
      content.members.push_back(MemberOf(request, seat, account->player));
    } else {
      // A seat whose account isn't found is left out, so the team can show fewer members than it
      // has seats.
      continue;
    }
    content.trophies += content.members.back().trophies;
  }
  // Stable, so members that compare as equal keep their order: riders before players, and players
  // by the time of joining.
  std::ranges::stable_sort(content.members, TeamMember::MemberComparer());
  return content;
}

game::TeamInfo InfoOf(const Request& request, int team) {
  const game::TeamContent content = ContentOf(request, team);
  const TeamRun run = RunOf(request, team);
  // The size counts the members that ContentOf could show, and the tier is that of the open board,
  // which stands last.
  return {.maxSize = content.maxSize,
          .teamId = team,
          .teamName = content.name,
          .teamDescription = content.description,
          .teamSize = static_cast<int>(content.members.size()),
          .teamScore = run.score,
          .teamTrophies = content.trophies,
          .tier = run.boards.back().tier,
          .teamRegion = content.region,
          .teamIcon = content.teamIcon,
          .seasonBadges = content.teamSeasonBadges};
}

// Counts seats, even those without an account that ContentOf skips.
Crew CrewOf(const Request& request, int team) {
  return {Riders::Of(request).MembersOf(team), static_cast<int>(PlayersIn(request, team).size())};
}

TeamRun RunOf(const Request& request, int team) { return RunOf(request, team, request.now); }

// A stored run comes first, whoever the team belongs to. Nothing is written back here; who wants
// to keep the advanced run calls StoreRun.
TeamRun RunOf(const Request& request, int team, int64_t time) {
  const Crew crew = CrewOf(request, team);
  if (auto row = request.database->Query("SELECT run FROM teamRuns WHERE team = ?", team); row.Next()) {
    TeamRun run;
    if (!engine::FromJson(row.Text(0), run)) throw std::runtime_error("the way of a team is unreadable");
    run.Advance(crew, time);
    return run;
  }
  if (!IsOfOtherRiders(request, team)) {
    // A founded team without a stored run starts at the time asked, so nothing is ridden for the
    // time before it.
    TeamRun run{.settledUntil = time};
    run.Advance(crew, time);
    return run;
  }
  // The run in memory moves forward only. If it is settled until 500 and somebody asks for 400, it
  // is begun afresh and advanced to 400; a later call for 600 goes on from there.
  TeamRun& run = request.subjects->Get<OtherTeams>().runs[team];
  if (run.settledUntil > time) run = {};  // the end of a round that they have left behind already
  run.Advance(crew, time);
  return run;
}

void StoreRun(const Request& request, int team, const TeamRun& run) {
  request.database->Run("INSERT OR REPLACE INTO teamRuns (team, run) VALUES (?, ?)", team,
                        engine::ToJson(run));
}

}  // namespace server
