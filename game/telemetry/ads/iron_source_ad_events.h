/*
 * Receives the two events of VideoMediation and sends them on through events of its own, so that
 * screens depend only on IAdsEventManager and its plain types.
 */
#pragma once

#include "game/telemetry/ads/ads_interfaces.h"
#include "platform/videos/video_mediation.h"

namespace game {

// Passes the video service's "rewarded" and "failed" on to the screens. It must live as long as its owner.
class IronSourceAdEvents : public IAdsEventManager {
 public:
  explicit IronSourceAdEvents(engine::Component& owner) : owner_(owner) {}

  // Subscribers can be added before this runs, but nothing reaches them until it has.
  void Initialize() override {
    using platform::VideoMediation;
    // The handler is registered under owner_ but captures this object, which is why the two
    // lifetimes are tied together.
    VideoMediation::rewarded.Add(owner_, [this](const VideoMediation::Placement& placement) {
      watched_({placement.placementName, placement.rewardName, placement.rewardAmount});
    });
    // The error is passed on as text, so subscribers need not know the service's own type.
    VideoMediation::showFailed.Add(owner_,
                                   [this](const VideoMediation::Error& error) { failed_(error.ToString()); });
  }
  void SubscribeOnRewardVideoWatched(engine::Component& subscriber, Watched handler) override {
    watched_.Add(subscriber, std::move(handler));
  }
  void SubscribeOnRewardVideoFailed(engine::Component& subscriber, Failed handler) override {
    failed_.Add(subscriber, std::move(handler));
  }
  void UnsubscribeOnRewardVideoWatched(engine::Component& subscriber) override {
    watched_.Remove(subscriber);
  }
  void UnsubscribeOnRewardVideoFailed(engine::Component& subscriber) override { failed_.Remove(subscriber); }

 private:
  engine::Component& owner_;
  engine::Event<const AdPlacementData&> watched_;
  engine::Event<const std::string&> failed_;
};

}  // namespace game
