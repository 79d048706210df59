#pragma once

#include "game/foundation/device/back_key.h"
#include "game/telemetry/ads/ads_interfaces.h"
#include "platform/videos/video_mediation.h"

namespace game {

// Starts the video service when the player allows it (functionality group), and keeps the game quiet and
// patient while a video plays.
class IronSourceWrapper : public engine::Component, public IAdsWrapper {
 public:
  FIELDS(IronSourceWrapper)

  bool IsInitialized() const override { return initialized_; }
  void Initialize() override;
  bool IsRewardedVideoAvailable(const std::string& videoPlacement) const override;
  void ShowRewardedVideo(AnalyticsHit::AdPlacement adPlacement, const std::string& placementName) override;
  bool IsVideoClosed() const override { return videoClosed_; }

  void OnAppPaused(bool paused) override;
  void OnDestroyed() override;

 private:
  engine::Routine task_Initialize();
  bool Allowed() const;
  void CloseVideo();

  Ref<platform::VideoMediation> mediation_;
  BackKeyLock backKeyLock_;  // the key belongs to the video, not to the pages under it
  bool initialized_ = false, videoClosed_ = true;
};

}  // namespace game
