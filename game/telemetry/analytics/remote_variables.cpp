// The part of AnalyticsService that reads the remote variables and applies those that tune other subjects.
#include "game/data/data_constants.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/device/background_helper.h"
#include "game/foundation/flags.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/clients/leanplum_wrapper.h"
#include "game/telemetry/telemetry_upstairs.h"

namespace game {

template <class T>
T AnalyticsService::GetVariable(std::string_view id) {
  return std::get<T>(LeanplumWrapper::GetVariable(id));
}
template int AnalyticsService::GetVariable<int>(std::string_view);
template std::string AnalyticsService::GetVariable<std::string>(std::string_view);
template AnalyticsService::Table AnalyticsService::GetVariable<AnalyticsService::Table>(std::string_view);

bool AnalyticsService::AreVariablesReady() { return LeanplumWrapper::AreVariablesReady(); }

void AnalyticsService::ForceContentUpdate() { LeanplumWrapper::ForceContentUpdate(); }

void AnalyticsService::VariablesChanged() {
  if (instance_ && instance_->variablesRun_.Done())
    instance_->variablesRun_ = instance_->task_VariablesChanged();
}

Routine AnalyticsService::task_VariablesChanged() {
  // In the middle of a reload there is neither a record for the flags nor a session for the requests.
  auto ready = [] { return AreVariablesReady() && BootState::allLoaded; };
  co_await Until(ready);
  Flags::UpdateFlagsFromVariables();
  OnVariablesChanged();
  Upstairs<BackendCalls>().SetNetworkVariables(GetVariable<int>(KEY_NETWORK_TIMEOUT),
                                               GetVariable<int>("NETWORK_RETRY_COUNT"));
  BackgroundHelper::SetRestartThresholdTime(GetVariable<int>("BACKGROUND_REFRESH_TIME"));
  Upstairs<ServiceFacts>().RefreshShopData();
  Upstairs<BackendCalls>().UpdateMatchmakingGroup();
}

}  // namespace game
