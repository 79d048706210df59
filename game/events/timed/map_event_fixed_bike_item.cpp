/*
 * Shows the bike a phase prescribes and offers to get or upgrade it. SetContent keeps the setup
 * and derives each part's visibility from it; a purchase or a change reported by the upgrade page
 * runs it again with the same setup. The click handlers work on the kept setup and do nothing
 * without one.
 */
#include "game/events/timed/map_event_fixed_bike_item.h"

#include "game/audio/ui_sounds.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/events/challenge/challenge_controller.h"
#include "game/foundation/scenes/optional_parts.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(MapEventFixedBikeItem);

void MapEventFixedBikeItem::SetContent(const std::optional<FixedBikeSetup>& fixedBike) {
  fixedBike_ = fixedBike;
  // An id that finds no bike is treated like no setup at all: the whole widget hides.
  const BikeData* bike = fixedBike ? BikeData::Find(fixedBike->id) : nullptr;
  Show(fixedBikeHeader, bike);
  object().SetActive(bike);
  if (!bike) return;
  // A lent bike is available to everybody; otherwise the player must have it.
  const bool available =
      !fixedBike->ownershipRequired || DataContext::Current().player->IsBikeAvailable(bike);
  bikeSelectionItem->Initialize(bike, nullptr, !available, false, false, fixedBike);
  Show(lockImage, !available);
  Show(getBikeButton, !available);
  // Getting and upgrading exclude each other: a locked bike has no upgrades to show, and an
  // available one has them only if its setup allows.
  const bool ownUpgrades = available && fixedBike->CanPurchaseUpgrades();
  Show(upgradeButton, ownUpgrades);
  Show(rankBar, ownUpgrades);
}

void MapEventFixedBikeItem::OnClick_GetBike() {
  if (!fixedBike_) return;
  ChallengeController::GetBike(BikeData::Find(fixedBike_->id), [item = Ref<MapEventFixedBikeItem>(this)] {
    if (item) item->OnPurchaseSuccess();
  });
}

void MapEventFixedBikeItem::OnClick_UpgradeBike() {
  auto* page = PagesStack::Find<BikeUpgradePage>("OVERLAY_BIKE_UPGRADE");
  if (!page || !fixedBike_) return;
  UISounds::Play(AudioEnum::MenuClick2);
  page->SetBikesList(this);
  page->SetContent(BikeData::Find(fixedBike_->id));
  page->SetOnClosedListener(upgradesClosed_);
  page->Show();
}

void MapEventFixedBikeItem::OnPurchaseSuccess() {
  // Passes a copy, so that SetContent's parameter doesn't refer to the very member it assigns.
  SetContent(std::optional(fixedBike_));
  if (purchaseSuccessCallback_) purchaseSuccessCallback_();
}

void MapEventFixedBikeItem::RefreshBikesList(bool) { SetContent(std::optional(fixedBike_)); }

}  // namespace game
