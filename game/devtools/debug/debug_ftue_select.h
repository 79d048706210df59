#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace game {

class DebugFtueSelect;

// A point of the tutorial in the list.
class DebugFtueSelectItem : public Component, public ActionTarget {
 public:
  FIELDS(DebugFtueSelectItem, text)
  ACTIONS(OnClick)
  Ref<Text> text;

  void Initialize(const std::string& label, int step, DebugFtueSelect& panel);
  void OnClick();

 private:
  int step_ = 0;
  Ref<DebugFtueSelect> panel_;
};

// For developers: puts the account at a point of the tutorial, with what a player would have by then, and
// loads the game anew.
class DebugFtueSelect : public Component, public ActionTarget {
 public:
  FIELDS(DebugFtueSelect, content, ftueSelectPanel, prototype)
  ACTIONS(OnClick_OpenFTUEMenu, OnClick_Close, OnClick_SkipFTUE)
  Ref<Object> content, ftueSelectPanel;  // the list, and what holds it
  Ref<DebugFtueSelectItem> prototype;

  void OnClick_OpenFTUEMenu() { ToggleFtueMenu(true); }
  void OnClick_Close() { ToggleFtueMenu(false); }
  void ToggleFtueMenu(bool show) { ftueSelectPanel->SetActive(show); }
  void OnClick_FTUEStep(int step) { task_ResetFtue(step); }
  void OnClick_SkipFTUE() { task_SkipFtue(); }

  void OnStarted() override;

 private:
  void PopulateSteps();
  void CreateButtons();
  static void ResetFlags();
  Routine task_ResetFtue(int step);
  Routine task_SendEvents(int step);
  Routine task_CollectFirstReward();
  Routine task_SkipFtue();

  std::vector<std::pair<std::string, int>> ftueSteps_;  // by label, in the list's order
};

}  // namespace game
