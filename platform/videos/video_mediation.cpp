/*
 * Plays one rewarded video at a time and reports through static events. ShowRewardedVideo either
 * fires showFailed or starts Play, which puts up a card and waits until it is watched or
 * dismissed. While card_ is set no video is available, which keeps a second one from starting.
 * What has been watched is counted per day in the preferences.
 */
#include "platform/videos/video_mediation.h"

#include "engine/core/preferences.h"
#include "engine/core/scene.h"
#include "platform/analytics/event_log.h"
#include "platform/device.h"
#include "platform/videos/offers/video_offer.h"
#include "platform/videos/video_card.h"

namespace platform {

COMPONENT(VideoMediation);

using namespace engine;

namespace {

constexpr float kRewardDelay = 0.5f;  // seconds, when it comes late

// Whole days since the clock's epoch, rounded down: 36 hours give 1.
int Today() {
  return static_cast<int>(std::chrono::floor<std::chrono::days>(Device::Now()).time_since_epoch().count());
}

// A count left from another day reads as 0, so nothing has to be reset at midnight. The keys use
// the reward's name, so offers with the same reward share a count.
int WatchedToday(const VideoOffer& offer) {
  bool today = Preferences::GetInt("VideoDay_" + offer.rewardName) == Today();
  return today ? Preferences::GetInt("VideoCount_" + offer.rewardName) : 0;
}

void CountWatched(const VideoOffer& offer) {
  // The count goes before the day: with the day written first, yesterday's 5 would pass for
  // today's and become 6 instead of 1.
  Preferences::SetInt("VideoCount_" + offer.rewardName, WatchedToday(offer) + 1);
  Preferences::SetInt("VideoDay_" + offer.rewardName, Today());
  Preferences::Save();
}

}  // namespace

void VideoMediation::Init(const std::string& /*appKey*/) {
  initialized_ = true;
  // Logs consent and segment as they are now, so SetConsent and SetSegment must come before Init
  // to show up here.
  EventLog::Write({.client = kName,
                   .call = "start",
                   .parameters = Share({{"personalised", personalised_}, {"segment", segment_}})});
}

void VideoMediation::SetPaused(bool paused) {
  if (card_) card_->SetEnabled(!paused);
}

void VideoMediation::OnFrame() {
  bool available = IsRewardedVideoAvailable();
  // Fires on a change alone. A playing video counts as one: availability drops while its card is
  // up and returns afterwards.
  if (std::exchange(wasAvailable_, available) != available) availabilityChanged(available);
}

bool VideoMediation::IsRewardedVideoPlacementCapped(const std::string& placementName) const {
  VideoOffer offer = VideoOffer::Of(placementName);
  // With perDay at 3, the fourth video of the day is refused.
  return WatchedToday(offer) >= offer.perDay;
}

void VideoMediation::ShowRewardedVideo(const std::string& placementName) {
  if (!IsRewardedVideoAvailable()) return showFailed({1, "there is no video to show"});
  // Checked before Broken, so a capped placement reports 2 even when videos can't be played.
  if (IsRewardedVideoPlacementCapped(placementName)) return showFailed({2, "no more videos today"});
  if (supply == Supply::Broken) return showFailed({3, "the video can't be played"});
  Play(placementName);
}

Routine VideoMediation::Play(std::string placementName) {
  Object& screen = Object::Instantiate("videos/card");
  Scenes::Keep(screen);
  card_ = screen.Find<VideoCard>();
  // card_ is already set, so a handler that asks finds no other video available.
  opened();
  auto over = [this] { return card_->Watched() || card_->Dismissed(); };
  co_await Until(over);

  // Both are read before the wait and the card's end can change them. A card that ran its full
  // time counts as watched even if it was also dismissed.
  bool watched = card_->Watched(), late = supply == Supply::LateReward;
  // card_ empties with its card, so another video may be available by the time `closed` is heard.
  card_->object().DestroyNow();
  EventLog::Write({.client = kName, .call = watched ? "watched" : "skipped", .name = placementName});
  VideoOffer offer = VideoOffer::Of(placementName);
  Placement placement{placementName, offer.rewardName, offer.rewardAmount};
  // Counted before the reward is told, so that its handlers see the new count when they ask about
  // the cap.
  if (watched) CountWatched(offer);
  if (watched && !late) rewarded(placement);
  closed();
  // A late reward comes half a second after `closed`; one in time comes before it.
  if (!watched || !late) co_return;
  co_await RealSeconds(kRewardDelay);
  rewarded(placement);
}

}  // namespace platform
