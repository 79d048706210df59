#pragma once

#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/goals/event_data.h"
#include "game/events/timed/page/event_dynamic_rules_block.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

class EventInfoPopup;

// The last page of an invitation: the rules, and the button that joins, or
// leads to the login where the event asks for one. Who is in finds what else
// there is to know.
class EventRegistrationView : public engine::Component, public engine::ActionTarget {
 public:
  enum class State { Undefined, ZAR, Join, Joined };
  FIELDS(EventRegistrationView, headerText, rulesText, rulesBlockDynamic, joinButton, loginButton,
         competitionInfoUrlText, picture)
  ACTIONS(OnClick_Button)
  Ref<Text> headerText, rulesText;
  Ref<EventDynamicRulesBlock> rulesBlockDynamic;
  Ref<Button> joinButton, loginButton;
  Ref<Text> competitionInfoUrlText;
  Ref<WebImage> picture;

  void SetContent(const EventData& event, EventInfoPopup& popup);
  void OnClick_Button();
  void ToggleJoinButtonInteractable(bool interactable) { joinButton->interactable = interactable; }

 private:
  void ShowRules(const std::string& key);

  State state_ = State::Undefined;
  Ref<EventInfoPopup> popup_;
};

}  // namespace game
