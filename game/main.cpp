/*
 * Starts the game, or hands its link to one that runs already. The options and the content folder
 * are checked first, then whether a game with the same data folder is running, and only after that
 * come the local server, the engine and the first scene. engine.Run holds the program until the
 * game ends, and a picture is saved afterwards if asked for. Exit code 2 stands for bad options, 1
 * for other failures found here.
 */
#include <cstdio>
#include <exception>
#include <filesystem>
#include <memory>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/input/screen.h"
#include "engine/render/pictures/screenshot.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/requests/network_client.h"
#include "game/boot/local_server.h"
#include "game/boot/main_options.h"
#include "game/foundation/developer_mode.h"
#include "game/foundation/routine_runner.h"
#include "platform/deep_links.h"
#include "platform/notification_center.h"
#include "platform/single_instance.h"

namespace {

// Links of later starts are taken as a phone hands them to an app that runs.
engine::Routine TakeLinks(engine::Component&, platform::SingleInstance* instance) {
  while (true) {
    // All links that wait are taken within one frame. An empty one only raises the window.
    while (std::optional<std::string> link = instance->Receive()) {
      engine::Screen::Raise();
      if (!link->empty()) platform::DeepLinks::Activate(*link);
    }
    co_await engine::NextFrame();
  }
}

}  // namespace

int main(int count, char** arguments) try {
  std::string error;
  std::optional<game::MainOptions> options = game::ReadOptions({arguments + 1, arguments + count}, error);
  if (!options) {
    std::fprintf(stderr, "zelt: %s\n", error.c_str());
    return 2;
  }
  if (options->help) {
    std::fputs(game::kUsage, stdout);
    return 0;
  }
  if (!std::filesystem::is_directory(options->engine.content)) {
    std::fprintf(stderr, "zelt: the folder '%s' is not here; ./play starts the game in the right place\n",
                 options->engine.content.c_str());
    return 1;
  }
  // Comes before the server and the engine, so that a second start opens neither a window nor
  // another server on the same data.
  platform::SingleInstance instance(options->engine.data, options->deepLink);
  if (instance.outcome() == platform::SingleInstance::Outcome::HandedOver) {
    std::fprintf(stderr, "zelt: the game of '%s' is running already%s\n", options->engine.data.c_str(),
                 options->deepLink.empty() ? "" : ", and has got the link");
    // A picture that was asked for is not made in this case, which counts as a failure.
    return options->screenshot.empty() ? 0 : 1;
  }

  // Declared before the engine and therefore destroyed after it, so the server outlasts the game
  // that talks to it.
  std::unique_ptr<game::LocalServer> server;
  if (options->server.empty()) {
    server = std::make_unique<game::LocalServer>(game::LocalServer::ProgramBesideGame(),
                                                 options->engine.data / "server", options->engine.content,
                                                 options->localServer);
  }
  game::DeveloperMode::on = options->localServer.developer;
  engine::Engine engine(options->engine);
  game::NetworkClient::SERVER_ADDRESS = options->server;  // the boot waits for that of its own
  game::AuthenticationService::visiting = !server;
  if (!options->deepLink.empty()) platform::DeepLinks::Activate(options->deepLink);
  // A negative number means that no reminder is to be tapped; 0 is one like the others.
  if (options->notification >= 0 && !platform::NotificationCenter::Tap(options->notification))
    std::fprintf(stderr, "zelt: no reminder %d is stored\n", options->notification);
  TakeLinks(game::RoutineRunner::Make("Links"), &instance);
  engine::Scenes::Load(0);
  engine.Run(options->exitAfter);
  instance.StopReceiving();
  // Run has returned, but the engine lives until main ends, so the picture is saved while it still
  // exists.
  if (!options->screenshot.empty() && !engine::Screenshot::Save(options->screenshot)) {
    std::fprintf(stderr, "zelt: can't write %s\n", options->screenshot.c_str());
    return 1;
  }
  return engine.exitCode();
} catch (const std::exception& error) {  // no data folder, no screen, no OpenGL
  std::fprintf(stderr, "zelt: %s\n", error.what());
  return 1;
}
