#pragma once

#include <functional>
#include <string>

#include "engine/core/routine.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

// Decides when a player hears that his tank is low or empty, and gets him the fuel that a video earns. One
// stands in each scene from which races start, with the page "FUEL_PROMPT" beside it.
class FuelPromptController : public engine::Component {
 public:
  FIELDS(FuelPromptController, inMainMenu)
  bool inMainMenu = false;  // whoever comes home may be offered a video again

  using Action = std::function<void()>;
  static constexpr int LOW_FUEL_AMOUNT_MIN = 1, LOW_FUEL_AMOUNT_MAX = 3;

  // Race buttons: `startRace` runs at once when there is fuel, else the prompt opens. On the way from one
  // race to the next it also runs as soon as the player has refilled. Races that cost no fuel always start.
  static void ShowMainMenuRaceButtonPrompt(const Action& startRace);
  static void ShowRaceButtonPrompt(Action startRace);
  static void ShowRaceButtonPrompt(AnalyticsHit::AdPlacement placement);  // that button has found no fuel
  static void ShowRaceIntroPrompt();  // before the choice of bikes of a ladder race
  static void ShowFuelViewPrompt();   // the fuel gauge was touched

  static bool DidWatchFuelAd() { return std::exchange(watchedFuelAd_, false); }  // true once
  static void SetVideoPromptDenied() { isVideoPromptDenied_ = true; }
  static void ResetVideoPromptDenied() { isVideoPromptDenied_ = false; }

  // What the player has chosen on the page.
  static void WatchRewardedVideo(AnalyticsHit::AdPlacement adPlacement, const std::string& videoPlacement);
  static void GoToShop();
  static void Finish();  // closed: goes on with the race, if there is one to go on with and fuel for it

  void OnCreated() override;

 private:
  static void OutOfFuelShowBothShopAndVideoIfPossible(AnalyticsHit::AdPlacement placement);
  engine::Routine task_WatchVideo(AnalyticsHit::AdPlacement adPlacement, std::string videoPlacement);

  static inline Ref<FuelPromptController> instance_;
  static inline bool isVideoPromptDenied_ = false, watchedFuelAd_ = false;
  Action startRace_;
  engine::Routine watching_;
};

}  // namespace game
