/*
 * Turns the mediation's video events into one reward at most for each video, and claims from the
 * server what videos earn. A reward waits in `pendingReward_` until its video is closed, and
 * `OnVideoClosed` then announces it. `Async_WatchVideo` shows a video for a screen and listens
 * through the ads event manager for its amount. The fuel claim also brings the time until which
 * `IsVideoAvailable` turns fuel videos down.
 */
#include "game/services/ad_service.h"

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/fuel_for_video.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/foundation/log.h"
#include "game/telemetry/ads/ads_controller.h"
#include "platform/videos/video_mediation.h"

namespace game {

SERVICE(2, AdService);

using platform::VideoMediation;

AdService::AdService(NetworkClient& client) : Service(client) {
  // A reward left over from an earlier video must not be paid when this one closes.
  VideoMediation::opened.Add(client, [this] { pendingReward_.reset(); });
  VideoMediation::rewarded.Add(client, [this](const VideoMediation::Placement& placement) {
    pendingReward_ = {placement.placementName, placement.rewardName, placement.rewardAmount};
    // The reward may come after the video has closed. No further close event would pay it then, so
    // it is paid here.
    if (VideoClosed()) OnVideoClosed();
  });
  VideoMediation::closed.Add(client, [this] { OnVideoClosed(); });
  VideoMediation::showFailed.Add(client, [this](const VideoMediation::Error& error) {
    Log::log("no video: " + error.ToString(), Log::LogType::Ads);
    OnRewardedVideoFailure(error.ToString());
    AnalyticsHit::VideoAdFailure(lastAdAnalyticsPlacement_, lastAdPlacement_, error.code, error.description);
  });
}

void AdService::OnVideoClosed() {
  // Emptied before anything is announced: a second call for the same video finds nothing, and a
  // video closed without a reward ends here.
  std::optional<AdPlacementData> reward = std::exchange(pendingReward_, std::nullopt);
  if (!reward) return;
  Log::log("a video has earned " + std::to_string(reward->rewardAmount) + " " + reward->rewardName,
           Log::LogType::Ads);
  OnRewardedVideoSuccess(*reward);
  AnalyticsHit::VideoAdFinished(lastAdAnalyticsPlacement_, reward->rewardName, reward->rewardAmount,
                                reward->name);
}

bool AdService::Initialized() { return AdsController::Initialized(); }

bool AdService::IsVideoAvailable(const std::string& placement) {
  const bool forFuel = placement == FUEL_LOW_VIDEO_PLACEMENT || placement == OUT_OF_FUEL_VIDEO_PLACEMENT;
  // Only the two fuel placements wait for the server's time. With `nextFuelVideo_` at 5000 they
  // are refused at 4999 and pass from 5000 on, if the wrapper has a video. At its initial 0 it
  // holds nothing back.
  if (forFuel && Instance() && DataContext::Current().Now() < Instance()->nextFuelVideo_) return false;
  const IAdsWrapper* wrapper = AdsController::GetAdsWrapper();
  return wrapper && wrapper->IsRewardedVideoAvailable(placement);
}

bool AdService::VideoClosed() {
  const IAdsWrapper* wrapper = AdsController::GetAdsWrapper();
  return wrapper && wrapper->IsVideoClosed();
}

AnalyticsHit::AdPlacement AdService::LastAdAnalyticsPlacement() {
  return Instance() ? Instance()->lastAdAnalyticsPlacement_ : AnalyticsHit::AdPlacement::Undefined;
}

void AdService::ShowRewardedVideo(AnalyticsHit::AdPlacement analyticsPlacement,
                                  const std::string& videoPlacement) {
  if (!Instance()) return;
  // Both are noted before the video is shown, because the failure handler reports them and its
  // error doesn't name the placement.
  Instance()->lastAdAnalyticsPlacement_ = analyticsPlacement;
  Instance()->lastAdPlacement_ = videoPlacement;
  Log::log("a video for " + videoPlacement, Log::LogType::Ads);
  if (IAdsWrapper* wrapper = AdsController::GetAdsWrapper())
    wrapper->ShowRewardedVideo(analyticsPlacement, videoPlacement);
}

Routine AdService::Async_WatchVideo(Component& screen, AnalyticsHit::AdPlacement analyticsPlacement,
                                    std::string videoPlacement, std::function<void(int)> rewarded) {
  constexpr float kLateReward = 2;  // real seconds that some services take to tell it
  IAdsEventManager* events = AdsController::GetAdsEventManager();
  if (!events) co_return;
  auto stopListening = [events, &screen] {
    events->UnsubscribeOnRewardVideoWatched(screen);
    events->UnsubscribeOnRewardVideoFailed(screen);
  };
  // Drops what an earlier run for the same screen may have left behind, so that one video isn't
  // heard twice.
  stopListening();
  // Shared with the handler, which the event manager holds: it can still write here if this
  // routine has been dropped while waiting.
  auto earned = std::make_shared<std::optional<int>>();
  events->SubscribeOnRewardVideoWatched(screen, [earned, videoPlacement](const AdPlacementData& reward) {
    if (reward.GetPlacementName() == videoPlacement) *earned = reward.GetRewardAmount();
  });
  auto failed = std::make_shared<bool>(false);
  events->SubscribeOnRewardVideoFailed(screen, [failed](const std::string&) { *failed = true; });
  ShowRewardedVideo(analyticsPlacement, videoPlacement);
  co_await Until(VideoClosed);
  auto told = [earned, failed] { return earned->has_value() || *failed; };
  // Ends at once if the result came before the close. Otherwise a reward 1.5 seconds after it
  // still counts, while one after 3 seconds finds nobody listening.
  co_await Until(told, kLateReward);
  stopListening();
  // Tests whether a reward came, not its size: an amount of 0 is passed on too. After a failure or
  // a timeout `rewarded` isn't called.
  if (*earned) rewarded(**earned);
}

// The answers are booked by the requests' handlers: what the server has paid arrives even if the screen has
// gone.
Routine AdService::Async_ClaimFuelForVideo(RunsOn, int amount, std::function<void()> callback) {
  std::string url = Url("/api/ad/fuel", {{"amount", std::to_string(amount)}});
  RequestEntry::Handler refuel = [url, amount](const std::string& text) {
    FuelForVideo answer;
    PlayerData* player = DataContext::Current().player;
    if (!player || !ReadAnswer(text, answer, NetworkErrorCodes::PlayerData, url)) return;
    // Must be read before the answer changes the tank, as the gain is worked out from the
    // difference.
    int before = Fuel::GetCurrentFuelValue().fuelLeft;
    player->fuel.UpdateFromResponse(answer);
    if (Instance()) Instance()->nextFuelVideo_ = answer.nextVideo;
    // Only fuel that has really arrived is reported, and never more than the video's amount. With
    // an amount of 3, a tank going from 8 to 10 reports 2, one going from 8 to 12 reports 3, and
    // an unchanged one nothing.
    int gained = std::min(amount, Fuel::GetCurrentFuelValue().fuelLeft - before);
    if (gained > 0)
      AnalyticsHit::InventoryModified("FUEL", gained, ItemSource::Fuel, KEY_PURCHASETYPE_WATCH_AD, "Ad");
  };
  Request request = Network().SendPost(url, "", refuel);
  co_await Succeeded(request);
  if (callback) callback();
}

Routine AdService::Async_GetRewardsForAd(RunsOn, RewardAdPlacement placementData,
                                         std::function<void(const PurchaseResponse&)> callback) {
  // Without a wrapper `VideoClosed` stays false, so its absence has to end the wait as well.
  auto noVideoPlays = [] { return VideoClosed() || !AdsController::GetAdsWrapper(); };
  co_await Until(noVideoPlays);
  Query query = {{"location", placementData.location},
                 {"adPlacement", placementData.adPlacement},
                 {"identifier", placementData.identifier}};
  std::string url = Url("/api/ad/reward", query);
  // Filled by the request's handler and read by the callback below. Sharing it keeps it alive for
  // the handler even if this routine is gone by then.
  auto answer = std::make_shared<PurchaseResponse>();
  RequestEntry::Handler book = [url, answer](const std::string& text) {
    if (!ReadAnswer(text, *answer, NetworkErrorCodes::PurchaseData, url)) return;
    LootboxRewardsHandler::Hook_RaceRewardAdLootbox(*answer);
  };
  Request request = Network().SendPost(url, "", book);
  co_await Succeeded(request);
  if (callback) callback(*answer);
}

}  // namespace game
