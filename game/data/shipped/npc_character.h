#pragma once

#include <string>
#include <string_view>

namespace game {

struct NPCCharacterEntry;

// The framings in which a character is pictured.
enum class PortraitType { LargeLeft, LargeRight, Small, Token, Special };

// Who a mentor or an opponent of the story is.
struct NPCCharacter {
  static constexpr std::string_view KEY_CHARACTER_KELUNE_BRESKO = "MENTOR_KELUNE";  // the first mentor
  static constexpr std::string_view KEY_CHARACTER_THE_DOG = "OPPONENT_DOG";
  static constexpr std::string_view KEY_CHARACTER_DALEN = "OPPONENT_DALEN";

  std::string characterKey;
  std::string characterName;      // text key
  std::string characterSpriteId;  // of the portraits

  std::string LocalizedName() const;
  std::string Sprite(PortraitType type) const { return FindSprite(characterSpriteId, type); }

  static NPCCharacter FindCharacter(std::string_view id);  // the first mentor stands in for a stranger
  static NPCCharacter GetNewNPCCharacter(const NPCCharacterEntry& characterEntry);
  static std::string FindSprite(std::string_view id, PortraitType type);  // by the portraits' id
};

}  // namespace game
