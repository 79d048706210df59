#pragma once

#include <functional>
#include <string>

#include "engine/core/component.h"
#include "game/telemetry/analytics_hit.h"

// Rewarded videos as the rest of the game sees them, whichever service brings them.
namespace game {

// What a watched video has earned.
struct AdPlacementData {
  std::string name, rewardName;
  int rewardAmount = 0;

  const std::string& GetPlacementName() const { return name; }
  const std::string& GetRewardName() const { return rewardName; }  // nothing calls it
  int GetRewardAmount() const { return rewardAmount; }
};

class IAdsWrapper {
 public:
  virtual ~IAdsWrapper() = default;
  virtual bool IsInitialized() const = 0;
  virtual void Initialize() = 0;
  virtual bool IsRewardedVideoAvailable(const std::string& videoPlacement) const = 0;
  virtual void ShowRewardedVideo(AnalyticsHit::AdPlacement adPlacement, const std::string& placementName) = 0;
  virtual bool IsVideoClosed() const = 0;
};

// Tells the screen that has offered a video how it went. A reward may come after the video has closed. A
// handler goes when its subscriber does, and may unsubscribe while it runs.
class IAdsEventManager {
 public:
  using Watched = std::function<void(const AdPlacementData&)>;
  using Failed = std::function<void(const std::string& error)>;

  virtual ~IAdsEventManager() = default;
  virtual void Initialize() = 0;
  virtual void SubscribeOnRewardVideoWatched(engine::Component& subscriber, Watched handler) = 0;
  virtual void SubscribeOnRewardVideoFailed(engine::Component& subscriber, Failed handler) = 0;
  virtual void UnsubscribeOnRewardVideoWatched(engine::Component& subscriber) = 0;
  virtual void UnsubscribeOnRewardVideoFailed(engine::Component& subscriber) = 0;
};

class IAdsServiceProvider {
 public:
  virtual ~IAdsServiceProvider() = default;
  virtual void Initialize(IAdsWrapper& service, IAdsEventManager& eventManager) = 0;
  virtual IAdsWrapper* GetAdsService() const = 0;
  virtual IAdsEventManager* GetAdsEventManager() const = 0;
};

}  // namespace game
