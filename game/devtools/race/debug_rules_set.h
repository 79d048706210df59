#pragma once

#include "engine/ui/slider.h"
#include "game/menus/race/ingame_overlay.h"
#include "game/widgets/controls/toggle_widget.h"

namespace game {

// A panel behind the pause menu whose sliders replace the bike's statistics. They are kept on this device.
class DebugRulesSet : public IngameOverlay, public ActionTarget {
 public:
  FIELDS_OF(DebugRulesSet, IngameOverlay, useDebugStats, showInstruments, statSlider_TopSpeed,
            statSlider_Acceleration, statSlider_Suspension, statSlider_Traction)
  ACTIONS(OnClick_Back)
  Ref<ToggleWidget> useDebugStats, showInstruments;
  Ref<Slider> statSlider_TopSpeed, statSlider_Acceleration, statSlider_Suspension, statSlider_Traction;

  void OnClick_Back();
  void OnBecomeVisible() override;
  void OnBecomeHidden() override;
  void OnStarted() override;
  ~DebugRulesSet() override { OnBecomeHidden(); }

 private:
  struct Stat {
    Ref<Slider> slider;
    std::string_view key;
    float value = 0.5f;
  };
  static float InitializeStat(int initialValue, Slider& slider);
  void UpdateStat(Stat& stat);
  void SaveValues();

  std::array<Stat, 4> stats_;  // in the order of the sliders above
  bool statValuesChanged_ = false;
};

}  // namespace game
