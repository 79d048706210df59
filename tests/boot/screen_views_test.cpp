/*
 * Puts a link between the game and its server and collects the screen names that pass to
 * "/collect". The same play runs twice: without consent nothing may arrive, not even later, after
 * consent and two reloads; with it each screen arrives twice, once for each property. The link
 * writes the list while the test reads it, hence the mutex.
 */
#include <gmock/gmock.h>

#include <mutex>

#include "engine/ui/test_driver.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/telemetry/analytics_hit.h"
#include "tests/boot/whole_game.h"
#include "tests/online/faulty_link.h"

namespace game {
namespace {

// What arrives at "/collect" of the game's real server.
TEST(ScreenViews, ReachTheServerOnceForEachPropertyAndOnlyWithConsent) {
  std::mutex mutex;
  std::vector<std::string> views;
  WholeGame game;
  std::string address = game.server.Address();
  FaultyLink link(std::stoi(address.substr(address.rfind(':') + 1)),
                  [&](const httplib::Request& request, int) {
                    std::lock_guard lock(mutex);
                    std::string view = request.get_param_value("cd");  // the menu itself is always seen
                    if (request.path == "/collect" && view != "MAIN") views.push_back(view);
                    return FaultyLink::Fault::None;
                  });
  NetworkClient::SERVER_ADDRESS = link.Address();
  TestDriver player(game.engine);

  auto reload = [&] {
    Upstairs<BootCalls>().ReloadGame(true);
    // The old menu has to go first, or MenuStands would be true at once, before the reload has
    // begun.
    ASSERT_TRUE(game.RunUntil([] { return !SceneLoader::IsMainMenuLoaded(); }) &&
                game.RunUntil(WholeGame::MenuStands));
  };
  auto play = [&] {
    player.Press("Bar/Settings");
    player.Back();
    RaceEvent::CreateNewRaceEvent(LevelData::CurrentLevel()->id, GameMode::PvpLadder, 3, true, "");
    AnalyticsHit::RaceStart();
    game.RunUntil([] { return false; }, 10);
  };
  ASSERT_TRUE(game.RunUntil(WholeGame::MenuStands));
  play();
  Consents::SetBool(Consents::PERFORMANCE_SDKS, true);
  reload();
  reload();
  {
    // The block releases the lock before the next play, whose requests need it.
    std::lock_guard lock(mutex);
    EXPECT_THAT(views, testing::IsEmpty());
  }
  play();
  std::lock_guard lock(mutex);
  EXPECT_THAT(views, testing::UnorderedElementsAre("SETTINGS_OVERLAY", "SETTINGS_OVERLAY", "PVP_LADDER_RACE",
                                                   "PVP_LADDER_RACE"));
}

}  // namespace
}  // namespace game
