#pragma once

#include <random>
#include <string>
#include <string_view>

// Damages texts and bytes the same way in every run.
class Garbage {
 public:
  explicit Garbage(uint32_t seed) : random_(seed) {}

  size_t Below(size_t end) { return end ? random_() % end : 0; }

  std::string Damage(std::string text) {
    for (size_t times = 1 + Below(3); times > 0; --times) DamageOnce(text);
    return text;
  }

 private:
  void DamageOnce(std::string& text) {
    static constexpr std::string_view kOddPieces[] = {
        "-1",      "0",     "2147483648", "-9223372036854775809",
        "1e999",   "NaN",   "null",       "{}",
        "[]",      "\"\"",  "\xff\xfe",   "%00",
        "\\ud800", "'; --", "../../",     "\r\nX: y"};
    size_t at = Below(text.size() + 1), length = Below(std::min<size_t>(text.size() - at, 12) + 1);
    switch (Below(7)) {
      case 0:
        text.resize(at);
        break;
      case 1:
        text.erase(at, length);
        break;
      case 2:
        text.insert(at, text.substr(at, length));
        break;
      case 3:
        if (at < text.size()) text[at] = static_cast<char>(Below(256));
        break;
      case 4:
        text.replace(at, length, kOddPieces[Below(std::size(kOddPieces))]);
        break;
      case 5:
        ReplaceNumber(text, at);
        break;
      case 6:
        text.insert(at, std::string(Below(20) == 0 ? 5000 : 8, "[{\"0"[Below(4)]));
        break;
    }
  }

  // Whole numbers are what rules calculate with.
  void ReplaceNumber(std::string& text, size_t from) {
    size_t at = text.find_first_of("0123456789", from);
    if (at == text.npos) return;
    size_t end = text.find_first_not_of("0123456789", at);
    static constexpr std::string_view kNumbers[] = {"-1",         "0",           "1",           "65536",
                                                    "2147483647", "-2147483648", "99999999999", "0.5"};
    text.replace(at, (end == text.npos ? text.size() : end) - at, kNumbers[Below(std::size(kNumbers))]);
  }

  std::mt19937 random_;
};
