#pragma once

#include "engine/core/routine.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/widgets/counters/currency_view.h"

namespace game {

// How far it is to the next level, or a full bar while one waits to be collected.
struct RewardPointsProgressBar {
  FIELDS(RewardPointsProgressBar, slider, points, target)
  Ref<Slider> slider;
  Ref<Text> points, target;

  struct Values {
    int target = 0;
    float fill = 0;
  };
  static Values GetFillValues();
  void SetContent(float fill, int score, int targetScore);
  void SetEnabled(bool enabled) const;

  float Fill = 0;  // as shown
  int Score = 0;
};

// The player's points on the season's page.
class SeasonRewardPointsViewArea : public ObserverBase {
 public:
  static constexpr float kSeconds = 0.3f;  // that the bar takes
  FIELDS_OF(SeasonRewardPointsViewArea, ObserverBase, progressBar, seasonPointsCurrencyView, completedText)
  RewardPointsProgressBar progressBar;
  Ref<CurrencyView> seasonPointsCurrencyView;
  Ref<Text> completedText;

  void OnEnabled() override;
  void Refresh() override;

 private:
  void Show(bool animated);
  engine::Routine task_Animate(int scoreFrom, int scoreTo, int target, float fillFrom, float fillTo);
  engine::Routine animateRoutine;
};

}  // namespace game
