/*
 * Turns passwords into salted scrypt hashes and checks them, with the slow work passed through the
 * errands. The stored text is the salt, a dot and the hash.
 */
#include "server/logins/password.h"

#include <openssl/evp.h>

#include <stdexcept>

#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "server/requests/errands.h"

namespace server {

namespace {

std::string SlowHash(std::string_view password, std::string_view salt) {
  // These numbers aren't stored with the hash, so changing one makes the existing passwords fail.
  // Scrypt needs 128 * 32768 * 8 bytes, or 32 MB; twice the cost would exceed kMemory and throw.
  constexpr uint64_t kCost = 1 << 15, kBlocks = 8, kMemory = 64 << 20;  // 32 MB and a twentieth of a second
  std::string hash(32, '\0');
  if (EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()),
                     salt.size(), kCost, kBlocks, 1, kMemory, reinterpret_cast<unsigned char*>(hash.data()),
                     hash.size()) != 1)
    throw std::runtime_error("a password can't be hashed");
  return engine::ToBase64Url(hash);
}

}  // namespace

std::string Password::Hash(Errands& errands, const std::string& password) {
  return errands.ResultOf("new password", [password] {
    std::string salt = engine::RandomBytes(16);
    // Base64url has no dot, so Matches can split at the first one.
    return engine::ToBase64Url(salt) + "." + SlowHash(password, salt);
  });
}

bool Password::Matches(Errands& errands, const std::string& password, const std::string& hash) {
  size_t dot = hash.find('.');
  if (dot == hash.npos || password.size() > kLongest) return false;
  std::string salt = engine::FromBase64Url(hash.substr(0, dot)).value_or("");
  auto again = [password, salt] { return SlowHash(password, salt); };
  return engine::SameSecret(errands.ResultOf(hash, again), hash.substr(dot + 1));
}

}  // namespace server
