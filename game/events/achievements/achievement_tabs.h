#pragma once

#include "game/foundation/scenes/ui_observables.h"
#include "game/widgets/controls/page_tabs.h"
#include "game/widgets/counters/currency_view.h"

namespace game {

enum class AchievementTabType { Undefined, Items, RewardTracks };
ENUM_NAMES(AchievementTabType, Undefined, Items, RewardTracks)

// That of the rewards counts the player's points.
class AchievementTabButton : public PageTabButton<AchievementTabType>, public IObserver {
 public:
  FIELDS_OF(AchievementTabButton, PageTabButton<AchievementTabType>, currencyView)
  Ref<CurrencyView> currencyView;

  void OnEnabled() override;
  void OnDisabled() override { UIObservables::UnRegisterObserver(this); }
  void Refresh() override;
};

using AchievementTabViewBase = PageTabView;

// Achievements, and the track of rewards that their points open.
class AchievementTabs : public PageTabs<AchievementTabType> {
 public:
  FIELDS_OF(AchievementTabs, PageTabs<AchievementTabType>)
};

}  // namespace game
