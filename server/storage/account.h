#pragma once

#include <string>
#include <vector>

#include "game/data/player_data.h"

namespace server {

// A player as the server keeps him: the record that the game sees, and what only the server knows.
struct Account {
  FIELDS(Account, version, player, features, coupons, matchmakingGroup, lastAlert)
  int version = 0;  // see account_upgrades.h
  game::PlayerData player;
  std::vector<std::string> features;  // game flags that he has been given
  std::vector<std::string> coupons;   // used ones
  std::string matchmakingGroup;
  int64_t lastAlert = 0;  // ordinal given out last

  // Gives the player a notice, and returns it for the answer.
  game::Alert AddAlert(const std::string& category, const std::string& id);
};

// Somebody who can race at once: a first bike, clothes, a little money.
Account NewAccount(int64_t id, const std::string& publicId, int64_t now);

}  // namespace server
