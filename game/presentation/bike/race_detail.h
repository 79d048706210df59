#pragma once

#include "game/presentation/avatar/avatar_set.h"

namespace game {

// Spends the few triangles of slow machines where the chase camera sees them: on the player's
// back and rear wheel, not on what hides behind those, and not on ghosts.
void ChooseDetail(const AvatarSet& avatar, bool fullVisualization);
// The same for several figures on a stage, some ten metres away: all parts stay fine, but no finer than seen.
void ChooseStageDetail(const AvatarSet& avatar);

}  // namespace game
