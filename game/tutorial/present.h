#pragma once

#include <functional>

#include "game/data/item_source.h"

namespace game {

// Gives a free item of the shop and opens its box. False when the shop doesn't have it; `onClosed` then never
// runs.
bool GivePresent(const char* itemId, ItemSource source, std::function<void()> onClosed = {});

}  // namespace game
