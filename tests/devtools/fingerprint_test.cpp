#include "game/devtools/fingerprint.h"

#include <gtest/gtest.h>

#include "engine/core/temporary_folder.h"

namespace game {
namespace {

// Levels and opponents are made anew when it changes, which takes a while.
TEST(Fingerprint, ChangesWithWhatCounts) {
  engine::TemporaryFolder folder;
  auto of = [&](const std::string& code, const std::string& recipe) {
    engine::WriteFileSafely(folder / "rider.cpp", code);
    engine::WriteFileSafely(folder / "Level.xml", recipe);
    return FingerprintOf({folder.path(), folder / "Level.xml"});
  };
  const std::string usual = of("int speed = 3;\n", "<level/>");
  EXPECT_EQ(of("// Metres a second.\nint speed =\n    3;\n", "<level/>"), usual);
  EXPECT_NE(of("int speed = 4;\n", "<level/>"), usual);
  EXPECT_NE(of("int speed = 3;\n", "<level />"), usual);
}

}  // namespace
}  // namespace game
