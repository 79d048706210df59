#pragma once

#include <optional>
#include <string>
#include <string_view>

// Bytes as text and back. Bytes travel as std::string everywhere in this folder. What can't be read gives
// none.
namespace engine {

std::string ToHex(std::string_view bytes);  // lower case
std::optional<std::string> FromHex(std::string_view text);

std::string ToBase64(std::string_view bytes);  // padded with "="
std::optional<std::string> FromBase64(std::string_view text);
std::string ToBase64Url(std::string_view bytes);  // "-" and "_", no padding
std::optional<std::string> FromBase64Url(std::string_view text);

// For one value of a query or one part of a path: all but letters, digits and "-_.~" as %XX.
std::string UrlEncode(std::string_view text);
std::string UrlDecode(std::string_view text);  // "+" is a blank; a damaged %XX stays as it stands

}  // namespace engine
