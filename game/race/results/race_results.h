#pragma once

#include <string>

#include "engine/core/object.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/foundation/back_key.h"

namespace game {

// The plain result of a race: who came where, and the way on.
class RaceResults : public Component, public ActionTarget, public IAndroidBackButtonListener {
 public:
  FIELDS(RaceResults, rows, rowTemplate, title, stars, cash, reputation)
  Ref<Object> rows;
  Ref<Text> title;
  Ref<Object> stars, cash, reputation;  // hidden when the race earned none
  std::string rowTemplate = "race/result-row";

  ACTIONS(OnClick_Next, OnClick_Menu)
  void OnClick_Next();
  void OnClick_Menu();

  std::string ListenerName() const override { return "RaceResults"; }
  void OnBackKeyPressed() override { OnClick_Menu(); }

  void OnStarted() override;
  ~RaceResults() override { AndroidBackListener::RemoveListener(this); }

 private:
  void ShowRows();
  void ShowEarnings(int place);
  bool leaving_ = false;  // by the first press, whatever else is pressed until the scene is gone
};

}  // namespace game
