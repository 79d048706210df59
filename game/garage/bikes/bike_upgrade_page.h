#pragma once

#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "game/data/bike_upgrades.h"
#include "game/ui/page.h"

namespace game {

class BikeUpgradePage;

// One line of upgrades: how far it has come, and what the next step costs. Touching it buys the step.
class BikeUpgradeItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(BikeUpgradeItem, type, level, progress, price, priceIcon, priceObject, maxedObject)
  ACTIONS(OnClick_Buy)
  UpgradeType type = UpgradeType::Engine;
  engine::Ref<engine::Text> level, price;
  engine::Ref<engine::Slider> progress;
  engine::Ref<engine::Image> priceIcon;
  engine::Ref<engine::Object> priceObject, maxedObject;

  void Refresh(const BikeData& bike);
  void OnClick_Buy();
};

// The player's bikes and what makes them faster. The bike itself stays in view above the page.
class BikeUpgradePage : public Page {
 public:
  FIELDS_OF(BikeUpgradePage, Page, bikeName, powerText, previousButton, nextButton)
  ACTIONS_OF(Page, OnClick_Previous, OnClick_Next)
  engine::Ref<engine::Text> bikeName, powerText;
  engine::Ref<engine::Object> previousButton, nextButton;  // for players with several bikes

  bool IgnoreScreenGrabOptimization() const override { return true; }
  void Show() override;
  void Hide() override;
  // What was bought must not be lost with the game.
  void OnAppPaused(bool) override { SendUpgrades(); }
  void OnAppQuit() override { SendUpgrades(); }
  void Buy(UpgradeType type);
  void OnClick_Previous() { Switch(-1); }
  void OnClick_Next() { Switch(1); }

 private:
  void Switch(int step);
  void Refresh();
  void SendUpgrades();
  bool upgraded_ = false;
};

}  // namespace game
