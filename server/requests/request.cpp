#include "server/requests/request.h"

#include <charconv>

namespace server {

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
