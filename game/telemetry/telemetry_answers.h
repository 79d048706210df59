/*
 * Answers foundation's telemetry calls: the remote flags come from AnalyticsService, or as nullopt
 * until its variables are ready, and a background reload is passed on to AnalyticsHit.
 */
#pragma once

#include "game/foundation/calls/telemetry_calls.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

struct TelemetryAnswers : TelemetryCalls {
  std::optional<Flags::Variables> RemoteFlags() override {
    if (!AnalyticsService::AreVariablesReady()) return std::nullopt;
    return AnalyticsService::GetVariable<Flags::Variables>("GAME_FLAGS");
  }
  void BackgroundReload(int seconds, const std::string& reason) override {
    AnalyticsHit::BackgroundReload(seconds, reason);
  }
};

}  // namespace game
