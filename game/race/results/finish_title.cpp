/*
 * Turns the sorted result rows into the text at the finish: a plain arrival, the place, or the gap
 * to the best rival if under two seconds.
 */
#include "game/race/results/finish_title.h"

#include <cmath>

#include "game/foundation/text/localization_helper.h"

namespace game {

FinishTitle FinishTitle::Of(const std::vector<SessionScore::ScoreData>& scores) {
  const SessionScore::ScoreData *player = nullptr, *bestRival = nullptr;
  int place = 1;
  for (const SessionScore::ScoreData& row : scores) {
    if (row.IsPlayer()) {
      player = &row;
    } else if (!row.isInRace && !row.didNotFinish) {
      // Rows come best first, so this is the fastest rival to finish; each one listed before the
      // player costs him a place.
      if (!bestRival) bestRival = &row;
      if (!player) ++place;
    }
  }
  const bool won = place == 1;
  if (!player || scores.size() < 2) return {LocalizationHelper::Find("INGAME_MESSAGE_FINISH"), true};
  constexpr float kClose = 2;  // seconds
  // Without a finished rival the gap equals the limit, which selects the place text.
  const float gap = bestRival ? std::abs(player->score - bestRival->score) : kClose;
  if (gap >= kClose) return {LocalizationHelper::Find("RESULTS_PLACE_" + std::to_string(place)), won};
  return {LocalizationHelper::Format(won ? "INGAME_MESSAGE_CLOSE_WIN" : "INGAME_MESSAGE_CLOSE_LOSS",
                                     {Decimal(gap, 2)}),
          won};
}

}  // namespace game
