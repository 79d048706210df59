/*
 * Decides at the start of the page whether the button's marker is lit. Story modes ask whether
 * their episode or act is completed, four modes leave it dark, and the remaining ones wait for the
 * ghost data response before they look for anything unclaimed.
 */
#include "game/menus/results/result_screen_back_to_menu_button.h"

#include "game/race/game_session.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/widgets/markers/simple_ui_states_resolver.h"

namespace game {

COMPONENT(ResultScreenBackToMenuButton);

Routine ResultScreenBackToMenuButton::task_Initialize() {
  using Resolver = SimpleUIStatesResolver;
  attentionMarker->SetActive(false);
  GameMode mode = GameSession::CurrentMode();
  switch (mode) {
    case GameMode::PveStory:
      attentionMarker->SetActive(Resolver::IsPveEpisodeCompleted());
      co_return;
    case GameMode::PveStoryline:
      attentionMarker->SetActive(Resolver::IsStorylineActCompleted());
      co_return;
    case GameMode::Undefined:
    case GameMode::Ftue:
    case GameMode::Event:
    case GameMode::CustomEvent:
      co_return;
    default:
      break;
  }
  // The marker stays off for as long as no response has come.
  co_await Until(GhostsManager::GhostDataResponseReceived);
  attentionMarker->SetActive(Resolver::HasUnclaimedReputationTrackItems() ||
                             (mode == GameMode::PvpLadder && Resolver::CanCollectMissionBoards()));
}

}  // namespace game
