#pragma once

#include <string>
#include <string_view>

#include "game/data/text.h"

namespace game {

// Checks and conversions of strings that only tests call: what players may type is checked by IsValidName,
// which lets in every script.
class StringExtension {
 public:
  static bool Ext_AllWhiteSpace(std::string_view text);
  static std::string Ext_StripWhiteSpace(std::string_view text);
  static bool Ext_IsNumber(std::string_view text, bool allowDecimalPoint);
  // Besides such letters only digits, "_" and blanks; false for an empty text.
  static bool Ext_IsUpperCase(std::string_view text);
  static bool Ext_IsLowerCase(std::string_view text);
  static bool Ext_IsBooleanValue(std::string_view text);  // begins with "true" or "false", in any case
  static bool Ext_ToBoolean(std::string_view text);
  // Only letters with case, digits and blanks may stand in names.
  static bool Ext_ContainsForbiddenNameCharacters(std::string_view text);
  static std::string Ext_ToPascalCase(std::string_view text, char delimiter);
  static std::string Ext_PascalCaseToSnakeCase(std::string_view text, bool toUpperCase) {
    return SnakeCase(text, toUpperCase);
  }
};

}  // namespace game
