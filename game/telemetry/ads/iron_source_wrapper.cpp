/*
 * Starts the rewarded video service once the boot has loaded and the player's consent is known,
 * and sets up again after a reload. A show request switches off the background check, holds the
 * back key and tells the audio, then hands over to the mediation. Its closed and showFailed events
 * both lead to CloseVideo, which undoes all of that. IsVideoClosed is how a caller learns that the
 * video is over.
 */
#include "game/telemetry/ads/iron_source_wrapper.h"

#include "engine/core/object.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/audio_calls.h"
#include "game/foundation/device/background_helper.h"
#include "game/foundation/device/framerate_limiter.h"
#include "game/foundation/flags.h"
#include "game/telemetry/clients/analytics_app_keys.h"
#include "game/telemetry/consents.h"

namespace game {

COMPONENT(IronSourceWrapper);

using platform::VideoMediation;

void IronSourceWrapper::Initialize() {
  mediation_ = object().Add<VideoMediation>();
  VideoMediation::closed.Add(*this, [this] { CloseVideo(); });
  VideoMediation::showFailed.Add(*this, [this](const auto&) { CloseVideo(); });
  task_Initialize();
}

// Each boot may bring another answer of the player, and other flags.
Routine IronSourceWrapper::task_Initialize() {
  // allLoaded comes first, so the consents aren't asked for before the boot has loaded them.
  auto allowed = [] {
    return BootState::allLoaded && Consents::ConsentAsked() && Consents::IronsourceEnabled();
  };
  auto reloading = [] { return !BootState::allLoaded; };
  while (true) {
    co_await Until(allowed);
    bool personalised =
        Flags::IsFlagEnabled(Flags::IronSourceConsentEnabled) && Consents::PersonalizedAdsEnabled();
    mediation_->SetSegment(personalised ? "PersonalisedAds" : "");
    mediation_->SetConsent(personalised);
    mediation_->Init(AnalyticsAppKeys::VideoAppKey());
    initialized_ = true;
    // Holds the loop until a reload clears allLoaded; without it the service would be initialised
    // again and again under one boot.
    co_await Until(reloading);
  }
}

// initialized_ stays true after a reload, so the consent is looked up on every call and a
// withdrawn one counts at once.
bool IronSourceWrapper::Allowed() const { return initialized_ && Consents::IronsourceEnabled(); }

bool IronSourceWrapper::IsRewardedVideoAvailable(const std::string& videoPlacement) const {
  return Allowed() && mediation_->IsRewardedVideoAvailable() &&
         !mediation_->IsRewardedVideoPlacementCapped(videoPlacement);
}

void IronSourceWrapper::ShowRewardedVideo(AnalyticsHit::AdPlacement adPlacement,
                                          const std::string& placementName) {
  if (!Allowed()) return;
  if (!mediation_->IsRewardedVideoAvailable())
    return AnalyticsHit::VideoAdNotAvailable(adPlacement, placementName);
  // All of this state is set before the mediation is called, so that a failure reported straight
  // away finds everything in place for CloseVideo to undo.
  videoClosed_ = false;
  AnalyticsHit::VideoAdStarted(adPlacement, placementName);
  BackgroundHelper::OnIgnoreBackgroundCheck.Add(this, [] { return true; });
  backKeyLock_.Hold(true);
  Upstairs<AudioCalls>().BeginVideoAd();
  mediation_->ShowRewardedVideo(placementName);
}

void IronSourceWrapper::CloseVideo() {
  Upstairs<AudioCalls>().EndVideoAd();
  FramerateLimiter::EndVideoAd();
  videoClosed_ = true;
  backKeyLock_.Hold(false);
  BackgroundHelper::OnIgnoreBackgroundCheck.Remove(this);
}

// Before Init has run there is nothing to pause, so the change isn't passed on.
void IronSourceWrapper::OnAppPaused(bool paused) {
  if (initialized_) mediation_->SetPaused(paused);
}

// The callback is registered under this component's address and must not outlast it if the
// component goes while a video plays.
void IronSourceWrapper::OnDestroyed() { BackgroundHelper::OnIgnoreBackgroundCheck.Remove(this); }

}  // namespace game
