#pragma once

#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/ui/test_driver.h"
#include "tests/ride/quick_start.h"

namespace game {

// A real race against three recordings, without menus and server. It waits for the first touch.
struct RaceAtTheStart : testing::Test {
  using State = GameSession::State;

  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  TestDriver player{engine};
  int errorsBefore = Log::ErrorCount();

  bool Reach(State state, float seconds = 20) {
    return player.StepUntil([=] { return GameSession::SessionState() == state; }, seconds);
  }
  void Wait(float seconds) { player.Step(static_cast<int>(seconds * 60)); }
  void Tap() { player.Tap(Screen::Size() * 0.4f); }
  void SetUp() override {
    ASSERT_TRUE(StartRace("TRACK_DESERT_LOW_1", 1));
    ASSERT_TRUE(Reach(State::WaitToStart));
    Wait(0.5f);
  }
  void TearDown() override { EXPECT_EQ(Log::ErrorCount(), errorsBefore); }
};

}  // namespace game
