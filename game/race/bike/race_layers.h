#pragma once

namespace game {

// Says which layers of a race touch each other: the bike rides on the flat track only, wrecks tumble in the
// world that players see, and sensors feel triggers.
void SetRaceCollisions();

}  // namespace game
