#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

namespace engine {

// Marks, and the small letters of Japanese.
bool MustNotBeginLine(char32_t code);

// Chinese and Japanese write no spaces. Behind how many characters their lines may end without tearing a
// phrase apart; nothing for texts in other letters.
std::vector<size_t> PhraseEnds(std::u32string_view text);

}  // namespace engine
