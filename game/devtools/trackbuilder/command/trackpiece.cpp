// trackpiece: keeps a stretch of a level's road for use in others, reworked by hand where that is asked for.
#include <cstdio>
#include <stdexcept>
#include <string>

#include "engine/core/engine.h"
#include "game/devtools/trackbuilder/plan/track_plan.h"
#include "game/devtools/trackbuilder/road/track_shaping.h"

using namespace game;

// Plans the whole level, cuts the stretch out of that plan, applies the changes if there are any
// and adds the piece to the prefabs file. Returns 2 for too few arguments and 1 when a step fails.
int main(int argc, char** argv) {
  if (argc < 7) {
    std::fprintf(stderr,
                 "usage: trackpiece CONTENT LEVEL FROM TO NAME AUTHOR [CHANGE...]\n"
                 "Keeps the road between two distances. Changes, with metres from the piece's start:\n%s",
                 TrackShaping::kChanges);
    return 2;
  }
  Engine engine({.headless = true, .content = argv[1]});
  TrackRootPrefabs::LoadPrefabsFile();
  const std::string recipe = argv[1] + ("/levels/" + std::string(argv[2]) + ".xml");
  std::vector<LevelProblem> problems;
  // Reading and planning add to the same list; the first problem is printed and ends the run.
  const TrackPlan plan = PlanTrack(ReadRecipe(recipe, problems), problems);
  if (!problems.empty()) return std::fprintf(stderr, "%s\n", problems[0].In(recipe).c_str()), 1;
  auto piece = CutPiece(plan, std::stof(argv[3]), std::stof(argv[4]), argv[5], argv[6]);
  if (!piece) return 1;
  // Name and author together identify a piece, so two authors may use the same name.
  if (TrackRootPrefabs::PrefabExists(argv[5], argv[6]))
    return std::fprintf(stderr, "%s has a piece called %s already\n", argv[6], argv[5]), 1;
  try {
    if (argc > 7) piece = TrackShaping::Reshape(*piece, {argv + 7, argv + argc});
  } catch (const std::invalid_argument& error) {
    return std::fprintf(stderr, "%s\n", error.what()), 1;
  }
  // Reached only after the cut and all changes succeeded, so a failed run stores nothing.
  TrackRootPrefabs::StorePrefab(*piece);
  return TrackRootPrefabs::SavePrefabsFile() ? 0 : 1;
}
