#include "game/data/player/fuel.h"

#include <algorithm>

#include "game/data/amounts.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"

namespace game {

namespace {
Fuel* CurrentFuel() {
  PlayerData* player = DataContext::Current().player;
  return player ? &player->fuel : nullptr;
}
}  // namespace

std::string Fuel::FuelResult::formattedTime() const {
  std::string seconds = std::to_string(timeToNext % 60);
  return std::to_string(timeToNext / 60) + ":" + (seconds.size() < 2 ? "0" : "") + seconds;
}

Fuel::FuelResult Fuel::Compute(int64_t now) const {
  if (epoch == 0 || timeOne <= 0) return {value, -1};
  int64_t elapsed = epoch < now ? now - std::max(epoch, INT64_MIN / 2) : 0;
  int64_t units = elapsed / timeOne;
  if (units >= capacity) return {capacity, -1};
  return {static_cast<int>(units), static_cast<int>((units + 1) * timeOne - elapsed)};
}

bool Fuel::Consume(int64_t now) {
  int left = Compute(now).fuelLeft;
  if (left <= 0) return false;
  if (epoch == 0 && left > capacity) {
    value = left - 1;
    return true;
  }
  // A stock that was filling up keeps its progress towards the next unit; a full one starts from a whole
  // unit.
  epoch = epoch != 0 && left < capacity ? epoch + timeOne : now - static_cast<int64_t>(left - 1) * timeOne;
  value = 0;
  return true;
}

void Fuel::Credit(int amountGained, int64_t now) {
  int total = Sum(Compute(now).fuelLeft, amountGained);
  if (total >= capacity) {
    epoch = 0;
    value = total;
    return;
  }
  // A stock at rest below its capacity has no start time to move, so it gets one.
  epoch = epoch != 0 ? epoch - static_cast<int64_t>(amountGained) * timeOne
                     : now - static_cast<int64_t>(total) * timeOne;
  value = 0;
}

int Fuel::Capacity() { return CurrentFuel() ? CurrentFuel()->capacity : 0; }
int Fuel::TimeOne() { return CurrentFuel() ? CurrentFuel()->timeOne : 0; }

Fuel::FuelResult Fuel::GetCurrentFuelValue() {
  return CurrentFuel() ? CurrentFuel()->Compute(DataContext::Current().Now()) : FuelResult{};
}

bool Fuel::ConsumeFuel() { return CurrentFuel() && CurrentFuel()->Consume(DataContext::Current().Now()); }

void Fuel::CreditFuel(int amountGained) {
  if (CurrentFuel()) CurrentFuel()->Credit(amountGained, DataContext::Current().Now());
}

}  // namespace game
