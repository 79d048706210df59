#pragma once

#include <cstdint>
#include <optional>

#include "server/storage/account.h"

namespace server {

class Database;

// The accounts in the database. Whatever version one was stored in, it comes out in today's.
class Accounts {
 public:
  explicit Accounts(Database& database) : database_(database) {}

  int64_t Add(int64_t now);                       // a newcomer; returns his id
  std::optional<Account> Find(int64_t id) const;  // none when there is none, or it is damaged
  Account Load(int64_t id) const;                 // throws instead
  // Writes only when something has changed, and throws rather than write what couldn't be read again.
  void Store(int64_t id, Account& account);

 private:
  Database& database_;
};

}  // namespace server
