/*
 * Shows how riders stand in a phase, or reward tiers where the event uses no leaderboard. The tab
 * picks one of the two; the board view then runs a coroutine that asks the server if the phase is
 * due, and reads what the service holds into an EventBoard. The scroll rect keeps that board and
 * fills its rows from it whenever the list regenerates them.
 */
#include "game/events/timed/page/event_leaderboard_view.h"

#include "engine/core/time.h"
#include "game/data/goals/event_rules.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/time_utils.h"
#include "game/services/event_service.h"
#include "game/social/profile/player_card_page.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(EventLeaderboardItem);
COMPONENT(EventLeaderboardScrollRect);
COMPONENT(EventLeaderboardView);
COMPONENT(EventLeaderboardTabView);

// ---------------------------------------------------------------- a row

void EventLeaderboardItem::SetContent(int index, const EventBoard& board) {
  leaderboardEntryData = board.rows[static_cast<size_t>(index)];
  const EventLeaderboardEntryData* row = leaderboardEntryData ? &*leaderboardEntryData : nullptr;
  iconWidget->SetContent(row && row->icon ? &*row->icon : nullptr, {});
  if (row) {
    nameLabel->text = LocalizationHelper::TextOr(row->playerName, "TEAM_COOP_TEAM_NO_NAME");
    valueLabel->text = board.isStarBased ? std::to_string(row->rewardPoints)
                                         : TimeUtils::MillisToFormattedEventTime(row->raceTime);
  } else {
    nameLabel->text = board.isOver ? "-" : LocalizationHelper::Find("TEAM_COOP_NONE");
    valueLabel->text = board.isStarBased ? "-" : TimeUtils::MillisToFormattedEventTime({});
  }
  const bool own = row && row->player;
  highlight->SetActive(own);
  nameLabel->color = valueLabel->color = own ? UIBank::FindColor("HIGHLIGHT_YELLOW") : Color(1, 1, 1, 1);
  ShowPlace(index, nameLabel->color);
  button->interactable = row != nullptr;
  // When the server did not list the player and his own row comes last, his exact place is
  // unknown: with 50 rows, index 49 gives 49 + 1 == 50 and the label reads ">50". Such a row shows
  // no reward.
  const bool beyond = own && !board.playerIsListed && index + 1 == std::ssize(board.rows);
  if (beyond) placementLabel->text = ">" + std::to_string(index + 1);
  rewardLayout->SetActive(board.isQuickEvent && !beyond);
  if (!board.isQuickEvent || beyond) return;
  if (board.customEventData)
    rewardWidget->InitializeCustomEvent(index, *board.customEventData);
  else if (board.eventData)
    rewardWidget->InitializeEvent(index, *board.eventData);
}

void EventLeaderboardItem::OnClick() {
  if (!leaderboardEntryData) return;
  if (leaderboardEntryData->player) return PlayerCardPage::Open(&PlayerCardPage::SetContent_Player);
  PlayerCardPage::Open(&PlayerCardPage::SetContent_PublicId, leaderboardEntryData->publicId);
}

void EventLeaderboardScrollRect::SetupLeaderboard(EventBoard board) {
  // Stored before Populate, as RegenerateItems takes the rows from board_.
  board_ = std::move(board);
  Populate(*itemPrototype, static_cast<int>(board_.rows.size()));
}

void EventLeaderboardScrollRect::RegenerateItems() {
  int index = firstItemIndex;
  for (const Ref<LongListItem>& row : itemsCache)
    if (auto* item = dynamic_cast<EventLeaderboardItem*>(row.Get())) item->SetContent(index++, board_);
}

// ---------------------------------------------------------------- the board

void EventLeaderboardView::SetActive(bool active) {
  Object& list = contentScrollRect->object();
  if (list.activeSelf() != active) list.SetActive(active);
}

// The stamps are static, so all views share one limit per phase. A first request passes through
// try_emplace; after one at 100 s, a call at 160 s is refused (60 <= 60), while one at 161 s
// passes and moves the stamp.
bool EventLeaderboardView::NeedsRefresh(const std::string& phaseId) {
  if (phaseId.empty()) return false;
  const double now = engine::Time::unscaledNow;
  auto [asked, first] = leaderboardQueryTimeStamps.try_emplace(phaseId, now);
  if (!first && now - asked->second <= REFRESH_INTERVAL) return false;
  asked->second = now;
  return true;
}

void EventLeaderboardView::Initialize(const EventData& eventData, const std::string& phaseId) {
  // Both lambdas copy the event and the phase id, since the coroutine may run them after the
  // references passed in here are gone.
  auto fetch = [this, eventData, phaseId] {
    return EventService::Async_GetLeaderboard(*this, eventData, phaseId, false);
  };
  auto read = [eventData, phaseId] {
    const Parameters& rules = RulesOf(eventData);
    const auto* rows = EventService::GetLeaderboardData(phaseId);
    EventBoard board;
    board.isStarBased = rules.starBasedLeaderboard;
    board.isQuickEvent = rules.rewardsPerPosition;
    const EventPhase* phase = eventData.FindPhase(phaseId);
    board.isOver = phase && phase->HasEnded();
    board.eventData = eventData;
    board.playerIsListed = !rows || EventLeaderboardEntryData::Lists(*rows);
    board.rows = EventLeaderboardEntryData::GetLeaderBoardWithPlayerEntry(
        eventData, rows ? *rows : EventLeaderboardEntryData::Rows(), board.isStarBased);
    return board;
  };
  Initialize(phaseId, fetch, read);
}

void EventLeaderboardView::Initialize(const std::string& phaseId, Fetch fetch, Read read) {
  // An earlier load has to stop first, or its board could land on top of the new one.
  loading_.Stop();
  loading_ = task_Load(phaseId, std::move(fetch), std::move(read));
}

Routine EventLeaderboardView::task_Load(std::string phaseId, Fetch fetch, Read read) {
  const bool stale = NeedsRefresh(phaseId);
  if (stale) {
    // The scope ends with the fetch. read() runs either way, so a phase asked for a moment ago is
    // shown from the rows already held.
    BusyScope busy;
    co_await fetch();
  }
  contentScrollRect->SetupLeaderboard(read());
}

// ---------------------------------------------------------------- the tab

void EventLeaderboardTabView::OnViewActivated() {
  if (!eventData) return;
  const PlayerEventData record = PlayersPart();
  const PlayerEventData::Phase* entered = record.LatestRegisteredPhase();
  const bool ranked = eventData->UseEventLeaderboard();
  leaderboardView->SetActive(ranked);
  rewardTiersView->SetActive(!ranked);
  // Without an entered phase the id is empty: NeedsRefresh refuses it, and the board is drawn
  // without a request.
  if (ranked) return leaderboardView->Initialize(*eventData, entered ? entered->id : "");
  const EventPhase* phase = eventData->CurrentOrLastPhase();
  // A best time counts only if the latest phase entered is also the current or last one; otherwise
  // -1 is passed in its place.
  const bool rode = entered && phase && entered->id == phase->id;
  rewardTiersView->Initialize(*eventData, rode ? entered->bestTimeMillis : -1);
}

}  // namespace game
