#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"

namespace game {

enum class GameMode;

// A race track of the levels table, and the shuffled rotation that ladder races go through.
struct LevelData {
  FIELDS(LevelData, id, scene, name, difficulty, inRandomPool, biome)
  std::string id;          // "TRACK_DESERT_MED_2"
  std::string scene;       // the scene that holds the track
  std::string name;        // text key
  std::string difficulty;  // "EASY", "MEDIUM", "HARD"
  bool inRandomPool = false;
  std::string biome;

  static constexpr const char* DesertBiomeKey = "Desert";
  static constexpr const char* ForestBiomeKey = "Forest";
  static constexpr const char* CityOutskirtsBiomeKey = "CityOutskirts";
  static constexpr const char* SwampBiomeKey = "Swamp";
  static constexpr const char* TutorialBiomeKey = "Tutorial";
  static constexpr const char* TestBiomeKey = "Test";

  enum class Difficulty { Undefined, Easy, Medium, Hard };
  Difficulty LevelDifficulty() const;
  std::string LocalizedName() const;
  std::string LocalizedNameOnOneLine() const;

  static const LevelData* FindLevel(std::string_view id);
  static const LevelData* FindLevelByScene(std::string_view sceneName);
  // Tutorial races name their scene, all others their level.
  static const LevelData* FindLevelForGameMode(GameMode gameMode, std::string_view levelId);
  static std::vector<const LevelData*> GetLevelsByBiome(std::string_view biomeKey);

  // The rotation: whoever needs a random track steps it, and races the level that is then the current one.
  static void InitializeRandomLevels();
  static const LevelData* AdvanceRandomLevelsList();
  static const LevelData* CurrentLevel();
  static const LevelData* NextLevel();
  static std::vector<const LevelData*> randomizedLevelsList;
};

}  // namespace game
