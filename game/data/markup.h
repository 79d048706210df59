#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"

// Arguments, colours and numbers in the texts that players read.
namespace game {

// "{0} of {1}" with its arguments put in; "{0:D2}" and "{0:F1}" shape numbers, and "{{" and "}}" stand for
// single braces.
std::string FormatText(std::string_view text, const std::vector<std::string>& arguments);

std::string ColorTag(engine::Color color);  // "<color=#RRGGBBAA>"
std::string Colorized(std::string_view text, engine::Color color);
// "<a>"..."</a>" in texts marks what stands out; it becomes a colour.
std::string WithColoredAccents(std::string_view text, engine::Color color);

// Fractions as the player's language writes them.
std::string Decimal(double value, int digits);         // "0,35" with two digits
std::string Percent(double fraction, int digits = 0);  // "35 %"
std::string Abbreviated(float number);                 // 1.5K, 2M

}  // namespace game
