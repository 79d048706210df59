#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/garage/bikes/bike_performance_panel.h"
#include "game/garage/bikes/upgrades/rank_bar.h"

namespace game {

// Name, maker, rank and statistics of the bike on the garage's stage. Bikes that the player doesn't have are
// greyed.
class GarageBikeStatsPanel : public ObserverBase {
 public:
  FIELDS(GarageBikeStatsPanel, performancePanel, bikeNameLabel, bikeTierLabel, bikeNickNameLabel,
         trophiesCountLabel, manufacturerLogo, lockImage, tierBadge, statsCanvasGroup, rankBar)
  Ref<BikePerformancePanel> performancePanel;
  Ref<Text> bikeNameLabel, bikeTierLabel, bikeNickNameLabel, trophiesCountLabel;
  Ref<Image> manufacturerLogo;
  Ref<Object> lockImage;
  Ref<Graphic> tierBadge;
  Ref<CanvasGroup> statsCanvasGroup;
  Ref<RankBar> rankBar;

  void SetContent(const BikeData* bike);
  engine::Routine task_Refresh() override;

 private:
  const BikeData* bikeData_ = nullptr;
};

}  // namespace game
