#pragma once

#include <string>

namespace server {

class Database;

// Signs the identity tokens of the server's own login service. The key pair is made when it is first needed,
// and its private half never leaves the database.
class IdentityKey {
 public:
  explicit IdentityKey(Database& database) : database_(database) {}

  std::string PublicKey() const;                       // PEM
  std::string Sign(const std::string& payload) const;  // JSON; gives a token in three parts

 private:
  std::string PrivateKey() const;
  Database& database_;
};

}  // namespace server
