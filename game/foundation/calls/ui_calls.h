#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/math/vector.h"
#include "game/foundation/calls/upstairs.h"
#include "game/foundation/scenes/loading_source.h"

namespace game {

// What the rooms below the interface have to show to the player.
// UiAnswers answers, in ui/ui_answers.h.
struct UiCalls {
  virtual ~UiCalls() = default;

  virtual void ShowLoadingScreen(LoadingSource, bool /*fadeIn*/) {}
  virtual void HideLoadingScreen() {}
  virtual bool LoadingScreenBlocksInput() { return false; }
  virtual void SetBusy(bool /*busy*/) {}  // calls count; BusyScope makes them in pairs

  // The popup with one button: it reloads the game, or opens the store's page of the game.
  virtual void ShowNetworkError(const std::string& /*title*/, const std::string& /*details*/,
                                bool /*redirectToAppStore*/) {}
  // The same popup with a second button, which calls `giveUpLogin` before it reloads the game.
  virtual void ShowLoginRefused(std::function<void()> /*giveUpLogin*/) {}
  virtual void ShowConnectionLost(bool /*lost*/) {}  // the small icon while a request is tried again
  // A desktop has no message box of its own, so the game's stands in. False: none could be shown.
  virtual bool ShowOkMessage(const std::string& /*title*/, const std::string& /*message*/,
                             const std::string& /*ok*/, std::function<void()> /*onOk*/) {
    return false;
  }

  virtual bool PopupTakesBackKey() { return false; }  // popups lie above the pages, so they are asked first
  virtual std::string FindSprite(std::string_view /*id*/) { return ""; }
  virtual Color FindColor(std::string_view /*id*/) { return {0, 0, 0, 0}; }
};

}  // namespace game
