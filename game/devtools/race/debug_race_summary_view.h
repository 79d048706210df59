#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/menus/race/ingame_overlay.h"
#include "game/race/bike/bike.h"

namespace game {

// The race as a graph of its speed, coloured by what the bike was doing.
class DebugRaceSummaryView : public IngameOverlay, public ActionTarget {
 public:
  using State = DebugRaceSummary::State;
  struct ColorConfig {
    FIELDS(ColorConfig, state, color)
    State state = State::Undefined;
    Color color;
  };
  FIELDS_OF(DebugRaceSummaryView, IngameOverlay, colorConfiguration, raceTimeLabel, averageSpeedLabel,
            graphImage, legendContainer, legendPrototype)
  ACTIONS(OnClick_Close)
  std::vector<ColorConfig> colorConfiguration;
  Ref<Text> raceTimeLabel, averageSpeedLabel;
  Ref<RawImage> graphImage;
  Ref<Object> legendContainer, legendPrototype;

  // Nothing, when no race was recorded.
  static void Show(const Bike& bike);
  static void OnFinishLineCrossed(float seconds);

  // Rows from the top, the speed growing upwards to a third above what the bike can do.
  Picture DrawGraph(const DebugRaceSummary& summary, float maxSpeed, int width, int height) const;
  Color StateToColor(State state) const;                 // magenta for one that has none
  static std::string UnpackCamelCase(std::string text);  // "LandingBoost" -> "Landing Boost"

  void OnClick_Close();
  void OnCreated() override;
  void OnStarted() override { CreateLegend(); }

 private:
  void CreateLegend();
  void CreateTexture(const Bike& bike);

  static inline Ref<DebugRaceSummaryView> instance_;
  float finishTime_ = 0;
};

}  // namespace game
