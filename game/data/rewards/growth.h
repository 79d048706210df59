#pragma once

#include <string_view>

namespace game {

class PlayerData;

// Presents grow with the player, as his races do: with the tier of his best bike.
int BestTier(const PlayerData& player);  // 1 without any

// What the winner of a league race on an easy track gets on a bike of this tier.
struct WinnersPay {
  int cash = 0, techPoints = 0;
};
WinnersPay PayOfTier(int tier);

// What an amount for the first bikes comes to in this tier. Only cash and tech points grow.
int Grown(std::string_view currency, int amount, int tier);

}  // namespace game
