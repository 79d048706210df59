#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"
#include "game/data/item_source.h"

namespace game {

class PlayerData;
enum class UpgradeType;
class RaceEvent;
struct BikeData;
struct PurchasesData;
struct PvERaceAct;
struct SendGhostDataResponse;
struct Tables;
struct TeamsTrack;

// One change of something that a player holds, for statistics.
struct InventoryChange {
  std::string_view key;  // currency key, "TECH_POINTS", "Mentor", "Booster", "BIKE_RANK_TOKEN", "FUEL"
  int amount;            // negative when spent
  ItemSource source;
  std::string_view itemId;
  std::string_view currencyType;
};

// What the records and rules of this folder need to know around them: whose record they work on, the
// configuration tables, the server's clock and a few services of the program. The game fills the context of
// its main thread once; the game server makes one for each request with DataScope and so books with the very
// same rules.
struct DataContext {
  PlayerData* player = nullptr;                  // none before the record has been loaded
  std::shared_ptr<Tables> tables;                // never null; empty tables until they are loaded
  std::shared_ptr<RaceEvent> race;               // the race being set up or ridden; see RaceEvent::Current
  std::vector<PvERaceAct>* storyline = nullptr;  // acts of the storyline that the player is in
  const TeamsTrack* teams = nullptr;             // the player's team, once it has been fetched
  const PurchasesData* shop = nullptr;           // the shop catalogue, once it has been fetched

  // Asked: the server's time in Unix seconds (else this clock), a game flag by name (else the player's list),
  // a localized text (else the key), the device's language (else "en"), a character's localized name, and the
  // id of a character that exists in place of one that may not.
  std::function<int64_t()> now;
  std::function<bool(std::string_view)> flagEnabled;
  std::function<std::string(std::string_view)> findText;
  std::function<std::string()> localLanguage;
  std::function<std::string(std::string_view)> characterName;
  std::function<std::string(std::string_view)> findCharacter;
  // A colour of the interface by its id (else transparent black), and a number in Roman numerals.
  std::function<engine::Color(std::string_view)> findColor;
  std::function<std::string(int)> romanNumber;
  // Dresses the race's opponent as this character, bike and skin say.
  std::function<void(RaceEvent&, std::string_view, std::string_view, std::string_view)> setOpponentLook;

  // Told: changes for statistics, a game event that the server should know of, and the answer to a race with
  // what isn't kept in PlayerData (events, teams, season).
  std::function<void(const InventoryChange&)> inventoryModified;
  std::function<void(const BikeData&, UpgradeType, int level, int price)> bikeUpgraded;
  std::function<void(int before, int after)> reputationChanged;
  std::function<void(std::string_view)> gameEvent;
  std::function<void(const SendGhostDataResponse&)> raceAnswer;

  DataContext();
  explicit DataContext(std::shared_ptr<Tables> tables) : tables(std::move(tables)) {}
  static DataContext& Current();

  int64_t Now() const;
  bool IsFlagEnabled(std::string_view flag) const;
  std::string FindText(std::string_view key) const;
  engine::Color FindColor(std::string_view id) const;
  void Report(const InventoryChange& change) const;
};

// Makes `context` the current one of this thread for as long as the scope lives.
class DataScope {
 public:
  explicit DataScope(DataContext& context);
  ~DataScope();
  DataScope(const DataScope&) = delete;

 private:
  DataContext* previous_;
};

}  // namespace game
