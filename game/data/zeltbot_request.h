#pragma once

#include <string>

#include "engine/core/type.h"

namespace game {

// What the developers' bot is told: "7 add cash 500".
struct ZeltbotRequest {
  FIELDS(ZeltbotRequest, command)
  std::string command;

  ZeltbotRequest() = default;
  ZeltbotRequest(const std::string& playerId, const std::string& text) : command(playerId + " " + text) {}
};

}  // namespace game
