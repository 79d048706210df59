#include "game/backend/chosen_bike.h"

#include <algorithm>

#include "engine/core/preferences.h"
#include "game/backend/player_data_service.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/player/player_data.h"

namespace game {

namespace {

constexpr std::string_view kBikeKey = "ChosenBike", kOwnerKey = "ChosenBikeOwner";

std::string before;  // the id of the bike in front before an event wanted another
int wanted = 0;      // the tier of that one

// Not for a bike of a higher tier: the player may have won it in the event, and it stays the chosen one.
bool IsOnlyForTheEvent(const BikeData* bike) {
  const BikeData* own = before.empty() ? nullptr : BikeData::Find(before);
  return own && bike && bike->tier <= std::max(own->tier, wanted);
}

}  // namespace

void ChosenBike::Choose(const BikeData* bike) {
  PlayerData* player = PlayerDataService::PlayerData();
  if (!bike || !player) return;
  player->SetRecentBike(bike);
  if (IsOnlyForTheEvent(bike)) return;
  engine::Preferences::SetString(kBikeKey, bike->id);
  engine::Preferences::SetString(kOwnerKey, player->id);
}

void ChosenBike::Restore(PlayerData& record) {
  before.clear();
  const std::string bike = engine::Preferences::GetString(kBikeKey);
  if (engine::Preferences::GetString(kOwnerKey) == record.id && record.bikes.Contains(bike))
    record.recentBike = bike;
}

void ChosenBike::TakeOneOfTier(int tier) {
  PlayerData* player = PlayerDataService::PlayerData();
  const BikeData* bike = player ? player->GetEligibleBikeForTier(tier) : nullptr;
  if (!bike) return;
  if (before.empty()) before = player->recentBike;
  wanted = tier;
  player->SetRecentBike(bike);
}

void ChosenBike::PutBack() {
  PlayerData* player = PlayerDataService::PlayerData();
  if (player && IsOnlyForTheEvent(BikeData::Find(player->recentBike))) player->recentBike = before;
  before.clear();
}

}  // namespace game
