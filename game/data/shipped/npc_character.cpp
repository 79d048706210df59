#include "game/data/shipped/npc_character.h"

#include "engine/core/log.h"
#include "game/data/look_up.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/npc_databases.h"

namespace game {

std::string NPCCharacter::LocalizedName() const { return Localize(characterName); }

NPCCharacter NPCCharacter::FindCharacter(std::string_view id) {
  const NPCCharacterDatabase& characters = DataManager::NPCCharacterDatabase();
  const NPCCharacterEntry* entry = characters.FindCharacter(id);
  if (!entry) entry = characters.Find(KEY_CHARACTER_KELUNE_BRESKO);
  return entry ? GetNewNPCCharacter(*entry) : NPCCharacter{std::string(id), "", ""};
}

NPCCharacter NPCCharacter::GetNewNPCCharacter(const NPCCharacterEntry& characterEntry) {
  return {characterEntry.id, characterEntry.name, characterEntry.spriteId};
}

std::string NPCCharacter::FindSprite(std::string_view id, PortraitType type) {
  std::string sprite = DataManager::NPCImageDatabase().FindSprite(id, type);
  // An unknown id and a missing picture both end here.
  if (sprite.empty())
    engine::Log::Warning("NPCCharacter", "Failed to find sprite with id " + std::string(id));
  return sprite;
}

}  // namespace game
