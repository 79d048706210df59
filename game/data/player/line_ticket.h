#pragma once

#include <string>

#include "engine/core/type.h"

namespace game {

// Lets its player in once, within a few seconds, by a connection that stays open.
struct LineTicket {
  FIELDS(LineTicket, ticket, port)
  std::string ticket;
  int port = 0;  // UDP, at the game server's address
};

}  // namespace game
