#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/data/player/identity_token.h"

namespace game {

// Reads identity tokens, without examining their signature: that is the game server's part. Also describes
// the key for the answer of a login page.
struct JwtParser {
  static std::string ExtractJwtData(std::string_view rawData);  // the payload; "" for no token
  static std::optional<IDToken> ReadIdentity(std::string_view rawData);

  // Throws std::invalid_argument for what is none.
  static std::string Base64UrlDecode(std::string_view input);
  static std::string Base64UrlEncode(std::string_view bytes);

  // Key and vector as Base64Url texts.
  static std::string CreateA128CbcToken(std::string_view key, std::string_view iv);
};

}  // namespace game
