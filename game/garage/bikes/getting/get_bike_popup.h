#pragma once

#include <functional>

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/backend/requests/service_base.h"
#include "game/garage/bikes/getting/get_bike_button.h"
#include "game/ui/page.h"

namespace game {

struct TechTreeData;

// Offers a bike that a race asks for and that the player lacks: "GET_BIKE". Set its content, then show it.
class GetBikePopup : public Page, public IGetBikePopup {
 public:
  FIELDS_OF(GetBikePopup, Page, bikeImage, manufacturerLogo, bikeModelLabel, bikeNicknameLabel, getBikeButton)
  Ref<Image> bikeImage, manufacturerLogo;
  Ref<Text> bikeModelLabel, bikeNicknameLabel;
  Ref<GetBikeButton> getBikeButton;

  virtual void SetContent(const BikeData* bike, std::function<void()> onPurchaseSuccess);
  void RedirectToGarage(const BikeData* bike) override { OpenGarage(bike); }
  void PurchaseBike(const BikeData* bike) override;
  void RedirectToShop(const BikeData* bike) override;

  // Unlocks the bike in its tree, if that is still to do, and buys it.
  static engine::Routine task_GetBike(RunsOn host, const BikeData* bike, ItemSource source);
  // The bike's tree in the garage.
  static void OpenGarage(const BikeData* bike);
  // Tells where the points of that tree come from.
  static void ShowNotEnoughTechPopup(const TechTreeData& techTree);

 protected:
  virtual bool AlwaysRedirectsToGarage() const { return false; }

 private:
  // Runs on the button's page, which lives on when it is closed.
  engine::Routine task_PurchaseBike(const BikeData* bike);

  std::function<void()> onPurchaseSuccess_;
};

// The same for any bike of a tier: "GET_BIKE_TIER". It always leads to the garage.
class GetBikeForTierPopup : public GetBikePopup {
 public:
  FIELDS_OF(GetBikeForTierPopup, GetBikePopup, tierText, tierBadge)
  Ref<Text> tierText;
  Ref<Graphic> tierBadge;

  void SetContent(const BikeData* bike, std::function<void()> onPurchaseSuccess) override;

 protected:
  bool AlwaysRedirectsToGarage() const override { return true; }
};

}  // namespace game
