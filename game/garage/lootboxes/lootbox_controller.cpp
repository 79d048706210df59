/*
 * Opens a box on its overlay page and puts the scene back when it closes. SetupLootbox hands the
 * reward to LootboxService and goes on to OpenLootboxPopup, which starts the page and takes the
 * menu away; CloseLootboxPopup reverses that and runs the callback stored at the opening. All
 * state is static, and the component registered as instance only lends its menu canvases and a
 * place to look for the page.
 */
#include "game/garage/lootboxes/lootbox_controller.h"

#include "game/audio/ui_sounds.h"
#include "game/data/player/tutorial_helper.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/device/framerate_limiter.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/garage/lootboxes/lootbox_page.h"
#include "game/garage/lootboxes/unlock_page.h"
#include "game/services/lootbox_service.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(LootboxController);

void LootboxController::OnCreated() {
  // The first one stays registered; a second alive beside it changes nothing, neither here nor
  // when destroyed.
  if (!instance) instance = this;
}

void LootboxController::OnDestroyed() {
  if (instance != this) return;
  instance = nullptr;
  LootboxOpen = false;
  closeCallback_ = nullptr;
}

LootboxPage* LootboxController::FindPage() {
  if (PageManager::Instance()) return PagesStack::Find<LootboxPage>("OVERLAY_LOOT_BOX");
  return instance ? instance->object().FindInChildren<LootboxPage>(true) : nullptr;
}

const std::optional<LootboxReward>& LootboxController::ShownRewards() {
  static const std::optional<LootboxReward> none;
  const LootboxPage* page = FindPage();
  return page ? page->Rewards() : none;
}

void LootboxController::ShowMenu(bool shown) {
  for (const Ref<Canvas>& canvas : instance ? instance->menuCanvases : std::vector<Ref<Canvas>>())
    if (canvas) canvas->SetEnabled(shown);
}

void LootboxController::SetupLootbox(const LootboxReward& reward, std::string lootboxVisual,
                                     ItemSource analyticsSource, Callback callback,
                                     std::string overrideTitle) {
  if (LootboxCardData::CardsOf(reward).empty()) {
    // A reward of trails alone has no card, so the caller's next step runs right away.
    if (callback) callback();
    return;
  }
  LootboxService::SetupLocalLootbox(reward, std::move(lootboxVisual));
  OpenLootboxPopup(std::move(callback), analyticsSource, std::move(overrideTitle));
}

void LootboxController::OpenEventPhaseEndLootbox(const LootboxReward& reward, std::string lootboxVisual,
                                                 Callback callback) {
  // Holds copies, because the page closes long after this call has returned.
  auto closed = [reward, callback] {
    UnlockPage::ShowCosmetics(reward, ItemSource::EventPhaseEnd, callback);
  };
  SetupLootbox(reward, std::move(lootboxVisual), ItemSource::EventPhaseEnd, closed);
}

void LootboxController::OpenLootboxPopup(Callback closeCallback, ItemSource source, std::string overrideTitle,
                                         std::optional<Routine> claim) {
  LootboxPage* page = FindPage();
  if (!page) {  // whoever waits for its end must go on
    if (closeCallback) closeCallback();
    return;
  }
  LootboxOpen = true;
  UISounds::Play(AudioEnum::NewLootbox);
  closeCallback_ = std::move(closeCallback);
  // Before Init, whose routine takes the title for this box.
  if (!overrideTitle.empty()) page->SetOverrideTitle(std::move(overrideTitle));
  page->EnableStudioLights();
  page->Show();
  page->Init(source, std::move(claim));
  if (Camera* camera = page->LootboxCamera()) camera->SetEnabled(true);
  ShowMenu(false);
  FramerateLimiter::SetEnableAdaptiveFramerate(false);
}

void LootboxController::CloseLootboxPopup() {
  // Taps and a failed claim both end here; only the first call for a box gets through.
  if (!std::exchange(LootboxOpen, false)) return;
  if (LootboxPage* page = FindPage()) {
    page->DisableStudioLights();
    if (Camera* camera = page->LootboxCamera()) camera->SetEnabled(false);
  }
  ShowMenu(true);
  PageManager::CloseOverlay();
  // Taken out of the field first, so that the callback can open another box and store its own.
  if (Callback callback = std::exchange(closeCallback_, nullptr)) callback();
  UIObservables::Refresh();
  TutorialCalls& tutorial = Upstairs<TutorialCalls>();
  if (!tutorial.IsScrubsAndTricksInFtueEnabled() &&
      TutorialHelper::IsFtueProgressCurrentOrLower(FTUEProgress::RepTrackPostCollect, true))
    tutorial.LaunchAfterMentorUpgraded();
  // Still true here means that the callback has opened the next box, which needs the adaptive rate
  // off.
  if (!LootboxOpen) FramerateLimiter::SetEnableAdaptiveFramerate(true);
}

}  // namespace game
