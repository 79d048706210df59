/*
 * Runs the devtools' picture takers in a real engine on a virtual display and looks at the files
 * they leave. A cube is put where just one shot should see it, the shotter moves the camera from
 * place to place, and the written pictures are decoded to find which of them shows the cube. The
 * name of that picture proves both the order of the shots and the camera's steps.
 */
#include "game/devtools/scenes/screen_shotters.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>

#include "engine/core/engine.h"
#include "engine/core/temporary_folder.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "tests/render/virtual_display.h"

using namespace game;

namespace {

struct Shots : testing::Test {
  VirtualDisplay display;
  // Members are built in order, and the display has to be there before the engine opens its
  // window.
  Engine engine{{.width = 64, .height = 64, .content = CONTENT_DIR}};
  TemporaryFolder folder;
  Object& camera = Object::Make("Camera", nullptr, false);

  Shots() {
    camera.Add<Camera>();
    camera.tag = "MainCamera";
    camera.SetPosition({0, 0, -2});
    camera.SetActive(true);
  }
  static void Place(Vec3 position) {
    auto& thing = Object::Make("Thing").Add<MeshRenderer>();
    thing.mesh = Mesh::Load("cube");
    thing.materials = {Material::Load("Plain")};
    thing.object().SetPosition(position);
  }
  // The names of all pictures in which there is something, and how many there are.
  std::pair<std::string, int> Taken() const {
    // A set sorts the names, since a directory is listed in no particular order.
    std::set<std::string> full;
    int count = 0;
    for (const auto& file : std::filesystem::directory_iterator(folder.path())) {
      ++count;
      std::ifstream stream(file.path(), std::ios::binary);
      std::vector<char> bytes(std::istreambuf_iterator<char>(stream), {});
      auto picture = Picture::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
      // Something is in the picture if its middle pixel is opaque. A file that can't be decoded is
      // still counted, but not named.
      if (picture && picture->At(picture->width / 2, picture->height / 2)[3] == 255)
        full.insert(file.path().stem());
    }
    std::string names;
    for (const std::string& name : full) names += name + " ";
    return {names, count};
  }
  template <class Shotter>
  Shotter& Make() {
    auto& shotter = Object::Make("Shotter").Add<Shotter>();
    shotter.cameraTransform = camera;
    shotter.offset = 3;
    shotter.path = (folder / "a-").string();
    return shotter;
  }
  void TakeAll(DebugScreenShotter& shotter) {
    shotter.TakeAllShots();
    // Forty frames give a shotter that works over several frames the time to finish.
    for (int frame = 0; frame < 40; ++frame) engine.Frame(0.02f);
  }
};

TEST_F(Shots, EachBikeOfARowIsOnItsOwnPictureWithNothingBehindIt) {
  // With an offset of 3 the camera stands at x = 0, 3 and 6, so the cube belongs to the second
  // bike.
  Place({3, 0, 0});
  auto& shotter = Make<DebugScreenShotter>();
  shotter.bikeNames = {"HX", "TORRENT", "VOLT"};
  TakeAll(shotter);
  EXPECT_EQ(Taken(), std::pair(std::string("a-TORRENT "), 3));
  EXPECT_EQ(camera.Position().x, 6) << "it stays at the last";
}

TEST_F(Shots, GearIsTakenColumnByColumn) {
  // The column is 3 / 3 = 1, which is RAM, and the row 4 / 2 = 2, which is BOOTS. Two columns of
  // three rows make six pictures.
  Place({3, 4, 0});
  auto& shotter = Make<DebugGearShotter>();
  shotter.yOffset = 2;
  shotter.gearNames = {"REX", "RAM"};
  shotter.gearRows = {"HELMET", "GOGGLES", "BOOTS"};
  TakeAll(shotter);
  EXPECT_EQ(Taken(), std::pair(std::string("a-ClothingIcon_BOOTS_RAM "), 6));
}

}  // namespace
