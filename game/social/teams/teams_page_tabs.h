#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "game/widgets/controls/tab_head.h"

namespace game {

enum class TeamsPageTabType { Missions, Team, Chat };
ENUM_NAMES(TeamsPageTabType, Missions, Team, Chat)

// What a tab of the player's team shows. All views keep their place; only that of the active tab is visible.
// Overrides that keep what the base does call it first.
class TeamsPageTabViewBase : public engine::Component {
 public:
  FIELDS(TeamsPageTabViewBase, canvasGroup)
  engine::Ref<engine::CanvasGroup> canvasGroup;

  engine::CanvasGroup* CanvasGroup() const { return canvasGroup.Get(); }
  virtual void Reset() { initialized = false; }  // the content is made anew when the view is next activated
  virtual void OnViewActivated() { viewActive = true; }
  virtual void OnViewDeactivated() { viewActive = false; }
  virtual void OnPageFocusGained() {}  // of the active view alone

 protected:
  bool initialized = false;  // the content has been made since the last reset
  bool viewActive = false;
};

// A tab's button, and the view that belongs to it.
class TeamsPageTab : public TabHead,
                     public engine::PointerDownHandler,
                     public engine::PointerUpHandler,
                     public engine::PointerExitHandler {
 public:
  FIELDS_OF(TeamsPageTab, TabHead, tabType, view, interactionHighlight)
  TeamsPageTabType tabType = TeamsPageTabType::Missions;
  Ref<TeamsPageTabViewBase> view;
  Ref<Image> interactionHighlight;

  TeamsPageTabViewBase* View() const { return view.Get(); }
  TeamsPageTabType TabType() const { return tabType; }
  void SetContentVisible(bool visible);
  void SetVisible(bool visible);  // the button itself; nothing calls it

  void OnStarted() override { Highlight(false); }
  void OnPointerDown(engine::PointerEvent&) override { Highlight(!button || button->interactable); }
  void OnPointerUp(engine::PointerEvent&) override { Highlight(false); }
  void OnPointerExit(engine::PointerEvent&) override { Highlight(false); }

 private:
  void Highlight(bool on);
};

// The tabs of the player's team.
class TeamsPageMainTabs : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(TeamsPageMainTabs, tabs)
  ACTIONS(OnClick_ActivateMissions, OnClick_ActivateTeams, OnClick_ActivateChat)
  std::vector<Ref<TeamsPageTab>> tabs;  // in their order on the bar

  void ShowTabContent(TeamsPageTabType type);
  void OnClick_ActivateMissions() { ShowTabContent(TeamsPageTabType::Missions); }
  void OnClick_ActivateTeams() { ShowTabContent(TeamsPageTabType::Team); }
  void OnClick_ActivateChat() { ShowTabContent(TeamsPageTabType::Chat); }

  TeamsPageTab* ActiveTab() const { return activeTab_.Get(); }
  TeamsPageTab* GetTab(TeamsPageTabType type) const;
  TeamsPageTab* MissionsTab() const { return GetTab(TeamsPageTabType::Missions); }

  void HideAllTabs();
  void ResetAllTabs();
  void ResetTabs();

  void OnStarted() override;

 private:
  engine::Routine task_OfferChat();
  Ref<TeamsPageTab> activeTab_;
};

}  // namespace game
