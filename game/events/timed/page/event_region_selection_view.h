/*
 * Declares the list from which a player picks a region, and its rows. The view hands the region's
 * position in the event's list to the callback given to Initialize, once OK is clicked and the
 * question, where there is one, is answered.
 */
#pragma once

#include <functional>
#include <vector>

#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "game/data/goals/event_data.h"

namespace game {

// A region to choose.
class EventRegionSelectionItem : public engine::Component {
 public:
  FIELDS(EventRegionSelectionItem, toggleComponent, title, description, selectedImage)
  Ref<Toggle> toggleComponent;
  Ref<Text> title, description;
  Ref<Graphic> selectedImage;

  void Initialize(const EventRegionData& region, engine::ToggleGroup& group, engine::Color highlightColor,
                  std::function<void()> onToggleClicked);
};

// Asks which of an event's regions the player rides for. Some regions ask back.
class EventRegionSelectionView : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(EventRegionSelectionView, okButton, regionsContentPanel, prototype, toggleGroup)
  ACTIONS(OnClick_Ok)
  Ref<Button> okButton;
  Ref<Object> regionsContentPanel, prototype;
  Ref<ToggleGroup> toggleGroup;

  void Initialize(const EventData& eventData, std::function<void(int)> regionSelectedCallback);
  void OnClick_Ok();

 private:
  // A copy, so the event passed to Initialize need not outlive the call.
  std::vector<EventRegionData> regions_;
  // Index into regions_, or -1 while nothing is chosen; OnClick_Ok then does nothing.
  int selected_ = -1;
  std::function<void(int)> onRegionSelected_;
};

}  // namespace game
