/*
 * Shows the player's resource amounts and animates changes to them. UpdateValue compares a new
 * amount with the last one recorded for its kind in resourceValues_, which the counters share, and
 * either writes the number at once or goes through AnimateTo, which sends icons for a gain and
 * starts the count. currentValue_ is the number on display, targetValue_ the one it is heading
 * for. The container waits until its header can be seen, then feeds the counters it has.
 */
#include "game/widgets/counters/currency_view.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/ui/canvas.h"
#include "game/audio/ui_sounds.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/boosters.h"
#include "game/data/races/race_event.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/flags.h"
#include "game/ui/covers/loading_screen.h"
#include "game/widgets/counters/resource_hoover.h"

namespace game {

COMPONENT(CurrencyView);
COMPONENT(CurrencyViewsContainer);

namespace {

struct Kind {
  const char* key;  // of the player's currencies; "" when it is none
  int largestGain;  // from which on the burst doesn't grow any more
  std::optional<AudioEnum> gainSound;
};
// Indexed by ResourceType, so the rows must keep the order of that enum and match kTypes in
// number.
const Kind kKinds[] = {
    {KEY_CURRENCY_SOFT, MAXIMUM_NORMALIZATION_VALUE_CASH, AudioEnum::CollectReward},
    {KEY_CURRENCY_HARD, MAXIMUM_NORMALIZATION_VALUE_GOLD, AudioEnum::CollectRewardGold},
    {KEY_BOOSTER_FUEL, MAXIMUM_NORMALIZATION_VALUE_FUEL, AudioEnum::FuelHoover},
    {"", MAXIMUM_NORMALIZATION_VALUE_EVENT_POINTS, {}},
    {"", MAXIMUM_NORMALIZATION_VALUE_EVENT_VOUCHERS, {}},
    {KEY_TECHPOINTS_UNBRANDED_2, MAXIMUM_NORMALIZATION_VALUE_TECH, AudioEnum::VvlHoover},
    {KEY_TECHPOINTS_KTM_1, MAXIMUM_NORMALIZATION_VALUE_TECH, AudioEnum::KtmHoover},
    {KEY_TYPE_RANK, MAXIMUM_NORMALIZATION_VALUE_TROPHIES, AudioEnum::RepHoover},
    {KEY_CURRENCY_STORE_TOKENS, MAXIMUM_NORMALIZATION_VALUE_STORE_TOKENS, AudioEnum::StoreTokenHoover},
    {KEY_SEASON_POINTS, MAXIMUM_NORMALIZATION_VALUE_EVENT_VOUCHERS, {}},
    {"", MAXIMUM_NORMALIZATION_VALUE_EVENT_VOUCHERS, {}},
};

constexpr float kFlight = 1.5f;        // seconds until the first icons arrive
constexpr float kLongestCount = 1.0f;  // seconds
constexpr int kCountSteps = 50;        // a change below this share of the largest gain takes less time

}  // namespace

void CurrencyView::OnCreated() {
  if (!text) text = object().FindInChildren<Text>(true);
  if (type == ResourceType::StoreTokens && !Flags::IsFlagEnabled(Flags::TokenStore))
    object().SetActive(false);
}

// Nobody sees the rest of the count.
void CurrencyView::OnDisabled() {
  // A counter that never got a value keeps the text it has; otherwise 0 would be written.
  if (initialized_) ShowAtOnce(targetValue_);
}

void CurrencyView::ShowAtOnce(int value) {
  counting_.Stop();
  currentValue_ = targetValue_ = value;
  SetText(std::to_string(value));
  hoovering_ = false;
}

void CurrencyView::ClearResourceValues() { resourceValues_.fill(-1); }

void CurrencyView::SetText(const std::string& currentValueString) {
  if (!text) return;
  text->text = currentValueString;
  // 99999 still gets the large font, 100000 the small one.
  text->fontSize = currentValueString.size() < 6 ? fontSizeLarge : fontSizeSmall;
}

void CurrencyView::UpdateValue(const OrderedMap<std::string, int>& currencies) {
  UpdateValue(currencies.Get(kKinds[size_t(type)].key));
}

void CurrencyView::UpdateValue(int value) {
  ShowBoosters();
  int& last = resourceValues_[size_t(type)];
  // A counter new to the screen starts from the last recorded amount: with 100 recorded and 150
  // coming in, it shows 100 and then counts to 150. With nothing recorded (-1), or while inactive,
  // it takes the new amount directly.
  if (!initialized_ || !IsActive()) {
    bool earnedElsewhere = last != -1 && IsActive();
    ShowAtOnce(earnedElsewhere ? last : value);
    initialized_ = true;
  }
  bool shownAlready = std::exchange(last, value) == value;  // by this counter or by another
  if (shownAlready && targetValue_ == value) return;
  // When another counter of this kind has already recorded the amount, this one only catches up,
  // without a second burst.
  if (shownAlready || value == currentValue_) return ShowAtOnce(value);
  AnimateTo(value);
}

void CurrencyView::AnimateTo(int value) {
  const Kind& kind = kKinds[size_t(type)];
  // If 100 is shown, 150 is on its way and 180 comes in, the gain is 30, and the count runs from
  // 100 to 180.
  int gain = value - std::exchange(targetValue_, value);  // without what is still in the air
  hoovering_ = value > currentValue_;
  if (gain > 0) {
    float share = normalizationCurve.Evaluate(std::min(1.0f, float(gain) / float(kind.largestGain)));
    // Small gains send one icon per unit; larger ones follow the curve, on top of that minimum.
    int icons = gain > MINIMUM_VALUE_TO_NORMALIZE
                    ? RoundToInt(share * MAXIMUM_HOOVER_ITEMS) + MINIMUM_VALUE_TO_NORMALIZE
                    : gain;
    ResourceHoover::Activate(type, std::clamp(icons, 1, MAXIMUM_HOOVER_ITEMS), gain, IconColor);
    if (!ResourceHoover::Available()) currentValue_ = value;  // nothing flies in, so the number jumps
  }
  counting_.Stop();
  counting_ = task_AnimateValue(value, kind.largestGain, hoovering_ ? kFlight : 0);
}

Routine CurrencyView::task_AnimateValue(int targetValue, int maxValue, float delay) {
  float step = float(maxValue) / kCountSteps;
  int startValue = currentValue_;
  float difference = float(std::abs(targetValue - startValue));
  // With a largest gain of 1000 the step is 20: a change of 10 takes half a second, one of 20 or
  // more a full second. A change of 0 skips the loop, so nothing is divided by a zero duration.
  float duration = difference > step ? kLongestCount : difference / step;
  std::optional<AudioEnum> sound = kKinds[size_t(type)].gainSound;
  if (startValue < targetValue && sound) UISounds::Play(*sound);
  co_await Seconds(delay);
  for (float t = 0; t < duration; t += Time::delta) {
    currentValue_ = int(float(startValue) + float(targetValue - startValue) * Clamp01(t / duration));
    SetText(std::to_string(currentValue_));
    co_await NextFrame();
  }
  currentValue_ = targetValue;
  SetText(std::to_string(currentValue_));
  hoovering_ = false;
}

void CurrencyView::ShowBoosters() {
  std::string key = kKinds[size_t(type)].key;
  if (!boosterObject || key.empty()) return;
  // Both kinds of tech points share one booster.
  if (key == KEY_TECHPOINTS_KTM_1 || key == KEY_TECHPOINTS_UNBRANDED_2) key = KEY_CURRENCY_TECH_POINTS;
  const RaceEvent* race = RaceEvent::Current();
  // Boosters are shown outside races and, within them, in these two modes only.
  bool counts = !race || race->GameMode == GameMode::PvpLadder || race->GameMode == GameMode::Ftue;
  boosterObject->SetActive(showBoosters && counts && BoosterData::IsBoosterOn(key));
  if (boosterText) boosterText->text = std::to_string(BoosterData::GetOneShotBoosterCount(key));
}

void CurrencyViewsContainer::OnSceneChange(Scene&, LoadMode) {
  if (object().IsActive()) Refresh();
}

Routine CurrencyViewsContainer::task_Refresh() {
  if (!object().IsActive()) co_return;
  // Nothing counts where nobody sees it.
  auto seen = [this] {
    return BootState::allLoaded && !LoadingScreen::CoversScene() && CanvasGroup::AlphaOf(object()) > 0;
  };
  co_await Until(seen);
  co_await EndOfFrame();
  // Read after the waits, so that the counters get the amounts of this moment and not those from
  // when the refresh began.
  const PlayerData* player = DataContext::Current().player;
  if (!player) co_return;
  if (cashView) cashView->UpdateValue(player->currencies);
  if (goldView) goldView->UpdateValue(player->currencies);
  if (storeTokensView) storeTokensView->UpdateValue(player->currencies);
  if (fuelView) fuelView->UpdateValue(Fuel::GetCurrentFuelValue().fuelLeft);
  if (auto* techPoints = techPointsWidget ? techPointsWidget->Find<ITechPointsWidget>() : nullptr)
    techPoints->RefreshTechPoints();
}

}  // namespace game
