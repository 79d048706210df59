/*
 * Cuts the payload out of a dotted token, decodes it and reads it as JSON into an identity, and
 * builds the Base64 key description that a login page receives.
 */
#include "game/backend/logins/jwt_parser.h"

#include <stdexcept>

#include "engine/core/json.h"
#include "engine/net/encoding.h"
#include "game/data/text.h"

namespace game {

std::string JwtParser::ExtractJwtData(std::string_view rawData) {
  if (rawData.empty()) return "";
  std::vector<std::string> parts = Split(rawData, '.');
  // A token has three parts, header, payload and signature: "a.b.c" gives b. Text with another
  // number of parts is decoded whole.
  return Base64UrlDecode(engine::UrlDecode(parts.size() == 3 ? parts[1] : rawData));
}

std::optional<IDToken> JwtParser::ReadIdentity(std::string_view rawData) {
  // Text that isn't base64url and JSON that FromJson turns down both end as no identity.
  try {
    IDToken token;
    if (engine::FromJson(ExtractJwtData(rawData), token)) return token;
  } catch (const std::invalid_argument&) {
  }
  return {};
}

std::string JwtParser::Base64UrlDecode(std::string_view input) {
  std::optional<std::string> bytes = engine::FromBase64Url(input);
  if (!bytes) throw std::invalid_argument("Illegal base64url string!");
  return *bytes;
}

std::string JwtParser::Base64UrlEncode(std::string_view bytes) { return engine::ToBase64Url(bytes); }

std::string JwtParser::CreateA128CbcToken(std::string_view key, std::string_view iv) {
  return engine::ToBase64(R"({"keyString":{"alg":"A128CBC","ext":true,"k":")" + std::string(key) +
                          R"(","key_ops":["encrypt","decrypt"],"kty":"oct"},"iv":")" + std::string(iv) +
                          "\"}");
}

}  // namespace game
