#pragma once

#include <string>
#include <vector>

namespace journeys {

// Visible texts that are a missing key, have an unfilled gap, show their markup or don't fit their box, each
// with what is wrong.
std::vector<std::string> FaultyTexts();

// The path of what lies over the whole screen, keeps fingers from a button and answers to none itself; else
// nothing.
std::string DeafCover();

}  // namespace journeys
