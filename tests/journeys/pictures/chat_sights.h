#pragma once

#include "tests/journeys/pictures/sights.h"

namespace journeys {

// The team's chat in all its states.
std::vector<Sight> ChatSights();

}  // namespace journeys
