/*
 * Creates the video wrapper and the event manager and gives both to the provider on the same
 * object, which initializes the wrapper first.
 */
#include "game/telemetry/ads/ads_controller.h"

#include "engine/core/object.h"
#include "game/telemetry/ads/iron_source_ad_events.h"
#include "game/telemetry/ads/iron_source_wrapper.h"

namespace game {

COMPONENT(AdsServiceProvider);
COMPONENT(AdsController);

void AdsServiceProvider::Initialize(IAdsWrapper& service, IAdsEventManager& eventManager) {
  service_ = &service;
  eventManager_ = &eventManager;
  service.Initialize();
  eventManager.Initialize();
}

void AdsController::OnCreated() {
  // A later controller sets nothing up, and the first stays in use.
  if (instance_) return;
  instance_ = this;
  provider_ = object().Find<IAdsServiceProvider>();
  if (!provider_) return;
  events_ = std::make_unique<IronSourceAdEvents>(*this);
  provider_->Initialize(object().Add<IronSourceWrapper>(), *events_);
}

}  // namespace game
