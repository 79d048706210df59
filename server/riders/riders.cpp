#include "server/riders/riders.h"

#include "server/riders/ghosts.h"
#include "server/storage/accounts.h"
#include "server/storage/database.h"

namespace server {

namespace {

const Rider* AskedFor(const Request& request, const Population& population) {
  if (!request.Get("membershipId").empty()) {
    const Rider* rider = population.Find(request.Number("membershipId"));
    return rider && rider->teamId != 0 && rider->teamId == request.Number("teamId") ? rider : nullptr;
  }
  if (const Rider* rider = request.ghosts->RiderOf(request.Get("ghostId"), population)) return rider;
  return population.FindByPublicId(request.Get("publicId"));
}

// Somebody's card: by his public id, a recording of his, or his seat in a team. 404: there is nobody.
Answer Card(Request& request) {
  const Population& population = Riders::Of(request);
  if (const Rider* rider = AskedFor(request, population)) return Json(population.Card(*rider, request.now));
  std::string publicId = request.Get("publicId"), ghostId = request.Get("ghostId");
  int64_t player = request.database->Number(
      "SELECT id FROM players WHERE publicId = ? OR id = (SELECT player FROM servedGhosts WHERE id = ?)",
      publicId, ghostId);
  std::optional<Account> account = Accounts(*request.database).Find(player);
  if (!account) throw Refusal(404, "no such player");
  return Json(game::PlayerCardData::CreateFrom(account->player));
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
  if (!riders.population_) riders.population_.emplace(riders.table_, request.worldSeed);
  return *riders.population_;
}

SUBJECT(Riders);

}  // namespace server
