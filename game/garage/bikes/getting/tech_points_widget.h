#pragma once

#include <functional>
#include <optional>

#include "engine/core/routine.h"
#include "engine/math/curve.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/widgets/counters/currency_view.h"
#include "game/widgets/counters/resource_hoover.h"

namespace game {

struct TechTreeData;

// The player's tech points of one tree, and the bike that they unlock next with its price. A touch tells
// more.
class TechPointsView : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(TechPointsView, currencyView, nextPrice, nextBike)
  ACTIONS(OnClick)
  Ref<CurrencyView> currencyView;
  Ref<Text> nextPrice;
  Ref<Image> nextBike;

  void Refresh();
  void OnClick();
  const TechTreeData* TechTree() const;
};

// The strip of these counters at the edge of the screen. Where it isn't always shown, it slides in for a
// moment when points are earned.
class TechPointsWidgetBase : public engine::Component, public ITechPointsWidget {
 public:
  FIELDS(TechPointsWidgetBase, content, start_x, movementCurve)
  static constexpr float APPEAR_DURATION = 0.2f, STAY_DURATION = 2.5f;  // seconds of real time
  Ref<UiRect> content;
  float start_x = 200;  // where it hides
  engine::Curve movementCurve = engine::Curve::Linear({{0, 0}, {1, 1}});

  void RefreshTechPoints() override;
  void Show(std::function<void()> callbackShown) override;
  void SetVisible(bool visible);

  void OnCreated() override;
  void OnEnabled() override { RefreshTechPoints(); }
  void OnFrame() override;

 protected:
  virtual bool ShouldBeVisible() const = 0;

 private:
  engine::Routine task_Show(std::function<void()> callbackShown);
  engine::Routine task_Slide(float from, float to);

  Ref<CanvasGroup> canvasGroup_;
  std::optional<engine::Vec2> originalAnchor_;
  engine::Routine showRoutine_;
  bool visible_ = true, overrideVisibility_ = false, showing_ = false;
};

// Beside the bikes. Where lists fill the screen it would cover them, so it comes only when points are earned,
// as on the map.
class TechPointsWidgetMainMenu : public TechPointsWidgetBase {
 public:
  FIELDS_OF(TechPointsWidgetMainMenu, TechPointsWidgetBase)

 protected:
  bool ShouldBeVisible() const override;
};

class TechPointsWidgetMap : public TechPointsWidgetBase {
 public:
  FIELDS_OF(TechPointsWidgetMap, TechPointsWidgetBase)

 protected:
  bool ShouldBeVisible() const override { return false; }
};

class TechPointsWidgetRaceMain : public TechPointsWidgetBase {
 public:
  FIELDS_OF(TechPointsWidgetRaceMain, TechPointsWidgetBase)

 protected:
  bool ShouldBeVisible() const override { return true; }
};

}  // namespace game
