#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "server/logins/logins.h"

namespace server {

// Links that prove whose mailbox they were opened in. Each works once, for two days.
class MailedLinks {
 public:
  explicit MailedLinks(const Request& request);

  std::string Make(const Login& login) const;
  std::optional<Login> LoginOf(const std::string& link) const;  // none when it is used or old
  void Use(const std::string& link) const;

 private:
  const Request& request_;
  Database& database_;
  int64_t now_;
};

}  // namespace server
