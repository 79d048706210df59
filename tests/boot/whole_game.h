#pragma once

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/net/http.h"
#include "engine/ui/test_driver.h"
#include "game/backend/requests/network_client.h"
#include "game/boot/local_server.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/race/game_session.h"
#include "game/ui/covers/loading_screen.h"
#include "tests/past_the_tutorial.h"

namespace game {

// The whole game without a window, with a game server of its own. It begins in its first scene. For tests
// that reach into the boot or the race; what a player can do by touch is a journey.
struct WholeGame {
  WholeGame() {
    engine::HttpCall::framesWait = true;
    NetworkClient::SERVER_ADDRESS = server.Address();
    BootPastTheTutorial();
  }

  // False when nothing came of it within so many seconds of the game, which stand still while a request is
  // open.
  template <class Condition>
  bool RunUntil(Condition condition, float seconds = 40) {
    constexpr float frame = 0.02f;
    for (float passed = 0; passed < seconds; passed += frame) {
      engine.Frame(frame);
      if (condition()) return true;
    }
    return false;
  }
  // Everything is loaded and the loading screen has gone.
  static bool MenuStands() {
    return SceneLoader::IsMainMenuLoaded() &&
           LoadingScreen::Instance()->state() == LoadingScreen::State::Hidden;
  }
  // From the loading of a race to its start, on the bike that is chosen already.
  bool GetsToTheStart() {
    engine::TestDriver(engine).Press("Ways/Start", 60);
    return RunUntil([] {
      return GameSession::SessionState() == GameSession::State::WaitToStart &&
             LoadingScreen::Instance()->state() == LoadingScreen::State::Hidden;
    });
  }
  // Lines of the log that say something went wrong, since the game began.
  int Errors() const { return engine::Log::ErrorCount() - errorsBefore; }

  int errorsBefore = engine::Log::ErrorCount();
  engine::Engine engine{{.headless = true, .content = CONTENT_DIR}};
  // It believes races that are over in no time.
  LocalServer server{
      LocalServer::ProgramBesideGame(), engine.options().data / "server", CONTENT_DIR, {.developer = true}};
};

}  // namespace game
