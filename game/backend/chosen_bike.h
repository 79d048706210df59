#pragma once

namespace game {

struct BikeData;
class PlayerData;

// The bike that the player has put in front. The server hears of it with his next race; until then this
// device remembers it.
struct ChosenBike {
  static void Choose(const BikeData* bike);
  static void Restore(PlayerData& record);  // that the server has just sent

  // An event may want a bike of some tier. What is ridden there is in front until he leaves its races.
  static void TakeOneOfTier(int tier);
  static void PutBack();
};

}  // namespace game
