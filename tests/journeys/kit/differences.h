#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/core/type.h"

namespace journeys {

// Where those fields of two records differ, a line each: "currencies.SOFT_CURRENCY: 250 here, 100 there". The
// order of maps and of lists of plain values doesn't count, and what is absent equals what is zero or empty.
std::string Differences(const engine::Type& type, std::span<const std::string_view> fields, void* here,
                        void* there);

}  // namespace journeys
