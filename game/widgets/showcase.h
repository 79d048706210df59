#pragma once

#include <string_view>

#include "engine/ui/selectable.h"

namespace game {

// Fills the scene "Showcase" with something to look at. It needs neither a server nor a player.
class Showcase : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(Showcase)
  ACTIONS(OnClick_Earn, OnClick_Spend, OnClick_Everybody, OnClick_Few, OnClick_Nobody)
  void OnStarted() override;

  void OnClick_Earn() { Change(1850, 25); }
  void OnClick_Spend() { Change(-600, -10); }
  void OnClick_Everybody() { ShowRiders(10000); }
  void OnClick_Few() { ShowRiders(3); }
  void OnClick_Nobody() { ShowRiders(0); }

 private:
  template <class T>
  T& Get(std::string_view name) const;
  void Change(int cash, int gold);
  void ShowRiders(int count);
  void ShowPlayer();
  void ShowTimesAndPictures();

  int cash_ = 48250, gold_ = 310;
};

}  // namespace game
