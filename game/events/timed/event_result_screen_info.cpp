/*
 * Fills the results of an event race, with InitializeQuickEvent as the common base that sets
 * tickets, time and record signs, and the other two initialisers correcting what it shows.
 */
#include "game/events/timed/event_result_screen_info.h"

#include "game/events/timed/page/event_phase_views.h"
#include "game/foundation/text/time_utils.h"

namespace game {

COMPONENT(EventResultScreenInfo);

void EventResultScreenInfo::Initialize(int time, int playersRank, int playersBestRank, int ticketCount,
                                       bool isNewRecord, bool infiniteTickets) {
  // Goes first, because it hides both ranks; called after the lines below, it would undo them.
  InitializeQuickEvent(isNewRecord, ticketCount, infiniteTickets, time);
  rank->SetActive(true);
  bestRank->SetActive(true);
  playerRankLabel->text = EventRankText(playersRank);
  bestRankLabel->text = EventRankText(playersBestRank);
}

void EventResultScreenInfo::InitializeStarBasedEvent(int ticketCount, bool infiniteTickets) {
  // The 0 is only a filler: the time is shown by this call and hidden again on the next line, so
  // their order matters.
  InitializeQuickEvent(false, ticketCount, infiniteTickets, 0);
  bestTime->SetActive(false);
}

void EventResultScreenInfo::InitializeQuickEvent(bool isNewRecord, int ticketCount, bool infiniteTickets,
                                                 int time) {
  rank->SetActive(false);
  bestRank->SetActive(false);
  ticketAmountText->text = EventTicketText(ticketCount, infiniteTickets);
  bestTime->SetActive(true);
  currentBestTimeText->text = TimeUtils::MillisToFormattedEventTime(time);
  for (const Ref<Object>& sign : newRecordIndicators) sign->SetActive(isNewRecord);
}

}  // namespace game
