#include "game/menus/results/progress_update_view.h"

#include <algorithm>

#include "engine/core/object.h"
#include "game/foundation/scenes/add_row.h"

namespace game {

COMPONENT(ProgressUpdateView);

void ProgressUpdateView::OnCreated() {
  if (achievementItemPrototype) achievementItemPrototype->object().SetActive(false);
  if (seasonItemPrototype) seasonItemPrototype->object().SetActive(false);
}

float ProgressUpdateView::NextDelay() const {
  return static_cast<float>(progressItemsContainer->Children().size()) * APPEAR_PREDELAY;
}

void ProgressUpdateView::OnAchievementUpdated(const AchievementTrack::AchievementData* old,
                                              const AchievementTrack::AchievementData& now,
                                              const AchievementItemData& item) {
  if (!achievementItemPrototype) return;
  float delay = NextDelay();
  AchievementUpdateProgressItem& card = AddRow(achievementItemPrototype, *progressItemsContainer);
  card.object().SetSiblingIndex(nextAchievementIndex_++);
  card.Show(old, now, item, delay, [this](ProgressItemBase& left) { cb_OnItemDisappeared(left); });
}

void ProgressUpdateView::OnMissionUpdated(const MissionData* old, const MissionData& now) {
  if (!seasonItemPrototype) return;
  float delay = NextDelay();
  AddRow(seasonItemPrototype, *progressItemsContainer)
      .Show(now, delay, old ? old->score : 0, now.score,
            [this](ProgressItemBase& left) { cb_OnItemDisappeared(left); });
}

void ProgressUpdateView::cb_OnItemDisappeared(ProgressItemBase& item) {
  if (std::ranges::count(gone_, &item)) return;
  if (item.Kind() == ProgressItemBase::Type::Achievement) --nextAchievementIndex_;
  gone_.push_back(&item);
  if (gone_.size() < progressItemsContainer->Children().size()) return;
  gone_.clear();
  progressItemsContainer->DestroyChildren();
  nextAchievementIndex_ = 0;
}

}  // namespace game
