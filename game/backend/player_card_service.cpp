/*
 * Holds one card at a time, which each request replaces through Keep(). The three lookups differ
 * only in their query and share task_GetPlayerCard(), while the player's own card is built from
 * local data without a request.
 */
#include "game/backend/player_card_service.h"

#include "game/data/player/player_card.h"

namespace game {

SERVICE(15, PlayerCardService);

PlayerCardService::PlayerCardService(NetworkClient& client) : Service(client) {}
PlayerCardService::~PlayerCardService() = default;

const PlayerCardData* PlayerCardService::LastCardData() {
  return Instance() ? Instance()->lastCardData_.get() : nullptr;
}

// An answer that arrives when the service is gone is dropped.
void PlayerCardService::Keep(std::unique_ptr<PlayerCardData> card, bool notFound) {
  if (!Instance()) return;
  Instance()->lastCardData_ = std::move(card);
  Instance()->cardNotFound_ = notFound;
}

void PlayerCardService::GetPlayerCard_PlayerData() {
  Keep(std::make_unique<PlayerCardData>(PlayerCardData::CreateFromPlayerData()), false);
}

Routine PlayerCardService::Async_GetPlayerCard_TeamMember(RunsOn host, int teamId, int membershipId) {
  return task_GetPlayerCard(
      host, {{"teamId", std::to_string(teamId)}, {"membershipId", std::to_string(membershipId)}});
}

Routine PlayerCardService::Async_GetPlayerCard_Ghost(RunsOn host, const std::string& ghostId) {
  return task_GetPlayerCard(host, {{"ghostId", ghostId}});
}

Routine PlayerCardService::Async_GetPlayerCard_PublicId(RunsOn host, const std::string& publicId) {
  return task_GetPlayerCard(host, {{"publicId", publicId}});
}

// The query needs at least one entry, as its first value is tested for being empty.
Routine PlayerCardService::task_GetPlayerCard(RunsOn, Query query) {
  constexpr long kNotFound = 404;
  // Clears the last player's card before the wait, so that it isn't shown for the new one.
  Keep(nullptr, false);
  if (query.front().second.empty()) co_return;
  auto take = [](PlayerCardData& card) { Keep(std::make_unique<PlayerCardData>(std::move(card)), false); };
  // Other failures leave no card either, but don't count as not found.
  RequestEntry::Actions refusals = {{kNotFound, [] { Keep(nullptr, true); }}};
  Request request =
      Get<PlayerCardData>(Url("/api/game/card", query), NetworkErrorCodes::BadRequest, take, refusals);
  co_await Completed(request);
}

}  // namespace game
