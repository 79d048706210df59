/*
 * Turns an analytics value into text, with one overload for each kind the variant can hold.
 */
#include "platform/analytics/analytics_parameters.h"

#include <charconv>

namespace platform {

std::string TextOf(const AnalyticsValue& value) {
  struct Writer {
    std::string operator()(std::monostate) const { return "null"; }
    std::string operator()(bool on) const { return on ? "True" : "False"; }
    std::string operator()(int number) const { return std::to_string(number); }
    std::string operator()(int64_t number) const { return std::to_string(number); }
    std::string operator()(const std::string& text) const { return text; }
    std::string operator()(double number) const {
      // Without a precision, to_chars writes the shortest digits that read back as the same
      // number, with a point in any locale. That takes 24 characters at most.
      char digits[32];
      return {digits, std::to_chars(digits, std::end(digits), number).ptr};
    }
  };
  return std::visit(Writer{}, value);
}

}  // namespace platform
