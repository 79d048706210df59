/*
 * Sends the helper's commands to a running server and checks that the game then holds what was
 * asked for. Each command is a routine that is driven frame by frame until it is done, with its
 * replies collected. The player is copied beforehand and reloaded afterwards, so the comparison is
 * with what the server has kept.
 */
#include "game/devtools/zeltbot_helper.h"
#include "tests/online/online_game.h"

using namespace game;
using enum ZeltbotHelper::Commands;

namespace {

class Zeltbot : public OnlineGame {
 protected:
  // What the bot said, once for each time that the callback ran.
  std::vector<std::string> Command(ZeltbotHelper::Commands command, int amount = 0,
                                   const std::string& target = "") {
    std::vector<std::string> said;
    // The callback writes to a local by reference, so the routine must be finished before the
    // function returns.
    engine::Routine run =
        ZeltbotHelper::task_RunCommand(*client, Player().id, command, amount, target,
                                       [&said](const std::string& text) { said.push_back(text); });
    while (!run.Done()) engine->Frame(1.0f / 60);
    return said;
  }
};

}  // namespace

TEST_F(Zeltbot, TheServerUnderstandsTheGame) {
  StartServer();
  StartGame("phone");
  // A copy, because the player's data change with the commands.
  const PlayerData before = Player();
  const int64_t then = NetworkClient::ServerTimeStamp();
  EXPECT_EQ(Command(AddStoreTokens, 100), std::vector<std::string>{"TOKEN_STORE_CURRENCY is 100."});
  Command(AddCash, -50);
  Command(AddGold, 5);
  Command(AddTechPoints, 9, "KTM_1");
  Command(AddFlag, 0, "FreeCamera");
  for (auto command : {GetAllGear, GetAllTrails, IncrementGameDay}) Command(command);
  Reload();
  EXPECT_EQ(Errors(), "no error");
  EXPECT_EQ(Player().GetCurrency("SOFT_CURRENCY"), before.GetCurrency("SOFT_CURRENCY") - 50);
  EXPECT_EQ(Player().GetCurrency("HARD_CURRENCY"), before.GetCurrency("HARD_CURRENCY") + 5);
  EXPECT_EQ(Player().techTrees["KTM_1"].techPoints, 9);
  EXPECT_EQ(std::ranges::count(Player().gameFlags, "FreeCamera"), 1);
  EXPECT_GT(Player().unlocks.size(), before.unlocks.size());
  // One game day is 86400 seconds, and the 600 allow for the time that the test itself takes.
  EXPECT_NEAR(NetworkClient::ServerTimeStamp() - then, 86400, 600);

  // A refused command never runs the callback. The refusal shows up among the errors, ending in
  // the status 400.
  EXPECT_TRUE(Command(AddTechPoints, 9, "NO_TREE").empty());
  EXPECT_TRUE(Errors().ends_with(" 400")) << Errors();
}
