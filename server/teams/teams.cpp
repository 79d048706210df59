/*
 * Ties the teams to the rest of the server as a Subject and answers questions about them as
 * KnowsTeams. It holds no state of its own: routes come from three groups, and seats, boards and
 * contents are looked up for each request.
 */
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "server/calendar/calendar.h"
#include "server/riders/riders.h"
#include "server/storage/account.h"
#include "server/storage/database.h"
#include "server/subjects/subject.h"
#include "server/teams/team_routes.h"

namespace server {

// Teams: who is in them, what they do together, and how they stand.
class Teams : public Subject, public KnowsTeams {
 public:
  std::vector<Route> Routes() const override {
    std::vector<Route> all;
    for (const auto& routes : {MemberRoutes(), MissionRoutes(), SeasonRoutes()})
      all.insert(all.end(), routes.begin(), routes.end());
    return all;
  }

  void CatchUp(Request& request) override {
    constexpr int64_t kOftenEnough = 60;  // seconds between two notes of his being there
    // Rounds are settled before the news is taken and before his seat is looked up, so both see
    // what the settling has left.
    SettleRounds(request);
    TakeNews(request);
    // Whose games say that they have joined. Nobody says that he has been kicked.
    if (!MembershipOf(request, request.playerId)) std::erase(request.account->player.gameFlags, "InTeam");
    // Spares a write on quick requests. If he was last seen at 1000, nothing changes at 1059, and
    // 1060 is noted.
    request.database->Run(
        "UPDATE teamMembers SET lastSeenAt = ?1 WHERE player = ?2 AND lastSeenAt <= ?1 - ?3", request.now,
        request.playerId, kOftenEnough);
  }

  void Count(Request& request, const Deed& deed) override { CountForTeam(request, deed); }

  void Forget(const Request& request) override {
    if (const auto member = MembershipOf(request, request.playerId)) EndMembership(request, *member);
  }

  // Searches this team's seats alone, so a seat in another team gives 0, as an unknown one does.
  int64_t PlayerOnSeat(const Request& request, int team, int membership) const override {
    const std::vector<Membership> players = PlayersIn(request, team);
    const Membership* member = game::FindBy(players, &Membership::id, membership);
    return member ? member->player : 0;
  }
  int TeamOf(const Request& request, int64_t player) const override {
    const auto member = MembershipOf(request, player);
    return member ? member->team : 0;
  }
  game::TeamsTrack StatusOf(const Request& request, int team) const override {
    return {.progress = OpenBoardOf(request, team), .team = ContentOf(request, team)};
  }
};

SUBJECT(Teams);

}  // namespace server
