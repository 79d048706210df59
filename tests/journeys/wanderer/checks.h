#pragma once

#include <string>

namespace journeys {

// The first visible text that is a missing key, has an unfilled gap or doesn't fit its box, and what is wrong
// with it; else nothing.
std::string FaultyText();

// The path of what lies over the whole screen, keeps fingers from a button and answers to none itself; else
// nothing.
std::string DeafCover();

}  // namespace journeys
