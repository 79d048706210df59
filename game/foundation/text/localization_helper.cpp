/*
 * Turns keys into texts of the current language and fills in their arguments. Every lookup ends in
 * Find, which asks the shared database, or gives a fixed marker while none is set. Changing the
 * language updates the database and the fonts before the text system is told. Months and shop
 * purchases are first mapped to a key, then looked up the same way.
 */
#include "game/foundation/text/localization_helper.h"

#include "engine/text/unicode.h"
#include "engine/ui/font.h"
#include "engine/ui/text.h"
#include "game/data/data_constants.h"
#include "game/data/shipped/localization_database.h"
#include "game/data/text.h"

namespace game {

void LocalizationHelper::Speak(SystemLanguage language) {
  // A language set before the database exists reaches the fonts alone.
  if (database) database->SetLanguange(language);
  engine::Fonts::SetLanguage(Language::Serialize(language));
  // Comes last, so that texts fetched again in response meet the new language and its font.
  engine::Text::LanguageChanged();
}

std::string LocalizationHelper::Find(std::string_view key, bool canBeNull) {
  return database ? database->FindLocalizedString(key, canBeNull) : "<DB_NOT_READY>";
}

std::string LocalizationHelper::Format(std::string_view key, const std::vector<std::string>& arguments) {
  return FormatText(Find(key), arguments);
}

std::string LocalizationHelper::MergeFormat(std::string_view key, std::vector<std::string> arguments) {
  for (std::string& argument : arguments)
    if (!argument.empty()) argument = Find(argument, true);
  return Format(key, arguments);
}

std::string LocalizationHelper::Stylize(std::string_view text, StylizeOption option) {
  switch (option) {
    case StylizeOption::AllCaps:
      return ToUpperCase(text);
    case StylizeOption::AllLowercase:
      return ToLowerCase(text);
    case StylizeOption::CapitalizeFirstLetters:
      return ToTitleCase(text);
  }
  // Reached for a value outside the enumerators; the text comes back unchanged.
  return std::string(text);
}

std::string LocalizationHelper::LocalizedMonth(int month) {
  const std::string_view key = MonthKey(month);
  return key.empty() ? "Undefined" : Find(key);
}

std::string LocalizationHelper::GetShopInfoText(std::string_view purchaseKey) {
  struct Rule {
    std::string_view part, text;
    bool whole = false;
  };
  static constexpr Rule kRules[] = {
      {KEY_PURCHASE_TECH_BOOSTER, "SHOP_TECH_BOOSTER_DESCRIPTION"},
      {KEY_PURCHASE_CASH_BOOSTER, "SHOP_CASH_BOOSTER_DESCRIPTION"},
      {KEY_PURCHASE_RANK_BUNDLE, "SHOP_BIKE_TOKENS_DESCRIPTION"},
      {KEY_PURCHASE_MENTOR_BUNDLE, "SHOP_MENTOR_TOKENS_DESCRIPTION"},
      {KEY_PURCHASE_FUEL, "SHOP_FUEL_DESCRIPTION"},
      {KEY_SHOP_CONSUMABLE_FUEL_BUNDLE, "SHOP_FUEL_DESCRIPTION"},
      {KEY_PURCHASE_GOLD, "SHOP_GOLD_DESCRIPTION"},
      {KEY_PURCHASE_CASH, "SHOP_CASH_DESCRIPTION"},
      {KEY_PURCHASE_BIKE_SKIN, "STORE_BIKE_SKIN_DESCRIPTION", true},
      {KEY_PURCHASE_GEAR, "STORE_GEAR_DESCRIPTION", true},
      {KEY_PURCHASE_STORE_TOKENS, "STORE_TOKENS_DESCRIPTION", true},
      {KEY_PURCHASE_BIKE_RANK_TOKEN, "SHOP_BIKE_TOKENS_DESCRIPTION", true},
  };
  // The first match wins, so order matters: a key that contains the parts of two rules gets the
  // text of the upper one. Rules marked whole need the exact key, the others match anywhere in it.
  for (const Rule& rule : kRules)
    if (rule.whole ? purchaseKey == rule.part : purchaseKey.find(rule.part) != purchaseKey.npos)
      return Find(rule.text);
  return "";
}

}  // namespace game
