#pragma once

#include <functional>

namespace game {

struct BikeData;

// Offers what a challenge or an event asks for, in every scene that has the page. The challenge itself is run
// by MapChallengeController.
class ChallengeController {
 public:
  // Offers a bike that a race asks for.
  static void GetBike(const BikeData* bike, std::function<void()> onPurchaseSuccess);
  // The same for a race that takes any bike of its tier.
  static void GetBikeForTier(const BikeData* bike, std::function<void()> onPurchaseSuccess);
};

}  // namespace game
