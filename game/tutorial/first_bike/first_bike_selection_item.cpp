/*
 * Writes the names and performance bars of one bike and rescales the bars against the other bike
 * of the pair. The panel is filled first, because its main sliders are then overwritten with
 * lengths taken from the lowest and highest stat found in either bike.
 */
#include "game/tutorial/first_bike/first_bike_selection_item.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "game/data/bikes/bike_data.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/garage/bikes/bike_performance_bar.h"

namespace game {

COMPONENT(FirstBikeSelectionItem);

void FirstBikeSelectionItem::Initialize(const BikeData& bike, const BikeData& other) {
  bikeName->SetText(bike.LocalizedModelName());
  nickName->text = bike.LocalizedNickname();
  bikePerformancePanel->SetContent(&bike, UpgradeType::Undefined, BikePerformancePanel::DISPLAY_FLAGS_DEFAULT,
                                   false);
  constexpr float kShortest = 0.1f, kLongest = 0.9f;
  using Bar = BikePerformanceBar;
  const PlayerData& player = *DataContext::Current().player;
  const BikeStats own = player.GetBikeStats(&bike), others = player.GetBikeStats(&other);
  const std::vector<Bar*> bars = bikePerformancePanel->object().FindAllInChildren<Bar>(true);
  int least = INT_MAX, most = 0;
  for (const Bar* bar : bars)
    for (const BikeStats& stats : {own, others}) {
      least = std::min(least, stats.GetValue(bar->statType));
      most = std::max(most, stats.GetValue(bar->statType));
    }
  for (const Bar* bar : bars) {
    const int above = own.GetValue(bar->statType) - least;
    // With stats between 20 and 60, a value of 40 gives 20 / 40 = 0.5, the middle between
    // kShortest and kLongest. If every stat is equal, the divisor becomes 1 and every bar stands
    // at kShortest.
    const float part = static_cast<float>(above) / static_cast<float>(std::max(most - least, 1));
    bar->sliders.mainSlider->Set(
        std::lerp(Bar::MIN_VISUAL_VALUE, Bar::MAX_VISUAL_VALUE, std::lerp(kShortest, kLongest, part)), false);
  }
}

}  // namespace game
