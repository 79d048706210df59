/*
 * Declares the phase cards and the scrolling view that owns their selection. Each card keeps a
 * reference to its view and hands itself and its phase to Choose when clicked; the view keeps the
 * tab it was populated for and forwards the phase there.
 */
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/selectable.h"
#include "game/data/goals/event_data.h"
#include "game/widgets/pictures/track_widgets.h"

namespace game {

// Declared and not included, because the tab's header includes this one.
class EventCompetitionTabViewMap;
class MapEventMissionView;

// A phase of the map's event, as a card.
class MapEventMissionItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(MapEventMissionItem, dayLabel, rankLabel, trackTitle, rankRoot, selector, trackImage,
         highlightBorder, checkMark, dimmer, percentileBG, activeColor, normalColor, dimmedColor)
  ACTIONS(OnClick)
  Ref<Text> dayLabel, rankLabel, trackTitle;
  Ref<Object> rankRoot, selector, highlightBorder, checkMark, dimmer;
  Ref<TrackUIImageWidget> trackImage;
  Ref<Graphic> percentileBG;
  engine::Color activeColor{1, 1, 1, 1}, normalColor{1, 1, 1, 1}, dimmedColor{1, 1, 1, 1};

  void SetContent(const EventData& event, const EventPhase& phase, MapEventMissionView& view);
  // As of the last SetContent; the card doesn't follow the clock by itself.
  bool Ongoing() const { return ongoing_; }
  void SetSelected(bool selected) { selector->SetActive(selected); }
  void OnClick();

 private:
  Ref<MapEventMissionView> view_;
  // A copy, so a click doesn't depend on the event that PopulateView was given still being alive.
  EventPhase phase_;
  bool ongoing_ = false;
};

// All phases of the map's event side by side, the running one in the middle.
class MapEventMissionView : public engine::Component {
 public:
  FIELDS(MapEventMissionView, scrollRect, itemPrototype, rewardRoot, contentCanvasGroup)
  Ref<ScrollRect> scrollRect;
  Ref<MapEventMissionItem> itemPrototype;
  Ref<Object> rewardRoot;
  Ref<CanvasGroup> contentCanvasGroup;

  void PopulateView(const EventData& event, EventCompetitionTabViewMap& tab);
  // Deselects every other card under rewardRoot, so at most one is selected afterwards.
  void Choose(MapEventMissionItem& item, const EventPhase& phase);

 private:
  // Takes a null card when no phase is running.
  engine::Routine task_Focus(Ref<MapEventMissionItem> ongoing);
  Ref<EventCompetitionTabViewMap> tab_;
};

}  // namespace game
