/*
 * Copies the scores for telemetry in their stored order; the player's row has no bike id, the
 * others carry their opponent's.
 */
#pragma once

#include "game/data/races/ghosts.h"
#include "game/race/results/session_score.h"
#include "game/telemetry/telemetry_upstairs.h"

namespace game {

struct RaceFactsAnswers : RaceFacts {
  std::vector<ScoreRow> Scores() override {
    std::vector<ScoreRow> rows;
    for (const SessionScore::ScoreData& row : SessionScore::Scores())
      rows.push_back({row.score, row.IsPlayer() ? std::nullopt : std::optional(row.opponentData->bikeId)});
    return rows;
  }
};

}  // namespace game
