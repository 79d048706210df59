/*
 * Closes rounds once for the whole server and lets each player collect the outcome later.
 * SettleRounds compares the time with one stored mark and has Settle rank the teams, award badges
 * and leave a teamNews row for each member. TakeNews moves that row into the player's account,
 * where CheckAlerts reads the alert and ClaimSeason pays for the badges. A badge is thus earned by
 * the team but claimed by each member for himself.
 */
#include <algorithm>

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/tables.h"
#include "server/rewards/lootboxes.h"
#include "server/rewards/reward_book.h"
#include "server/storage/account.h"
#include "server/storage/database.h"
#include "server/subjects/subject.h"
#include "server/teams/team_routes.h"
#include "server/teams/team_walk.h"

// The ends of rounds and seasons. They are settled at the first request of anybody afterwards, and what they
// mean to a player waits until he comes himself. Rounds in which nobody has played at all have no end.
namespace server {

namespace {

const game::SeasonEnd& Prizes() { return game::DataContext::Current().tables->teamCoop->seasonEnd; }

struct TeamNews {
  FIELDS(TeamNews, alert, badges)
  game::TeamAlertResponse alert;
  std::vector<game::SeasonBadgeData> badges;  // of all seasons that have ended since he was here
};

TeamNews NewsFor(const Request& request, int64_t player) {
  TeamNews news;
  auto row = request.database->Query("SELECT news FROM teamNews WHERE player = ?", player);
  // A missing row and an unreadable one both give empty news. The reset drops whatever a failed
  // parse has already filled in.
  if (row.Next() && !engine::FromJson(row.Text(0), news)) news = {};
  return news;
}

struct Placed {
  int team = 0, score = 0;
  // When the latest mission on the boards still kept was completed, or 0 without any.
  int64_t reachedAt = 0;
};

// The most points first; who had them sooner is ahead.
std::vector<Placed> Ranking(const Request& request, int64_t time) {
  std::vector<Placed> ranking;
  for (int team : AllTeams(request)) {
    const TeamRun run = RunOf(request, team, time);
    Placed& placed = ranking.emplace_back(team, run.score);
    for (const BoardRun& board : run.boards)
      for (const MissionRun& mission : board.missions)
        placed.reachedAt = std::max(placed.reachedAt, mission.completedAt);
  }
  // With 300 points each, a team that got there at time 50 is ahead of one at time 70, and 310
  // points beat both. Full ties keep the order of AllTeams.
  std::ranges::stable_sort(ranking, [](const Placed& a, const Placed& b) {
    return a.score != b.score ? a.score > b.score : a.reachedAt < b.reachedAt;
  });
  return ranking;
}

void AwardBadge(const Request& request, int team, const game::SeasonBadgeData& badge) {
  request.database->Run(
      "INSERT OR REPLACE INTO teamBadges (team, season, badge, position, earnedAt) VALUES (?, ?, ?, ?, ?)",
      team, badge.seasonNumber, badge.badgeId, badge.leaderboardPosition, badge.createdAt);
}

// `last` is the last round of those that have ended since somebody played.
void Settle(const Request& request, const Round& last, bool seasonIsOver) {
  const int64_t end = last.end - 1;  // the end itself belongs to the next round
  // Only a season's end is ranked. After other rounds the list is empty, so each team below gets
  // position -1 and no badge.
  const std::vector<Placed> ranking = seasonIsOver ? Ranking(request, end) : std::vector<Placed>();
  for (int team : AllTeams(request)) {
    const auto placed = std::ranges::find(ranking, team, &Placed::team);
    const int position = placed == ranking.end() ? -1 : static_cast<int>(placed - ranking.begin()) + 1;
    std::optional<game::SeasonBadgeData> badge;
    // Position -1 has to fail the first test, because `placed` is then the end of the ranking and
    // must not be read. The second keeps a team without points from winning just because few teams
    // compete.
    if (Prizes().CheckIfInTopWinningPosition(position) && placed->score > 0) {
      badge = {Prizes().GetTierDataByPosition(position)->badgeId, last.end, position, last.season, false};
      AwardBadge(request, team, *badge);
    }
    const std::vector<Membership> players = PlayersIn(request, team);
    // A team without players can still win its badge above, but there is nobody to bring news to.
    if (players.empty()) continue;
    const TeamRun run = RunOf(request, team, end);
    StoreRun(request, team, run);
    for (const Membership& member : players) {
      // Starts from news not yet fetched: the alert is overwritten with the latest end, while
      // badges pile up until the player comes.
      TeamNews news = NewsFor(request, member.player);
      news.alert.seasonEnd = seasonIsOver;
      news.alert.endedBoardProgress = {last.season, last.number, run.boards.back().tier, team};
      news.alert.leaderboardPosition = position;
      // With minDaysInTeam at 3, a member who joined exactly three days before the end gets the
      // badge, and one who joined any later doesn't.
      if (badge && member.joinedAt <= last.end - Prizes().minDaysInTeam * kDay) news.badges.push_back(*badge);
      request.database->Run("INSERT OR REPLACE INTO teamNews (player, news) VALUES (?, ?)", member.player,
                            engine::ToJson(news));
    }
  }
}

// A reference into the account's state, so assigning to it, as TakeNews does, changes what the
// account holds.
game::TeamAlertResponse& LastAlert(const Request& request) {
  return request.account->State<game::TeamAlertResponse>();
}

// The last alert of the player's team, until he has dismissed it.
Answer CheckAlerts(Request& request) {
  game::TeamAlertResponse alert = LastAlert(request);
  // The list of alerts in the account decides. Once the ordinal is gone from it, the answer is
  // empty although the state still holds the old alert.
  if (!game::FindBy(request.account->player.alerts, &game::Alert::ordinal, alert.ordinal))
    return Json(game::TeamAlertResponse());
  if (const auto member = MembershipOf(request, request.playerId)) {
    const TeamVisit visit(request, *member);
    // Worked out at each check, since prizes may have been claimed after the alert was stored.
    alert.needsRedirect = visit.RoundIsOver() && visit.HasPrizes();
  }
  return Json(alert);
}

// The badge remembers whether its prizes have been paid.
Answer ClaimSeason(Request& request) {
  game::PlayerData& player = request.account->player;
  game::BoardLootboxClaimResponse answer;
  auto* badge =
      game::FindBy(player.earnedBadges, &game::SeasonBadgeData::seasonNumber, request.Number("seasonNumber"));
  const game::SeasonEndTier* prizes =
      badge ? Prizes().GetTierDataByPosition(badge->leaderboardPosition) : nullptr;
  // `prizes` is null whenever `badge` is, so the badge can be read after the first test.
  if (!prizes || badge->claimed) {
    answer.error = game::TeamError{"TEAM_ERROR_TITLE", "TEAM_ERROR_SEASON"};
    return Json(answer);
  }
  badge->claimed = true;
  for (const auto& [currency, amount] : prizes->currencyRewards) player.AdjustCurrency(currency, amount);
  if (prizes->HasLootboxRewards())
    answer.lootbox = Give(request, Lootboxes::Roll(request, prizes->lootBoxRewards.front().reward));
  return WithStates(request, std::move(answer));
}

Answer Leaderboard(Request& request) {
  constexpr size_t kMost = 100;
  game::TeamsLeaderboardData answer{.season = Round::At(request.now).season};
  for (const Placed& placed : Ranking(request, request.now))
    answer.teams.push_back(InfoOf(request, placed.team));
  const std::string region = RegionOf(request.account->player.language);
  answer.regional = game::RegionalLeaderboardData{region, {}};
  // Copied before the world list is cut, so a neighbouring team in place 150 still appears here.
  // Both lists keep the order of the ranking.
  std::ranges::copy_if(
      answer.teams, std::back_inserter(answer.regional->teams),
      [&region](const game::TeamInfo& team) { return AreNeighbours(region, team.teamRegion); });
  if (answer.teams.size() > kMost) answer.teams.resize(kMost);
  return Json(answer);
}

}  // namespace

void SettleRounds(Request& request) {
  const int64_t until = request.database->Number("SELECT settledUntil FROM teamRounds");
  if (request.now < until) return;
  const Round current = Round::At(request.now);
  // Zero stands for a server that has settled nothing yet; it only gets its first mark.
  if (until > 0) {
    for (int team : AllTeams(request)) PutInOrder(request, team);
    // The mark is the end of a round and already belongs to the next one, so one step back lands
    // in the round that was open when it was set.
    const Round seen = Round::At(until - 1);
    const bool seasonIsOver = seen.season != current.season;
    // If the mark was set in round 2 and somebody comes in round 4 of the same season, the last
    // ended round is 3, just before current.start. If he comes in a later season, it is the last
    // round of the season that was seen.
    Settle(request, Round::At((seasonIsOver ? seen.seasonEnd : current.start) - 1), seasonIsOver);
  }
  // Moved only after settling, so that an exception on the way leaves the old mark. The fixed id
  // keeps the table at one row.
  request.database->Run("INSERT OR REPLACE INTO teamRounds (id, settledUntil) VALUES (1, ?)", current.end);
}

void TakeNews(Request& request) {
  TeamNews news = NewsFor(request, request.playerId);
  // Settle fills this in all the news it writes, so without it there was nothing to take.
  if (!news.alert.endedBoardProgress) return;
  request.database->Run("DELETE FROM teamNews WHERE player = ?", request.playerId);
  game::PlayerData& player = request.account->player;
  // An older team alert gives way, so the player has one at a time. The new ordinal ties it to the
  // state that CheckAlerts compares.
  std::erase_if(player.alerts, [](const game::Alert& alert) { return alert.category == "teamAlert"; });
  news.alert.ordinal =
      request.account
          ->AddAlert("teamAlert", "teamAlert" + std::to_string(news.alert.endedBoardProgress->teamId))
          .ordinal;
  LastAlert(request) = news.alert;
  std::ranges::move(news.badges, std::back_inserter(player.earnedBadges));
}

std::vector<Route> SeasonRoutes() {
  return {{"POST", "/api/team/alerts/check", CheckAlerts},
          {"POST", "/api/team/claim/season", ClaimSeason},
          {"POST", "/api/team/leaderboard", Leaderboard}};
}

}  // namespace server
