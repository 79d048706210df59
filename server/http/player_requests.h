#pragma once

#include <string>

#include "server/requests/request.h"

namespace server {

// What tells one request from all others; a game that sends it again sends the same three.
struct RequestName {
  std::string session, sequence, mac;
};

// Runs a route for `request.playerId`, inside the caller's transaction. What it changes in the account is
// stored together with its answer: a POST that comes again, because that answer got lost, gets the same
// answer and changes nothing.
Answer ServePlayer(const Route& route, Request& request, const RequestName& name);

}  // namespace server
