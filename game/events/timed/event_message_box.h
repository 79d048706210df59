#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/foundation/device/back_key.h"

namespace game {

struct EventData;

// Tells why a race of an event can't begin or doesn't count: its time is up, there is no ticket left, or the
// event is over. Every scene that leads into one has this box; for hosted events it changes its colours.
class EventMessageBox : public engine::Component,
                        public engine::ActionTarget,
                        public IAndroidBackButtonListener {
 public:
  enum class Type { Event, CustomEvent };
  using Action = std::function<void()>;
  FIELDS(EventMessageBox, timeUpContent, outOfTicketsContent, eventEndedContent, timesUpText,
         outOfTicketsLabel, ticketsFill)
  ACTIONS(OnClick_Close, OnClick_Continue)
  Ref<Object> timeUpContent, outOfTicketsContent, eventEndedContent, ticketsFill;
  Ref<Text> timesUpText, outOfTicketsLabel;

  // Each goes on with `onContinue`, at once where the scene has no box. The time's notice may be left
  // without it. It speaks of the race in progress, or of the event that a menu names.
  static void ShowTimeUp(Action onContinue, Type type = Type::Event, bool allowCloseWithoutCallback = false,
                         const EventData* event = nullptr);
  static void ShowOutOfTickets(Action onContinue, Type type = Type::Event, const EventData* event = nullptr);
  static void ShowEventEnded(Action onContinue, Type type = Type::Event, const EventData* event = nullptr);

  void Close();
  void OnClick_Close();
  void OnClick_Continue();

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { OnClick_Close(); }
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  static void Open(Type type, Action onContinue, bool allowCloseWithoutCallback,
                   Ref<Object> EventMessageBox::*content, const EventData* event = nullptr);
  void SayWhatIsOver(bool hosted, const EventData* event);
  void ShowOnly(const engine::Object* content);

  static inline std::vector<EventMessageBox*> boxes_;  // of the scenes that are loaded, the newest last
  Action onContinue_;
  bool allowCloseWithoutCallback_ = false;
};

}  // namespace game
