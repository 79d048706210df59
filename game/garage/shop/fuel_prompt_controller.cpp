#include "game/garage/shop/fuel_prompt_controller.h"

#include "game/audio/ui_sounds.h"
#include "game/data/fuel.h"
#include "game/data/race_event.h"
#include "game/foundation/localization_helper.h"
#include "game/ui/message_box.h"
#include "game/ui/pages_stack.h"

namespace game {

void FuelPromptController::ShowMainMenuRaceButtonPrompt(std::function<void()> startRace,
                                                        std::function<void()> declined) {
  Fuel::FuelResult fuel = Fuel::GetCurrentFuelValue();
  bool waiting = fuel.fuelLeft <= 0 && fuel.timeToNext >= 0;
  auto* box = waiting ? PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC") : nullptr;
  if (!box) return startRace();

  UISounds::Play(AudioEnum::HudFeedbackNegative);
  box->SetContent(LocalizationHelper::Find("FUEL_OUT_TITLE"),
                  LocalizationHelper::Format("FUEL_OUT_PRACTICE", {fuel.formattedTime()}),
                  LocalizationHelper::Find("FUEL_BUTTON_PRACTICE"),
                  LocalizationHelper::Find("FUEL_BUTTON_LATER"), MessageBoxPopup::Buttons::OkCancel,
                  std::move(startRace), std::move(declined));
  box->Show();
}

void FuelPromptController::ShowRaceButtonPrompt(std::function<void()> startRace,
                                                std::function<void()> declined) {
  if (!RaceEvent::Current() || RaceEvent::Current()->GameMode != GameMode::PvpLadder) return startRace();
  ShowMainMenuRaceButtonPrompt(std::move(startRace), std::move(declined));
}

}  // namespace game
