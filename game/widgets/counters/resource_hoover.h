#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/widgets/counters/resource_type.h"

namespace game {

// Where icons of a resource fly to: normally its counter.
class ResourceHooverTarget : public engine::Component {
 public:
  FIELDS(ResourceHooverTarget, type)
  ResourceType type = ResourceType::SoftCurrency;

  // The first that is seen, since closed pages have counters too, or else the first.
  static ResourceHooverTarget* FindTarget(ResourceType type);
  virtual bool IsVisible() const { return true; }
  // Brings a hidden target onto the screen first.
  virtual void ShowContainer(std::function<void()> callbackShown) { callbackShown(); }

  void OnCreated() override;
  ~ResourceHooverTarget() override;

 private:
  static inline std::vector<ResourceHooverTarget*> hooverTargets_;
};

// The strip of tech point counters, which slides in only when it is needed.
class ITechPointsWidget {
 public:
  virtual void RefreshTechPoints() = 0;
  virtual void Show(std::function<void()> callbackShown) = 0;

 protected:
  virtual ~ITechPointsWidget() = default;
};

// A target on that strip.
class ResourceHooverTargetHideable : public ResourceHooverTarget {
 public:
  FIELDS_OF(ResourceHooverTargetHideable, ResourceHooverTarget, visibilityCanvasGroup, techpointsWidget)
  Ref<CanvasGroup> visibilityCanvasGroup;
  Ref<Object> techpointsWidget;  // with an ITechPointsWidget

  bool IsVisible() const override;
  void ShowContainer(std::function<void()> callbackShown) override;
};

// One icon on its way: out of the burst, then into the counter.
class ResourceHooverItem : public engine::Component {
 public:
  FIELDS(ResourceHooverItem, image, imageAdditive, explodeCurve, flyCurve, scaleCurve, alphaCurve)
  Ref<Image> image;
  Ref<Image> imageAdditive;                                      // its glow
  engine::Curve explodeCurve, flyCurve, scaleCurve, alphaCurve;  // over the life of the icon, 0..1

  void Init(const std::vector<std::string>& sprites, engine::UiRect* target,
            std::optional<engine::Color> iconColor);
  void OnDisabled() override { object().SetActive(false); }  // back to the pool, also when its screen closes

 private:
  void ShowImages(bool shown);
  engine::Routine task_spriteSheetAnimation(std::vector<std::string> sprites, size_t frame);
  engine::Routine task_explodeAndFly(float multiplier, float life);
  Ref<UiRect> targetRect_;
};

// "+300" with the resource's icon.
class ResourceHooverAmountItem : public engine::Component {
 public:
  FIELDS(ResourceHooverAmountItem, labels, icons)
  std::vector<Ref<Text>> labels;
  std::vector<Ref<Image>> icons;
  void SetText(const std::string& text, ResourceType resourceType);
  void OnDisabled() override { object().Destroy(); }  // nobody sees its end
};

// Makes a gain visible: its amount pops up and a handful of icons flies into the counter. What opens
// meanwhile covers them as it covers the counter.
class ResourceHoover : public Only<ResourceHoover> {
 public:
  struct ResourcePoint {
    FIELDS(ResourcePoint, type, sprites, spinning)
    ResourceType type = ResourceType::SoftCurrency;
    std::vector<std::string> sprites;  // its frames
    std::string spinning;              // or an icon that spins like a coin
  };
  FIELDS(ResourceHoover, itemPrototype, resourcePoints, amountPrototype, lootParent, amountParent, poolSize)
  Ref<Object> itemPrototype, amountPrototype, lootParent, amountParent;
  std::vector<ResourcePoint> resourcePoints;
  int poolSize = 180;

  static bool Available() { return instance_ != nullptr; }
  // `amount` icons for a gain of `realAmount`.
  static void Activate(ResourceType type, int amount, int realAmount,
                       std::optional<engine::Color> color = {});
  static engine::UiRect* Frame();

  void OnStarted() override;
  void OnLateFrame() override;

 private:
  void Fly(ResourceType type, int amount, engine::UiRect& target, std::optional<engine::Color> color);
  engine::Object* Take();

  std::vector<Ref<Object>> itemPool_;
  Ref<UiRect> counter_;  // of the latest flight
};

}  // namespace game
