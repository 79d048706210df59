/*
 * Queues each screen view once per property and sends the queues from one routine. InitializeSdk
 * builds the common part of the query and sets the property ids, and StartTracking starts the
 * loop; views that come before the query exists are ignored. Each property has its own queue and
 * at most one request under way, so a failure at one doesn't hold up the other's views.
 */
#include "game/telemetry/clients/trakken_wrapper.h"

#include "engine/core/time.h"
#include "engine/net/encoding.h"
#include "engine/net/http.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/foundation/build_info.h"
#include "game/telemetry/clients/analytics_app_keys.h"
#include "game/telemetry/consents.h"
#include "game/telemetry/telemetry_upstairs.h"
#include "platform/device.h"

namespace game {

// The routines work on this object and its endpoints, so they are stopped before the members go
// away.
TrakkenWrapper::~TrakkenWrapper() {
  running_.Stop();
  for (EventEndpoint& endpoint : endPoints_) endpoint.sending.Stop();
}

void TrakkenWrapper::InitializeSdk() {
  TrakkenWrapper* self = Instance();
  if (!self) return;
  self->CreateBaseQuery();
  self->endPoints_[0].id = AnalyticsAppKeys::TrakkenLocalPropertyId();
  self->endPoints_[1].id = AnalyticsAppKeys::TrakkenGlobalPropertyId();
}

void TrakkenWrapper::CreateBaseQuery() {
  const PlayerData* player = DataContext::Current().player;
  const std::pair<const char*, std::string> values[] = {
      {"cid", player ? player->id : ""},
      {"aip", "1"},  // the collector is to forget the player's network address
      {"an", "vantora-vale"},
      {"av", BuildInfo::Version()},
      {"aid", "com.kelvora.zelt"},
      {"aiid", platform::Device::Installer()},
      {"ds", "app"},
      {"cd1", "kelvora-games"},
      {"cd2", "en"},
      {"cd3", "int"},
      {"cd4", "vantora-vale"},
      {"cd5", "app"},
      {"cd6", "on-site"},
      {"cd124", "Android"}};
  // Assigned, not appended, so a repeated InitializeSdk starts the query afresh with the current
  // player.
  baseQuery_ = "/collect?v=1";
  for (const auto& [key, value] : values) baseQuery_ += "&" + std::string(key) + "=" + UrlEncode(value);
}

void TrakkenWrapper::StartTracking() {
  TrakkenWrapper* self = Instance();
  // A second call while the loop runs changes nothing. After the loop has ended for lack of
  // consent, a new call starts it again.
  if (self && self->running_.Done()) self->running_ = self->task_SendAnalytics();
}

void TrakkenWrapper::Event_ScreenView(std::string_view screenName) {
  TrakkenWrapper* self = Instance();
  if (!self || self->baseQuery_.empty() || !Consents::TrackenAnalyticsEnabled()) return;
  // A queue with 1000 views takes no more: the new view is dropped and the older ones stay.
  for (EventEndpoint& endpoint : self->endPoints_)
    if (endpoint.eventList.size() < kLongestQueue)
      endpoint.eventList.push_back({std::string(screenName), Time::unscaledNow});
}

Routine TrakkenWrapper::task_SendAnalytics() {
  while (Consents::TrackenAnalyticsEnabled()) {
    for (EventEndpoint& endpoint : endPoints_) {
      // Consent is asked again here because the pause after the first endpoint's request gives the
      // player time to withdraw it.
      if (endpoint.sending.Running() || endpoint.eventList.empty() || !Consents::TrackenAnalyticsEnabled())
        continue;
      endpoint.sending = task_SendOneEvent(&endpoint);
      co_await RealSeconds(kPause);
    }
    // Without this wait the loop would never give up control while both queues are empty or busy.
    co_await NextFrame();
  }
  // Reached when consent is gone: requests under way are stopped and waiting views are thrown
  // away, not kept for a later yes.
  for (EventEndpoint& endpoint : endPoints_) {
    endpoint.sending.Stop();
    endpoint.eventList.clear();
  }
}

Routine TrakkenWrapper::task_SendOneEvent(EventEndpoint* endpoint) {
  const Event& view = endpoint->eventList.front();
  // Age of the view in real milliseconds: queued at 10.0 s and sent at 12.5 s gives 2500. It is
  // worked out anew at each attempt, so a repeated view still reports its true age.
  auto waited = static_cast<int64_t>((Time::unscaledNow - view.queueTime) * 1000);
  HttpRequest request{.url = Upstairs<BackendCalls>().ServerAddress() + baseQuery_ +
                             "&t=screenview&cd=" + UrlEncode(view.screenName) +
                             "&qt=" + std::to_string(waited) + "&tid=" + UrlEncode(endpoint->id),
                      .method = "POST",
                      .timeout = REQUEST_TIMEOUT};
  auto call = HttpCall::Send(request);
  auto ended = [call] { return call->done(); };
  co_await Until(ended);
  int status = call->response().status;
  // Only a 2xx status removes the view. With a 503, for example, it stays at the front and the
  // loop sends it again, which keeps the order.
  if (status >= 200 && status <= 299) endpoint->eventList.pop_front();
}

}  // namespace game
