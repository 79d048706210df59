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

bool DataContext::IsFlagEnabled(std::string_view flag) const {
  return flagEnabled ? flagEnabled(flag) : player && Contains(player->gameFlags, flag);
}

std::string DataContext::FindText(std::string_view key) const {
  return findText ? findText(key) : std::string(key);
}

engine::Color DataContext::FindColor(std::string_view id) const {
  return findColor ? findColor(id) : engine::Color{0, 0, 0, 0};
}

void DataContext::Report(const InventoryChange& change) const {
  if (inventoryModified) inventoryModified(change);
}

DataScope::DataScope(DataContext& context) : previous_(current) { current = &context; }
DataScope::~DataScope() { current = previous_; }

}  // namespace game
