/*
 * Combines a power number with four statistic bars fed by a single call, and takes over the bars'
 * flag types, so that callers need only this class.
 */
#pragma once

#include "game/garage/bikes/bike_performance_bar.h"

namespace game {

// What a bike can do: its power as one number, and four bars.
class BikePerformancePanel : public engine::Component {
 public:
  using DisplayFlag = BikePerformanceBar::DisplayFlag;
  using DisplayFlags = BikePerformanceBar::DisplayFlags;
  static inline const DisplayFlags DISPLAY_FLAGS_DEFAULT{DisplayFlag::Default};
  static inline const DisplayFlags DISPLAY_FLAGS_BIKE_AND_MENTOR{DisplayFlag::Default, DisplayFlag::Mentor};
  // The bar's list is defined in the header included above, so it's initialised before this copy
  // is made.
  static inline const DisplayFlags DISPLAY_FLAGS_UPGRADE = BikePerformanceBar::DISPLAY_FLAGS_ALL;

  // All texts may be missing.
  FIELDS(BikePerformancePanel, performanceBarTopSpeed, performanceBarAcceleration, performanceBarTraction,
         performanceBarSuspension, powerLabel, powerTitle, maxPowerLabel, powerIncrementLabel,
         mentorPowerLabel)
  Ref<BikePerformanceBar> performanceBarTopSpeed, performanceBarAcceleration, performanceBarTraction,
      performanceBarSuspension;
  Ref<Text> powerLabel, powerTitle, maxPowerLabel, powerIncrementLabel, mentorPowerLabel;

  void SetContent(const BikeData* bike, UpgradeType upgradeType, const DisplayFlags& displayFlags,
                  bool locked);
  // The whole power after the next step, not the gain: SetContent subtracts the present power
  // itself.
  static int GetUpgradedBikePower(const BikeData* bike, UpgradeType type);  // 0 at the top
};

}  // namespace game
