/*
 * Checks RS256 tokens made of three base64url parts joined by dots, and reads the account from
 * them. SignedPayload hands out the middle part only once the signature over the first two holds,
 * so AccountOf judges expiry and application on signed text. Whatever fails on the way, the result
 * is none or an empty string, without a reason.
 */
#include "server/access/identity_token.h"

#include <openssl/evp.h>
#include <openssl/pem.h>

#include <algorithm>
#include <memory>

#include "engine/core/build_settings.h"
#include "engine/core/json.h"
#include "engine/net/encoding.h"

namespace server {

namespace {

struct Header {
  FIELDS(Header, alg)
  std::string alg;
};

struct Payload {
  FIELDS(Payload, silo_user_id, application_id, exp)
  std::string silo_user_id, application_id;
  int64_t exp = 0;  // Unix seconds
};

// A key that can't be parsed leaves `key` null, and the && chain stops before it is used. The key
// must also be RSA, because OpenSSL would otherwise verify with the algorithm of whatever key it
// was given, and not with the RS256 that the header promises.
bool SignedBy(const std::string& publicKey, std::string_view text, std::string_view signature) {
  std::unique_ptr<BIO, decltype(&BIO_free)> source(
      BIO_new_mem_buf(publicKey.data(), static_cast<int>(publicKey.size())), BIO_free);
  std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
      PEM_read_bio_PUBKEY(source.get(), nullptr, nullptr, nullptr), EVP_PKEY_free);
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  auto bytes = [](std::string_view view) { return reinterpret_cast<const unsigned char*>(view.data()); };
  return key && EVP_PKEY_get_base_id(key.get()) == EVP_PKEY_RSA &&
         EVP_DigestVerifyInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) == 1 &&
         EVP_DigestVerify(context.get(), bytes(signature), signature.size(), bytes(text), text.size()) == 1;
}

// A token that was given out for another game proves nothing here.
bool IsOurs(std::string_view application) {
  return !application.empty() && std::ranges::count(BrandApplications(), application) > 0;
}

}  // namespace

std::vector<std::string> BrandApplications() {
  return {engine::BuildSettings::Get("accountApplication"),
          engine::BuildSettings::Get("accountMoveApplication"),
          engine::BuildSettings::Get("accountReturnApplication")};
}

std::optional<std::string> SignedPayload(std::string_view token, const std::string& publicKey) {
  // For "a.b.c" the dots are at 1 and 3: the header is "a", the signed text "a.b" and the
  // signature "c". Without a dot, first + 1 wraps round to 0 and the second search finds nothing
  // either.
  size_t first = token.find('.'), second = token.find('.', first + 1);
  if (first == std::string_view::npos || second == std::string_view::npos) return {};
  std::optional<std::string> signature = engine::FromBase64Url(token.substr(second + 1)),
                             text = engine::FromBase64Url(token.substr(0, first));
  Header header;
  bool sound = signature && text && engine::FromJson(*text, header) && header.alg == "RS256" &&
               SignedBy(publicKey, token.substr(0, second), *signature);
  return sound ? engine::FromBase64Url(token.substr(first + 1, second - first - 1)) : std::nullopt;
}

std::string AccountOf(std::string_view token, const std::string& publicKey, int64_t now) {
  std::optional<std::string> text = SignedPayload(token, publicKey);
  Payload payload;
  // A token whose exp equals `now` has already ended.
  bool sound =
      text && engine::FromJson(*text, payload) && payload.exp > now && IsOurs(payload.application_id);
  return sound ? payload.silo_user_id : "";
}

}  // namespace server
