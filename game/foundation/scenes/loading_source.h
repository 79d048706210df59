/*
 * Gives each occasion for a loading screen a value of its own, together with a readable name for
 * it.
 */
#pragma once

#include "engine/core/type.h"

namespace game {

// What a loading screen was for.
enum class LoadingSource {
  // Being first, it is zero, so a value-initialised LoadingSource is Undefined.
  Undefined,
  None,
  Matchmaking,
  LoadTrack,
  ReturnToMenu,
  ReloadTrack,
  ReloadGame,
  Bootloader,
  EventPromoShown,
  FtueStart,
  ScrubTutorial,
  TrickTutorial,
  LoadFtueRace,
  FtueLoadMainMenu,
  WebView,
  MatchmakingNoGhosts,
  Debug,
  MenuToMap,
  ReturnToMap,
  SendGhostData,
  InitialLoading,
  InitialMainMenu,
  IdfaPrompt,
};
// Repeats the enumerators in their order; a change to one list belongs in the other too.
ENUM_NAMES(LoadingSource, Undefined, None, Matchmaking, LoadTrack, ReturnToMenu, ReloadTrack, ReloadGame,
           Bootloader, EventPromoShown, FtueStart, ScrubTutorial, TrickTutorial, LoadFtueRace,
           FtueLoadMainMenu, WebView, MatchmakingNoGhosts, Debug, MenuToMap, ReturnToMap, SendGhostData,
           InitialLoading, InitialMainMenu, IdfaPrompt)

}  // namespace game
