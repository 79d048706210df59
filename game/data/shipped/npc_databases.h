#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game/data/races/race_event.h"
#include "game/data/riders/clothing_data.h"
#include "game/data/shipped/database.h"
#include "game/data/shipped/npc_character.h"

// Names, portraits and looks of the characters.
namespace game {

struct NPCCharacterEntry : DataEntry {
  static constexpr int COLUMN_SCREEN_NAME = 1, COLUMN_SPRITE_ID = 2;

  std::string name;      // text key
  std::string spriteId;  // of the portraits

  static NPCCharacterEntry Parse(const engine::CsvRow& csvLine, const engine::CsvTable& defaults);
};

class NPCCharacterDatabase : public DatabaseOf<NPCCharacterEntry> {
 public:
  using DatabaseOf::DatabaseOf;
  const NPCCharacterEntry* FindCharacter(std::string_view id) const;  // as Find, but a stranger is an error
};

// The five portraits of a character. Each has two columns: a folder below ASSETS_FOLDER, and a picture in it.
struct NPCImageEntry : DataEntry {
  using SpriteType = PortraitType;
  static constexpr std::string_view ASSETS_FOLDER = "pictures/Streamable/CharacterPortraits/";
  static constexpr size_t kFramings = 5;

  struct Portrait {
    std::string asset, sprite;
  };
  std::array<Portrait, kFramings> portraits;  // by SpriteType

  // The first question looks all five up, for good; "" for one that isn't there.
  std::string GetSprite(SpriteType type) const;
  static std::string LoadSprite(const std::string& assetPath, const std::string& spriteIndex);
  static NPCImageEntry Parse(const engine::CsvRow& csvLine, const engine::CsvTable& defaults);

  mutable std::optional<std::array<std::string, kFramings>> cache;
};

class NPCImageDatabase : public DatabaseOf<NPCImageEntry> {
 public:
  using DatabaseOf::DatabaseOf;
  std::string FindSprite(std::string_view id, NPCImageEntry::SpriteType type) const;
};

// What the characters ride and wear in a race.
struct NPCVisualsDatabase {
  struct OverrideData {
    FIELDS(OverrideData, id, bikeId, bikeSkinId, gender, avatarConstructInfo)
    std::string id;  // of the character
    std::string bikeId, bikeSkinId;
    ClothingData::Gender gender = ClothingData::Gender::Undefined;
    AvatarConstructInfo avatarConstructInfo;
  };
  using OpponentOverrideData = RaceEvent::OpponentOverride;

  FIELDS(NPCVisualsDatabase, opponents)
  std::vector<OverrideData> opponents;

  const OverrideData* FindOpponent(std::string_view id) const { return FindById(opponents, id); }
  // Bike and paint job are the character's own unless they are given.
  std::optional<OpponentOverrideData> GetOverrideData(std::string_view opponent,
                                                      std::string_view missionBikeId,
                                                      std::string_view bikeSkinId) const;
  static AvatarAssembly GetPlayerAssembly(const OverrideData& entry);
  // Nothing calls it.
  static const BikeData* GetBikeData(std::string_view bikeId) { return BikeData::Find(bikeId); }
};

}  // namespace game
