/*
 * Composes the bubble that splits a statistic into its sources, one line each, and opens it with a
 * sound. Text builds the string without showing it, from numbers that the caller has already
 * worked out; Show passes it to the TooltipManager. Colours are looked up by name in the UIBank
 * and put into the string itself.
 */
#include "game/garage/bikes/bike_stat_tooltip.h"

#include <cstdlib>

#include "game/audio/ui_sounds.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/popups/tooltip.h"
#include "game/ui/ui_bank.h"

namespace game {

namespace {

const char* DescriptionOf(BikeStats::Stat stat) {
  switch (stat) {
    case BikeStats::Stat::TopSpeed:
      return "TOOLTIP_BIKE_STAT_TOPSPEED";
    case BikeStats::Stat::Acceleration:
      return "TOOLTIP_BIKE_STAT_ACCELERATION";
    case BikeStats::Stat::Suspension:
      return "TOOLTIP_BIKE_STAT_SUSPENSION";
    case BikeStats::Stat::Traction:
      return "TOOLTIP_BIKE_STAT_TRACTION";
    case BikeStats::Stat::Undefined:
      break;
  }
  // No description: the text then begins with the blank line before the base value.
  return nullptr;
}

// abs keeps the minus from appearing twice: -30 gives "-30", 30 gives "+30" and 0 gives "+0".
std::string WithSign(int value) { return (value < 0 ? "-" : "+") + std::to_string(std::abs(value)); }

}  // namespace

std::string BikeStatTooltip::Text(BikeStats::Stat stat, int baseValue, int upgradeValue, int mentorsValue,
                                  int nextLevelValue) {
  const Color plain = UIBank::FindColor("STAT_BAR_DEFAULT"), accent = UIBank::FindColor("STAT_BAR_HIGHLIGHT");
  auto line = [&](const char* key, const std::string& value, const char* color) {
    // The number gets its own colour before it goes into the sentence, which is then wrapped as a
    // whole in the plain one.
    std::string number = TextUtil::ColorizeText(value, UIBank::FindColor(color));
    std::string words = TextUtil::ColorAccentTags(LocalizationHelper::Format(key, {number}), accent);
    return TextUtil::ColorizeText(words, plain);
  };
  std::string text;
  if (const char* key = DescriptionOf(stat))
    text = TextUtil::ColorizeText(TextUtil::ColorAccentTags(LocalizationHelper::Find(key), accent), plain);
  text += "\n\n" + line("TOOLTIP_BIKE_STAT_BASE_VALUE", std::to_string(baseValue), "STAT_BAR_HIGHLIGHT");
  // Zero parts are left out: base 400, upgrades 60, mentors 0 and next step -20 give lines for
  // 400, +60 and -20, the last as a penalty.
  if (upgradeValue != 0)
    text += "\n" + line("TOOLTIP_BIKE_STAT_BONUS_UPGRADES", WithSign(upgradeValue),
                        upgradeValue > 0 ? "STAT_BAR_HIGHLIGHT" : "STAT_BAR_DECREMENT");
  if (mentorsValue > 0)
    text += "\n" + line("TOOLTIP_BIKE_STAT_BONUS_MENTORS", WithSign(mentorsValue), "STAT_BAR_MENTOR");
  if (nextLevelValue > 0)
    text += "\n" + line("TOOLTIP_BIKE_STAT_UPGRADE_BONUS", WithSign(nextLevelValue), "STAT_BAR_INCREMENT");
  if (nextLevelValue < 0)
    text += "\n" + line("TOOLTIP_BIKE_STAT_UPGRADE_PENALTY", WithSign(nextLevelValue), "STAT_BAR_DECREMENT");
  return text;
}

void BikeStatTooltip::Show(BikeStats::Stat stat, int baseValue, int upgradeValue, int mentorsValue,
                           int nextLevelValue) {
  UISounds::Play(AudioEnum::TooltipOpen);
  TooltipManager::Show("", Text(stat, baseValue, upgradeValue, mentorsValue, nextLevelValue));
}

}  // namespace game
