#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/data/markup.h"

namespace game {

class LocalizationDatabase;
enum class SystemLanguage;

// The texts that players read, by key, in their language.
class LocalizationHelper {
 public:
  // The data manager's, from the boot on.
  static inline LocalizationDatabase* database = nullptr;

  // Texts and letters change at once: several languages write the same character in their own way.
  static void Speak(SystemLanguage language);

  // A missing key gives "<NF:key>", or the key itself when `canBeNull`.
  static std::string Find(std::string_view key, bool canBeNull = false);
  // Puts the arguments where the text says {0}, {1} ...
  static std::string Format(std::string_view key, const std::vector<std::string>& arguments);
  // What somebody has written, or the key's text when that is nothing.
  static std::string TextOr(const std::string& text, std::string_view key) {
    return text.empty() ? Find(key) : text;
  }
  // The same; arguments that are keys give their texts.
  // Only tests call it.
  static std::string MergeFormat(std::string_view key, std::vector<std::string> arguments);

  enum class StylizeOption { AllCaps, AllLowercase, CapitalizeFirstLetters };
  static std::string Stylize(std::string_view text, StylizeOption option);

  static std::string LocalizedMonth(int month);  // 1..12; only tests call it
  // What a purchase of the shop is good for; "" when there is nothing to say.
  static std::string GetShopInfoText(std::string_view purchaseKey);
};

}  // namespace game
