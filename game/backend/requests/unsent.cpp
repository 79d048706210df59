#include "game/backend/requests/unsent.h"

#include <utility>

#include "game/backend/requests/network_manager.h"

namespace game {

COMPONENT(Unsent);

void Unsent::Keep(std::string_view name, std::function<void()> send) {
  if (name != name_) Send();
  name_ = name;
  send_ = std::move(send);
}

void Unsent::Send() {
  if (const std::function<void()> send = std::exchange(send_, nullptr)) send();
}

Wait Unsent::Delivered() {
  constexpr float kPatience = 4;  // seconds
  Send();
  return Until([] { return lineLost_ || !lastPost_ || lastPost_->Ended(); }, kPatience);
}

// At once: phones end what is in the background without asking.
void Unsent::OnAppPaused(bool paused) {
  if (!paused || !send_) return;
  Send();
  NetworkManager::Instance()->OnLateFrame();
}

}  // namespace game
