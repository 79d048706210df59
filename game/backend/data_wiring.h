#pragma once

namespace game {

// Gives the records and rules of game/data, and the game flags, what they need of the running game: the
// server's clock, the texts, each other.
void ConnectGameData();

}  // namespace game
