// trackpiece: keeps a stretch of road for use in other levels, reworked by hand where that is asked for.
#include <cstdio>
#include <stdexcept>
#include <string>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "game/devtools/trackbuilder/road/track_shaping.h"
#include "game/race/track/track_root.h"

using namespace game;

int main(int argc, char** argv) {
  if (argc < 7) {
    std::fprintf(stderr,
                 "usage: trackpiece CONTENT LEVEL FROM TO NAME AUTHOR [CHANGE...]\n"
                 "Keeps the road between two distances. Changes, with metres from the piece's start:\n%s",
                 TrackShaping::kChanges);
    return 2;
  }
  Engine engine({.headless = true, .content = argv[1]});
  Scenes::Load(argv[2]);
  engine.Frame(0.02f);
  const TrackRootSpline* spline = TrackRoot::TrackSpline();
  if (!spline) return std::fprintf(stderr, "there is no level %s; build it first\n", argv[2]), 1;
  const SplineFollower& track = *SplineFollower::Instance();
  float from = track.SplineParameter(std::stof(argv[3])), to = track.SplineParameter(std::stof(argv[4]));
  std::vector<int> keys;
  for (int i = 0; i < spline->ControlPointCount(); i += 3)
    if (float t = spline->GetRelativePoint(i); from <= t && t <= to) keys.push_back(i);
  TrackRootPrefabs::LoadPrefabsFile();
  auto piece = TrackRootPrefabs::ConvertSelectionToPrefab(keys, *spline, argv[5], argv[6]);
  if (!piece) return 1;
  if (TrackRootPrefabs::PrefabExists(argv[5], argv[6]))
    return std::fprintf(stderr, "%s has a piece called %s already\n", argv[6], argv[5]), 1;
  try {
    if (argc > 7) piece = TrackShaping::Reshape(*piece, {argv + 7, argv + argc});
  } catch (const std::invalid_argument& error) {
    return std::fprintf(stderr, "%s\n", error.what()), 1;
  }
  TrackRootPrefabs::StorePrefab(*piece);
  return TrackRootPrefabs::SavePrefabsFile() ? 0 : 1;
}
