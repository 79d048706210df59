/*
 * Turns byte strings into hashes, keys, ciphertext and random bytes through OpenSSL. Result
 * strings are sized first and then written in place, with In and Out casting between char and the
 * library's unsigned char. Both AES directions end in RunAes, which answers none on failure, while
 * RandomBytes throws, and NewGuid is built on it.
 */
#include "engine/net/crypto.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

#include <memory>
#include <stdexcept>

#include "engine/net/encoding.h"

namespace engine {
namespace {

const unsigned char* In(std::string_view bytes) {
  return reinterpret_cast<const unsigned char*>(bytes.data());
}
unsigned char* Out(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

std::optional<std::string> RunAes(bool encrypt, std::string_view key, std::string_view iv,
                                  std::string_view bytes, Padding padding) {
  // 16 bytes is AES's block size, which the iv must match. The key's size also picks the cipher
  // below.
  if ((key.size() != 16 && key.size() != 32) || iv.size() != 16) return std::nullopt;
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                          &EVP_CIPHER_CTX_free);
  const EVP_CIPHER* cipher = key.size() == 16 ? EVP_aes_128_cbc() : EVP_aes_256_cbc();
  // Leaves a block of room beyond the input, because Pkcs7 adds 1 to 16 bytes: 16 bytes of text
  // become 32.
  std::string result(bytes.size() + 16, '\0');
  int begun = 0, ended = 0;
  // Stops at the first step that fails. The final step reports damaged Pkcs7 padding when
  // decrypting and, with padding off, an input that isn't whole blocks.
  if (!EVP_CipherInit_ex(context.get(), cipher, nullptr, In(key), In(iv), encrypt) ||
      !EVP_CIPHER_CTX_set_padding(context.get(), padding == Padding::Pkcs7) ||
      !EVP_CipherUpdate(context.get(), Out(result), &begun, In(bytes), static_cast<int>(bytes.size())) ||
      !EVP_CipherFinal_ex(context.get(), Out(result) + begun, &ended))
    return std::nullopt;
  result.resize(static_cast<size_t>(begun + ended));
  return result;
}

}  // namespace

std::string Sha256(std::string_view bytes) {
  std::string hash(SHA256_DIGEST_LENGTH, '\0');
  SHA256(In(bytes), bytes.size(), Out(hash));
  return hash;
}

std::string Sha256Hex(std::string_view bytes) { return ToHex(Sha256(bytes)); }

std::string HmacSha256(std::string_view key, std::string_view bytes) {
  std::string hash(SHA256_DIGEST_LENGTH, '\0');
  HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), In(bytes), bytes.size(), Out(hash), nullptr);
  return hash;
}

std::string Pbkdf2Sha1(std::string_view password, std::string_view salt, int rounds, size_t length) {
  std::string key(length, '\0');
  PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), In(salt),
                    static_cast<int>(salt.size()), rounds, EVP_sha1(), static_cast<int>(length), Out(key));
  return key;
}

std::optional<std::string> AesCbcEncrypt(std::string_view key, std::string_view iv, std::string_view bytes,
                                         Padding padding) {
  if (padding == Padding::Pkcs7) return RunAes(true, key, iv, bytes, padding);
  std::string filled(bytes);
  // Rounds up to whole blocks: 17 bytes become 32, 16 stay 16. Nothing records how many zeros were
  // added, so whoever decrypts has to know the real length.
  filled.resize((bytes.size() + 15) / 16 * 16, '\0');
  return RunAes(true, key, iv, filled, padding);
}

std::optional<std::string> AesCbcDecrypt(std::string_view key, std::string_view iv, std::string_view bytes,
                                         Padding padding) {
  return RunAes(false, key, iv, bytes, padding);
}

bool SameSecret(std::string_view a, std::string_view b) {
  // The sizes must match first, since CRYPTO_memcmp reads a.size() bytes from both.
  return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

std::string RandomBytes(size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(Out(bytes), static_cast<int>(count)) != 1)
    throw std::runtime_error("no random numbers to be had");
  return bytes;
}

std::string NewGuid() {
  std::string bytes = RandomBytes(16);
  // Only the upper half of the byte is replaced: 0xab becomes 0x4b.
  bytes[6] = static_cast<char>((bytes[6] & 0x0f) | 0x40);  // version 4: random
  // The top two bits become 10, so the fourth group begins with 8, 9, a or b.
  bytes[8] = static_cast<char>((bytes[8] & 0x3f) | 0x80);
  std::string guid = ToHex(bytes);
  // The places count the dashes already put in, so they must go in ascending order. The 32 digits
  // become 36 characters.
  for (size_t at : {8, 13, 18, 23}) guid.insert(at, "-");
  return guid;
}

}  // namespace engine
