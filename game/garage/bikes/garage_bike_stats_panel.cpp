/*
 * SetContent writes the whole panel from the current player's data and keeps the bike, so that
 * task_Refresh can write it again without being told which one. Ownership is looked up anew on
 * each run, so a bike just bought loses its grey then.
 */
#include "game/garage/bikes/garage_bike_stats_panel.h"

#include "game/data/bikes/tech_tree.h"
#include "game/data/player/player_data.h"
#include "game/foundation/scenes/optional_parts.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(GarageBikeStatsPanel);

void GarageBikeStatsPanel::SetContent(const BikeData* bike) {
  const PlayerData* player = DataContext::Current().player;
  if (!bike || !player) return;
  // Without a bike or a player the call ends above, and the panel keeps both its old content and
  // its old bike.
  bikeData_ = bike;
  const bool owned = player->IsBikeAvailable(bike);
  const float shade = owned ? 1 : 0.5f;
  const Color grey{0.5f, 0.5f, 0.5f, 1}, shaded{shade, shade, shade, 1};
  const TechTreeData* tree = bike->TechTree();
  Write(bikeNameLabel, bike->LocalizedModelName(), shaded);
  // A bike outside the trees gets a grey nickname even when owned, as the colour comes from its
  // tree.
  Write(bikeNickNameLabel, bike->LocalizedNickname(), owned && tree ? tree->Color() : grey);
  Write(bikeTierLabel, bike->TierRoman());
  if (tierBadge) tierBadge->color = owned ? bike->TierColor() : grey;
  Write(trophiesCountLabel, std::to_string(player->GetBikeReputation(bike)));
  if (manufacturerLogo) {
    manufacturerLogo->sprite = tree ? tree->ManufacturerSprite() : "";
    manufacturerLogo->color = shaded;
  }
  Show(lockImage, !owned);
  if (statsCanvasGroup) statsCanvasGroup->alpha = owned ? 1 : 0.75f;
  if (performancePanel)
    performancePanel->SetContent(bike, UpgradeType::Undefined,
                                 BikePerformancePanel::DISPLAY_FLAGS_BIKE_AND_MENTOR, !owned);
  if (rankBar) rankBar->SetRank(bike);
}

Routine GarageBikeStatsPanel::task_Refresh() {
  SetContent(bikeData_);
  co_return;
}

}  // namespace game
