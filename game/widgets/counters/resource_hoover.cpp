/*
 * Sends a burst of icons to the counter of a resource, along with a label that names the gain.
 * Activate makes the label, has FindTarget choose a counter and calls Fly, at once or after a
 * hidden container has been shown. Fly takes idle icons from a pool that OnStarted fills, and each
 * icon's Init starts its own flight. An icon that has arrived switches itself off, which is what
 * makes it free for Take again.
 */
#include "game/widgets/counters/resource_hoover.h"

#include <algorithm>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/data/data_constants.h"
#include "game/foundation/scenes/scene_components.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(ResourceHooverTarget);
COMPONENT(ResourceHooverTargetHideable);
COMPONENT(ResourceHooverItem);
COMPONENT(ResourceHooverAmountItem);
COMPONENT(ResourceHoover);

static bool IsSeen(const Component& counter) {
  return counter.IsActive() && CanvasGroup::AlphaOf(counter.object()) > 0;
}

void ResourceHooverTarget::OnCreated() { hooverTargets_.push_back(this); }
ResourceHooverTarget::~ResourceHooverTarget() { std::erase(hooverTargets_, this); }

// A counter the player can see wins over one registered earlier. If none can be seen, the first of
// the type is returned, and null if the type has no counter.
ResourceHooverTarget* ResourceHooverTarget::FindTarget(ResourceType type) {
  ResourceHooverTarget* found = nullptr;
  for (ResourceHooverTarget* target : hooverTargets_) {
    if (target->type != type) continue;
    if (IsSeen(*target)) return target;
    if (!found) found = target;
  }
  return found;
}

bool ResourceHooverTargetHideable::IsVisible() const {
  // Without a canvas group it counts as visible.
  return !visibilityCanvasGroup || Approximately(visibilityCanvasGroup->alpha, 1);
}

void ResourceHooverTargetHideable::ShowContainer(std::function<void()> callbackShown) {
  // The callback goes to the strip; without a strip it is dropped and nothing flies.
  if (auto* strip = techpointsWidget ? techpointsWidget->Find<ITechPointsWidget>() : nullptr)
    strip->Show(std::move(callbackShown));
}

void ResourceHooverItem::Init(const std::vector<std::string>& sprites, UiRect* target,
                              std::optional<Color> iconColor) {
  targetRect_ = target;
  // Inactive again, the item is back in the pool.
  if (!image || !imageAdditive || sprites.empty()) return object().SetActive(false);
  ShowImages(false);
  image->color = iconColor.value_or(Color{});  // not that of its last flight
  // A random first frame keeps the icons from turning in step.
  task_spriteSheetAnimation(sprites, size_t(Random::Range(0, int(sprites.size()))));
  task_explodeAndFly(Random::Range(80.0f, 130.0f), Random::Range(1.3f, 1.6f));
}

void ResourceHooverItem::ShowImages(bool shown) {
  image->SetEnabled(shown);
  imageAdditive->SetEnabled(shown);
}

// Until the flight ends and switches the icon off.
Routine ResourceHooverItem::task_spriteSheetAnimation(std::vector<std::string> sprites, size_t frame) {
  for (;; ++frame) {
    image->sprite = imageAdditive->sprite = sprites[frame % sprites.size()];
    co_await NextFrame();
  }
}

Routine ResourceHooverItem::task_explodeAndFly(float multiplier, float life) {
  // Each icon waits hidden for up to half a second, so the burst is spread out.
  co_await Seconds(Random::Range(0.0f, 0.5f));
  ShowImages(true);
  Vec2 direction = Random::InsideUnitCircle();
  float length = direction.Length();
  // Dividing by the length puts each icon at the full distance of multiplier, whatever point of
  // the circle was drawn; a point too near the centre has no usable direction and gives no burst.
  Vec2 burst = length > 1e-5f ? direction * (multiplier / length) : Vec2{};
  Vec2 start = burst * 0.1f;
  UiRect* frame = ResourceHoover::Frame();
  // Worked out once, so the icon heads for where the counter stood when it set out.
  Vec2 target = frame && targetRect_ ? frame->FromScreen(targetRect_->OnScreen().Center()) : Vec2{};
  UiRect &rect = UiRect::Of(object()), &imageRect = image->rect();
  for (float t = 0; t < life; t += Time::delta) {
    float part = t / life;
    // Two motions add up: the image bursts outwards within the item while the item travels from
    // start to target.
    imageRect.position = burst * explodeCurve.Evaluate(part);
    rect.position = start + (target - start) * flyCurve.Evaluate(part);
    float scale = scaleCurve.Evaluate(part);
    image->object().SetLocalScale({scale, scale, 1});
    imageAdditive->color.a = alphaCurve.Evaluate(part);
    co_await NextFrame();
  }
  co_await Seconds(0.01f);
  object().SetActive(false);
}

void ResourceHooverAmountItem::SetText(const std::string& text, ResourceType resourceType) {
  struct Look {
    ResourceType type;
    const char *color, *sprite, *tint;
  };
  static constexpr Look kLooks[] = {
      {ResourceType::SoftCurrency, KEY_CURRENCY_SOFT, KEY_CURRENCY_SOFT, nullptr},
      {ResourceType::HardCurrency, KEY_CURRENCY_HARD, KEY_CURRENCY_HARD, nullptr},
      {ResourceType::Fuel, KEY_BOOSTER_FUEL, "FUEL_ICON", nullptr},
      {ResourceType::EventRewardPoints, "HIGHLIGHT_YELLOW", KEY_SEASON_POINTS, "HIGHLIGHT_YELLOW"},
      {ResourceType::SeasonPoints, "HIGHLIGHT_YELLOW", "SEASON_EMBLEM", nullptr},
      {ResourceType::EventVouchers, "HIGHLIGHT_YELLOW", "EVENT_REWARD_ICON", nullptr},
      {ResourceType::TechPointsVVL, "TECH_TREE_UNBRANDED_2", "TECH_TREE_UNBRANDED_2",
       "TECH_TREE_UNBRANDED_2"},
      {ResourceType::TechPointsKTM, "KTM_ORANGE", "TECH_TREE_KTM_1", "KTM_ORANGE"},
      {ResourceType::StoreTokens, KEY_CURRENCY_STORE_TOKENS, KEY_CURRENCY_STORE_TOKENS, nullptr},
      {ResourceType::AchievementPoints, "ACHIEVEMENT_ITEM_COLOUR", "ACHIEVEMENT_ICON", nullptr},
  };
  const Look* look = std::find_if(std::begin(kLooks), std::end(kLooks),
                                  [resourceType](const Look& one) { return one.type == resourceType; });
  // look may only be read when known is true, as it otherwise points past the table. A type
  // without a row gets default colours and no icon.
  bool known = look != std::end(kLooks);
  for (const Ref<Text>& label : labels) {
    if (!label) continue;
    label->text = text;
    label->color = known ? UIBank::FindColor(look->color) : Color{};
  }
  std::string sprite = known ? UIBank::FindSprite(look->sprite) : "";
  for (const Ref<Image>& icon : icons) {
    if (!icon) continue;
    icon->SetEnabled(!sprite.empty());
    icon->sprite = sprite;
    icon->color = known && look->tint ? UIBank::FindColor(look->tint) : Color{};
  }
}

void ResourceHoover::OnStarted() {
  constexpr int kTurn = 10;  // degrees from one frame to the next
  // The angles run from 90 down to 0 and back up to 80, 18 frames in all, so that the next round
  // goes on at 90 without a jump.
  for (ResourcePoint& point : resourcePoints)
    for (int angle = -90; angle < 90 && !point.spinning.empty(); angle += kTurn)
      point.sprites.push_back(point.spinning + "@" + std::to_string(std::abs(angle)));
  if (!itemPrototype || !lootParent) return;
  itemPrototype->SetActive(false);
  if (amountPrototype) amountPrototype->SetActive(false);
  for (int i = 0; i < poolSize; ++i) itemPool_.emplace_back(Object::Copy(*itemPrototype, lootParent.Get()));
}

void ResourceHoover::OnLateFrame() {
  Canvas* canvas = object().Find<Canvas>();
  const Canvas* counters = object().Parent() ? Canvas::Of(*object().Parent()) : nullptr;
  if (canvas && counters) canvas->sortingOrder = counters->sortingOrder;
  // With no counter set, the whole stays visible, so a label can show without icons.
  UiRect::Of(object()).fade = !counter_ || IsSeen(*counter_) ? 1 : 0;
}

UiRect* ResourceHoover::Frame() { return instance_ ? &UiRect::Of(instance_->object()) : nullptr; }

Object* ResourceHoover::Take() {
  for (const Ref<Object>& item : itemPool_)
    if (item && !item->activeSelf()) {
      item->SetActive(true);
      return item.Get();
    }
  return nullptr;
}

void ResourceHoover::Activate(ResourceType type, int amount, int realAmount, std::optional<Color> color) {
  if (!instance_) return;
  // Forgets the last burst's counter; otherwise its being hidden would also hide the new label.
  instance_->counter_ = nullptr;
  if (instance_->amountPrototype && instance_->amountParent) {
    Object& label = Object::Copy(*instance_->amountPrototype, instance_->amountParent.Get());
    if (auto* item = label.Find<ResourceHooverAmountItem>())
      item->SetText("+" + std::to_string(realAmount), type);
    label.SetActive(true);
    label.Add<Destroyer>();  // after three seconds
  }
  ResourceHooverTarget* target = ResourceHooverTarget::FindTarget(type);
  if (!target) return;
  UiRect& place = UiRect::Of(target->object());
  if (target->IsVisible()) return instance_->Fly(type, amount, place, color);
  // The container may take a while to show, so the instance and the counter are checked again when
  // the callback runs.
  target->ShowContainer([type, amount, color, place = Ref<UiRect>(place)] {
    if (instance_ && place) instance_->Fly(type, amount, *place, color);
  });
}

void ResourceHoover::Fly(ResourceType type, int amount, UiRect& target, std::optional<Color> color) {
  auto point = std::find_if(resourcePoints.begin(), resourcePoints.end(),
                            [type](const ResourcePoint& one) { return one.type == type; });
  if (point == resourcePoints.end()) return;
  // From now on OnLateFrame hides the icons whenever this counter can't be seen.
  counter_ = target;
  for (int i = 0; i < amount; ++i) {
    Object* item = Take();
    // A burst shrinks when the pool runs out: with 30 items and 10 in the air, a call for 25 sends
    // 20.
    if (!item) return;
    item->Find<ResourceHooverItem>()->Init(point->sprites, &target, color);
  }
}

}  // namespace game
