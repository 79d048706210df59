/*
 * Converts game modes to and from snake case through their enum names; parsing converts each name
 * in turn and compares whole texts, so case matters.
 */
#include "game/data/races/game_mode.h"

#include "game/data/text.h"

namespace game {

std::string GameModeExtension::ToSnakeCaseString(GameMode mode) {
  return SnakeCase(engine::TextOf(engine::TypeOf<GameMode>(), &mode), true);
}

GameMode GameModeExtension::FromSnakeCaseString(std::string_view text) {
  for (const engine::EnumName& name : EnumNamesOf(GameMode{}))
    if (ToSnakeCaseString(static_cast<GameMode>(name.value)) == text)
      return static_cast<GameMode>(name.value);
  return GameMode::Undefined;
}

}  // namespace game
