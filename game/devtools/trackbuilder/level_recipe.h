#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/race/track/lesson_triggers.h"
#include "game/race/track/surface_material.h"

namespace game {

// A mistake in a level and where it is: the recipe's line, and metres along the track when it shows there.
struct LevelProblem {
  int line = 0;
  float trackX = -1;
  std::string text;

  std::string Place() const {
    return trackX < 0 ? "" : " (at " + std::to_string(std::lround(trackX)) + " m)";
  }
  // As compilers say it.
  std::string In(const std::string& file) const {
    return file + ":" + std::to_string(line) + ": error: " + text + Place();
  }
};

// What stands at a jump's lip or, for `Auto`, whatever suits the time in the air.
enum class MoveZone { Auto, None, Scrub, Trick };
ENUM_NAMES(MoveZone, Auto, None, Scrub, Trick)

// Where a trigger of a lesson stands: here, or at a moment of the coming jump or turn.
enum class TriggerPlace { Here, Lip, Descent, Entry, Edge, Apex };
ENUM_NAMES(TriggerPlace, Here, Lip, Descent, Entry, Edge, Apex)

// What drives past the track, on a way of its own.
enum class PassingTraffic { None, Cars, Train };
ENUM_NAMES(PassingTraffic, None, Cars, Train)

// One line of a recipe: <jump lip="18" height="2"/>. Which fields a kind of piece uses stands in
// track_plan.cpp.
struct LevelPiece {
  FIELDS(LevelPiece, length, rise, angle, radius, bank, lip, height, drop, landing, count, spacing, soft,
         surface, zone, flag, text, finger, at, finish, objects, feedback, pause, control, input, name,
         mirrored)
  std::string kind;
  int line = 0;

  float length = 0;   // metres
  float rise = 0;     // metres that the ground climbs over the piece
  float angle = 0;    // degrees, right turns positive
  float radius = 35;  // metres
  float bank = 14;    // degrees
  float lip = 18;     // degrees
  float height = 2;   // metres of a lip or bump above the ground before it
  float drop = 0;     // metres that the ground falls behind a lip
  float landing = 0;  // degrees; 0: as the flight comes down
  int count = 1;
  float spacing = 0;                                             // metres from crest to crest
  float soft = 0;                                                // 0..1 deep sand or mud
  SurfaceMaterialType surface = SurfaceMaterialType::Undefined;  // instead of the landscape's dirt
  MoveZone zone = MoveZone::Auto;
  std::string flag;  // switched on, or with "!" before it off
  std::string text;
  TutorialSlowDownTrigger::FingerMode finger = TutorialSlowDownTrigger::FingerMode::Undefined;
  TriggerPlace at = TriggerPlace::Here;
  bool finish = false;
  std::vector<std::string> objects;                       // of the level's scene, by name
  bool feedback = false, pause = false, control = false;  // parts of the interface
  TriggerInputMode input = TriggerInputMode::Undefined;
  std::string name;  // of a piece in the library
  bool mirrored = false;

  bool SwitchesOff() const { return flag.starts_with('!'); }
  std::string FlagName() const { return flag.substr(SwitchesOff()); }
};

// A level as its designer writes it, in content/levels/ID.xml.
struct LevelRecipe {
  FIELDS(LevelRecipe, landscape, race, seed, traffic, weather)
  std::string id;         // also the name of its scene
  std::string landscape;  // a file in content/levels/landscapes
  bool race = true;       // false: a lesson, which may be shorter and tamer
  int seed = 1;
  PassingTraffic traffic = PassingTraffic::None;
  std::string weather;  // the only one of the landscape's that comes; empty: any
  // What the level's TrackProperties, or their erosion, hold instead of the usual value.
  struct Property {
    std::string name, value;
    bool ofErosion = false;
  };
  std::vector<Property> properties;
  std::vector<LevelPiece> pieces;
};

// Mistakes go to `problems`; the recipe then holds what could be read.
LevelRecipe ReadRecipe(const std::filesystem::path& file, std::vector<LevelProblem>& problems);

}  // namespace game
