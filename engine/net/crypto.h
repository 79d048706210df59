#pragma once

#include <optional>
#include <string>
#include <string_view>

// Hashes, signatures and ciphers. Keys and results are bytes in a std::string.
namespace engine {

std::string Sha256(std::string_view bytes);
std::string Sha256Hex(std::string_view bytes);  // 64 lower-case digits
std::string HmacSha256(std::string_view key, std::string_view bytes);
std::string Pbkdf2Sha1(std::string_view password, std::string_view salt, int rounds, size_t length);

// How the last block is filled up. Zero leaves whole blocks alone, and decrypting keeps its zeros.
enum class Padding { Zero, Pkcs7 };

// AES in CBC mode with a key of 16 or 32 bytes and 16 bytes of `iv`. None when a length or the padding is
// wrong.
std::optional<std::string> AesCbcEncrypt(std::string_view key, std::string_view iv, std::string_view bytes,
                                         Padding padding);
std::optional<std::string> AesCbcDecrypt(std::string_view key, std::string_view iv, std::string_view bytes,
                                         Padding padding);

// Compares in a time that doesn't tell where the texts differ.
bool SameSecret(std::string_view a, std::string_view b);

std::string RandomBytes(size_t count);  // good enough for keys
std::string NewGuid();                  // "0f8fad5b-d9cb-469f-a165-70867728950e"

}  // namespace engine
