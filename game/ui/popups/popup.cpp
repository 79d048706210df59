/*
 * Runs the life of one popup: Init starts the appear animation, OnAppeared makes the buttons
 * usable, Close starts the disappear animation, and OnDisappeared destroys the object, tells the
 * host and then runs the OnClose callbacks. The state keeps these steps from running out of turn,
 * while closed_ makes sure that the host hears of the end once, whether the popup was closed or
 * destroyed from outside.
 */
#include "game/ui/popups/popup.h"

#include "engine/animation/animator.h"
#include "engine/core/log.h"
#include "engine/ui/canvas.h"
#include "engine/ui/tap_guard.h"
#include "game/audio/ui_sounds.h"
#include "game/ui/popups/popup_host.h"

namespace game {

COMPONENT(Popup);

engine::Canvas* Popup::Canvas() const { return object().Find<engine::Canvas>(); }

std::string Popup::AppearAnimName() const {
  return !OverrideAppearAnimName.empty() || !host_ ? OverrideAppearAnimName : host_->DefaultAppearAnimName;
}

std::string Popup::DisappearAnimName() const {
  return !OverrideDisappearAnimName.empty() || !host_ ? OverrideDisappearAnimName
                                                      : host_->DefaultDisappearAnimName;
}

void Popup::Init(PopupHost& host, const std::any&) {
  host_ = &host;
  EnableButtons(false);
  state_ = State::Appearing;
  UISounds::PlayUnlessPlayed(AudioEnum::PopupOpen);
  CoAppear();
}

void Popup::EnableButtons(bool enabled) {
  for (Button* button : object().FindAllInChildren<Button>(true)) button->SetEnabled(enabled);
}

float Popup::PlayAnimatorAnimation(const std::string& name) {
  Animator* animator = object().Find<Animator>();
  if (!animator) return 0;
  if (!animator->HasState(name)) {
    Log::Warning("Popup", "Animator for " + object().name + " popup doesn't contain animation " + name +
                              ". Make sure you override Animation names.");
    return 0;
  }
  animator->Play(name);
  // Advancing by no time makes the animator enter the state at once, so that the length read next
  // belongs to this animation and not to the one before.
  animator->Advance(0);
  return animator->CurrentState().length;
}

// Real time, since popups open over a race that stands still.
Routine Popup::CoAppear() {
  float length = PlayAnimatorAnimation(AppearAnimName());
  if (length > 0) co_await RealSeconds(length);
  OnAppeared();
}

void Popup::OnAppeared() {
  // A popup closed while it was still appearing gets here too when the wait ends; its buttons must
  // stay disabled.
  if (!IsAppearing()) return;
  state_ = State::Idle;
  EnableButtons(true);
  TapGuard::Raise();
}

void Popup::OnDisappearing() {
  state_ = State::Disappearing;
  EnableButtons(false);
}

bool Popup::OnBackButtonPressed() {
  // While the popup is already going, Close does nothing, but the key still counts as taken.
  if (CloseWithBackButton) Close();
  return CloseWithBackButton;
}

void Popup::Close() {
  if (state_ == State::Disappearing || object().IsDestroyed()) return;
  OnDisappearing();
  if (object().IsActive()) {
    CoDisappear();
  } else {
    OnDisappeared();  // nobody sees it go
  }
}

Routine Popup::CoDisappear() {
  UISounds::PlayUnlessPlayed(AudioEnum::PopupClose);
  // The blocker moves on as the animation starts. PopupClosed asks for the same again at the end,
  // which then changes nothing.
  if (host_) host_->HandleBlockingPopupDisappearing(*this);
  float length = PlayAnimatorAnimation(DisappearAnimName());
  if (length > 0) co_await RealSeconds(length);
  OnDisappeared();
}

// Also without having been closed: what it shares with the others stays with them.
void Popup::OnDestroyed() {
  if (host_ && !std::exchange(closed_, true)) host_->PopupClosed(*this);
}

void Popup::OnDisappeared() {
  if (closed_) return;
  // Set before Destroy, so that OnDestroyed doesn't report to the host a second time.
  closed_ = true;
  object().Destroy();
  TapGuard::Raise();
  if (host_) host_->PopupClosed(*this);
  // Taken out of the member first, so a callback that touches OnClose can't disturb the loop. The
  // host has already dropped this popup, so a callback may open the next one.
  std::vector<std::function<void()>> callbacks = std::move(OnClose);
  for (const auto& callback : callbacks) callback();
}

}  // namespace game
