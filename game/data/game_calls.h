#pragma once

#include <string>
#include <string_view>

#include "engine/math/vector.h"
#include "game/data/item_source.h"

namespace game {

enum class UpgradeType;
struct BikeData;
struct SendGhostDataResponse;

// One change of something that a player holds, for statistics.
struct InventoryChange {
  std::string_view key;  // currency key, "TECH_POINTS", "Mentor", "Booster", "BIKE_RANK_TOKEN", "FUEL"
  int amount;            // negative when spent
  ItemSource source;
  std::string_view itemId;
  std::string_view currencyType;
};

// What records and rules ask of the running game, and tell it. They reach it by their DataContext, since the
// server books with them too, on threads of its own and without a game.
struct GameCalls {
  virtual ~GameCalls() = default;

  virtual bool IsFlagEnabled(std::string_view flag);  // by the player's list
  virtual std::string FindText(std::string_view key) { return std::string(key); }
  virtual Color FindColor(std::string_view /*id*/) { return {0, 0, 0, 0}; }
  virtual std::string LocalLanguage() { return "en"; }

  virtual void InventoryModified(const InventoryChange&) {}
  virtual void BikeUpgraded(const BikeData&, UpgradeType, int /*level*/, int /*price*/) {}
  virtual void ReputationChanged(int /*before*/, int /*after*/) {}
  virtual void GameEvent(std::string_view /*name*/) {}  // it switches flags, and the server should know of it
  // For what the answer to a race holds beside the player's record: events, teams, season.
  virtual void RaceAnswered(const SendGhostDataResponse&) {}

  static GameCalls& Nobody();
};

}  // namespace game
