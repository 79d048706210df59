#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/json.h"

namespace game {
struct SendGhostDataResponse;
}

namespace server {

class Database;
class Errands;
class Ghosts;
class Lines;
class Subjects;
class Mailbox;
struct Account;
struct Published;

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
  std::string type = "application/json";
  std::string location = {};  // where a browser goes next, with status 303
};

template <class Record>
Answer Json(const Record& record) {
  return {200, engine::ToJson(record)};
}

// A request that has been let in, inside a database transaction. What its handler changes in the account is
// stored together with the answer. Path and query are UTF-8.
struct Request {
  using Query = std::vector<std::pair<std::string, std::string>>;

  std::string method, path;
  Query query;
  std::string body;
  std::string bearer;      // of the authorization, not checked
  std::string language;    // that the caller prefers: "de-DE"
  std::string address;     // of this server, as the caller knows it: "http://127.0.0.1:4000"
  int64_t now = 0;         // Unix seconds; the same from its beginning to its end
  int64_t worldSeed = 0;   // the same for all players of this database, for good
  bool developer = false;  // from the machine of a server that runs for developers
  int64_t playerId = 0;
  Account* account = nullptr;  // none for the routes of anybody and of the game
  Database* database = nullptr;
  Ghosts* ghosts = nullptr;
  Published* published = nullptr;
  const Mailbox* mailbox = nullptr;
  Subjects* subjects = nullptr;
  Lines* lines = nullptr;
  Errands* errands = nullptr;  // what would keep the other players waiting
  // Of a player's request: the states that it has changed, which a race's answer carries all of, and the last
  // alert that he had before it.
  game::SendGhostDataResponse* states = nullptr;
  int64_t alertsBefore = 0;

  std::string Get(std::string_view key) const;               // empty when absent
  std::string Need(std::string_view key) const;              // refuses the request when absent or empty
  int Number(std::string_view key, int fallback = 0) const;  // refuses what is none, or too large
  std::vector<std::string> All(std::string_view key) const;

  static Query ReadQuery(std::string_view text);  // "a=1&b=2", also the body of a form

  template <class Record>
  Record Body() const {
    Record record;
    std::string error;
    if (!engine::FromJson(body, record, &error)) throw Refusal(400, "unreadable body: " + error);
    return record;
  }
};

using Handler = Answer (*)(Request&);

struct Route {
  enum class Caller {
    Anybody,    // no signature, no login; whatever the route writes into the database is taken back
    Browser,    // the same, but what it writes stays
    Game,       // a signature, but no login yet
    Player,     // both
    Developer,  // a player on the machine of a server that runs for developers
  };

  std::string_view method, path;  // "/storage/*" covers all that begins so
  Handler handler;
  Caller caller = Caller::Player;

  bool Covers(std::string_view other) const {
    return path.ends_with('*') ? other.starts_with(path.substr(0, path.size() - 1)) : other == path;
  }
};

}  // namespace server
