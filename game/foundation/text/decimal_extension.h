#pragma once

#include <optional>
#include <string>
#include <string_view>
#include "engine/text/culture.h"

namespace game::Algorithms {

struct DecimalExtension {
  // An amount of money as people of that currency write it; none for an unknown code.
  static std::optional<std::string> FormatCurrency(double amount, std::string_view isoCode) {
    return Culture::FormatCurrency(amount, isoCode);
  }
};

}  // namespace game::Algorithms
