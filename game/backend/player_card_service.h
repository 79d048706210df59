#pragma once

#include <memory>
#include <string>

#include "game/backend/requests/service_base.h"

namespace game {

struct PlayerCardData;

// Fetches the card of another player, or makes the player's own, and keeps it for the page that shows it.
class PlayerCardService : public Service<PlayerCardService> {
 public:
  explicit PlayerCardService(NetworkClient& client);
  ~PlayerCardService() override;

  static const PlayerCardData* LastCardData();  // null while a card is on its way
  static bool CardNotFound() { return !Instance() || Instance()->cardNotFound_; }

  static void GetPlayerCard_PlayerData();
  static Routine Async_GetPlayerCard_TeamMember(RunsOn host, int teamId, int membershipId);
  // An empty id asks nobody: no card, and it doesn't count as not found.
  static Routine Async_GetPlayerCard_Ghost(RunsOn host, const std::string& ghostId);
  static Routine Async_GetPlayerCard_PublicId(RunsOn host, const std::string& publicId);

 private:
  static Routine task_GetPlayerCard(RunsOn, Query query);
  static void Keep(std::unique_ptr<PlayerCardData> card, bool notFound);

  std::unique_ptr<PlayerCardData> lastCardData_;
  bool cardNotFound_ = false;
};

}  // namespace game
