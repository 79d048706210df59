#pragma once

namespace game {

// All of the current context's tables from the files that ship with the game, for programs without a server.
// False, with a line in the log, when one of them doesn't fit.
bool ReadShippedTables();

}  // namespace game
