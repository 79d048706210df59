#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game/data/player/player_data.h"

namespace server {

// A player as the server keeps him: the record that the game sees, and what only the server knows.
struct Account {
  FIELDS(Account, version, player, features, coupons, lastAlert, states)
  int version = 0;  // see account_upgrades.h
  game::PlayerData player;
  std::vector<std::string> features;                    // game flags that he has been given
  std::vector<std::string> coupons;                     // used ones
  int64_t lastAlert = 0;                                // ordinal given out last
  engine::OrderedMap<std::string, std::string> states;  // as JSON, by the name of their record

  // Gives the player a notice, and returns it for the answer.
  game::Alert AddAlert(const std::string& category, const std::string& id);
  // All of the reputation track that the player has reached waits for him, also what it has got since.
  // `before` is how far he had come.
  void OfferReachedRewards(int before);

  // What a subject keeps of this player: any record with a field list, as it is declared until it is first
  // changed. It is stored under the record's name, so renaming that takes a step in account_upgrades.cpp.
  template <class Record>
  Record& State() {
    OpenState& state = openStates[Record::TypeName()];
    if (!state.record) state = Open(Record::TypeName(), engine::TypeOf<Record>(), std::make_shared<Record>());
    return *static_cast<Record*>(state.record.get());
  }
  void PackStates();  // before it is stored

  struct OpenState {
    const engine::Type* type = nullptr;
    std::shared_ptr<void> record;
  };
  OpenState Open(std::string_view name, const engine::Type& type, std::shared_ptr<void> record) const;
  std::map<std::string_view, OpenState> openStates;
};

// Somebody at the beginning of the tutorial: dressed, with a little money, and without a bike.
Account NewAccount(int64_t id, const std::string& publicId, int64_t now);

}  // namespace server
