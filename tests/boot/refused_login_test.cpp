/*
 * Starts the game with a saved login that its server doesn't know and tries both buttons of the
 * error in turn, the harmless one first.
 */
#include <gtest/gtest.h>

#include "engine/ui/test_driver.h"
#include "game/backend/cookie.h"
#include "tests/boot/whole_game.h"

namespace game {

TEST(RefusedLogin, ThePlayerTriesAgainOrStartsAnew) {
  WholeGame game;
  engine::TestDriver player(game.engine);
  Cookie::localConfigPath = game.engine.options().data / "conf";
  Cookie{.permanentToken = "forgotten", .refreshToken = "forgotten"}.Save();
  for (const char* button : {"NetworkError/Reload", "NetworkError/StartAnew"}) {
    ASSERT_TRUE(game.RunUntil([&] { return player.Exists("NetworkError/StartAnew"); }));
    EXPECT_EQ(player.TextOf("NetworkError/Title"), "Rider not found");
    // Holds in both rounds: after a reload the old login is still there, and only StartAnew sets
    // it aside.
    EXPECT_EQ(Cookie::Load().refreshToken, "forgotten");
    player.Press(button);
  }
  ASSERT_TRUE(game.RunUntil(WholeGame::MenuStands));
  EXPECT_NE(Cookie::Load().refreshToken, "forgotten");
  EXPECT_EQ(Cookie::LoadSetAside().at(0).refreshToken, "forgotten");
}

}  // namespace game
