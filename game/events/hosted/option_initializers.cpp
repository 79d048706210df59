/*
 * Turns the plain values of a form's options into what the player sees: pictures, localized texts,
 * colours and bikes. Each Initialize takes one SelectionValue and reads it as the single type it
 * expects, so the form must fill a set with that same type; std::get throws on another.
 */
#include "game/events/hosted/option_initializers.h"

#include "engine/text/unicode.h"
#include "game/backend/data_asset_service.h"
#include "game/data/bikes/bike_data.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/foundation/text/time_utils.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(NamedOptionInitializer);
COMPONENT(TooltipTextInitializer);
COMPONENT(LevelButtonInitializer);
COMPONENT(PrizeValueInitializer);
COMPONENT(DurationInitializer);
COMPONENT(BikeTierInitializer);
COMPONENT(BikeSelectionItemInitializer);

void NamedOptionInitializer::Initialize(const SelectionValue& value) {
  const auto& name = std::get<std::string>(value);
  // Without a matching look the image keeps the sprite it had; with several, the last one wins.
  for (const Look& look : looks)
    if (look.value == name) image->sprite = look.sprite;
  // With the prefix "RULE", the value "FixedBike" looks up "RULE_FIXEDBIKE".
  text->text = LocalizationHelper::Find(prefix + "_" + ToUpperCase(name));
}

void TooltipTextInitializer::Initialize(const SelectionValue& value) {
  const std::string prefix = "CUSTOM_EVENTS_CREATE_TOOLTIP_BIKE_SELECTIONS_";
  const auto& kind = std::get<std::string>(value);
  // These names are matched exactly, case included. Any other value leaves the tooltip's text as
  // it was.
  if (kind == "FixedBike") tooltip->SetText(prefix + "FIXED");
  if (kind == "OwnedBike") tooltip->SetText(prefix + "OWNED");
  if (kind == "BikeTier") tooltip->SetText(prefix + "TIER");
}

void LevelButtonInitializer::Initialize(const SelectionValue& value) {
  levelDetails->SetContent(std::get<std::string>(value));
}

void PrizeValueInitializer::Initialize(const SelectionValue& value) {
  const int gold = std::get<int>(value);
  // Both limits matter: 100 gets the low sprite, 101 and 999 the medium one, and 1000 the high
  // one.
  image->sprite = gold <= 100 ? lowValueSprite : gold < 1000 ? mediumValueSprite : highValueSprite;
  text->text = std::to_string(gold);
}

void DurationInitializer::Initialize(const SelectionValue& value) {
  const float hours = std::get<float>(value);
  // The unit becomes part of the key, so each type that GetHourDurationType can return needs a
  // text of its own.
  const std::string unit = ToUpperCase(TimeUtils::GetHourDurationType(hours));
  text->text = LocalizationHelper::Format("CUSTOM_EVENTS_DURATION_" + unit,
                                          {std::to_string(TimeUtils::GetHourDuration(hours))});
}

void BikeTierInitializer::Initialize(const SelectionValue& value) {
  const int tier = std::get<int>(value);
  tierText->text = TextUtil::NumberToRomanNumber(tier);
  if (nameText) nameText->text = LocalizationHelper::Find("TECH_TREE_TIER_" + std::to_string(tier));
  // Tier 0 or less has no colour to look up, so the badge keeps the one it has.
  if (tier > 0) badge->color = UIBank::FindColor("TIER_" + std::to_string(tier));
}

void BikeSelectionItemInitializer::Initialize(const SelectionValue& value) {
  const auto& id = std::get<std::string>(value);
  std::optional<FixedBikeSetup> setup;
  // The upgrades come from the shared event config, not from the player's own bike. Without `lent`
  // the setup stays empty.
  if (lent) setup = FixedBikeSetup{.id = id, .upgrades = DataAssetService::CustomEventConfigData().upgrades};
  bikeSelectionItem->Initialize(BikeData::Find(id), nullptr, false, false, false, setup);
}

}  // namespace game
