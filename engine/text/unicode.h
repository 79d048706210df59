#pragma once

#include <string>
#include <string_view>
#include <vector>

// UTF-8 texts letter by letter, and what Unicode says of them, the same in every language. Damaged bytes stay
// as they are.
namespace engine {

// The next character of a text, which it shortens; damaged bytes give U+FFFD.
char32_t NextCharacter(std::string_view& text);
void AppendUtf8(std::string& text, char32_t character);
int CountCharacters(std::string_view text);
// Where the character begins that the byte at `at` belongs to.
size_t CharacterStart(std::string_view text, size_t at);

// Letter by letter, so that "ß" stays.
char32_t ToUpperCase(char32_t character);
std::string ToUpperCase(std::string_view text);
std::string ToLowerCase(std::string_view text);
std::string ToTitleCase(std::string_view text);  // every word begins with a capital, the rest is lower case

enum class CharacterKind { UpperCase, LowerCase, TitleCase, Digit, OtherNumber, Space, Other };
CharacterKind KindOf(char32_t character);  // Space is a blank of any width
bool IsWhiteSpace(char32_t character);     // tabs and line ends too

// What a reader takes for one letter each: a character with the marks on it.
std::vector<std::string_view> TextElements(std::string_view text);

}  // namespace engine
