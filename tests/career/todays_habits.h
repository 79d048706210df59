#pragma once

#include "game/race/autopilot/simulated_rider.h"
#include "server/calendar/dice.h"

// Nobody rides the same race twice: he is more or less awake, and starts better or worse.
inline game::SimulatedRider::Habits TodaysHabits(game::SimulatedRider::Habits usual, server::Dice& dice) {
  usual.reaction *= static_cast<float>(0.7 + 0.6 * dice.Fraction());
  usual.launch = static_cast<float>(dice.Fraction());
  return usual;
}
