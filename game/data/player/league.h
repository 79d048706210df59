#pragma once

#include <string>
#include <string_view>

#include "engine/math/vector.h"

namespace game {

// What a league id such as "GOLD_3" says: the league, and the step within it from 1 to 5.
struct League {
  static std::string_view Key(std::string_view leagueId);  // "GOLD"; empty when it names none
  static int Step(std::string_view leagueId);              // 0 when it names none

  static std::string Name(std::string_view leagueId, bool tierOnly = false, bool leagueOnly = false);
  static std::string Title(std::string_view leagueId);    // "Gold League", as the language puts it
  static engine::Color Color(std::string_view leagueId);  // white without a league
  static std::string Sprite(std::string_view leagueId);   // "" without league and step
};

}  // namespace game
