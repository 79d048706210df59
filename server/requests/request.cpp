/*
 * Splits a query text into decoded pairs and looks parameters up in them. Need and Number build on
 * Get, which gives an empty text for what is absent, so an absent parameter and an empty one are
 * treated alike. Malformed input ends the request with status 400.
 */
#include "server/requests/request.h"

#include <charconv>

#include "engine/net/encoding.h"
#include "game/data/player/names.h"
#include "game/data/text.h"

namespace server {

// Routes store these texts in JSON, which couldn't be read again with anything but UTF-8 in it.
Request::Query Request::ReadQuery(std::string_view text) {
  Query query;
  // Splitting comes before decoding, so an encoded '&' or '=' stays part of its name or value.
  for (const std::string& pair : game::Split(text, '&')) {
    // The first '=' divides: "a=b=c" has the value "b=c", and a bare "a" has an empty one.
    size_t equals = pair.find('=');
    std::string name = engine::UrlDecode(pair.substr(0, equals));
    std::string value = equals == pair.npos ? "" : engine::UrlDecode(pair.substr(equals + 1));
    if (!game::IsUtf8(name) || !game::IsUtf8(value)) throw Refusal(400, "the query is no UTF-8");
    query.emplace_back(std::move(name), std::move(value));
  }
  return query;
}

std::string Request::Get(std::string_view key) const {
  for (const auto& [name, value] : query)
    if (name == key) return value;
  return "";
}

std::string Request::Need(std::string_view key) const {
  std::string value = Get(key);
  if (value.empty()) throw Refusal(400, std::string(key) + " is missing");
  return value;
}

int Request::Number(std::string_view key, int fallback) const {
  std::string text = Get(key);
  if (text.empty()) return fallback;
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text must be used up: "12a" stops after 12 and is refused.
  if (error != std::errc() || end != text.data() + text.size())
    throw Refusal(400, std::string(key) + " is no number");
  return number;
}

std::vector<std::string> Request::All(std::string_view key) const {
  std::vector<std::string> values;
  for (const auto& [name, value] : query)
    if (name == key) values.push_back(value);
  return values;
}

}  // namespace server
