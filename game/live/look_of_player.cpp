/*
 * Writes the player's bike, clothes and effects into room properties and reads those of another
 * member. Both directions use the same keys.
 */
#include "game/live/look_of_player.h"

#include "engine/core/json.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/data_manager.h"

namespace game {

platform::RoomProperties LookOfPlayer::OfOwn() {
  // The player data must be loaded before this is called, as the pointer is not checked.
  const PlayerData& player = *DataContext::Current().player;
  const BikeData* bike = player.RecentBike();
  const BikeSkinData* skin = player.GetSelectedSkin(bike);
  platform::RoomProperties look;
  // Without a bike the key is still written, with an empty id.
  look[std::string(BIKE_ID)] = bike ? bike->id : "";
  look[std::string(SKIN_ID)] = skin ? skin->id : "";
  look[std::string(CHARACTER_CUSTOMIZATION)] = engine::ToJson(player.characterCustomization);
  look[std::string(VICTORY_ANIMATION_ID)] = player.victoryAnimationTrack.selectedAnimation;
  look[std::string(TRAIL_EFFECT_ID)] = player.trailEffectTrack.selectedEffect;
  return look;
}

OpponentData LookOfPlayer::From(const platform::RoomMember& member) {
  // A missing property reads as an empty string.
  auto value = [&member](std::string_view key) {
    const std::string* found = member.properties.Find(key);
    return found ? *found : std::string();
  };
  OpponentData rider;
  rider.playerName = member.nickName;
  rider.publicId = member.publicId;
  rider.bikeId = value(BIKE_ID);
  rider.skinId = value(SKIN_ID);
  rider.victoryAnimation = value(VICTORY_ANIMATION_ID);
  CharacterCustomizationData clothes;
  // Parsed into a local first, so clothes that cannot be read leave the rider's default ones
  // untouched.
  if (engine::FromJson(value(CHARACTER_CUSTOMIZATION), clothes)) rider.characterCustomization = clothes;
  return rider;
}

std::string LookOfPlayer::TrailEffectOf(const platform::RoomMember& member) {
  const std::string* id = member.properties.Find(TRAIL_EFFECT_ID);
  // The id is looked up in the own database, and an unknown one yields no effect.
  const TrailEffectDefinition* trail = id ? DataManager::TrailEffectDatabase().Find(*id) : nullptr;
  return trail ? trail->effect : "";
}

}  // namespace game
