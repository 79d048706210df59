#pragma once

#include <functional>

namespace game {

// Tells the player that the tank is empty. As long as fuel can't be bought or earned with a video, nobody is
// kept from riding: the prompt offers the race for practice, and the server gives no prizes for it.
struct FuelPromptController {
  // Both run `startRace` at once when there is fuel, and otherwise only when the player asks for it.
  static void ShowMainMenuRaceButtonPrompt(std::function<void()> startRace,
                                           std::function<void()> declined = {});
  // For buttons that lead from one race to another of its kind, which may cost no fuel at all.
  static void ShowRaceButtonPrompt(std::function<void()> startRace, std::function<void()> declined = {});
};

}  // namespace game
