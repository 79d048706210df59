#include "game/backend/chosen_bike.h"

#include "engine/core/preferences.h"
#include "game/backend/player_data_service.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/player/player_data.h"

namespace game {

namespace {

constexpr std::string_view kBikeKey = "ChosenBike", kOwnerKey = "ChosenBikeOwner";

}  // namespace

void ChosenBike::Choose(const BikeData* bike) {
  PlayerData* player = PlayerDataService::PlayerData();
  if (!bike || !player) return;
  player->SetRecentBike(bike);
  engine::Preferences::SetString(kBikeKey, bike->id);
  engine::Preferences::SetString(kOwnerKey, player->id);
}

void ChosenBike::Restore(PlayerData& record) {
  const std::string bike = engine::Preferences::GetString(kBikeKey);
  if (engine::Preferences::GetString(kOwnerKey) == record.id && record.bikes.Contains(bike))
    record.recentBike = bike;
}

}  // namespace game
