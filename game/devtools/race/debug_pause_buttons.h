#pragma once

#include "engine/ui/selectable.h"

namespace game {

// Stands beside the pause menu: other tracks, a fresh start, the developers' panels, and results without
// riding for them.
class DebugPauseButtons : public Component, public ActionTarget {
 public:
  FIELDS(DebugPauseButtons)
  ACTIONS(OnClick_GameplaySettings, OnClick_TrackSelect, OnClick_Reset, OnClick_Win, OnClick_Lose,
          OnClick_Summary)

  void OnClick_GameplaySettings();
  void OnClick_TrackSelect();
  void OnClick_Reset();
  void OnClick_Win() { FinishRace(1, 10.123f); }
  void OnClick_Lose() { FinishRace(4, 999.999f); }
  void OnClick_Summary();

  // As if the goal had been crossed at that place and time. The server books it, and keeps no recording.
  static void FinishRace(int placement, float resultTime);
};

}  // namespace game
