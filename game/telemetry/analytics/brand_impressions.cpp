// The part of AnalyticsService that counts how often the sponsor's bikes, clothes and riders are seen.
#include <algorithm>

#include "game/data/riders/clothing_data.h"
#include "game/telemetry/analytics/analytics_service.h"

namespace game {

namespace {

constexpr std::string_view KELVORA_BRAND_BIKES[] = {"BIKE_TIER_1_KTM_85SX"};
// Ids are compared whole and with their case, so a variant of a listed outfit needs an entry of
// its own.
constexpr std::string_view KELVORA_BRAND_CLOTHES[] = {"CLOTHING_OUTFIT_KTM_QELM2019",
                                                      "CLOTHING_OUTFIT_THOR_DRAVENHOLM"};
constexpr std::string_view KELVORA_CHARACTERS[] = {"MENTOR_KELUNE", "OPPONENT_DALEN"};

// Adds one at most for each call, even if the id stood in the table twice.
void CountIfAmong(std::span<const std::string_view> branded, std::string_view id) {
  if (std::ranges::count(branded, id) > 0) AnalyticsService::AddBrandImpressions(1);
}

}  // namespace

// Reads and resets the counter in one step: after three impressions one event goes out with the
// value 3, and a second call sends nothing until something new is counted.
void AnalyticsService::SendCachedBrandImpressions() {
  if (cachedBrandImpressions_ > 0)
    BufferAnalyticsEvent("BrandImpressions", std::exchange(cachedBrandImpressions_, 0));
}

void AnalyticsService::CheckBikeBrandImpression(std::string_view bikeId) {
  CountIfAmong(KELVORA_BRAND_BIKES, bikeId);
}

void AnalyticsService::CheckClothingBrandImpressions(std::string_view clothingId) {
  CountIfAmong(KELVORA_BRAND_CLOTHES, clothingId);
}

// Each piece counts for itself, so two listed ones among five add 2.
void AnalyticsService::CheckClothingBrandImpressions(const std::vector<std::string>& opponentClothing) {
  for (const std::string& clothingId : opponentClothing) CheckClothingBrandImpressions(clothingId);
}

// Only the worn outfit is looked at, not the rest of the customisation.
void AnalyticsService::CheckClothingBrandImpressions(const CharacterCustomizationData& customizationData) {
  CheckClothingBrandImpressions(customizationData.WornOutfitId());
}

void AnalyticsService::CheckCharacterBrandImpression(std::string_view characterKey) {
  CountIfAmong(KELVORA_CHARACTERS, characterKey);
}

}  // namespace game
