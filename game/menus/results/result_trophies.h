#pragma once

#include <string>

#include "engine/math/vector.h"

namespace game {

// What a race of the present kind wins besides money, as score board and podium show it: trophies of a ladder
// race, or the points of an event.
struct ResultTrophies {
  bool shown = false;
  std::string sprite;
  engine::Color iconColor, textColor;

  static ResultTrophies ForPlayer();
  static ResultTrophies ForOpponents();
  static std::string Gain(int place, bool isPlayer);  // "+12"
  // In story and challenge races nobody wins any, and riders have no cards.
  static bool IsStoryOrChallenge();
};

}  // namespace game
