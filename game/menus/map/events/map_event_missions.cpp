/*
 * Builds one card for each phase of an event and passes a tap on a card on to the tab.
 * PopulateView throws away the old cards, adds new ones, marks the ongoing one and scrolls to it.
 * A tap goes from the card's OnClick to the view's Choose, which moves the selection and then
 * tells the tab.
 */
#include "game/menus/map/events/map_event_missions.h"

#include "engine/ui/ui.h"
#include "game/data/goals/event_rules.h"
#include "game/data/races/level_data.h"
#include "game/events/timed/page/event_phase_views.h"
#include "game/foundation/scenes/add_row.h"
#include "game/menus/map/events/event_competition_tab_view_map.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(MapEventMissionItem);
COMPONENT(MapEventMissionView);

void MapEventMissionItem::SetContent(const EventData& event, const EventPhase& phase,
                                     MapEventMissionView& view) {
  view_ = &view;
  phase_ = phase;
  const bool ended = phase.HasEnded();
  // Started and not ended. A phase still to come is neither ended nor ongoing, so it gets the
  // dimmer, no check mark and no rank.
  ongoing_ = phase.HasStarted() && !ended;
  dayLabel->text = PhaseName(event, phase);
  dayLabel->color = ongoing_ ? Color{1, 1, 1, 1} : Color{0.5f, 0.5f, 0.5f, 1};
  const LevelData* level = LevelData::FindLevel(phase.track);
  trackTitle->text = level ? level->LocalizedNameOnOneLine() : "";
  trackImage->SetContent(level);

  dimmer->SetActive(!ongoing_);
  checkMark->SetActive(ended);
  highlightBorder->SetActive(ongoing_);
  const bool byStars = RulesOf(event).starBasedLeaderboard;
  rankRoot->SetActive((ended || ongoing_) && !byStars);
  percentileBG->color = ended ? dimmedColor : ongoing_ ? activeColor : normalColor;
  const PlayerEventData record = PlayersPartIn(event);
  const PlayerEventData::Phase* result = record.FindPhase(phase.id);
  // A phase without a result passes -1, not 0 as the header does.
  rankLabel->text = EventRankText(result ? result->percentile : -1);
  SetSelected(false);
}

void MapEventMissionItem::OnClick() {
  if (view_) view_->Choose(*this, phase_);
}

void MapEventMissionView::PopulateView(const EventData& event, EventCompetitionTabViewMap& tab) {
  tab_ = &tab;
  rewardRoot->DestroyChildren();
  MapEventMissionItem* ongoing = nullptr;
  for (const EventPhase& phase : event.phases) {
    MapEventMissionItem& item = AddRow(itemPrototype, *rewardRoot);
    item.SetContent(event, phase, *this);
    // If phases overlap, the last ongoing one is selected and focused.
    if (item.Ongoing()) ongoing = &item;
  }
  // This marks the card without going through Choose, so the tab's ChoosePhase isn't called while
  // the view is being filled.
  if (ongoing) ongoing->SetSelected(true);
  task_Focus(ongoing);
}

Routine MapEventMissionView::task_Focus(Ref<MapEventMissionItem> ongoing) {
  // Transparent until the scroll position is right, so that the jump isn't seen. Without an
  // ongoing card there is nothing to scroll to and the content shows at once.
  contentCanvasGroup->alpha = ongoing ? 0 : 1;
  if (!ongoing) co_return;
  Ui::Layout();
  co_await NextFrame();
  // Tested again after the wait, because another PopulateView may have destroyed the card
  // meanwhile. The alpha is restored either way.
  if (ongoing) ScrollRectExtension::Ext_FocusToChild(*scrollRect, UiRect::Of(ongoing->object()));
  contentCanvasGroup->alpha = 1;
}

void MapEventMissionView::Choose(MapEventMissionItem& item, const EventPhase& phase) {
  for (auto* other : rewardRoot->FindAllInChildren<MapEventMissionItem>()) other->SetSelected(other == &item);
  if (tab_) tab_->ChoosePhase(phase);
}

}  // namespace game
