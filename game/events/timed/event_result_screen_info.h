#pragma once

#include <vector>

#include "engine/ui/text.h"

namespace game {

// What a race of an event has changed, for the results: tickets left, the best time, and what it is worth.
class EventResultScreenInfo : public engine::Component {
 public:
  FIELDS(EventResultScreenInfo, ticketAmountText, currentBestTimeText, playerRankLabel, bestRankLabel,
         newRecordIndicators, rank, bestRank, bestTime)
  engine::Ref<engine::Text> ticketAmountText, currentBestTimeText, playerRankLabel, bestRankLabel;
  std::vector<engine::Ref<engine::Object>> newRecordIndicators;
  engine::Ref<engine::Object> rank, bestRank, bestTime;

  void Initialize(int time, int playersRank, int playersBestRank, int ticketCount, bool isNewRecord,
                  bool infiniteTickets);
  void InitializeStarBasedEvent(int ticketCount, bool infiniteTickets);
  // Where places count, timed and hosted.
  void InitializeQuickEvent(bool isNewRecord, int ticketCount, bool infiniteTickets, int time);
};

}  // namespace game
