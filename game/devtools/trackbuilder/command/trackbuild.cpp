// Makes the scenes and shapes of levels from their recipes, unless they are up to date.
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string_view>

#include "engine/core/engine.h"
#include "engine/core/resources.h"
#include "game/devtools/fingerprint.h"
#include "game/devtools/trackbuilder/level_builder.h"
#include "game/devtools/trackbuilder/road/track_pieces.h"
#include "game/devtools/trackbuilder/track_mesh_generator.h"

namespace {

using namespace game;
namespace fs = std::filesystem;

constexpr const char* kUsage =
    "usage: trackbuild CONTENT RECIPE [FILE or FOLDER...]\n"
    "Builds the level into CONTENT/generated. What it found there stays when neither the recipe nor any of\n"
    "the files has changed since.\n"
    "       trackbuild CONTENT RECIPE --triggers\n"
    "Places only triggers and marks anew in a level that stands.\n";

// Levels that any checkout on this machine has built, like the compiler's cache: a new clone has them at
// once.
class SharedLevels {
 public:
  // The key is part of the folder's name, so builds from different inputs lie side by side. With
  // neither variable set, folder_ stays empty, and Fetch and Keep do nothing.
  SharedLevels(std::string name, std::string key, std::vector<fs::path> files)
      : name_(std::move(name)), files_(std::move(files)) {
    const char *cache = std::getenv("XDG_CACHE_HOME"), *home = std::getenv("HOME");
    if (!cache && !home) return;
    root_ = (cache && *cache ? fs::path(cache) : fs::path(home ? home : "") / ".cache") / "zelt-levels";
    folder_ = root_ / (name_ + "-" + key);
  }

  // Copies each file beside its destination and then renames it, so that no half-written file
  // stands under the final name. After a failure some files may have been replaced already; main
  // then builds the level and writes them all again.
  bool Fetch() const {
    if (folder_.empty() || !fs::exists(folder_)) return false;
    std::error_code error;
    for (const fs::path& file : files_) {
      fs::path beside = file.string() + ".new";
      if (!fs::copy_file(folder_ / file.filename(), beside, fs::copy_options::overwrite_existing, error))
        return false;
      fs::rename(beside, file, error);
      if (error) return false;
    }
    return true;
  }

  // Gathers the files in a folder marked with the process id and renames it as a whole, so other
  // checkouts find a complete build or none.
  void Keep() const {
    if (folder_.empty()) return;
    std::error_code error;
    fs::path beside = folder_.string() + "." + std::to_string(getpid());
    fs::create_directories(beside, error);
    for (const fs::path& file : files_)
      if (!fs::copy_file(file, beside / file.filename(), error)) return (void)fs::remove_all(beside, error);
    // Fails when another process has stored the same build meanwhile; its folder stays and this
    // copy is removed.
    fs::rename(beside, folder_, error);
    if (error) fs::remove_all(beside, error);
    Forget();
  }

 private:
  // Only the newest few builds of a level stay.
  void Forget() const {
    constexpr size_t kept = 3;
    std::error_code error;
    std::vector<std::pair<fs::file_time_type, fs::path>> builds;
    for (const fs::directory_entry& entry : fs::directory_iterator(root_, error))
      if (entry.path().filename().string().starts_with(name_ + "-"))
        builds.push_back({entry.last_write_time(error), entry.path()});
    // Sorting through reverse iterators puts the newest first, so of five builds the loop below
    // removes the last two.
    std::sort(builds.rbegin(), builds.rend());
    for (size_t i = kept; i < builds.size(); ++i) fs::remove_all(builds[i].second, error);
  }

  std::string name_;
  std::vector<fs::path> files_;
  fs::path root_, folder_;
};

void Report(const fs::path& file, const std::vector<LevelProblem>& problems) {
  for (const LevelProblem& problem : problems) std::fprintf(stderr, "%s\n", problem.In(file).c_str());
}

void Describe(const LevelRecipe& recipe, const TrackPlan& plan) {
  // Length is measured from start to goal, not over the whole road.
  std::printf("%s: %.0f m, %.0f s\n", recipe.id.c_str(), plan.goalX - plan.startX, plan.rideTime);
  // Speeds are planned in metres per second: 20 is printed as 72 km/h.
  for (const PlannedJump& jump : plan.jumps)
    std::printf("  line %d: jump at %.0f m, %.0f km/h, %.0f m far, %.1f s\n", jump.line, jump.lip,
                jump.takeOffSpeed * 3.6, jump.touchdown - jump.lip, jump.airTime);
}

// They stand in the scene; the level's shapes stay as they are.
int BuildTriggers(const fs::path& content, const fs::path& recipeFile, const fs::path& ridden,
                  const fs::path& sceneFile) {
  std::optional<std::string> scene = ReadFile(sceneFile);
  std::optional<RiddenShapes> shapes = RiddenShapes::Read(ReadFile(ridden).value_or(""));
  // Triggers are placed on shapes from an earlier build, so both the scene and the ridden shapes
  // must be there already.
  if (!scene || !shapes) return std::fprintf(stderr, "%s: build the level first\n", sceneFile.c_str()), 1;
  Engine engine({.headless = true, .content = content});
  TrackRootPrefabs::LoadPrefabsFile();
  std::vector<LevelProblem> problems;
  LevelRecipe recipe = ReadRecipe(recipeFile, problems);
  if (problems.empty()) *scene = RebuildTriggers(recipe, *shapes, *scene, problems);
  Report(recipeFile, problems);
  // The scene is written only if there were no problems. The key file isn't touched: after a
  // change to the recipe, the next ordinary run still builds the whole level.
  return problems.empty() && WriteFileSafely(sceneFile, *scene) ? 0 : 1;
}

}  // namespace

// Tries the cheapest way first: files that are up to date, then a build from the shared folder,
// then a build of its own. Returns 0 when the level stands, 1 when it can't be made or written,
// and 2 for too few arguments.
int main(int argc, char** argv) {
  if (argc < 3) {
    std::fputs(kUsage, stderr);
    return 2;
  }
  fs::path content = argv[1], recipeFile = argv[2];
  // The recipe's file name names all results: desert.xml leads to generated/scenes/desert.xml and
  // generated/levels/desert.key.
  std::string name = recipeFile.stem().string();
  fs::path levelFile = content / "generated/levels" / name;
  fs::path ridden = levelFile.string() + RiddenShapes::kSuffix,
           seen = levelFile.string() + SeenShapes::kSuffix;
  fs::path sceneFile = content / "generated/scenes" / (name + ".xml");
  fs::path keyFile = content / "generated/levels" / (name + ".key");
  if (argc > 3 && std::string_view(argv[3]) == "--triggers")
    return BuildTriggers(content, recipeFile, ridden, sceneFile);
  std::vector<fs::path> madeFrom(argv + 3, argv + argc);
  // The recipe always counts, even when no other files are given.
  madeFrom.push_back(recipeFile);
  const std::string key = FingerprintOf(madeFrom);
  // A matching key isn't enough, since a result may have been deleted. A key file that can't be
  // read compares unequal and leads to a build.
  if (fs::exists(ridden) && fs::exists(seen) && fs::exists(sceneFile) && ReadFile(keyFile) == key) return 0;

  fs::create_directories(levelFile.parent_path());
  fs::create_directories(sceneFile.parent_path());
  SharedLevels shared(name, key, {ridden, seen, sceneFile});
  // The key is written only after all files were fetched. If either step fails, the level is built
  // below.
  if (shared.Fetch() && WriteFileSafely(keyFile, key)) return 0;

  // Started only now, so that runs which find or fetch the level do without the engine.
  Engine engine({.headless = true, .content = content});
  TrackMeshGenerator::useVerboseLogging = false;
  TrackRootPrefabs::LoadPrefabsFile();
  std::vector<LevelProblem> problems;
  LevelRecipe recipe = ReadRecipe(recipeFile, problems);
  BuiltLevel level;
  if (problems.empty()) level = BuildLevel(recipe, problems);
  // Catches problems from reading and from building alike. Nothing has been written yet, so an
  // earlier level stays as it was.
  if (!problems.empty()) {
    Report(recipeFile, problems);
    return 1;
  }
  // The key comes last: until then the next run builds again.
  if (!WriteFileSafely(ridden, level.ridden.Write()) || !WriteFileSafely(seen, level.seen.Write()) ||
      !WriteFileSafely(sceneFile, level.scene) || !WriteFileSafely(keyFile, key)) {
    std::fprintf(stderr, "%s: the level can't be written\n", recipeFile.c_str());
    return 1;
  }
  // Copies the files just written, so it has to follow the writing. Its failure doesn't change the
  // result.
  shared.Keep();
  Describe(recipe, level.plan);
  return 0;
}
