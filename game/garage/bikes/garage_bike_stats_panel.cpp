#include "game/garage/bikes/garage_bike_stats_panel.h"

#include "game/data/bikes/tech_tree.h"
#include "game/data/player/player_data.h"

namespace game {

COMPONENT(GarageBikeStatsPanel);

void GarageBikeStatsPanel::SetContent(const BikeData* bike) {
  const PlayerData* player = DataContext::Current().player;
  if (!bike || !player) return;
  bikeData_ = bike;
  const bool owned = player->IsBikeAvailable(bike);
  const float shade = owned ? 1 : 0.5f;
  const Color grey{0.5f, 0.5f, 0.5f, 1}, shaded{shade, shade, shade, 1};
  auto write = [](const Ref<Text>& text, std::string words, Color color) {
    if (!text) return;
    text->text = std::move(words);
    text->color = color;
  };
  const TechTreeData* tree = bike->TechTree();
  write(bikeNameLabel, bike->LocalizedModelName(), shaded);
  write(bikeNickNameLabel, bike->LocalizedNickname(), owned && tree ? tree->Color() : grey);
  if (bikeTierLabel) bikeTierLabel->text = bike->TierRoman();
  if (tierBadge) tierBadge->color = owned ? bike->TierColor() : grey;
  if (trophiesCountLabel) trophiesCountLabel->text = std::to_string(player->GetBikeReputation(bike));
  if (manufacturerLogo) {
    manufacturerLogo->sprite = tree ? tree->ManufacturerSprite() : "";
    manufacturerLogo->color = shaded;
  }
  if (lockImage) lockImage->SetActive(!owned);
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
