#pragma once

#include "engine/ui/text.h"
#include "game/data/goals/event_data.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

// A step of how an event works: a picture, what to do, and why.
class EventInstructionItem : public engine::Component {
 public:
  FIELDS(EventInstructionItem, iconParent, icon, headerText, contentText)
  Ref<Object> iconParent;
  Ref<WebImage> icon;
  Ref<Text> headerText, contentText;

  void SetContent(const EventUIDefinitionData::InfoPageItemUIData& itemData);
};

}  // namespace game
