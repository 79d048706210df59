#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "server/requests/request.h"

namespace server {

using Line = uint64_t;

// Who holds a line, as the server knew him when he asked for his ticket.
struct Guest {
  int64_t playerId = 0;
  std::string publicId, name;
};

// A subject that also talks with games over lines, such as chat. All calls come between two requests, on the
// same thread, so they may use the database, and nothing needs a lock. `request` has no player: load his
// account when it is needed, and write inside a transaction. Whatever a packet holds comes from outside.
class LineService {
 public:
  virtual ~LineService() = default;
  virtual std::string_view LineName() const = 0;  // what tickets are asked for: "chat"
  virtual void Entered(Request&, Line, const Guest&) {}
  virtual void Received(Request& request, Line line, const Guest& guest, std::string_view packet) = 0;
  virtual void Left(const Request&, Line, const Guest&) {}
};

// Why the server ends a line. The game gets the number.
enum class LineEnd : uint32_t { ServerStops = 0, NoTicket = 1, Unwelcome = 2, NotUnderstood = 3 };

}  // namespace server
