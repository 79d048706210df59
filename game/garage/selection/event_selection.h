#pragma once

#include <functional>
#include <vector>

#include "engine/core/object.h"
#include "engine/ui/text.h"
#include "game/widgets/counters/timer_view.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

struct EventData;

// What the screens of events put among this panel's children: the button that looks for a ticket before it
// starts the race, and what there is to win.
class EventSelectionPart {
 public:
  virtual void Prepare(std::function<void()> startRace) = 0;

 protected:
  virtual ~EventSelectionPart() = default;
};

// Shows tickets for the event that the coming ladder race may bring pieces for; null: none does.
class LadderEventPart {
 public:
  virtual void ShowFor(const EventData* event) = 0;

 protected:
  virtual ~LadderEventPart() = default;
};

// The side of the choice of bikes that only races of events have: the phase, its end, and the sponsor.
class EventSelection : public engine::Component {
 public:
  FIELDS(EventSelection, eventPhaseTimer, eventPhaseText, eventLogos)
  Ref<TimerView> eventPhaseTimer;
  Ref<Text> eventPhaseText;
  std::vector<Ref<WebImage>> eventLogos;

  // For the current race. False when its event has no phase any more.
  bool Fill(std::function<void()> startRace);
  // By a button of its own.
  bool StartsTheRace() const { return object().FindInChildren<EventSelectionPart>(true) != nullptr; }

 private:
  void ShowLogos(const std::string& url);
};

}  // namespace game
