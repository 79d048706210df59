#pragma once

#include "tests/journeys/kit/player.h"
#include "tests/riding_finger.h"

namespace journeys {

// Rides a lesson and knows nothing: his finger does what the one on the screen does, and stays there until it
// shows something else.
class Pupil {
 public:
  explicit Pupil(Player& player, int finger = 1) : player_(player), finger_(finger) {}

  bool Ride(float seconds = 200);  // true when the ride is over in time; then he lets go
  // Until the finger shows those words, and without doing it. Throws when it never does.
  void RideUntilTold(const std::string& key);

  std::string Told() const;  // "Down", "Up" or "DoubleTap"; empty while nothing is shown
  void Hold(bool held) { finger_.Hold(held); }
  void Tap();

 private:
  void Follow();

  Player& player_;
  RidingFinger finger_;
};

// From Kelune's first words to the moment in which a touch starts the bike.
void ListenToKelune(Player& player);
// The whole first ride, up to her praise.
void TakeTheFirstLessons(Player& player);

}  // namespace journeys
