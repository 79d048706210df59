#pragma once

#include <optional>
#include <string>

#include "game/foundation/calls/upstairs.h"
#include "game/foundation/flags.h"

namespace game {

// What the foundation asks and tells the statistics.
// TelemetryAnswers answers, in telemetry/telemetry_answers.h.
struct TelemetryCalls {
  virtual ~TelemetryCalls() = default;
  virtual std::optional<Flags::Variables> RemoteFlags() {
    return std::nullopt;
  }  // none before they have come
  virtual void BackgroundReload(int /*seconds*/, const std::string& /*reason*/) {}
};

}  // namespace game
