#pragma once

#include <cstdint>
#include <string>

#include "engine/core/type.h"

namespace game {

// A player's race energy: one unit a race, refilled one by one by the clock up to the capacity.
struct Fuel {
  FIELDS(Fuel, capacity, epoch, value, timeOne)
  int capacity = 0;
  int64_t epoch = 0;  // server time at which a refilling stock stood at 0; 0 when it isn't refilling
  int value = 0;      // the stock while epoch is 0; rewards may lift it above the capacity
  int timeOne = 0;    // seconds a unit

  struct FuelResult {
    int fuelLeft = 0;
    int timeToNext = -1;                // seconds; -1 when no unit is coming
    std::string formattedTime() const;  // "M:SS"
  };
  using FuelResponse = Fuel;

  FuelResult Compute(int64_t now) const;
  bool Consume(int64_t now);  // false when the tank is empty
  void Credit(int amountGained, int64_t now);
  void UpdateFromResponse(const FuelResponse& response) { *this = response; }

  // The same for the current player, by the server's clock.
  static int Capacity();
  static int TimeOne();
  static FuelResult GetCurrentFuelValue();
  static bool ConsumeFuel();  // only tests call it
  static void CreditFuel(int amountGained);
};

}  // namespace game
