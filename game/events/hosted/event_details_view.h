#pragma once

#include <functional>

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/data/goals/custom_event.h"
#include "game/events/hosted/option_initializers.h"
#include "game/ui/calls/event_details.h"
#include "game/widgets/counters/timer_view.h"
#include "game/widgets/pictures/track_widgets.h"

namespace game {

// A hosted event at a glance: where, on which bike, for how much gold, how long, and by whom.
class EventDetailsView : public engine::Component, public IEventDetailsView {
 public:
  FIELDS(EventDetailsView, track, tier, bikeImage, bikeText, kindText, prizeText, timer, hostText)
  Ref<TrackNameAndImageWidget> track;
  Ref<BikeTierInitializer> tier;
  Ref<Image> bikeImage;
  Ref<Text> bikeText, prizeText;
  Ref<Text> kindText, hostText;  // where there is room for them
  Ref<TimerView> timer;

  void SetDetails(const CustomEventDataWrapper& event) override;
  void SetTimerRanOutCallback(std::function<void()> callback) override {
    timer->SetTimeEndCallback(std::move(callback));
  }

 private:
  void ShowBike(const CustomEventDataWrapper& event);
};

}  // namespace game
