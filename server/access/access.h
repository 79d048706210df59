#pragma once

#include <string>

#include "server/access/sessions.h"
#include "server/requests/request.h"

namespace server {

// The way in: a device registers once, then each login and each start trades one token for the next.
class Access {
 public:
  Access(Database& database, std::string brandKey);

  static bool Handles(std::string_view path) { return path == "/register" || path.starts_with("/access/"); }
  Answer Open(const Request& request, const std::string& bearer);  // inside a transaction
  // Whose token this is. Refuses the request when it is nobody's, or of another kind.
  int64_t PlayerOf(Sessions::Kind kind, const std::string& token) const;

 private:
  std::string Register(const Request& request);
  std::string CreateAccess(const Request& request, const std::string& permanentToken);
  std::string Refresh(const Request& request, const std::string& refreshToken);
  std::string LinkBrandAccount(const Request& request, const std::string& permanentToken);

  Database& database_;
  Sessions sessions_;
  std::string brandKey_;
};

}  // namespace server
