#pragma once

#include <string>

namespace server {

class Database;
class Errands;

// Signs the identity tokens of the server's own login service. The key pair is made when it is first needed,
// and its private half never leaves the database.
class IdentityKey {
 public:
  explicit IdentityKey(Database& database) : database_(database) {}

  std::string PublicKey() const;  // PEM; empty until something is signed
  std::string Sign(const std::string& payload, Errands& errands) const;  // JSON; gives a token in three parts

 private:
  std::string PrivateKey() const;  // as above
  Database& database_;
};

}  // namespace server
