/*
 * Collects the backend's calls to the screens in plain fields, which a test reads, and clears
 * itself between cases.
 */
#pragma once

#include <string>
#include <vector>

#include "game/foundation/calls/ui_calls.h"

// In place of the screens: notes what the backend would show to the player.
struct NotedErrors : game::UiCalls {
  void ShowNetworkError(const std::string& title, const std::string& details,
                        bool redirectToAppStore) override {
    errors.push_back(details);
    lastTitle = title;
    toStore = redirectToAppStore;
  }
  void ShowLoginRefused(std::function<void()> giveUp) override {
    errors.push_back("login refused");
    giveUpLogin = std::move(giveUp);
  }
  void ShowConnectionLost(bool lost) override { connectionLost = lost; }
  // A balance and not a flag: two raised and one dropped leave 1.
  void SetBusy(bool busy) override { busyCount += busy ? 1 : -1; }

  std::vector<std::string> errors;
  std::string lastTitle;
  std::function<void()> giveUpLogin;
  bool toStore = false, connectionLost = false;
  int busyCount = 0;

 private:
  // Declared last, so it is connected after the fields exist and disconnected before they go.
  game::Connection<game::UiCalls> connection_{*this};
};
