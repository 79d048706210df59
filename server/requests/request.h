#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/json.h"

namespace server {

class Database;
class Ghosts;
struct Account;

// Ends a request with an error status. The game shows it and starts anew, so refusals that belong to the game
// travel in a normal answer instead.
class Refusal : public std::runtime_error {
 public:
  Refusal(int status, const std::string& reason) : std::runtime_error(reason), status(status) {}
  const int status;
};

struct Answer {
  int status = 200;
  std::string body = "{}";
};

template <class Record>
Answer Json(const Record& record) {
  return {200, engine::ToJson(record)};
}

// A request of a player that has been let in, inside a database transaction. What its handler changes in the
// account is stored together with the answer.
struct Request {
  std::string method, path;
  std::vector<std::pair<std::string, std::string>> query;
  std::string body;
  std::string address;  // of this server, as the caller knows it: "http://127.0.0.1:4000"
  int64_t now = 0;
  int64_t playerId = 0;
  Account* account = nullptr;
  Database* database = nullptr;
  Ghosts* ghosts = nullptr;

  std::string Get(std::string_view key) const;               // empty when absent
  std::string Need(std::string_view key) const;              // refuses the request when absent or empty
  int Number(std::string_view key, int fallback = 0) const;  // refuses what is none, or too large
  std::vector<std::string> All(std::string_view key) const;

  template <class Record>
  Record Body() const {
    constexpr size_t kLargest = 64 << 10;  // only recordings are longer
    if (body.size() > kLargest) throw Refusal(413, "the body is too long");
    Record record;
    std::string error;
    if (!engine::FromJson(body, record, &error)) throw Refusal(400, "unreadable body: " + error);
    return record;
  }
};

using Handler = Answer (*)(Request&);

struct Route {
  std::string_view method, path;
  Handler handler;
  bool developer = false;  // only when the server runs for developers
};

}  // namespace server
