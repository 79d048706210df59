#pragma once

#include "tests/journeys/pictures/sights.h"

namespace journeys {

// What only whoever works on the game gets to see.
std::vector<Sight> DeveloperSights();

}  // namespace journeys
