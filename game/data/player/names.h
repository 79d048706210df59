#pragma once

#include <string>
#include <string_view>

// What players may type for others to read.
namespace game {

bool IsUtf8(std::string_view text);

// At most `mostLetters` letters, one of them at least no blank. Nothing that steers the text around it: no
// control character, no change of direction, no invisible sign, and no "<" or ">", which would make a tag.
bool IsValidName(std::string_view name, int mostLetters);

// Could a letter arrive there? Nothing in it can steer the letter's head or a page.
bool IsEmailAddress(std::string_view text);

// Free words as one line that keeps to its own place: line ends, control characters and changes of direction
// become blanks.
std::string AsOneLine(std::string_view text);

// Without the blanks at its ends, which keyboards like to leave there.
std::string_view Trimmed(std::string_view text);

}  // namespace game
