/*
 * Serves cards and recordings for players and invented riders alike, and keeps the population that
 * the latter come from. Card tries AskedFor first and turns to PlayerAskedFor and the accounts
 * only when no invented rider fits. Riders::Of builds the population on first use and hands out
 * the same one from then on; Card, Recording and RideOfSkill all reach it that way.
 */
#include "server/riders/riders.h"

#include <algorithm>
#include <cmath>

#include "server/riders/ghosts.h"
#include "server/storage/accounts.h"
#include "server/storage/database.h"

namespace server {

namespace {

const Rider* AskedFor(const Request& request, const Population& population) {
  // A seat outranks the other ids. The rider must sit in the very team that was asked for;
  // otherwise the answer is null, and PlayerAskedFor looks for a player on that seat.
  if (!request.Get("membershipId").empty()) {
    const Rider* rider = population.Find(request.Number("membershipId"));
    return rider && rider->teamId != 0 && rider->teamId == request.Number("teamId") ? rider : nullptr;
  }
  if (const Rider* rider = request.ghosts->RiderOf(request.Get("ghostId"), population)) return rider;
  return population.FindByPublicId(request.Get("publicId"));
}

int64_t PlayerAskedFor(const Request& request, const KnowsTeams& teams) {
  if (!request.Get("membershipId").empty())
    return teams.PlayerOnSeat(request, request.Number("teamId"), request.Number("membershipId"));
  return request.database->Number(
      "SELECT id FROM players WHERE publicId = ? OR id = (SELECT player FROM servedGhosts WHERE id = ?)",
      request.Get("publicId"), request.Get("ghostId"));
}

// Somebody's card: by his public id, a recording of his, or his seat in a team. 404: there is nobody.
Answer Card(Request& request) {
  const Population& population = Riders::Of(request);
  const Rider* rider = AskedFor(request, population);
  const KnowsTeams& teams = request.subjects->Get<KnowsTeams>();
  game::PlayerCardData card;
  int team = 0;
  if (rider) {
    card = population.Card(*rider, request.now);
    team = rider->teamId;
  } else {
    const int64_t player = PlayerAskedFor(request, teams);
    const std::optional<Account> account = Accounts(*request.database).Find(player);
    if (!account) throw Refusal(404, "no such player");
    card = game::PlayerCardData::CreateFrom(account->player);
    team = teams.TeamOf(request, player);
  }
  // Replaces the status that Population::Card has set, and must come before the badges are read
  // out of it.
  if (team != 0) card.teamStatus = teams.StatusOf(request, team);
  if (rider && team != 0) card.earnedBadges = card.teamStatus->team->teamSeasonBadges;
  return Json(card);
}

Answer Recording(Request& request) {
  std::optional<std::string> recording =
      request.ghosts->Recording(request.path.substr(Ghosts::kPath.size()), Riders::Of(request));
  if (!recording) throw Refusal(404, "no such recording");
  return {200, std::move(*recording), "application/octet-stream"};
}

}  // namespace

Riders::Riders(const std::filesystem::path& content)
    : table_(ReadServerTable<RiderTable>(content, "riders")) {}

std::vector<Route> Riders::Routes() const {
  return {{"GET", "/api/game/card", Card}, {"GET", "/ghosts/*", Recording, Route::Caller::Anybody}};
}

const Population& Riders::Of(const Request& request) {
  Riders& riders = request.subjects->Get<Riders>();
  // Built once and not replaced, so references to it and its riders hold as long as the subject
  // does.
  if (!riders.population_) riders.population_.emplace(riders.table_, request.worldSeed);
  return *riders.population_;
}

// The recording goes under the name of the invented rider whose bike is most like it.
std::string Riders::RideOfSkill(const Request& request, const std::string& level, float skill, float power) {
  const Course* course = request.ghosts->FindCourse(level);
  if (!course) return "";
  // For a power of 50 among bikes of 40, 48 and 55, the rider with 48 is taken. His own skill
  // plays no part, as the time comes from the arguments. There must be at least one rider, since
  // the result is dereferenced.
  auto unlike = [power](const Rider& rider) { return std::abs(rider.power - power); };
  const Rider& rider = *std::ranges::min_element(Of(request).All(), {}, unlike);
  return request.ghosts->Ride(rider, level, course->Recordable(course->Time(skill, power))).ghostId;
}

SUBJECT(Riders);

}  // namespace server
