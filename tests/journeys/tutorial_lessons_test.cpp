#include "tests/journeys/journey.h"
#include "tests/journeys/kit/pupil.h"

namespace journeys {
namespace {

TEST_F(Journey, ANewPlayerFollowsTheFingerToHisFirstBike) {
  Phone(server, Phone::Owner::New).Play([](Player& player) {
    player.Press("Terms/Accept");
    player.Press("SkipLogin");
    TakeTheFirstLessons(player);
    player.Press("MentorDialog/Continue");
    player.WaitFor("FirstBike/Front");
  });
}

}  // namespace
}  // namespace journeys
