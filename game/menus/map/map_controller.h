#pragma once

#include <functional>
#include <optional>

#include "engine/core/only.h"
#include "engine/ui/canvas.h"
#include "game/foundation/device/back_key.h"
#include "game/menus/map/map_badge.h"

namespace game {

// Puts badges on the world map and opens what lies behind them. A component of the map's scene that is one is
// asked when the map comes up, and whenever one of its badges is touched.
class MapBadgeOwner {
 public:
  using BadgeType = MapBadgeBase::BadgeType;
  virtual ~MapBadgeOwner() = default;
  virtual bool Owns(BadgeType type) const = 0;
  virtual void CreateBadges() = 0;
  // `closed` must run when the player leaves what was opened. The answer: for how many seconds other badges
  // take no touch, so that the panel can come up; none leaves it as it was.
  virtual std::optional<float> Open(MapBadgeBase& badge, std::function<void()> closed) = 0;
  virtual void ClosePanels() = 0;
  // In window pixels: the map moves the badge to half way between it and the window's upper edge.
  // None: the map is covered, and stays where it is.
  virtual std::optional<engine::Vec2> FocusPoint(BadgeType type) const = 0;
};

// Runs the world map: brings up its badges, opens their panels one at a time, and leads back to the menu.
class MapController : public Only<MapController>,
                      public IAndroidBackButtonListener,
                      public engine::ActionTarget {
 public:
  static constexpr float OPEN_DURATION_REGULATION_RACE = 0.17f,
                         OPEN_DURATION_DAILY_CHALLENGES = 0.24f;  // seconds

  FIELDS(MapController, uiCanvas, title)
  ACTIONS(OnClick_Menu)
  Ref<CanvasGroup> uiCanvas;
  Ref<Object> title;  // makes room for the badge that is looked at

  static void OnMapBadgeSelected(MapBadgeBase& badge);
  static void DeselectMapBadges();
  static void CloseActiveViews();
  // Hidden while a box is opened.
  static void ToggleUIVisibility(bool visible);

  void OnClick_Menu();
  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { OnClick_Menu(); }

  void OnStarted() override { task_Initialize(); }

 private:
  engine::Routine task_Initialize();
  void Select(MapBadgeBase& badge);
  void CloseInfoPanels();

  bool panelsActive_ = false;
  double lastOpenTimeStamp_ = 0;  // unscaled seconds
  float openAnimationDuration_ = 0;
};

}  // namespace game
