/*
 * Works out what an opponent rides and wears from several sources in order of rank. An opponent
 * override of the race settles everything; otherwise a bike set by the race goes before the
 * opponent's own, and the clothes come from the opponent's customization. The player's own things
 * fill the gaps. The bike and its parts are plain pointers to data that the look doesn't own.
 */
#include "game/race/ghosts/opponent_look.h"

#include "game/data/bikes/bike_data.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/races/race_event.h"

namespace game {

namespace {

// The parts of a skin of this bike, or of the bike's own paint when the skin is none of its.
const AvatarAssembly* PartsOf(const BikeData& bike, std::string_view skinId) {
  const BikeSkinData* skin = BikeSkinData::Find(skinId);
  // An unknown skin, one of another bike and one without assembly points all lead to the default
  // skin. The result is null only if that is missing too.
  if (!skin || skin->bikeId != bike.id || skin->avatarAssembly.assemblyPoints.empty())
    skin = BikeSkinData::FindDefaultSkinForBike(&bike);
  return skin ? &skin->avatarAssembly : nullptr;
}

}  // namespace

OpponentLook OpponentLook::Of(const OpponentData& opponent) {
  const RaceEvent* race = RaceEvent::Current();
  const PlayerData* player = DataContext::Current().player;
  OpponentLook look;
  // The starting point in case no bike is chosen below; null without player data.
  look.bike = player ? player->RecentBike() : nullptr;
  look.bikeParts = player ? player->BikeAssembly() : nullptr;
  auto take = [&look](const BikeData& bike, std::string_view skinId) {
    look.bike = &bike;
    look.bikeParts = PartsOf(bike, skinId);
  };

  if (race && race->OpponentOverrideData) {
    const RaceEvent::OpponentOverride& forced = *race->OpponentOverrideData;
    // An override without a bike leaves the player's bike but still sets the rider.
    if (forced.bikeData) take(*forced.bikeData, forced.bikeSkinId);
    look.clothes = forced.riderAssembly;
    look.gender = forced.gender;
    look.skinTone = forced.skinTone;
    return look;
  }
  if (race && race->BikeOverride && race->BikeOverride->bikeData) {
    take(*race->BikeOverride->bikeData, race->BikeOverride->skinId);
  } else if (!opponent.bikeId.empty()) {
    // An unknown bike id keeps the player's bike. PartsOf then gives it the default paint unless
    // the opponent's skin belongs to it.
    if (const BikeData* own = BikeData::Find(opponent.bikeId)) look.bike = own;
    if (look.bike) take(*look.bike, opponent.skinId);
  }
  const CharacterCustomizationData& own = opponent.characterCustomization;
  look.gender = ClothingData::DeserializeGender(own.selectedGender);
  if (const AvatarConstructInfo* body = own.ForGender(look.gender)) {
    look.clothes = own.CreateAssembly(look.gender);
    look.skinTone = body->skinTone;
  } else {  // nobody knows what they wore: rather the player's twin than a bike without a rider
    look.gender = player ? player->SelectedGender() : ClothingData::Gender::Male;
    if (player) look.clothes = player->RiderAssembly();
    look.skinTone = player ? player->SkinTone() : -1;
  }
  return look;
}

}  // namespace game
