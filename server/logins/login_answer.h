#pragma once

#include <optional>
#include <string>

#include "server/logins/logins.h"
#include "server/requests/request.h"

namespace server {

// How a login page hands its result to the game that has opened it: it goes to an address of the game's own
// scheme. The game has sent a key for this one answer. Only the pages that move an account answer in the
// clear.
class LoginAnswer {
 public:
  // From the page's address, or from its form. Refuses an application that isn't this game, or a missing key.
  explicit LoginAnswer(const Request& request);

  Answer Of(const LoginSessions::Tokens& tokens) const;
  const std::string& application() const { return application_; }
  const std::string& encryptionKey() const { return encryptionKey_; }  // as it came, for the next page

 private:
  std::string application_, encryptionKey_;
  std::string key_, vector_;
};

}  // namespace server
