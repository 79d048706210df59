#pragma once

#include "game/presentation/avatar/avatar_set.h"

namespace game {

// Spends the few triangles of slow machines where the chase camera sees them: on the player's
// back and rear wheel, not on what hides behind those, and not on ghosts.
void ChooseDetail(const AvatarSet& avatar, bool fullVisualization);
// The same for several figures on a stage, some ten metres away. Who is seen from close keeps all of his
// bike.
void ChooseStageDetail(const AvatarSet& avatar, bool seenFromClose);

}  // namespace game
