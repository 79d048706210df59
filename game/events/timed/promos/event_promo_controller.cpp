/*
 * Takes the announcement through BeginDownload, DownloadCompleted and Show, in that order, on the
 * single instance. With no instance the first does nothing, the second says true and the third
 * dismisses at once, so the caller can go on. Otherwise dismissAction runs when the view is
 * dismissed.
 */
#include "game/events/timed/promos/event_promo_controller.h"

#include "game/services/event_service.h"

namespace game {

COMPONENT(EventPromoController);

void EventPromoController::OnCreated() {
  Only::OnCreated();
  view->object().SetActive(false);
}

void EventPromoController::BeginDownload(const EventData& eventData) {
  if (!instance_) return;
  instance_->event_ = eventData;
  instance_->view->object().SetActive(true);  // behind the loading screen, where its pictures can come
  instance_->view->BeginDownload(eventData);
}

bool EventPromoController::DownloadCompleted() { return !instance_ || instance_->view->AllDownloaded(); }

void EventPromoController::Show(std::function<void()> dismissAction) {
  if (!instance_) return dismissAction();
  auto dismissed = [dismissAction] {
    AndroidBackListener::RemoveListener(instance_.Get());
    instance_->view->object().SetActive(false);
    EventService::SendEventPromoShown(instance_->event_);
    dismissAction();
  };
  // The content comes first, so that the back key finds a dismiss action to run.
  instance_->view->SetContent(dismissed);
  AndroidBackListener::AddListener(instance_.Get());
}

}  // namespace game
