#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Small text helpers of the records.
namespace game {

std::string Number(double value);                       // as short as it reads back: 0.5, 12
std::string RomanNumber(int number);                    // 1 to 10; "-" for any other
std::string_view MonthKey(int month);                   // of its name; "" unless it is 1 to 12
std::optional<int> WholeNumber(std::string_view text);  // none unless that is all the text says
bool EqualIgnoringCase(std::string_view a, std::string_view b);
std::string SnakeCase(std::string_view pascalCase, bool toUpperCase);   // "PvpLadder": "Pvp_Ladder"
std::vector<std::string> Split(std::string_view text, char separator);  // keeps empty pieces
std::string Join(const std::vector<std::string>& parts, std::string_view separator);
std::string WithoutLineBreaks(std::string_view text);
std::string OrNull(std::string_view text);  // "null" for none, in logs

// The JSON reader takes a bare null for "nothing changed", which as a whole answer is no answer.
bool IsJsonNull(std::string_view text);

// Compares dotted version numbers part by part: below 0 when `a` is older than `b`. Missing parts count as 0.
int CompareVersions(std::string_view a, std::string_view b);

}  // namespace game
