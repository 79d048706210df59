#pragma once

#include <string>
#include <vector>

#include "game/race/results/session_score.h"

namespace game {

// What the sky says at the finish: the player's place or, where it was close, by how much he won or lost.
struct FinishTitle {
  std::string text;
  bool isVictory = false;

  // Whoever still rides has not beaten him yet. Alone on the track, he has simply arrived.
  static FinishTitle Of(const std::vector<SessionScore::ScoreData>& scores);
};

}  // namespace game
