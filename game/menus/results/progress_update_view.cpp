/*
 * Puts up a card for each reported advance and removes them all together. A card that has left is
 * merely noted in gone_; once as many are noted as the container has children, it is emptied and
 * the counting starts over.
 */
#include "game/menus/results/progress_update_view.h"

#include <algorithm>

#include "engine/core/object.h"
#include "engine/ui/ui_rect.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/scenes/scene_loader.h"

namespace game {

COMPONENT(ProgressUpdateView);

// Kept as a fixed base, so that the offset in BeginCard does not add up from one batch to the
// next.
void ProgressUpdateView::OnCreated() { top_ = UiRect::Of(*progressItemsContainer).position.y; }

float ProgressUpdateView::BeginCard() {
  const size_t others = progressItemsContainer->Children().size();
  // Moves the container only while it is empty, as cards on show would jump.
  if (others == 0)
    UiRect::Of(*progressItemsContainer).position.y =
        top_ - (SceneLoader::IsMainMenuLoaded() ? lowerInMenu : 0);
  // With two cards already there, the third waits 2 * 0.2 = 0.4 seconds.
  return static_cast<float>(others) * APPEAR_PREDELAY;
}

void ProgressUpdateView::OnAchievementUpdated(const AchievementTrack::AchievementData* old,
                                              const AchievementTrack::AchievementData& now,
                                              const AchievementItemData& item) {
  const float delay = BeginCard();
  AchievementUpdateProgressItem& card = AddRow(achievementItemPrototype, *progressItemsContainer);
  card.object().SetSiblingIndex(nextAchievementIndex_++);
  card.Show(old, now, item, delay, [this](ProgressItemBase& left) { cb_OnItemDisappeared(left); });
}

void ProgressUpdateView::OnMissionUpdated(const MissionData* old, const MissionData& now) {
  const float delay = BeginCard();
  AddRow(seasonItemPrototype, *progressItemsContainer)
      .Show(now, delay, old ? old->score : 0, now.score,
            [this](ProgressItemBase& left) { cb_OnItemDisappeared(left); });
}

void ProgressUpdateView::cb_OnItemDisappeared(ProgressItemBase& item) {
  // A card that reports twice must count once, or the container would be emptied while another
  // card is still on show.
  if (std::ranges::count(gone_, &item)) return;
  if (item.Kind() == ProgressItemBase::Type::Achievement) --nextAchievementIndex_;
  gone_.push_back(&item);
  if (gone_.size() < progressItemsContainer->Children().size()) return;
  gone_.clear();
  progressItemsContainer->DestroyChildren();
  nextAchievementIndex_ = 0;
}

}  // namespace game
