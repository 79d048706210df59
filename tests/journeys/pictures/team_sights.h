#pragma once

#include "tests/journeys/pictures/sights.h"

namespace journeys {

// The pages of teams, with names as long as they get.
std::vector<Sight> TeamSights();

}  // namespace journeys
