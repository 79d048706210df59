/*
 * Reads the source tree as text to keep its layers apart: a folder belongs to a room, and a room
 * may include only from itself and the rooms it uses, directly or through others. A second test
 * limits where Connected and Connection appear. The folders are relative, so the tests have to run
 * from the root of the source tree.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

namespace {

namespace fs = std::filesystem;

// The rooms as the build knows them.
class FloorPlan {
 public:
  FloorPlan() {
    std::ifstream file(FLOOR_PLAN);
    for (std::string line; std::getline(file, line);) {
      // A line holds a folder, its room and then the rooms used; a room with several folders
      // gathers the uses of all its lines.
      std::istringstream words(line);
      std::string folder, room;
      words >> folder >> room;
      rooms_[folder] = room;
      for (std::string used; words >> used;) uses_[room].insert(used);
    }
  }

  // Empty for a file outside of all rooms.
  std::string RoomOf(const fs::path& file) const {
    // The nearest folder in the plan wins. The path must be relative: climbing then ends at the
    // empty path, while an absolute root is its own parent.
    for (fs::path folder = file.parent_path(); !folder.empty(); folder = folder.parent_path())
      if (auto found = rooms_.find(folder); found != rooms_.end()) return found->second;
    return "";
  }

  std::set<std::string> Below(const std::string& room) {
    std::set<std::string> below{room};
    for (std::vector<std::string> open{room}; !open.empty();) {
      std::string next = open.back();
      open.pop_back();
      // insert tells whether a room is new, which ends the walk even when rooms use each other in
      // a circle.
      for (const std::string& used : uses_[next])
        if (below.insert(used).second) open.push_back(used);
    }
    return below;
  }

 private:
  std::map<std::string, std::string> rooms_;  // by folder
  std::map<std::string, std::set<std::string>> uses_;
};

TEST(House, NoIncludePointsUp) {
  constexpr std::string_view kInclude = "#include \"";
  FloorPlan plan;
  // Without this, an unread plan would put no file in a room, and the loop would pass with nothing
  // checked.
  ASSERT_EQ(plan.RoomOf("game/race/camera/game_camera.h"), "game_race");
  ASSERT_FALSE(plan.Below("game_race").contains("game_boot"));
  for (const char* top : {"engine", "platform", "game", "server"}) {
    for (const fs::path& file : fs::recursive_directory_iterator(top)) {
      std::string room = plan.RoomOf(file);
      if (room.empty() || (file.extension() != ".h" && file.extension() != ".cpp")) continue;
      if (file.parent_path().filename() == "command") continue;  // programs say for themselves what they use
      std::set<std::string> below = plan.Below(room);
      std::ifstream source(file);
      for (std::string line; std::getline(source, line);) {
        if (!line.starts_with(kInclude)) continue;
        // The closing quote stays on the name, but only the folder part is looked up.
        std::string used = plan.RoomOf(line.substr(kInclude.size()));
        EXPECT_TRUE(used.empty() || below.contains(used)) << file << ": " << line;
      }
    }
  }
}

TEST(House, OnlyTheWiringConnectsRooms) {
  std::set<std::string> connecting;
  for (const fs::path& file : fs::recursive_directory_iterator("game")) {
    if (file.extension() != ".h" && file.extension() != ".cpp") continue;
    std::ifstream source(file);
    for (std::string line; std::getline(source, line);)
      if (line.find("Connected<") != line.npos || line.find("Connection<") != line.npos)
        connecting.insert(file);
  }
  connecting.erase("game/devtools/viewer/viewer.cpp");  // a program of its own, without a boot
  EXPECT_EQ(connecting, (std::set<std::string>{"game/boot/wiring.cpp", "game/foundation/calls/upstairs.h"}));
}

}  // namespace
