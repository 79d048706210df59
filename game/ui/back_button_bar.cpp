/*
 * Shows and hides the bar with the back button, and keeps the main pages and the back key in step
 * with it. The flag visible_ remembers whether the bar is wanted, apart from whether SetHidden
 * conceals it for the moment. The static calls do nothing while there is no instance.
 */
#include "game/ui/back_button_bar.h"

#include "engine/ui/canvas.h"
#include "game/ui/calls/menu_calls.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(BackButtonBar);

void BackButtonBar::OnCreated() {
  Only::OnCreated();
  if (backButtonBarContainer) backButtonBarContainer->SetActive(false);
}

void BackButtonBar::Listen(bool listening) {
  listening ? AndroidBackListener::AddListener(this) : AndroidBackListener::RemoveListener(this);
}

void BackButtonBar::Enable() {
  // The exchange sets the flag and yields its old value, so a second Enable neither hides the
  // pages nor adds the listener again.
  if (!instance_ || std::exchange(instance_->visible_, true)) return;
  instance_->backButtonBarContainer->SetActive(true);
  Upstairs<MenuCalls>().HideMainPages();
  instance_->Listen(true);
}

void BackButtonBar::Disable() {
  if (!instance_ || !std::exchange(instance_->visible_, false)) return;
  instance_->backButtonBarContainer->SetActive(false);
  Upstairs<MenuCalls>().ShowMainPages();
  instance_->Listen(false);
}

void BackButtonBar::SetHidden(bool hidden) {
  if (!instance_) return;
  if (CanvasGroup* group = instance_->object().Find<CanvasGroup>()) group->SetVisible(!hidden);
  instance_->Listen(!hidden && instance_->visible_);  // a bar that isn't there must not swallow the key
}

float BackButtonBar::Height() { return instance_ ? UiRect::Of(instance_->object()).Size().y : 0; }

void BackButtonBar::OnBackButtonClicked() { PageManager::CloseOverlay(); }

// A dialog above the bar decides for itself what the key does.
void BackButtonBar::OnBackKeyPressed() {
  Page* top = PagesStack::TopmostPage();
  // The && binds before the ?, so an empty stack also ends in OnBackButtonClicked.
  top && top->pageType == PageType::Popup ? top->OnBackKeyPressed() : OnBackButtonClicked();
}

}  // namespace game
