#pragma once

#include <string>
#include <vector>

#include "tests/journeys/kit/phone.h"

namespace journeys {

// A page in a state worth seeing, and the way there from the start of the game.
struct Sight {
  std::string name;
  Phone::Doing way;
  Phone::Owner owner = Phone::Owner::Seasoned;
  bool developer = false;  // he works on the game
};

std::vector<Sight> AllSights();

}  // namespace journeys
