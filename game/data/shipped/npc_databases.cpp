/*
 * Reads the characters and portraits of the story and puts together how an opponent looks in a
 * mission. Portrait files are looked for when a character's picture is first requested, then
 * remembered in its entry. An opponent's look starts from its table entry, with the mission's bike
 * and skin taking precedence where they are given.
 */
#include "game/data/shipped/npc_databases.h"

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "game/data/bikes/bike_skins.h"

namespace game {

NPCCharacterEntry NPCCharacterEntry::Parse(const engine::CsvRow& csvLine, const engine::CsvTable& defaults) {
  // The inner braces fill the DataEntry base, which holds the id.
  return {{ReadKey(COLUMN_ID, csvLine, defaults)},
          ReadKey(COLUMN_SCREEN_NAME, csvLine, defaults),
          ReadKey(COLUMN_SPRITE_ID, csvLine, defaults)};
}

const NPCCharacterEntry* NPCCharacterDatabase::FindCharacter(std::string_view id) const {
  const NPCCharacterEntry* entry = Find(id);
  if (!entry) engine::Log::Error("NPCCharacterDatabase", " Cannot find character with id " + std::string(id));
  return entry;
}

NPCImageEntry NPCImageEntry::Parse(const engine::CsvRow& csvLine, const engine::CsvTable& defaults) {
  NPCImageEntry entry;
  int column = COLUMN_ID;
  entry.id = ReadKey(column, csvLine, defaults);
  // The columns go in pairs behind the id: 1 and 2 are asset and sprite of the first framing, 3
  // and 4 those of the second. The order must match the framing's number, by which GetSprite
  // picks.
  for (Portrait& portrait : entry.portraits) {
    portrait.asset = ReadKey(++column, csvLine, defaults);
    portrait.sprite = ReadKey(++column, csvLine, defaults);
  }
  return entry;
}

std::string NPCImageEntry::GetSprite(SpriteType type) const {
  // The first request looks up all framings at once. Missing pictures are remembered as "", so
  // they are not searched for again.
  if (!cache) {
    cache.emplace();
    for (size_t i = 0; i < kFramings; ++i) (*cache)[i] = LoadSprite(portraits[i].asset, portraits[i].sprite);
  }
  auto framing = static_cast<size_t>(type);
  // A type beyond the known framings gives "" instead of reading past the array.
  return framing < kFramings ? (*cache)[framing] : "";
}

std::string NPCImageEntry::LoadSprite(const std::string& assetPath, const std::string& spriteIndex) {
  std::string sprite = std::string(ASSETS_FOLDER) + assetPath + "/" + spriteIndex;
  return engine::Resources::Find(sprite + ".png") ? sprite : "";
}

std::string NPCImageDatabase::FindSprite(std::string_view id, NPCImageEntry::SpriteType type) const {
  const NPCImageEntry* entry = Find(id);
  return entry ? entry->GetSprite(type) : "";
}

std::optional<NPCVisualsDatabase::OpponentOverrideData> NPCVisualsDatabase::GetOverrideData(
    std::string_view opponent, std::string_view missionBikeId, std::string_view bikeSkinId) const {
  const OverrideData* entry = FindOpponent(opponent);
  // No entry means there is nothing to override.
  if (!entry) return {};
  const BikeData* bike = BikeData::Find(missionBikeId.empty() ? entry->bikeId : missionBikeId);
  std::string skinId = bikeSkinId.empty() ? entry->bikeSkinId : std::string(bikeSkinId);
  // A paint job brings the parts of its own bike along, so on another bike it would show the wrong machine.
  const BikeSkinData* skin = BikeSkinData::Find(skinId);
  // Only a skin from the table is exchanged; one that the caller names is kept even if it belongs
  // to another bike. If the table's skin is for bike A and the mission asks for bike B, B's
  // default skin is used, or "" if it has none.
  if (bikeSkinId.empty() && skin && bike && skin->bikeId != bike->id) {
    const BikeSkinData* plain = BikeSkinData::FindDefaultSkinForBike(bike);
    skinId = plain ? plain->id : "";
  }
  const AvatarConstructInfo& worn = entry->avatarConstructInfo;
  // The bike may be null here when its id was not found, so callers have to check it.
  return OpponentOverrideData{bike,          skinId,        GetPlayerAssembly(*entry),
                              worn.skinTone, worn.clothing, entry->gender};
}

// Builds the assembly from the entry's clothing and gender alone; the skin tone travels separately
// in the override data.
AvatarAssembly NPCVisualsDatabase::GetPlayerAssembly(const OverrideData& entry) {
  return CharacterCustomizationData::CreateAvatarAssemblyFromClothing(entry.avatarConstructInfo.clothing,
                                                                      entry.gender);
}

}  // namespace game
