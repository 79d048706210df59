#pragma once

namespace game {

class Bike;

// What follows a race, as the level's RaceIntroRoot sees it. The menus make one.
class ResultScreen {
 public:
  // How long its riders may take to be dressed before it is shown all the same.
  static constexpr float kPatience = 5;    // seconds
  virtual void Initialize() = 0;           // fills it; nothing is seen yet
  virtual bool StreamingDone() const = 0;  // its riders are dressed, and it shows itself
  virtual void ShowDialogue() = 0;         // what is said after the race
  virtual void SetBike(Bike* bike) = 0;    // that the race was ridden on

 protected:
  virtual ~ResultScreen() = default;
};

}  // namespace game
