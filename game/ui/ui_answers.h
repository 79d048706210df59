/*
 * Lets code that knows only UiCalls reach the loading screen, popups, messages, colours and
 * sprites of the interface; it adds no fields, so it carries no state of its own from one call to
 * the next.
 */
#pragma once

#include "game/foundation/calls/ui_calls.h"

namespace game {

struct UiAnswers : UiCalls {
  void ShowLoadingScreen(LoadingSource source, bool fadeIn) override;
  void HideLoadingScreen() override;
  bool LoadingScreenBlocksInput() override;
  void SetBusy(bool busy) override;
  void ShowNetworkError(const std::string& title, const std::string& details,
                        bool redirectToAppStore) override;
  void ShowLoginRefused(std::function<void()> giveUpLogin) override;
  void ShowConnectionLost(bool lost) override;
  bool ShowOkMessage(const std::string& title, const std::string& message, const std::string& ok,
                     std::function<void()> onOk) override;
  bool PopupTakesBackKey() override;
  std::string FindSprite(std::string_view id) override;
  Color FindColor(std::string_view id) override;
};

}  // namespace game
