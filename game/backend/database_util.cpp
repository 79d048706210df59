/*
 * Turns text into AES-CBC bytes and then Base64, and back in the reverse order. Both ways share
 * one derived key and one vector from the build's settings, and a step that fails ends in an empty
 * optional.
 */
#include "game/backend/database_util.h"

#include "engine/core/build_settings.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "engine/text/unicode.h"

namespace game {
namespace {

using engine::BuildSettings;

// Salt and vector count as ASCII: every other letter becomes a question mark.
std::string AsAscii(std::string_view text) {
  // Works by character, not by byte: "aé" has three bytes in UTF-8 but becomes "a?".
  std::string ascii;
  while (!text.empty()) {
    char32_t letter = engine::NextCharacter(text);
    ascii += letter < 0x80 ? static_cast<char>(letter) : '?';
  }
  return ascii;
}

const std::string& PasswordHash() { return BuildSettings::Get("cipherPassword"); }
std::string SaltKey() { return AsAscii(BuildSettings::Get("cipherSalt")); }
std::string IVKey() { return AsAscii(BuildSettings::Get("cipherVector")); }

// Derived with 1000 rounds to 32 bytes, the key length of AES-256. It is computed at the first
// call and then kept, so the settings must be there before that.
const std::string& Key() {
  static const std::string key = engine::Pbkdf2Sha1(PasswordHash(), SaltKey(), 1000, 32);
  return key;
}

}  // namespace

std::optional<std::string> DatabaseUtil::Encrypt(std::string_view text) {
  std::optional<std::string> bytes = engine::AesCbcEncrypt(Key(), IVKey(), text, engine::Padding::Zero);
  if (!bytes) return std::nullopt;
  return engine::ToBase64(*bytes);
}

std::optional<std::string> DatabaseUtil::Decrypt(std::string_view text) {
  std::optional<std::string> bytes = engine::FromBase64(text);
  if (bytes) bytes = engine::AesCbcDecrypt(Key(), IVKey(), *bytes, engine::Padding::Zero);
  // Takes off the zero padding. If nothing but zeros is left, the search gives npos, npos + 1 is
  // 0, and the whole text is erased.
  if (bytes) bytes->erase(bytes->find_last_not_of('\0') + 1);
  return bytes;
}

}  // namespace game
