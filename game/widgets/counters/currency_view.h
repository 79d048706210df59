#pragma once

#include <array>
#include <optional>
#include <string>

#include "engine/core/ordered_map.h"
#include "engine/core/routine.h"
#include "engine/ui/text.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/widgets/counters/resource_type.h"

namespace game {

// A number that counts up when something was earned, with icons that fly into it. Gains made on other screens
// are shown when the player sees the counter again.
class CurrencyView : public engine::Component {
 public:
  FIELDS(CurrencyView, text, boosterText, boosterObject, type, normalizationCurve, showBoosters,
         fontSizeLarge, fontSizeSmall, IconColor)
  Ref<Text> text, boosterText;
  Ref<Object> boosterObject;  // how many one-race boosters the player has for it
  ResourceType type = ResourceType::SoftCurrency;
  engine::Curve normalizationCurve;  // share of the largest gain to share of the largest burst
  bool showBoosters = false;
  float fontSizeLarge = 22, fontSizeSmall = 18;
  std::optional<engine::Color> IconColor;  // tints the flying icons

  void UpdateValue(int value);
  void UpdateValue(const engine::OrderedMap<std::string, int>& currencies);
  // The next counter of each kind shows its number at once: the game starts anew.
  static void ClearResourceValues();
  virtual void SetText(const std::string& currentValueString);
  int CurrentValue() const { return currentValue_; }
  bool Hoovering() const { return hoovering_; }  // from a new value until it is shown

  void OnCreated() override;
  void OnDisabled() override;

 private:
  void AnimateTo(int value);
  void ShowAtOnce(int value);
  engine::Routine task_AnimateValue(int targetValue, int maxValue, float delay);
  void ShowBoosters();

  static constexpr size_t kTypes = 11;
  static inline std::array<int, kTypes> resourceValues_ = [] {
    std::array<int, kTypes> values;
    values.fill(-1);
    return values;
  }();
  engine::Routine counting_;
  int currentValue_ = 0, targetValue_ = 0;
  bool initialized_ = false, hoovering_ = false;
};

// Keeps the counters of the menu header in step with the player's record.
class CurrencyViewsContainer : public ObserverBase {
 public:
  FIELDS(CurrencyViewsContainer, cashView, goldView, fuelView, storeTokensView, techPointsWidget)
  Ref<CurrencyView> cashView, goldView, fuelView, storeTokensView;
  Ref<Object> techPointsWidget;  // with an ITechPointsWidget
  engine::Routine task_Refresh() override;
  void OnSceneChange(engine::Scene&, engine::LoadMode) override;
};

}  // namespace game
