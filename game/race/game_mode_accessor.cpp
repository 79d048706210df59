/*
 * Derives the kind of race from GameSession's current mode, and joins the registered rules to it
 * for live races.
 */
#include "game/race/game_mode_accessor.h"

#include "game/race/game_session.h"

namespace game {

bool GameModeAccessor::IsStoryRace() {
  const game::GameMode mode = GameSession::CurrentMode();
  return mode == game::GameMode::PveStory || mode == game::GameMode::PveStoryline;
}

bool GameModeAccessor::IsEventRace() { return GameModeExtension::IsEvent(GameSession::CurrentMode()); }

bool GameModeAccessor::IsPvpRace() { return GameSession::CurrentMode() == game::GameMode::Pvp; }

// The cast gives null for unregistered rules too, so HasLiveOpponent is then false.
IPvpGameMode* GameModeAccessor::PvpGameMode() {
  return IsPvpRace() ? dynamic_cast<IPvpGameMode*>(gameMode_) : nullptr;
}

bool GameModeAccessor::HasLiveOpponent() { return PvpGameMode() && !PvpGameMode()->IsGhostEnabled(); }

}  // namespace game
