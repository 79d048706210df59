/*
 * Finds the context that the rules work on: the one of the thread's innermost DataScope, or else
 * the thread's own, which starts with empty tables and no player. GameCalls gets default behaviour
 * here, with flags kept in the current player's record. Without a player, flags read as off and
 * setting one has no effect.
 */
#include "game/data/data_context.h"

#include <chrono>

#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"

namespace game {

namespace {
// One pointer per thread, so a scope on one thread doesn't change what another sees.
thread_local DataContext* current = nullptr;
}

DataContext::DataContext() : tables(std::make_shared<Tables>()) {}

DataContext& DataContext::Current() {
  if (current) return *current;
  // Made on the first call without a scope and kept until the thread ends, so what is set in it
  // stays.
  static thread_local DataContext own;
  return own;
}

int64_t DataContext::Now() const {
  using namespace std::chrono;
  return now ? now() : duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

const EventData* DataContext::FindEvent(std::string_view eventId) const {
  return events ? FindById(*events, eventId) : nullptr;
}

GameCalls& GameCalls::Nobody() {
  static GameCalls nobody;
  return nobody;
}

bool GameCalls::IsFlagEnabled(std::string_view flag) {
  const PlayerData* player = DataContext::Current().player;
  return player && Contains(player->gameFlags, flag);
}

void GameCalls::SetLocalFlag(std::string_view flag, bool on) {
  PlayerData* player = DataContext::Current().player;
  if (player && on) AddOnce(player->gameFlags, flag);
  if (player && !on) std::erase(player->gameFlags, flag);
}

void GameCalls::SetLocalFlags(std::string_view gameEvent) {
  if (const FlagData* condition = DataContext::Current().tables->gameFlags->Find(gameEvent))
    for (const auto& [flag, on] : condition->unlocks) SetLocalFlag(flag, on);
}

// Remembers the previous context, so scopes nest; they have to end in reverse order, on the thread
// that made them.
DataScope::DataScope(DataContext& context) : previous_(current) { current = &context; }
DataScope::~DataScope() { current = previous_; }

}  // namespace game
