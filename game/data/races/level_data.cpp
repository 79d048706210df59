/*
 * Looks up race tracks in the levels table and keeps the shuffled rotation of random tracks. The
 * lookups return pointers into the table's own vector, and the rotation stores such pointers too,
 * so they hold only as long as that vector stays in place. The rotation is one static list shared
 * by the whole process: its front is the current level and the second entry is the announced next
 * one. It starts empty, and the first advance or an explicit initialization fills it from
 * RandomPool().
 */
#include "game/data/races/level_data.h"

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/look_up.h"
#include "game/data/races/game_mode.h"
#include "game/data/races/random_pool.h"
#include "game/data/tables.h"
#include "game/data/text.h"

namespace game {

std::vector<const LevelData*> LevelData::randomizedLevelsList;

namespace {
const std::vector<LevelData>& Levels() { return *DataContext::Current().tables->levels; }
}  // namespace

// The match is exact and case-sensitive: "HARD" gives Hard, while "Hard" or an empty text gives
// Undefined.
LevelData::Difficulty LevelData::LevelDifficulty() const {
  if (difficulty == "EASY") return Difficulty::Easy;
  if (difficulty == "MEDIUM") return Difficulty::Medium;
  if (difficulty == "HARD") return Difficulty::Hard;
  return Difficulty::Undefined;
}

std::string LevelData::LocalizedName() const { return LocalizeOr(name, "null"); }
std::string LevelData::LocalizedNameOnOneLine() const { return WithoutLineBreaks(LocalizedName()); }

const LevelData* LevelData::FindLevel(std::string_view id) { return FindById(Levels(), id); }

const LevelData* LevelData::FindLevelByScene(std::string_view sceneName) {
  return FindBy(Levels(), &LevelData::scene, sceneName);
}

const LevelData* LevelData::FindLevelForGameMode(GameMode gameMode, std::string_view levelId) {
  // The Ftue mode counts as a tutorial here, so its id is matched against scenes as well.
  bool byScene = gameMode == GameMode::Tutorial || gameMode == GameMode::Ftue;
  return byScene ? FindLevelByScene(levelId) : FindLevel(levelId);
}

// Keeps the order of the table and ignores inRandomPool; a biome without levels gives an empty
// list.
std::vector<const LevelData*> LevelData::GetLevelsByBiome(std::string_view biomeKey) {
  std::vector<const LevelData*> found;
  for (const LevelData& level : Levels())
    if (level.biome == biomeKey) found.push_back(&level);
  return found;
}

void LevelData::InitializeRandomLevels() {
  randomizedLevelsList = RandomPool();
  Algorithms::Shuffle(randomizedLevelsList);
}

// Keeps the promise made by NextLevel() across a reshuffle. From [A, B, C] the front is dropped
// and B is current, with C still to come.
const LevelData* LevelData::AdvanceRandomLevelsList() {
  if (randomizedLevelsList.size() > 2) {
    randomizedLevelsList.erase(randomizedLevelsList.begin());
    return CurrentLevel();
  }
  // Read this before the reshuffle, which overwrites the list. On an empty list it is null, isn't
  // found below, and the new front simply becomes current.
  const LevelData* announced = NextLevel();
  InitializeRandomLevels();
  auto place = std::find(randomizedLevelsList.begin(), randomizedLevelsList.end(), announced);
  // Moves the announced level to the front and shifts those before it back by one: with C
  // announced, a new order [A, C, B] becomes [C, A, B].
  if (place != randomizedLevelsList.end()) std::rotate(randomizedLevelsList.begin(), place, place + 1);
  return CurrentLevel();
}

const LevelData* LevelData::CurrentLevel() {
  return randomizedLevelsList.empty() ? nullptr : randomizedLevelsList.front();
}

const LevelData* LevelData::NextLevel() {
  return randomizedLevelsList.size() > 1 ? randomizedLevelsList[1] : CurrentLevel();
}

}  // namespace game
