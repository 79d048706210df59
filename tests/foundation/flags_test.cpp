/*
 * Checks how game flags are set, overridden for a while, changed by remote values and switched by
 * game events. The fixture is itself the tutorial that the flags report to, and it notes each
 * reported flag in announced. Flags are shared by all tests, so the constructor clears both the
 * lasting and the temporary ones, then connects its own player record to the current data.
 */
#include "game/foundation/flags.h"

#include <gtest/gtest.h>

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/calls/widget_calls.h"

namespace game {
namespace {

class FlagsTest : public testing::Test, public TutorialCalls {
 protected:
  FlagsTest() {
    Flags::ClearAll();
    Flags::ClearTemporaries();
    data.player = &player;
  }
  void CheckAndLaunchTutorial(Flags::Flag flag) override { announced.push_back(flag); }

  Connection<TutorialCalls> tutorial{*this};
  PlayerData player;
  DataContext data;
  // Declared after data, so it is destroyed first and the scope ends while its data still exists.
  DataScope scope{data};
  std::vector<Flags::Flag> announced;
};

TEST_F(FlagsTest, AnOverrideDecidesAlone) {
  Flags::SetFlags({"scrubs", "Scrubs", "NoSuchFlag", "Tricks"});
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::Scrubs));
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::Tricks));
  // An exclamation mark switches a flag off. The override hides the stored value without changing
  // it: Tricks is disabled but still reads 1. Empty names, with or without the mark, do no harm.
  Flags::SetTemporaryFlags({"!Tricks", "BigAir", "", "!"});
  EXPECT_FALSE(Flags::IsFlagEnabled(Flags::Tricks));
  EXPECT_EQ(Flags::GetFlag(Flags::Tricks), 1);
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::BigAir));
  Flags::ClearTemporaries();
  EXPECT_FALSE(Flags::IsFlagEnabled(Flags::BigAir));
  EXPECT_TRUE(announced.empty());
}

TEST_F(FlagsTest, RemoteValuesChangeOnlyWhatTheyName) {
  Flags::SetFlags({"Shop", "Gear"});
  // Shop stays enabled at -1, 0 switches Gear off, and Ftue keeps its -3 as a number. Of all these
  // only Event, which gets 2, is announced; "many" is no number, and Mentors isn't announced.
  Flags::SetFlagsFromVariables(
      {{"Shop", "-1"}, {"Gear", "0"}, {"Event", "2"}, {"Mentors", "many"}, {"Ftue", "-3"}});
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::Shop));
  EXPECT_FALSE(Flags::IsFlagEnabled(Flags::Gear));
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::Event));
  EXPECT_EQ(Flags::GetFlag(Flags::Ftue), -3);
  EXPECT_EQ(announced, std::vector<Flags::Flag>{Flags::Event});
}

TEST_F(FlagsTest, GameEventsSwitchFlagsAndWriteTheRecord) {
  ASSERT_TRUE(
      data.tables->Parse("game_flag_conditions",
                         R"([{"condition":"FTUE_DONE","unlockGameFlags":"Mentors !NewMentor Nonsense"}])"));
  struct Markers : WidgetCalls {
    std::string calls;
    void RefreshMarkers() override { calls += "r"; }
    void EvaluateMarkers() override { calls += "e"; }
  };
  Connected<WidgetCalls, Markers> markers;
  Flags::SetFlags({"NewMentor", "Shop"});
  // No table row has this condition, so nothing is switched and the player's record isn't written.
  Flags::SetLocalFlags("OTHER");
  EXPECT_TRUE(player.gameFlags.empty());
  Flags::SetLocalFlags(Flags::GameEvents::EVENT_FTUE_DONE);
  // The record receives the complete list of enabled flags: Shop from before, Mentors newly on,
  // NewMentor gone. The unknown word is skipped.
  EXPECT_EQ(player.gameFlags, (std::vector<std::string>{"Shop", "Mentors"}));
  EXPECT_EQ(Flags::GetParsedFlags("FTUE_DONE"), std::vector<Flags::Flag>{Flags::Mentors});
  EXPECT_EQ(markers.calls, "r");
  // A list refreshes the markers and also evaluates them, which adds "re" to the earlier "r".
  Flags::SetLocalFlags(std::vector<std::string>{"OTHER", "FTUE_DONE"});
  EXPECT_EQ(markers.calls, "rre");
}

}  // namespace
}  // namespace game
