/*
 * Takes events from the game and passes them to the statistics clients. Events go into a static
 * queue, even before the component exists; task_StartTracking waits for the clients and sets
 * trackingStarted_, and from then on the send loop takes one event at a time to Event_Impl, which
 * hands it to four of the clients. Attributes go another way: they gather in a map until the
 * engagement client runs, then go to it directly. A client that doesn't start in time turns event
 * sending off for good.
 */
#include "game/telemetry/analytics/analytics_service.h"

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/foundation/build_info.h"
#include "game/foundation/flags.h"
#include "game/foundation/log.h"
#include "game/foundation/settings.h"
#include "game/telemetry/analytics/skad_network_helper.h"
#include "game/telemetry/clients/adjust_wrapper.h"
#include "game/telemetry/clients/apps_flyer_wrapper.h"
#include "game/telemetry/clients/facebook_wrapper.h"
#include "game/telemetry/clients/firebase_wrapper.h"
#include "game/telemetry/clients/leanplum_wrapper.h"
#include "game/telemetry/clients/trakken_wrapper.h"
#include "game/telemetry/consents.h"
#include "game/telemetry/hits/hit.h"
#include "game/telemetry/telemetry_upstairs.h"

namespace game {

COMPONENT(AnalyticsService);

// They outlast reloads, and do nothing until they are initialised.
struct AnalyticsService::Clients {
  explicit Clients(Component& host) : engagement(host), webAnalytics(host) {}
  LeanplumWrapper engagement;
  TrakkenWrapper webAnalytics;
  FirebaseWrapper suite;
  AppsFlyerWrapper firstAttribution;
  AdjustWrapper secondAttribution;
  FacebookWrapper social;
};

AnalyticsService::AnalyticsService() = default;
AnalyticsService::~AnalyticsService() = default;

// The first component to be created owns the clients; a later one leaves instance_ alone, and
// OnDestroyed ignores it for the same reason.
void AnalyticsService::OnCreated() {
  if (instance_) return;
  instance_ = this;
  clients_ = std::make_unique<Clients>(*this);
}

void AnalyticsService::OnDestroyed() {
  if (instance_ != this) return;
  sendLoop_.Stop();
  // The queue, the attributes and the counters are static and would otherwise carry over to the
  // next instance.
  clients_.reset();
  bufferedEvents_.clear();
  bufferedAttributes_.clear();
  cachedBrandImpressions_ = 0;
  owned_ = {};
}

void AnalyticsService::SetIdentifiers() {
  const PlayerData* player = DataContext::Current().player;
  if (!player) return;
  LeanplumWrapper::SetUserId(player->id);
  FirebaseWrapper::SetUserId(player->id);
  FirebaseWrapper::SetCustomKey("deviceId", Upstairs<BackendCalls>().DeviceId());
  AppsFlyerWrapper::SetUserId(player->id);
}

// Two clients are set up here without a consent check; for Firebase the performance consent comes
// in later, as the argument of StartTracking.
void AnalyticsService::InitSDKs() {
  if (Consents::AppsflyerEnabled()) AppsFlyerWrapper::InitializeSdk();
  LeanplumWrapper::InitializeSdk();
  if (Consents::TrackenAnalyticsEnabled()) TrakkenWrapper::InitializeSdk();
  if (Consents::AdjustEnabled()) AdjustWrapper::InitializeSdk();
  FirebaseWrapper::Initialize();
}

Routine AnalyticsService::Async_StartAnalyticsTracking(Component&) {
  if (!instance_) co_return;
  instance_->start_.Stop();  // one from before a reload may still be waiting
  // The local copy keeps hold of the routine being awaited, even when a later call puts another
  // one into start_.
  Routine start = instance_->start_ = instance_->task_StartTracking();
  co_await start;
}

Routine AnalyticsService::task_StartTracking() {
  Routine engagement = task_AwaitClient(LeanplumWrapper::Running, [this] { OnEngagementStarted(); });
  // Stays empty without the marketing consent, and the wait below relies on an empty routine
  // counting as done.
  Routine attribution;
  if (Consents::MarketingSdksEnabled())
    attribution = task_AwaitClient(AppsFlyerWrapper::Running, AppsFlyerWrapper::StartTracking);
  if (Consents::FunctionalitySdksEnabled()) FacebookWrapper::StartTracking();
  bool performance = Consents::PerformanceSdksEnabled();
  FirebaseWrapper::StartTracking(performance && !Flags::IsFlagEnabled(Flags::DisableFirebaseEvents));
  if (performance) TrakkenWrapper::StartTracking();
  auto started = [engagement, attribution] { return engagement.Done() && attribution.Done(); };
  // Both waits run side by side, so the start takes at most about 60 seconds and not 120. A client
  // that timed out also ends its wait, so this point is reached in either case.
  co_await Until(started);

  trackingStarted_ = true;
  Log::log("events are sent from now on, " + std::to_string(bufferedEvents_.size()) + " are waiting",
           Log::LogType::Analytics);
  // This only joins the queue, so events buffered earlier in the boot are sent before AppStart.
  TrackAppStart();
  AnalyticsHit::DeviceAnalytics();
  AnalyticsHit::CurrentPlatform();
  RefreshBikeAndSkinsCache();
  UpdatePlayerReputationsAttributes();
  auto shopReady = [] { return Upstairs<ServiceFacts>().PurchasesInitialized(); };
  // The result is ignored on purpose of the flow: after the time-out the attributes go out even if
  // the shop isn't ready.
  co_await Until(shopReady, START_TIME_OUT);
  SendGeneralAttributes();
}

// Calls started only if the client runs within the time-out. Otherwise it empties the queue and
// sets analyticsDisabled_; the send loop still runs, but Event_Impl then drops whatever it is
// given.
Routine AnalyticsService::task_AwaitClient(bool (*running)(), std::function<void()> started) {
  bool runs = co_await Until(running, START_TIME_OUT);
  if (runs) co_return started();
  Log::Warning("AnalyticsService", "a client has not started, so nothing is reported any more");
  analyticsDisabled_ = true;
  bufferedEvents_.clear();
}

void AnalyticsService::OnEngagementStarted() {
  // Must be set before UpdateAttributes is called, which would otherwise put the waiting
  // attributes back into the buffer.
  leanplumStarted_ = true;
  if (!bufferedAttributes_.empty()) UpdateAttributes(std::exchange(bufferedAttributes_, {}));
  // A reload has put the flags back to the record's.
  if (AreVariablesReady()) VariablesChanged();
}

Routine AnalyticsService::Async_StartSendingBufferedEvents(Component& host) {
  if (!instance_) return {};
  // Two loops on the same queue would send at twice the pace.
  instance_->sendLoop_.Stop();
  return instance_->sendLoop_ = task_SendBufferedEvents(host);
}

Routine AnalyticsService::task_SendBufferedEvents(Component&) {
  auto tracking = [] { return instance_->trackingStarted_; };
  co_await Until(tracking);
  while (true) {
    if (!bufferedEvents_.empty()) {
      BufferedEvent event = std::move(bufferedEvents_.front());
      bufferedEvents_.pop_front();
      instance_->Event_Impl(event, {});
    }
    // The pause follows an empty look as well. At 0.2 seconds an event, a full queue of 1000 takes
    // about 200 seconds to drain.
    co_await RealSeconds(EVENT_SENDING_TIMEOUT);
  }
}

void AnalyticsService::BufferAnalyticsEvent(std::string eventName, std::optional<double> value,
                                            std::string strValue, SharedParameters data) {
  BufferedEvent event{std::move(eventName), value, std::move(strValue), std::move(data)};
  // Listeners hear of an event before it is queued, so they also get those that are pushed out
  // later. With 1000 waiting, the next one drops the front and the length stays 1000.
  OnEventBuffered(event);
  if (bufferedEvents_.size() >= kLongestQueue) bufferedEvents_.pop_front();
  bufferedEvents_.push_back(std::move(event));
}

void AnalyticsService::SendAnalyticsEventInstant(const AnalyticsEvent& event,
                                                 const std::function<void()>& callback) {
  if (instance_) instance_->Event_Impl(event, callback);
}

// The callback comes after all four calls, and it means handed over, not delivered. Adjust gets
// the id alone, without value or data.
void AnalyticsService::Event_Impl(const AnalyticsEvent& event, const std::function<void()>& callback) {
  if (analyticsDisabled_) return;
  LeanplumWrapper::TrackEvent(event);
  FirebaseWrapper::TrackEvent(event);
  AppsFlyerWrapper::TrackEvent(event);
  AdjustWrapper::TrackEvent(event.eventId);
  if (callback) callback();
}

void AnalyticsService::TrakkenScreenView(std::string_view screenName) {
  TrakkenWrapper::Event_ScreenView(screenName);
}

void AnalyticsService::SKAdNetworkAnalytics() { SKAdNetworkHelper::CheckAndReportAll(); }

void AnalyticsService::UpdateAttributes(AnalyticsParameters attributes) {
  if (instance_ && instance_->leanplumStarted_)
    return LeanplumWrapper::SetUserAttributes(std::move(attributes));
  // The latest value of a name wins, so a long wait doesn't pile up old ones.
  for (auto& [name, value] : attributes) bufferedAttributes_[name] = std::move(value);
}

void AnalyticsService::UpdatePlayerReputationsAttributes() {
  const PlayerData* player = DataContext::Current().player;
  if (!player) return;
  const ReputationTrack& track = player->reputationTrack;
  UpdateAttributes({{"reputation", track.playerReputation}, {"league", track.league}});
}

// Later entries replace earlier ones of the same name, so a setting named like a player attribute
// would hide it, and the balances written last win over both.
void AnalyticsService::SendGeneralAttributes() {
  const PlayerData* player = DataContext::Current().player;
  if (!player) return;
  BackendCalls& backend = Upstairs<BackendCalls>();
  AnalyticsParameters attributes = GetPlayerAnalyticsData().GetParams();
  attributes["player_name"] = player->playerName;
  attributes["device_id"] = backend.DeviceId();
  attributes["logged_in"] = backend.LoggedIn();
  attributes["logged_in_last_session"] = Hit::NameOf(backend.StoredLoginMethod());
  attributes["current_platform"] = static_cast<int>(PlatformHelper::CurrentPlatform);
  for (const auto& [name, value] : Settings::CurrentValues()) attributes[name] = value;
  PlayerBalanceStats(attributes);
  UpdateAttributes(std::move(attributes));
}

}  // namespace game
