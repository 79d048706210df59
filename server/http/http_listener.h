#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <string>

#include "server/requests/errands.h"

namespace server {

// A request as it came over the wire, with the headers that the game sends.
struct HttpRequest {
  std::string method, target;  // "/api/game/card?publicId=7", not decoded
  std::string host, authorization, sequence, mac, language;
  std::string body;
  bool fromHere = false;  // the caller is a program on this machine
  Errands errands;
};

struct HttpResponse {
  int status = 200;
  std::string body, type, location;
  int64_t serverTime = 0;
};

// What stands behind a listener. All calls come from the listener's one thread.
class HttpHandler {
 public:
  virtual ~HttpHandler() = default;
  // Asked before a byte of the body is read. Of an account's uploads only the newest goes on: a game sends
  // one at a time, and has lost the connection of any other.
  struct Allowance {
    size_t bytes = 0;
    int64_t account = 0;  // 0: so small that nobody counts them
  };
  virtual Allowance MayUpload(const HttpRequest& head) = 0;
  // None when the request has left slow work in `errands`: it is asked again once that is done.
  virtual std::optional<HttpResponse> Respond(HttpRequest& request) = 0;
  // No request has come for a second.
  virtual void OnQuiet() = 0;
};

// Another socket that the listener's thread looks after, so that nothing behind it needs a lock.
class SideDoor {
 public:
  virtual ~SideDoor() = default;
  virtual int Socket() const = 0;
  virtual bool InUse() const = 0;  // then it is looked at every few milliseconds
  virtual void Look() = 0;         // something may have come
};

// Speaks HTTP/1.1 from construction to destruction. One thread serves all connections, so an idle or slow one
// costs a few kilobytes and keeps nobody waiting. Headers, bodies, waits and the number of connections all
// have a limit.
class HttpListener {
 public:
  // Port 0 takes any free one. Throws when the address is none of this machine's or the port is taken.
  HttpListener(const std::string& address, int port, HttpHandler& handler, SideDoor& sideDoor);
  ~HttpListener();  // a request that is being handled comes to its end first

  int port() const;

 private:
  class Implementation;
  std::unique_ptr<Implementation> implementation_;
};

}  // namespace server
