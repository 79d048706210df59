#include "game/services/teams_service.h"
#include "tests/journeys/journey.h"

namespace journeys {

TEST_F(Journey, ThePageOfTeamsOpens) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.Press("TEAMS");
    player.Settle();
    player.Press("MAIN");
  });
}

}  // namespace journeys
