/*
 * Declares the single controller that downloads an event's promo, shows it and treats the back key
 * as its dismiss button.
 */
#pragma once

#include <functional>

#include "engine/core/object.h"
#include "engine/core/only.h"
#include "game/data/goals/event_data.h"
#include "game/events/timed/promos/event_promo_view.h"
#include "game/foundation/device/back_key.h"

namespace game {

// Announces an event at the end of the boot, before the first menu.
class EventPromoController : public Only<EventPromoController>, public IAndroidBackButtonListener {
 public:
  FIELDS(EventPromoController, view)
  Ref<EventPromoView> view;

  // Comes before Show, which reports event_ and relies on the view that this switches on.
  static void BeginDownload(const EventData& eventData);
  static bool DownloadCompleted();
  static void Show(std::function<void()> dismissAction);

  void OnCreated() override;
  std::string ListenerName() const override { return "EventPromoController"; }
  void OnBackKeyPressed() override { view->OnClick_Dismiss(); }

 private:
  // Kept from BeginDownload, since Show gets no event.
  EventData event_;
};

}  // namespace game
