#pragma once

#include <vector>

#include "engine/ui/canvas.h"

namespace game {

enum class SubViewType { Login, Join, Teams };
ENUM_NAMES(SubViewType, Login, Join, Teams)

// One of the faces of the page "TEAMS": while it loads, for a player without a team, for one with.
class TeamsSubViewBase : public engine::Component {
 public:
  FIELDS(TeamsSubViewBase, subViewType, canvasGroup)
  game::SubViewType subViewType = game::SubViewType::Login;
  Ref<CanvasGroup> canvasGroup;

  game::SubViewType SubViewType() const { return subViewType; }
  virtual void OnPageFocusGained() {}
  virtual void OnViewActivated() { canvasGroup->SetVisible(true); }
  virtual void OnViewDeactivated() { canvasGroup->SetVisible(false); }

 protected:
  bool initialized = false;  // the content has been made since the last reset
};

// Shown while the page asks the server for the team.
class LoginSubView : public TeamsSubViewBase {
 public:
  FIELDS_OF(LoginSubView, TeamsSubViewBase)
};

// Shows one of them at a time; none until the page has decided.
class TeamsPageSubViews : public engine::Component {
 public:
  FIELDS(TeamsPageSubViews, subViews)
  std::vector<Ref<TeamsSubViewBase>> subViews;

  void ShowView(SubViewType type);
  TeamsSubViewBase* GetSubView(SubViewType type) const;
  template <class View>
  View* Find() const {
    for (const Ref<TeamsSubViewBase>& view : subViews)
      if (auto* found = dynamic_cast<View*>(view.Get())) return found;
    return nullptr;
  }
  TeamsSubViewBase* ActiveView() const { return activeView_.Get(); }
  void OnPageFocusGained();
  void OnStarted() override;

 private:
  Ref<TeamsSubViewBase> activeView_;
};

}  // namespace game
