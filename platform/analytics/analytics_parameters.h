#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <variant>

#include "engine/core/ordered_map.h"

namespace platform {

// A value keeps its kind on the way to the statistics services, since each of them writes the kinds in its
// own way. std::monostate is "null".
using AnalyticsValue = std::variant<std::monostate, bool, int, int64_t, double, std::string>;

struct AnalyticsParameters : engine::OrderedMap<std::string, AnalyticsValue> {
  using OrderedMap::OrderedMap;
};

// The events of one happening, and all clients that get them, share one set. Null: no parameters at all.
using SharedParameters = std::shared_ptr<const AnalyticsParameters>;

inline SharedParameters Share(AnalyticsParameters parameters) {
  return std::make_shared<const AnalyticsParameters>(std::move(parameters));
}

// "null", "True", "42", "4.99", whatever the device's language.
std::string TextOf(const AnalyticsValue& value);

}  // namespace platform
