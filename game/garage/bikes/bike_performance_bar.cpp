/*
 * Shows one stat of a bike as layered sliders: the value itself, the mentors' share, and what the
 * next upgrade would add or take away. SetContent stores the bike, upgrade type and flags, works
 * out the numbers, lets Layers::Of turn them into slider ends and passes these to ShowLayer.
 * OnFrame then makes the change layers pulse, and OnClick opens a tooltip from the same stored
 * content. Both do nothing until SetContent has been given a bike.
 */
#include "game/garage/bikes/bike_performance_bar.h"

#include <cmath>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/data/player/player_data.h"
#include "game/garage/bikes/bike_stat_tooltip.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(BikePerformanceBar);

namespace {

const PlayerData& Player() { return *DataContext::Current().player; }

BikeStats VisualStats(const BikeData* bike) {
  return PlayerData::ConvertToVisualStats(Player().GetBikeStats(bike));
}

// Only bars that have something to show are there.
void ShowLayer(const Ref<Slider>& slider, bool shown, int end, Color color) {
  if (!slider) return;
  slider->object().SetActive(shown);
  if (!shown) return;
  using Bar = BikePerformanceBar;
  // At least 1, because the slider's end is divided by it below.
  auto most = static_cast<float>(std::max(1, DataContext::Current().tables->bikes->maxBikeVisualPower));
  slider->minimum = 0;
  slider->maximum = most;
  float range = Bar::MAX_VISUAL_VALUE - Bar::MIN_VISUAL_VALUE;
  slider->Set(Bar::MIN_VISUAL_VALUE + range * Clamp01(static_cast<float>(end) / most), false);
  if (auto* fill = slider->fill ? slider->fill->object().Find<Image>() : nullptr) fill->color = color;
}

void Blink(const Ref<Slider>& slider, Color color, float part) {
  // Hidden layers are skipped. The blend starts from the given colour each time, not from the
  // fill's current one, so it can't drift towards white.
  if (!slider || !slider->fill || !slider->object().IsActive()) return;
  if (auto* fill = slider->fill->object().Find<Image>()) fill->color = Lerp(color, Color{1, 1, 1, 1}, part);
}

}  // namespace

BikeStats BikePerformanceBar::WithNextUpgrade(const BikeData* bike, UpgradeType type) {
  BikeUpgradeProgress levels = Player().GetUpgrades(bike);
  // At the highest level the levels stay as they are, so the next upgrade shows no change.
  if (!Player().IsMaxedOut(bike, type)) levels.Upgrade(type, levels.GetLevel(type) + 1);
  return Player().GetBikeStats(bike, levels);
}

BikeStats BikePerformanceBar::GetStatsForNextUpgrade(const BikeData* bike, UpgradeType type) {
  return PlayerData::ConvertToVisualStats(WithNextUpgrade(bike, type));
}

int BikePerformanceBar::NextChange() const {
  if (!HasDisplayFlag(DisplayFlag::StatChange, displayFlags_) || upgradeType_ == UpgradeType::Undefined)
    return 0;
  // Both sides are converted to visual stats before subtracting, so the change is the difference
  // of the numbers as the player sees them.
  return GetStatsForNextUpgrade(bike_, upgradeType_).GetValue(statType) -
         VisualStats(bike_).GetValue(statType);
}

// Small changes are drawn larger than they are, so that they are seen.
BikePerformanceBar::Layers BikePerformanceBar::Layers::Of(int value, int mentorBoost, int gain, int loss) {
  // Ends are positions counted from zero, not lengths. For changes not below MIN_VISIBLE_CHANGE:
  // value 50 with boost 10 gives main 40 and mentor 50; a gain of 5 puts increment at 55, while a
  // loss of 5 puts decrement at 50 and moves main to 35 and mentor to 45.
  Layers ends{.main = value};
  if (mentorBoost > 0) {
    int boost = std::max(mentorBoost, MIN_VISIBLE_CHANGE);
    // The boost is already part of the value, so it is taken off the main layer and not added on
    // top.
    ends.main = std::max(value - boost, 0);
    ends.mentor = ends.main + boost;
  }
  int top = std::max({ends.main, ends.mentor, 0});
  if (gain > 0) ends.increment = top + std::max(gain, MIN_VISIBLE_CHANGE);
  if (loss > 0) {
    int less = std::max(loss, MIN_VISIBLE_CHANGE);
    // The decrement keeps the old top while the layers above step back, which leaves the lost part
    // visible.
    ends.decrement = top;
    ends.main = std::max(ends.main - less, 0);
    if (ends.mentor > 0) ends.mentor = std::max(ends.mentor - less, 0);
  }
  return ends;
}

void BikePerformanceBar::SetContent(const BikeData* bike, UpgradeType upgradeType,
                                    const DisplayFlags& displayFlags) {
  // Without a bike or player the bar keeps what it showed before.
  if (!bike || !DataContext::Current().player) return;
  bike_ = bike;
  upgradeType_ = upgradeType;
  displayFlags_ = displayFlags;

  bool hasNext = HasDisplayFlag(DisplayFlag::StatChange, displayFlags) &&
                 upgradeType != UpgradeType::Undefined && !Player().IsMaxedOut(bike, upgradeType);
  // NextChange reads the stored members, so they must be set before this. At most one of gain and
  // loss is above zero.
  int change = NextChange(), gain = std::max(change, 0), loss = std::max(-change, 0);
  int mentor = std::max(0, Player().GetVisualCombinedMentorBoostStats().GetValue(statType));
  int value = VisualStats(bike).GetValue(statType) + mentor;
  bool mentorLayer = HasDisplayFlag(DisplayFlag::Mentor, displayFlags);
  // The value includes the boost even without the mentor layer; the main layer then covers it
  // alone.
  Layers ends = Layers::Of(value, mentorLayer ? mentor : 0, gain, loss);

  auto color = [](const char* id) { return UIBank::FindColor(id); };
  // The main bar is dimmed when an upgrade is still to be had but wouldn't raise this stat.
  ShowLayer(sliders.mainSlider, HasDisplayFlag(DisplayFlag::Default, displayFlags), ends.main,
            color(hasNext && gain == 0 ? "STAT_BAR_INACTIVE" : "STAT_BAR_DEFAULT"));
  ShowLayer(sliders.mentor, ends.mentor > 0, ends.mentor, color("STAT_BAR_MENTOR"));
  ShowLayer(sliders.increment, ends.increment > 0, ends.increment, color("STAT_BAR_INCREMENT"));
  ShowLayer(sliders.decrement, ends.decrement > 0, ends.decrement, color("STAT_BAR_DECREMENT"));

  if (bgGlow) bgGlow->SetActive(gain > 0);
  if (statNameText) statNameText->color = color(gain > 0 ? "STAT_BAR_HIGHLIGHT" : "STAT_BAR_DEFAULT");
  // The text has the true value, while the layers may be stretched to make a small change visible.
  if (statValueText) statValueText->text = std::to_string(value);
  if (!extraAmountText) return;
  extraAmountText->object().SetActive(change != 0);
  // One of the two is zero, so the sum is the size of the change: -3 gives loss 3 and "-3".
  extraAmountText->text = (gain > 0 ? "+" : "-") + std::to_string(gain + loss);
  extraAmountText->color = color(gain > 0 ? "STAT_BAR_INCREMENT" : "STAT_BAR_DECREMENT");
}

void BikePerformanceBar::Highlight() {
  if (overlayAnimator) overlayAnimator->SetTrigger("Highlight");
}

void BikePerformanceBar::OnClick() {
  if (!bike_) return;
  // Empty upgrade levels give the bike's base; the tooltip gets what upgrades add as the
  // difference to it.
  BikeStats factory = PlayerData::ConvertToVisualStats(Player().GetBikeStats(bike_, {}));
  int base = factory.GetValue(statType);
  bool withMentors = HasDisplayFlag(DisplayFlag::Mentor, displayFlags_);
  int mentors = withMentors ? Player().GetVisualCombinedMentorBoostStats().GetValue(statType) : 0;
  BikeStatTooltip::Show(statType, base, VisualStats(bike_).GetValue(statType) - base, mentors, NextChange());
}

void BikePerformanceBar::OnFrame() {
  if (!bike_) return;
  float wave = std::abs(std::sin(glowTimer_ * GLOW_FRQ));
  // Cubing keeps the colour near its own for most of the wave and makes the flash to white short:
  // 0.5 becomes 0.125.
  wave *= wave * wave;
  Blink(sliders.increment, UIBank::FindColor("STAT_BAR_INCREMENT"), wave);
  Blink(sliders.decrement, UIBank::FindColor("STAT_BAR_DECREMENT"), wave);
  glowTimer_ += Time::delta;
}

}  // namespace game
