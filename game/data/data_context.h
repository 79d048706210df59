#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"
#include "game/data/game_calls.h"

namespace game {

class PlayerData;
class RaceEvent;
struct AchievementTrack;
struct CustomEventData;
struct EventData;
struct PurchasesData;
struct PvERaceAct;
struct SeasonData;
struct SeasonTrack;
struct Tables;
struct TeamsTrack;

// What the records and rules of this folder need to know around them: whose record they work on, the
// configuration tables, the server's clock and a few services of the program. The game fills the context of
// its main thread once; the game server makes one for each request with DataScope and so books with the very
// same rules.
struct DataContext {
  PlayerData* player = nullptr;     // none before the record has been loaded
  std::shared_ptr<Tables> tables;   // never null; empty tables until they are loaded
  std::shared_ptr<RaceEvent> race;  // the race being set up or ridden; see RaceEvent::Current

  // What the services hold of the player's world, each null until it has been fetched. On the server, a
  // subject sets its own when it catches up.
  std::vector<PvERaceAct>* storyline = nullptr;  // acts of the storyline that the player is in
  TeamsTrack* teams = nullptr;
  const std::vector<EventData>* events = nullptr;
  const std::vector<CustomEventData>* customEvents = nullptr;
  const SeasonData* season = nullptr;
  SeasonTrack* seasonTrack = nullptr;
  AchievementTrack* achievements = nullptr;

  std::function<const PurchasesData*()> shop;  // asked only by rules that need it: filling it takes a while
  std::function<int64_t()> now;             // the server's clock in Unix seconds; without it this machine's
  GameCalls* calls = &GameCalls::Nobody();  // never null

  DataContext();
  explicit DataContext(std::shared_ptr<Tables> tables) : tables(std::move(tables)) {}
  static DataContext& Current();

  int64_t Now() const;
  const PurchasesData* Shop() const { return shop ? shop() : nullptr; }
  const EventData* FindEvent(std::string_view eventId) const;
  bool IsFlagEnabled(std::string_view flag) const { return calls->IsFlagEnabled(flag); }
  std::string FindText(std::string_view key) const { return calls->FindText(key); }
  Color FindColor(std::string_view id) const { return calls->FindColor(id); }
  void Report(const InventoryChange& change) const { calls->InventoryModified(change); }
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
