#pragma once

#include <optional>
#include <string>

#include "platform/analytics/analytics_parameters.h"

namespace game {

using platform::AnalyticsParameters;
using platform::AnalyticsValue;
using platform::SharedParameters;

// Something that happened, as every client of the statistics gets it.
struct AnalyticsEvent {
  std::string eventId;
  std::optional<double> value;  // none is not 0
  std::string strValue;         // the info; empty: none
  SharedParameters data;
};

}  // namespace game
