#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/data/data_context.h"
#include "game/data/markup.h"

// Short ways for the rules of this folder to ask the current context for texts, colours and sprites.
namespace game {

inline std::string Localize(std::string_view key) { return DataContext::Current().FindText(key); }
inline std::string Localize(std::string_view key, const std::vector<std::string>& arguments) {
  return FormatText(Localize(key), arguments);
}
inline std::string LocalizeOr(std::string_view key, std::string_view withoutKey) {
  return key.empty() ? std::string(withoutKey) : Localize(key);
}
inline engine::Color BankColor(std::string_view id) { return DataContext::Current().FindColor(id); }
inline std::string BankSprite(std::string_view id) { return DataContext::Current().calls->FindSprite(id); }

}  // namespace game
