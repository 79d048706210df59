#include "game/foundation/flags.h"

#include <gtest/gtest.h>

namespace game {
namespace {

class FlagsTest : public testing::Test {
 protected:
  FlagsTest() {
    Flags::ClearAll();
    Flags::ClearTemporaries();
    Flags::unlocksOf = nullptr;
    Flags::storeInPlayerRecord = [this](std::vector<std::string> names) { record = std::move(names); };
    Flags::newFlagEnabled = [this](Flags::Flag flag) { announced.push_back(flag); };
  }
  std::vector<std::string> record;
  std::vector<Flags::Flag> announced;
};

TEST_F(FlagsTest, AnOverrideDecidesAlone) {
  Flags::SetFlags({"scrubs", "Scrubs", "NoSuchFlag", "Tricks"});
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::Scrubs));
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::Tricks));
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
  Flags::SetFlagsFromVariables(
      {{"Shop", "-1"}, {"Gear", "0"}, {"Event", "2"}, {"Mentors", "many"}, {"Ftue", "-3"}});
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::Shop));
  EXPECT_FALSE(Flags::IsFlagEnabled(Flags::Gear));
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::Event));
  EXPECT_EQ(Flags::GetFlag(Flags::Ftue), -3);
  EXPECT_EQ(announced, std::vector<Flags::Flag>{Flags::Event});
}

TEST_F(FlagsTest, GameEventsSwitchFlagsAndWriteTheRecord) {
  Flags::Unlocks unlocks{{"Mentors", true}, {"NewMentor", false}, {"Nonsense", true}};
  Flags::unlocksOf = [&](std::string_view event) { return event == "FTUE_DONE" ? &unlocks : nullptr; };
  Flags::SetFlags({"NewMentor", "Shop"});
  Flags::SetLocalFlags("OTHER");
  EXPECT_TRUE(record.empty());
  Flags::SetLocalFlags(Flags::GameEvents::EVENT_FTUE_DONE);
  EXPECT_EQ(record, (std::vector<std::string>{"Shop", "Mentors"}));
  EXPECT_EQ(Flags::GetParsedFlags("FTUE_DONE"), std::vector<Flags::Flag>{Flags::Mentors});
}

}  // namespace
}  // namespace game
