/*
 * Offers a bike in a popup that is found by its page name; the two public calls differ only in
 * that name.
 */
#include "game/events/challenge/challenge_controller.h"

#include "game/garage/bikes/getting/get_bike_popup.h"
#include "game/ui/pages_stack.h"

namespace game {

namespace {

void Offer(std::string_view page, const BikeData* bike, std::function<void()> onPurchaseSuccess) {
  auto* popup = PagesStack::Find<GetBikePopup>(page);
  // Without the page or the bike nothing opens, and onPurchaseSuccess is dropped without being
  // called.
  if (!popup || !bike) return;
  popup->SetContent(bike, std::move(onPurchaseSuccess));
  popup->Show();
}

}  // namespace

void ChallengeController::GetBike(const BikeData* bike, std::function<void()> onPurchaseSuccess) {
  Offer("GET_BIKE", bike, std::move(onPurchaseSuccess));
}

void ChallengeController::GetBikeForTier(const BikeData* bike, std::function<void()> onPurchaseSuccess) {
  Offer("GET_BIKE_TIER", bike, std::move(onPurchaseSuccess));
}

}  // namespace game
