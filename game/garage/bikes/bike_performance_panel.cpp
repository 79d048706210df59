/*
 * Writes a bike's power, the mentors' share and the gain of one upgrade into texts, then hands the
 * same bike, upgrade type and flags to the four bars. The player and the tables come from the
 * current DataContext at each call, so the numbers change only when SetContent runs again.
 */
#include "game/garage/bikes/bike_performance_panel.h"

#include "game/data/player/player_data.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(BikePerformancePanel);

int BikePerformancePanel::GetUpgradedBikePower(const BikeData* bike, UpgradeType type) {
  // SetContent has already found a player when it gets here; another caller must have one too.
  if (DataContext::Current().player->IsMaxedOut(bike, type)) return 0;
  return PlayerData::GetPowerByStats(BikePerformanceBar::WithNextUpgrade(bike, type), 1);
}

void BikePerformancePanel::SetContent(const BikeData* bike, UpgradeType upgradeType,
                                      const DisplayFlags& displayFlags, bool locked) {
  const PlayerData* player = DataContext::Current().player;
  if (!bike || !player) return;
  int power = player->GetBikePower(bike);
  // A part at its top yields 0, so a bike of power 500 gets 0 - 500 = -500 here, and the increment
  // label is hidden below because the increase isn't positive.
  int increase = upgradeType == UpgradeType::Undefined ? 0 : GetUpgradedBikePower(bike, upgradeType) - power;
  Color color = locked ? Color{0.5f, 0.5f, 0.5f, 1} : UIBank::FindColor("HIGHLIGHT_YELLOW");
  if (powerTitle) powerTitle->color = color;
  if (powerLabel) {
    powerLabel->color = color;
    powerLabel->text = std::to_string(power);
  }
  int mentorPower = player->GetOverallMentorPower();
  if (mentorPowerLabel) {
    mentorPowerLabel->text = "+" + std::to_string(mentorPower);
    mentorPowerLabel->object().SetActive(mentorPower > 0);
  }
  if (maxPowerLabel)
    maxPowerLabel->text = "/" + std::to_string(DataContext::Current().tables->bikes->maxBikeVisualPower);
  if (powerIncrementLabel) {
    powerIncrementLabel->text = "+" + std::to_string(increase);
    powerIncrementLabel->object().SetActive(increase > 0);
  }
  for (const Ref<BikePerformanceBar>* bar : {&performanceBarTopSpeed, &performanceBarAcceleration,
                                             &performanceBarTraction, &performanceBarSuspension})
    if (*bar) (*bar)->SetContent(bike, upgradeType, displayFlags);
}

}  // namespace game
