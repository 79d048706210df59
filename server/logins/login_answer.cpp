/*
 * Turns the tokens of a login into a 303 redirect that opens the game. The constructor checks the
 * application and, for the one in the accountApplication setting, unpacks key and vector from the
 * request; Of encrypts the tokens with them. An empty key_ marks the other accepted applications,
 * which get the tokens as separate query fields.
 */
#include "server/logins/login_answer.h"

#include <algorithm>

#include "engine/core/build_settings.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "server/access/identity_token.h"

namespace server {

namespace {

constexpr const char* kBackToTheGame = "vantoravale://login?";

struct KeyDescription {
  struct Key {
    FIELDS(Key, k)
    std::string k;
  };
  FIELDS(KeyDescription, keyString, iv)
  Key keyString;
  std::string iv;
};

}  // namespace

LoginAnswer::LoginAnswer(const Request& request)
    : application_(request.Need("application")), encryptionKey_(request.Get("encryptionKey")) {
  if (std::ranges::count(BrandApplications(), application_) == 0)
    throw Refusal(400, "an unknown application");
  if (application_ != engine::BuildSettings::Get("accountApplication")) return;
  KeyDescription description;
  // The parameter is Base64 around JSON, and the key inside is Base64url once more, while the
  // vector is used as it stands.
  std::optional<std::string> text = engine::FromBase64(encryptionKey_);
  if (text && engine::FromJson(*text, description)) {
    key_ = engine::FromBase64Url(description.keyString.k).value_or("");
    vector_ = description.iv;
  }
  // One check covers bad Base64, bad JSON and wrong lengths, as each leaves key or vector without
  // its 16 bytes.
  if (key_.size() != 16 || vector_.size() != 16) throw Refusal(400, "no key for the answer");
}

Answer LoginAnswer::Of(const LoginSessions::Tokens& tokens) const {
  std::string query;
  if (key_.empty()) {
    query = "uid=" + engine::UrlEncode(tokens.uid) +
            "&access_token=" + engine::UrlEncode(tokens.access_token) +
            "&refresh_token=" + engine::UrlEncode(tokens.refresh_token) +
            "&id_token=" + engine::UrlEncode(tokens.id_token);
  } else {
    std::optional<std::string> secret =
        engine::AesCbcEncrypt(key_, vector_, engine::ToJson(tokens), engine::Padding::Pkcs7);
    query = "kvUser=" + engine::UrlEncode(engine::ToBase64(secret.value_or("")));
  }
  return {303, "", "text/plain", kBackToTheGame + query};
}

}  // namespace server
