/*
 * Builds the door before the listener, whose thread may call it at once; the members are destroyed
 * in reverse, so the listener stops first.
 */
#include "server/http/game_server.h"

#include "server/http/door.h"
#include "server/http/http_listener.h"

namespace server {

GameServer::GameServer(ServerOptions options) {
  if (options.published.empty()) options.published = options.content / "server";
  door_ = std::make_unique<Door>(options);
  listener_ = std::make_unique<HttpListener>(options.listen, options.port, *door_, *door_);
}

GameServer::~GameServer() = default;

int GameServer::port() const { return listener_->port(); }

}  // namespace server
