#include <cstdio>
#include <exception>
#include <filesystem>
#include <memory>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/render/screenshot.h"
#include "game/backend/authentication_service.h"
#include "game/backend/network_client.h"
#include "game/boot/local_server.h"
#include "game/boot/main_options.h"
#include "platform/deep_links.h"

int main(int count, char** arguments) try {
  std::string error;
  std::optional<game::MainOptions> options = game::ReadOptions({arguments + 1, arguments + count}, error);
  if (!options) {
    std::fprintf(stderr, "zelt: %s\n", error.c_str());
    return 2;
  }
  if (!std::filesystem::is_directory(options->engine.content)) {
    std::fprintf(stderr, "zelt: the folder '%s' is not here; ./play starts the game in the right place\n",
                 options->engine.content.c_str());
    return 1;
  }
  std::unique_ptr<game::LocalServer> server;
  if (options->server.empty()) {
    server = std::make_unique<game::LocalServer>(game::LocalServer::ProgramBesideGame(),
                                                 options->engine.data / "server", options->engine.content);
  }
  engine::Engine engine(options->engine);
  game::NetworkClient::SERVER_ADDRESS = server ? server->Address() : options->server;
  game::AuthenticationService::visiting = !server;
  if (!options->deepLink.empty()) platform::DeepLinks::Activate(options->deepLink);
  engine::Scenes::Load(0);
  engine.Run(options->exitAfter);
  if (!options->screenshot.empty() && !engine::Screenshot::Save(options->screenshot))
    std::fprintf(stderr, "zelt: can't write %s\n", options->screenshot.c_str());
  return engine.exitCode();
} catch (const std::exception& error) {  // no screen, no OpenGL
  std::fprintf(stderr, "zelt: %s\n", error.what());
  return 1;
}
