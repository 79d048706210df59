/*
 * Gives the game static access to the video service and its events through a single controller.
 * The controller finds the provider and owns the event manager, while the provider only keeps
 * pointers to what it was given.
 */
#pragma once

#include <memory>

#include "game/telemetry/ads/ads_interfaces.h"

namespace game {

class AdsServiceProvider : public engine::Component, public IAdsServiceProvider {
 public:
  FIELDS(AdsServiceProvider)
  void Initialize(IAdsWrapper& service, IAdsEventManager& eventManager) override;
  IAdsWrapper* GetAdsService() const override { return service_; }
  IAdsEventManager* GetAdsEventManager() const override { return eventManager_; }

 private:
  // Neither pointer owns anything: the wrapper is a component on the controller's object, and the
  // event manager belongs to events_. Both are null until Initialize has run.
  IAdsWrapper* service_ = nullptr;
  IAdsEventManager* eventManager_ = nullptr;
};

// Sets up rewarded videos with the provider beside it, and hands out its two halves.
class AdsController : public engine::Component {
 public:
  FIELDS(AdsController)

  static bool Initialized() { return instance_ && instance_->provider_; }
  // Null without a controller.
  static IAdsWrapper* GetAdsWrapper() {
    return Initialized() ? instance_->provider_->GetAdsService() : nullptr;
  }
  static IAdsEventManager* GetAdsEventManager() {
    return Initialized() ? instance_->provider_->GetAdsEventManager() : nullptr;
  }

  void OnCreated() override;

 private:
  static inline Ref<AdsController> instance_;
  Ref<IAdsServiceProvider> provider_;
  std::unique_ptr<IAdsEventManager> events_;
};

}  // namespace game
