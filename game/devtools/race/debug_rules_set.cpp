/*
 * Lets four sliders stand in for the bike's statistics and keeps them in the settings as whole
 * thousandths. OnStarted fills the sliders and listens to them, UpdateStat notes real changes, and
 * nothing is stored or sent to the physics until OnClick_Back.
 */
#include "game/devtools/race/debug_rules_set.h"

#include <cmath>

#include "game/devtools/race/ride_instruments.h"
#include "game/foundation/settings.h"
#include "game/race/controls.h"
#include "game/race/game_session.h"

namespace game {

COMPONENT(DebugRulesSet);

void DebugRulesSet::OnStarted() {
  stats_ = {Stat{statSlider_TopSpeed, Settings::PREFS_KEY_DEBUG_STAT_TOPSPEED},
            Stat{statSlider_Acceleration, Settings::PREFS_KEY_DEBUG_STAT_ACCELERATION},
            Stat{statSlider_Suspension, Settings::PREFS_KEY_DEBUG_STAT_SUSPENSION},
            Stat{statSlider_Traction, Settings::PREFS_KEY_DEBUG_STAT_TRACTION}};
  // Matched with stats_ by index, so both lists must keep the same order.
  const std::array stored = {Settings::DebugStat_TopSpeed(), Settings::DebugStat_Acceleration(),
                             Settings::DebugStat_Suspension(), Settings::DebugStat_Traction()};
  for (size_t i = 0; i < stats_.size(); ++i) {
    Stat& stat = stats_[i];
    stat.value = InitializeStat(stored[i], *stat.slider);
    // The listener holds a reference into stats_, so the array must not be filled anew or moved
    // while the slider can still call.
    stat.slider->changed.Add(*this, [this, &stat](float) { UpdateStat(stat); });
  }
  useDebugStats->SetOn(Settings::UseDebugStats());
  showInstruments->SetOn(RideInstruments::Shown());
}

float DebugRulesSet::InitializeStat(int initialValue, Slider& slider) {
  const float value = static_cast<float>(initialValue) / 1000;
  slider.Set(value, false);
  return value;
}

void DebugRulesSet::UpdateStat(Stat& stat) {
  if (std::abs(stat.slider->value - stat.value) < 1e-6f) return;
  statValuesChanged_ = true;
  stat.value = stat.slider->value;
}

void DebugRulesSet::SaveValues() {
  // Rounds instead of cutting off: 0.2996 is kept as 300, not 299.
  for (const Stat& stat : stats_)
    Settings::SetDebugStat(stat.key, static_cast<int>(std::nearbyint(stat.value * 1000)));
}

// The switch counts from the next visit on: what it said before decides about this one.
void DebugRulesSet::OnClick_Back() {
  if (statValuesChanged_) {
    SaveValues();
    if (Settings::UseDebugStats()) {
      PhysicsMapperInput& input = GameSession::PhysicsMapperData();
      // The order is top speed, acceleration, suspension, traction, as OnStarted lays them out.
      // The remap is requested only after the new values are in.
      input.SetValues(stats_[0].value, stats_[1].value, stats_[2].value, stats_[3].value);
      input.RequestRemap();
    }
  }
  Settings::SetFlag(Settings::PREFS_KEY_USE_DEBUG_STATS, useDebugStats->IsOn());
  RideInstruments::SetShown(showInstruments->IsOn());
  ActivateOverlay("PAUSE_MENU");
}

// The flag is shared by all controls, so the destructor clears it too, should the panel go while
// it is visible.
void DebugRulesSet::OnBecomeVisible() { Controls::covered = true; }
void DebugRulesSet::OnBecomeHidden() { Controls::covered = false; }

}  // namespace game
