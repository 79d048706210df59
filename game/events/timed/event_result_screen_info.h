#pragma once

#include <vector>

#include "engine/ui/text.h"

namespace game {

// What a race of an event has changed, for the results: tickets left, the best time, and what it is worth.
class EventResultScreenInfo : public engine::Component {
 public:
  FIELDS(EventResultScreenInfo, ticketAmountText, currentBestTimeText, playerRankLabel, bestRankLabel,
         newRecordIndicators, rank, bestRank, bestTime)
  Ref<Text> ticketAmountText, currentBestTimeText, playerRankLabel, bestRankLabel;
  std::vector<Ref<Object>> newRecordIndicators;
  Ref<Object> rank, bestRank, bestTime;

  void Initialize(int time, int playersRank, int playersBestRank, int ticketCount, bool isNewRecord,
                  bool infiniteTickets);
  void InitializeStarBasedEvent(int ticketCount, bool infiniteTickets);
  // Where places count, timed and hosted.
  void InitializeQuickEvent(bool isNewRecord, int ticketCount, bool infiniteTickets, int time);
};

}  // namespace game
