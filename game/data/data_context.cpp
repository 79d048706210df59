#include "game/data/data_context.h"

#include <chrono>

#include "game/data/find.h"
#include "game/data/player_data.h"
#include "game/data/tables.h"

namespace game {

namespace {
thread_local DataContext* current = nullptr;
}

DataContext::DataContext() : tables(std::make_shared<Tables>()) {}

DataContext& DataContext::Current() {
  if (current) return *current;
  static thread_local DataContext own;
  return own;
}

int64_t DataContext::Now() const {
  using namespace std::chrono;
  return now ? now() : duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

GameCalls& GameCalls::Nobody() {
  static GameCalls nobody;
  return nobody;
}

bool GameCalls::IsFlagEnabled(std::string_view flag) {
  const PlayerData* player = DataContext::Current().player;
  return player && Contains(player->gameFlags, flag);
}

DataScope::DataScope(DataContext& context) : previous_(current) { current = &context; }
DataScope::~DataScope() { current = previous_; }

}  // namespace game
