#pragma once

#include <functional>
#include <string>

namespace game {

// What the transport has to show to the player. The screens that can show it put themselves in here.
struct NetworkNotices {
  // The popup with one button: it reloads the game, or opens the store's page of the game.
  static inline std::function<void(const std::string& title, const std::string& details,
                                   bool redirectToAppStore)>
      error;
  // The small icon while a request is tried again.
  static inline std::function<void(bool lost)> connectionLost;
};

}  // namespace game
