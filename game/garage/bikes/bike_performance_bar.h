#pragma once

#include <algorithm>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "game/data/bikes/bike_upgrades.h"

namespace game {

// One statistic of a bike as a bar of layers: the bike itself, what mentors add, and what the next upgrade
// would change. A touch explains where the number comes from.
class BikePerformanceBar : public engine::Component, public engine::ActionTarget {
 public:
  using Stat = BikeStats::Stat;
  enum class DisplayFlag { Undefined, Default, Mentor, EvoPart, StatChange };
  using DisplayFlags = std::vector<DisplayFlag>;
  static inline const DisplayFlags DISPLAY_FLAGS_ALL{DisplayFlag::Default, DisplayFlag::StatChange,
                                                     DisplayFlag::Mentor, DisplayFlag::EvoPart};
  // The scale runs to BikeDataResponse::maxBikeVisualPower, but no bar is ever empty or full.
  static constexpr float MIN_VISUAL_VALUE = 110, MAX_VISUAL_VALUE = 800;
  static constexpr int MIN_VISIBLE_CHANGE = 50;
  static constexpr float GLOW_FRQ = 1.4f;

  // The longer ones lie behind.
  struct Sliders {
    FIELDS(Sliders, mainSlider, mentor, increment, decrement)
    Ref<Slider> mainSlider, mentor, increment, decrement;
  };
  FIELDS(BikePerformanceBar, statType, sliders, statNameText, statValueText, extraAmountText, bgGlow,
         overlayAnimator)
  ACTIONS(OnClick)
  Stat statType = Stat::Undefined;
  Sliders sliders;
  Ref<Text> statNameText, statValueText, extraAmountText;
  Ref<Object> bgGlow;
  Ref<Animator> overlayAnimator;

  // `upgradeType` is the part whose next step is shown with the flag StatChange.
  void SetContent(const BikeData* bike, UpgradeType upgradeType, const DisplayFlags& displayFlags);
  void Highlight();
  void OnClick();

  static BikeStats WithNextUpgrade(const BikeData* bike, UpgradeType type);
  static BikeStats GetStatsForNextUpgrade(const BikeData* bike, UpgradeType type);  // as menus show them
  static bool HasDisplayFlag(DisplayFlag flag, const DisplayFlags& flags) {
    return std::find(flags.begin(), flags.end(), flag) != flags.end();
  }

  // Where the layers end, in the units that menus show.
  struct Layers {
    int main = 0, mentor = 0, increment = 0, decrement = 0;
    static Layers Of(int value, int mentorBoost, int gain, int loss);
    bool operator==(const Layers&) const = default;
  };

  void OnEnabled() override { glowTimer_ = 0; }
  void OnFrame() override;

 private:
  int NextChange() const;

  const BikeData* bike_ = nullptr;
  UpgradeType upgradeType_ = UpgradeType::Undefined;
  DisplayFlags displayFlags_;
  float glowTimer_ = 0;
};
ENUM_NAMES(BikeStats::Stat, Undefined, TopSpeed, Acceleration, Suspension, Traction)

}  // namespace game
