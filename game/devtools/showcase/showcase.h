#pragma once

#include <string_view>

#include "engine/core/routine.h"
#include "engine/ui/selectable.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/widgets/lists/swipe_drawer_view_base.h"

namespace game {

// Fills the scene "Showcase" with something to look at. It needs no server: while it stands, the game has
// a made-up player and this machine's clock.
class Showcase : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(Showcase)
  ACTIONS(OnClick_Earn, OnClick_Spend, OnClick_Everybody, OnClick_Few, OnClick_Nobody, OnClick_Ask,
          OnClick_Links, OnClick_Popup, OnClick_Busy, OnClick_Loading, OnClick_Fade, OnClick_Error)
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

  void OnClick_Earn() { Change(1850, 25); }
  void OnClick_Spend() { Change(-600, -10); }
  void OnClick_Everybody() { ShowRiders(10000); }
  void OnClick_Few() { ShowRiders(3); }
  void OnClick_Nobody() { ShowRiders(0); }
  void OnClick_Ask();
  void OnClick_Links();
  // What lies above every scene. Those without a button of their own go by themselves.
  void OnClick_Popup();
  void OnClick_Busy() { task_Busy(); }
  void OnClick_Loading() { task_Loading(); }
  void OnClick_Fade();
  void OnClick_Error();

 private:
  template <class T>
  T& Get(std::string_view name) const;
  void Change(int cash, int gold);
  void ShowRiders(int count);
  void ShowPlayer();
  void ShowTimesAndPictures();
  void LetTheCastTalk();
  engine::Routine task_Busy();
  engine::Routine task_Loading();

  PlayerData record_;
  DataContext contextBefore_;
  bool loadedBefore_ = false;
};

// The cards in its drawer: the one that is tapped is chosen, and glides into view.
class ShowcaseShelf : public SwipeDrawerViewBase {
 public:
  FIELDS_OF(ShowcaseShelf, SwipeDrawerViewBase)
  float TopMarginFudge() const override { return -14; }
  float BottomMarginFudge() const override { return 14; }
  void OnStarted() override;

 private:
  void Choose(engine::Object& card);
};

}  // namespace game
