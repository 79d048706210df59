#pragma once

#include <string>
#include <string_view>

// Upper and lower case of UTF-8 text in the alphabets that the game speaks: Latin, Cyrillic and Greek. Other
// letters stay as they are.
namespace game {

std::string ToUpperCase(std::string_view text);
std::string ToLowerCase(std::string_view text);
std::string ToTitleCase(std::string_view text);  // every word begins with a capital, the rest is lower case

}  // namespace game
