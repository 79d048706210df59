/*
 * Counts a player's one-shot boosters, finds their multipliers by game mode and uses them up after
 * a check. Held counts live in the current player's record, while previousBoosterCounts remembers
 * per thread what was last shown. AnimateBooster compares the two and reports a change once.
 */
#include "game/data/races/boosters.h"

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"

namespace game {

namespace {
// Counts that the screens have shown already, for their animations.
thread_local engine::OrderedMap<std::string, int> previousBoosterCounts;

int* HeldCount(std::string_view type) {
  PlayerData* player = DataContext::Current().player;
  return player && !type.empty() ? player->boosters.oneShot.Find(type) : nullptr;
}
}  // namespace

bool BoosterData::IsBoosterOn(std::string_view type) {
  const int* count = HeldCount(type);
  return count && *count > 0;
}

int BoosterData::GetOneShotBoosterCount(std::string_view type) {
  const int* count = HeldCount(type);
  if (!count) return 0;
  // The first query for a type sets the baseline, so a count seen for the first time doesn't
  // animate.
  if (!previousBoosterCounts.Contains(type)) previousBoosterCounts[std::string(type)] = *count;
  return *count;
}

bool BoosterData::AnimateBooster(std::string_view type) {
  // Must be looked up before GetOneShotBoosterCount, which would add the missing entry and hide
  // that this is the first showing.
  const int* shown = previousBoosterCounts.Find(type);
  int count = GetOneShotBoosterCount(type);
  if (!shown || *shown == count) return false;
  previousBoosterCounts[std::string(type)] = count;
  return true;
}

float BoosterData::GetBoosterMultiplierByType(std::string_view type, GameMode gameMode) {
  for (const BoosterData* booster : GetBoostersByGameMode(gameMode))
    if (!type.empty() && booster->type == type) return booster->multiplier;
  return 0;
}

std::vector<const BoosterData*> BoosterData::GetBoostersByGameMode(GameMode gameMode) {
  std::vector<const BoosterData*> found;
  std::string mode = GameModeExtension::ToSnakeCaseString(gameMode);
  for (const BoosterData& booster : *DataContext::Current().tables->boosters)
    if (booster.gameMode == mode) found.push_back(&booster);
  return found;
}

void BoosterData::DecreaseBoostersByType(std::string_view type, GameMode gameMode) {
  // A multiplier of 0 means that the mode has no such booster. IsBoosterOn also guarantees that
  // HeldCount below is not null.
  if (GetBoosterMultiplierByType(type, gameMode) == 0 || !IsBoosterOn(type)) return;
  int& count = *HeldCount(type);
  // Keeps the count from before the use: with 3 held it stores 3 and leaves 2, so the next
  // AnimateBooster returns true.
  previousBoosterCounts[std::string(type)] = count;
  --count;
}

}  // namespace game

template const engine::Type& engine::TypeOf<game::BoosterTrack>();
