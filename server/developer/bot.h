#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "server/requests/request.h"

// The developers' bot: "7 add cash 500" is the player's id, a command, and what the command takes.
namespace server {

struct BotArguments {
  std::string target;  // empty without one
  int amount = 0;      // 0 without one
};

struct BotCommand {
  std::string_view words;                             // "add cash"
  std::string (*run)(Request&, const BotArguments&);  // returns what the bot says
};

// For a subject that has commands of its own.
struct TeachesTheBot {
  virtual ~TeachesTheBot() = default;
  virtual std::vector<BotCommand> BotCommands() const = 0;
};

// Refuses a command that isn't in the list, and one for another player than the caller.
Answer RunBot(Request& request, const std::vector<BotCommand>& commands);

// For clock, currencies, flags, clothes and trails.
std::vector<BotCommand> BasicBotCommands();

// For all players, and for good. Refuses to go back, or beyond what dates can hold.
void AdvanceClock(Request& request, int64_t seconds);

}  // namespace server
