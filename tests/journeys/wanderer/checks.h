#pragma once

#include <string>

namespace journeys {

// The first visible text that is a missing key or doesn't fit its box, and what is wrong with it; else
// nothing.
std::string FaultyText();

}  // namespace journeys
