/*
 * Answers requests for another player's card and for recorded rides. Card looks for a stored
 * account first, by public id or by the entry of a recording. Only without one does it ask the
 * ghosts for the opponent behind the recording, which yields a smaller card: a name, looks and one
 * bike with its paint.
 */
#include "server/riders/rider_routes.h"

#include "game/data/player_card.h"
#include "server/riders/ghosts.h"
#include "server/storage/accounts.h"
#include "server/storage/database.h"

namespace server {

namespace {

// Another player's card, by his public id or by a recording of his. 404: there is nobody any more.
Answer Card(Request& request) {
  std::string publicId = request.Get("publicId"), ghostId = request.Get("ghostId");
  int64_t player = request.database->Number(
      "SELECT id FROM players WHERE publicId = ? OR id = (SELECT player FROM servedGhosts WHERE id = ?)",
      publicId, ghostId);
  if (std::optional<Account> account = Accounts(*request.database).Find(player))
    return Json(game::PlayerCardData::CreateFrom(account->player));
  std::vector<game::OpponentData> riders = request.ghosts->ById({ghostId}, "");
  if (riders.empty()) throw Refusal(404, "no such player");
  game::PlayerCardData card;
  card.playerName = riders[0].playerName;
  card.characterCustomization = riders[0].characterCustomization;
  // Naming the bike creates its entry in the map.
  card.bikes[riders[0].bikeId].selectedSkin = riders[0].skinId;
  return Json(card);
}

Answer Recording(Request& request) {
  std::optional<std::string> recording =
      request.ghosts->Recording(request.path.substr(sizeof "/ghosts/" - 1));
  if (!recording) throw Refusal(404, "no such recording");
  return {200, std::move(*recording), "application/octet-stream"};
}

}  // namespace

std::vector<Route> RiderRoutes() {
  return {{"GET", "/api/game/card", Card}, {"GET", "/ghosts/*", Recording, Route::Caller::Anybody}};
}

}  // namespace server
