/*
 * Checks that a mentor's levels are paid for on the server, all or nothing, and that the trick can
 * be chosen only once its level is reached.
 */
#include "tests/server/running_server.h"

namespace {

class Mentors : public RunningServer {
 protected:
  // Set before NewPlayer is called, as the server needs it when it starts.
  Mentors() { options.developer = true; }  // who hands out tokens
};

}  // namespace

// The game has charged its own copy of the record; the server reckons for itself.
TEST_F(Mentors, ALevelIsPaidOrRefusedAndItsTrickComesWithIt) {
  PlayerClient client = NewPlayer();
  const std::string choose = "/api/game/tricks?selectedTrick=TRICK_SIDE_STEP",
                    upgrade = "/api/mentors/upgrade?mentorId=MENTOR_KELUNE&toLevel=";
  EXPECT_EQ(client.Post(upgrade + "1").status, 409) << "they haven't met";
  client.Post("/api/dev/shop/mentors");  // 10 tokens each
  const int cash = client.Player().GetCurrency("SOFT_CURRENCY");
  EXPECT_EQ(client.Post(choose).status, 409);
  // From level 1 this is two steps. The first could be paid, but nothing may be taken unless both
  // can.
  EXPECT_EQ(client.Post(upgrade + "3").status, 409) << "the second of these levels can't be paid";
  EXPECT_EQ(client.Player().GetMentorLevel("MENTOR_KELUNE"), 1);
  EXPECT_EQ(client.Player().GetCurrency("SOFT_CURRENCY"), cash);

  EXPECT_EQ(client.Post(upgrade + "2").status, 200);
  EXPECT_EQ(client.Post(upgrade + "2").status, 200) << "the same once more changes nothing";
  game::PlayerData player = client.Player();
  EXPECT_EQ(player.mentors["MENTOR_KELUNE"].level, 2);
  // Of 10 tokens one step took 5; the repeated request took none.
  EXPECT_EQ(player.mentors["MENTOR_KELUNE"].tokens, 5);
  EXPECT_EQ(player.GetCurrency("SOFT_CURRENCY"), cash - 100);
  EXPECT_EQ(client.Post(choose).status, 200);
  EXPECT_EQ(client.Player().selectedTrick, "TRICK_SIDE_STEP");
}
