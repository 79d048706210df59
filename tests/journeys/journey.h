#pragma once

#include <gtest/gtest.h>

#include "tests/journeys/kit/phone.h"

namespace journeys {

using namespace game;

// A journey does one thing that a player would, by touch, and then asks the server whether it agrees.
//
//   TEST_F(Journey, ABetterEngine) {
//     Phone phone(server, Phone::Owner::Seasoned);
//     phone.Play([](Player& player) {
//       player.Press("GARAGE");
//       ...
//       EXPECT_EQ(player.Disagreement(), "");
//     });
//     phone.Play([](Player& player) { ... });  // the game has been closed and started again
//   }
class Journey : public testing::Test {
 protected:
  Journey() { Phone::checksFailed = &testing::Test::HasFailure; }
  Server server;
};

}  // namespace journeys
