#pragma once

#include "game/events/timed/event_message_box.h"
#include "game/ui/event_calls.h"

namespace game {

struct EventAnswers : EventCalls {
  void ShowTimeUp(std::function<void()> onContinue) override {
    EventMessageBox::ShowTimeUp(std::move(onContinue));
  }
};

}  // namespace game
