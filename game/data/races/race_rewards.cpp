/*
 * Credits the rewards of a finished race to the current player and prints reward records as text.
 * Hook_GetRaceRewards picks the ladder or the story branch by the mode of the current race; other
 * modes give nothing here. Ladder rewards come from the placement announced for the finishing
 * position plus flat perks, story rewards from the mission. Both branches read
 * RaceEvent::Current(), so the race must still be set when they run. Nothing here remembers that a
 * race was credited, so a second call credits it again.
 */
#include "game/data/races/race_rewards.h"

#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/data/text.h"

namespace game {

namespace {
// Numbers count from 1 and each entry starts on a new line, so two gains give "#1: ..." and "#2:
// ..."; an empty list gives "N/A".
std::string Numbered(const std::vector<ResourceGain>& gains) {
  if (gains.empty()) return "N/A";
  std::string text;
  for (size_t i = 0; i < gains.size(); ++i)
    text += "\n#" + std::to_string(i + 1) + ": " + gains[i].ToString();
  return text;
}

// The whole gain; one booster is used up when it had a part in it.
int TotalWithBooster(const ResourceGain& gain, std::string_view boosterType, GameMode mode) {
  // With a base of 100 and a booster part of 50, one booster is used up and 150 is returned. With
  // a booster part of 0 the boosters stay as they are.
  if (gain.boosterValue.TotalGain() >= 1) BoosterData::DecreaseBoostersByType(boosterType, mode);
  return gain.TotalGain();
}
}  // namespace

std::string ResourceYield::ToString() const {
  return "Base Gain: " + std::to_string(baseGain) + ", Perk Id: " + OrNull(perkId) +
         ", Perk Gain: " + std::to_string(perkGain);
}

std::string ResourceGain::ToString() const {
  return "Resource Id: " + resourceId + "\nBase Value: " + baseValue.ToString() +
         ", Booster Value: " + boosterValue.ToString();
}

const ResourceGain* RewardPlacement::FindCurrency(std::string_view currencyId) const {
  return FindBy(currencyGain, &ResourceGain::resourceId, currencyId);
}

const ResourceGain* RewardPlacement::GetTechPointsGain() const {
  return techPointsGain.empty() ? nullptr : &techPointsGain.front();
}

std::string RewardPlacement::ToString() const {
  return "Reputation Gain: " + reputationGain.ToString() + "\nCurrences Gain: " + Numbered(currencyGain) +
         "\nTech Points Gain: " + Numbered(techPointsGain);
}

// Case doesn't matter, so "softcurrency" gives SoftCurrency. An unknown name gives Undefined, for
// which GiveResources() does nothing.
FlatPerkOutcome::ItemCategory FlatPerkOutcome::DeserializeCategory() const {
  static constexpr std::pair<const char*, ItemCategory> kCategories[] = {
      {"SoftCurrency", ItemCategory::SoftCurrency}, {"HardCurrency", ItemCategory::HardCurrency},
      {"StoreTokens", ItemCategory::StoreTokens},   {"Fuel", ItemCategory::Fuel},
      {"MentorToken", ItemCategory::MentorToken},   {"BikeToken", ItemCategory::BikeToken}};
  for (auto [name, value] : kCategories)
    if (EqualIgnoringCase(category, name)) return value;
  return ItemCategory::Undefined;
}

// The category only chooses how the amount is booked. The three currencies share one path because
// tokenId already holds the currency's key, while fuel has a single balance and ignores tokenId.
void FlatPerkOutcome::GiveResources() const {
  PlayerData* player = DataContext::Current().player;
  if (!player) return;
  switch (DeserializeCategory()) {
    case ItemCategory::SoftCurrency:
    case ItemCategory::HardCurrency:
    case ItemCategory::StoreTokens:
      player->AdjustCurrency(tokenId, amount, ItemSource::Perk);
      break;
    case ItemCategory::Fuel:
      Fuel::CreditFuel(amount);
      break;
    case ItemCategory::MentorToken:
      player->AdjustMentorTokenCount(tokenId, amount, ItemSource::Perk);
      break;
    case ItemCategory::BikeToken:
      player->AdjustBikeRankTokens(tokenId, amount, ItemSource::Perk);
      break;
    case ItemCategory::Undefined:
      break;
  }
}

const RewardPlacement* RaceRewardsPvp::ForPosition(int positionIndex) const {
  return ElementAt(placement, positionIndex);
}

// Position 0 is the winner. The two conditions exclude each other, so one call runs at most one
// branch.
void RaceEndHook::Hook_GetRaceRewards(int positionIndex) {
  const RaceEvent* race = RaceEvent::Current();
  if (!race) return;
  if (race->GameMode == GameMode::PvpLadder) Hook_GetRaceRewards_PVP(positionIndex);
  if (race->GameMode == GameMode::PveStory || race->GameMode == GameMode::PveStoryline)
    Hook_GetRaceRewards_PVE(positionIndex);
}

void RaceEndHook::Hook_GetRaceRewards_PVP(int positionIndex) {
  const RaceEvent* race = RaceEvent::Current();
  PlayerData* player = DataContext::Current().player;
  if (!race || !player || race->GameMode != GameMode::PvpLadder || !race->RaceRewardsPvp) return;
  // The announcement may not have arrived, or name fewer places: then the line gives nothing.
  const RewardPlacement* placement = race->RaceRewardsPvp->ForPosition(positionIndex);
  // Leaving here also skips the flat perks below, although they don't depend on the position.
  if (!placement) return;

  // A placement without a soft currency entry skips this step, and then no booster of that type is
  // used up either. Other currencies in the placement aren't credited here.
  if (const ResourceGain* cash = placement->FindCurrency(KEY_CURRENCY_SOFT))
    player->AdjustCurrency(KEY_CURRENCY_SOFT, TotalWithBooster(*cash, KEY_CURRENCY_SOFT, race->GameMode),
                           ItemSource::PVPRace);
  if (const ResourceGain* techPoints = placement->GetTechPointsGain())
    AdjustTechPoints(TotalWithBooster(*techPoints, KEY_CURRENCY_TECH_POINTS, race->GameMode));
  // Reputation is a plain yield without a booster part, so its total is only the base plus the
  // perk.
  AdjustBikeRep(placement->reputationGain.TotalGain());
  for (const FlatPerkOutcome& perk : race->RaceRewardsPvp->flatPerks) perk.GiveResources();
}

// Story rewards go to the winner only: position 1 or later returns before anything is credited.
void RaceEndHook::Hook_GetRaceRewards_PVE(int positionIndex) {
  const RaceEvent* race = RaceEvent::Current();
  PlayerData* player = DataContext::Current().player;
  if (positionIndex != 0 || !race || !player || !race->PvERewards) return;
  for (const auto& [currency, amount] : race->PvERewards->currencies)
    player->AdjustCurrency(currency, amount, ItemSource::PVERace);
  AdjustBikeRep(race->PvERewards->bikeReputation);
  AdjustTechPoints(race->PvERewards->techPoints);
}

// The reputation belongs to a bike, not to the player as a whole, and is added to the one that
// RecentBike() returns. Without such a bike the amount is dropped.
void RaceEndHook::AdjustBikeRep(int amount) {
  PlayerData* player = DataContext::Current().player;
  const BikeData* bike = player ? player->RecentBike() : nullptr;
  if (amount != 0 && bike) AddTo(player->bikes[bike->id].bikeReputation, amount);
}

// Tech points are booked on the tree of the recent bike, so they need a player, a bike and a tree;
// if one is missing, nothing is booked. An amount of 0 makes no booking.
void RaceEndHook::AdjustTechPoints(int amount) {
  PlayerData* player = DataContext::Current().player;
  const BikeData* bike = player ? player->RecentBike() : nullptr;
  const TechTreeData* tree = bike ? bike->TechTree() : nullptr;
  if (amount != 0 && tree) player->AdjustTechPoints(tree->id, amount, ItemSource::PVPRace);
}

}  // namespace game
