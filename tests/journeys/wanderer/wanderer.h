#pragma once

#include <map>
#include <random>
#include <set>
#include <string>

#include "tests/journeys/kit/newcomer.h"
#include "tests/journeys/kit/player.h"
#include "tests/journeys/wanderer/diary.h"

namespace journeys {

// Plays one run of the game at random and checks after every step what must hold on every screen. It knows no
// page by name, so a new one is tried as soon as a button leads to it.
class Wanderer {
 public:
  // From the main page it mostly presses the buttons of `way`, one after the other, and tries what is there.
  Wanderer(Player& player, const Diary& diary, int seed, int& step, std::vector<std::string> way);

  // Until that step, or until it leaves the game. Throws at the first thing that is wrong.
  void Wander(int lastStep);

  // Ends the game in the middle of something.
  [[noreturn]] void LoseThePhone();

  static bool IsLearning();  // the tutorial isn't over
  // From wherever chance has led, somebody who does as he is asked must find its end.
  void FinishTheTutorial();

 private:
  void BeginAnewAfterADeletion();
  void TakeStep();
  void RideOn();
  void DoAsAsked();
  void TapSomething();
  void TapAnywhere();
  void Drag();
  void Type();
  void FollowTheWay();
  void FindTheWayHome();
  void Reload();
  void Check();
  void CheckThatFingersGetThrough();

  void Note(const std::string& deed) const { diary_.Write(step_, Player::Place(), deed); }
  int Roll(size_t sides) { return static_cast<int>(dice_() % sides); }
  bool OnceIn(int times) { return Roll(times) == 0; }
  engine::Vec2 SomePixel();

  Player& player_;
  Newcomer newcomer_;
  const Diary& diary_;
  int& step_;
  std::mt19937 dice_;
  std::map<std::string, int> taps_;  // by path
  std::set<std::string> ledHome_;    // places
  std::vector<std::string> way_;
  int errors_;
  bool leaving_ = false;
};

}  // namespace journeys
