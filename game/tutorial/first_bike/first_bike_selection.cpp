/*
 * Lets a new player choose the first bike between two that are shown on a stage. Open skips the
 * choice for a player who already has bikes; otherwise Initialize takes over the camera and the
 * back button and starts streaming both. Select and OnClick_Cancel change only selected_, and
 * ConfirmBike closes the stage, claims the bike and goes on with the tutorial. The flag open_
 * guards the choice, and the counter prizes_ is shared by the routine and ConfirmBike, so each
 * prize is created once.
 */
#include "game/tutorial/first_bike/first_bike_selection.h"

#include "game/backend/player_data_service.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/device/background_helper.h"
#include "game/tutorial/steps.h"

namespace game {

COMPONENT(FirstBikeSelection);

namespace {

// Other races have no new bikes and no boxes.
constexpr const char* kPrizes[] = {"garage/bike-reveal", "pages/lootbox"};

}  // namespace

// True means that the choice is now open. Missing player data counts like a player without bikes.
bool FirstBikeSelection::Open() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (player && !player->bikes.empty()) {
    for (const char* prize : kPrizes) Object::Instantiate(prize);
    GoOn();
    return false;
  }
  Object::Instantiate(kTemplate).Find<FirstBikeSelection>()->Initialize();
  return true;
}

void FirstBikeSelection::Initialize() {
  open_ = true;
  AndroidBackListener::AddListener(this);
  // Whoever puts the phone away to think it over finds his choice as he left it.
  BackgroundHelper::OnIgnoreBackgroundCheck.Add(this, [] { return true; });
  // Remembered so that Close can switch the same camera on again.
  sceneCamera_ = Camera::Main();
  if (sceneCamera_) sceneCamera_->SetEnabled(false);
  studioLights->SwitchOn();

  const BikeData* upper = BikeData::Find(BIKE_CHOICE_1);
  const BikeData* lower = BikeData::Find(BIKE_CHOICE_2);
  task_StreamBike(avatarSet1, upper, loader1);
  task_StreamBike(avatarSet2, lower, loader2);
  task_BuildUp(upper, lower);
}

// A little in each frame, or the first one would take long.
Routine FirstBikeSelection::task_BuildUp(const BikeData* upper, const BikeData* lower) {
  stageCamera->SetEnabled(false);
  co_await NextFrame();
  stageCamera->SetEnabled(true);
  co_await NextFrame();
  // Each item gets its own bike first and the other one second. If either bike is missing, neither
  // item is set up.
  if (upper && lower) firstBikeSelectionItemUpper->Initialize(*upper, *lower);
  co_await NextFrame();
  if (upper && lower) firstBikeSelectionItemLower->Initialize(*lower, *upper);
  // An inactive loader is the sign that task_StreamBike has finished with its bike.
  auto streamed = [this] { return !loader1->activeSelf() && !loader2->activeSelf(); };
  co_await Until(streamed);
  // The counter is tested anew after each frame, so the loop ends if ConfirmBike has meanwhile
  // created the rest.
  while (prizes_ < std::size(kPrizes)) {
    co_await NextFrame();
    AddPrize();
  }
}

void FirstBikeSelection::AddPrize() {
  if (prizes_ < std::size(kPrizes)) Object::Instantiate(kPrizes[prizes_++]);
}

Routine FirstBikeSelection::task_StreamBike(Ref<AvatarSet> avatarSet, const BikeData* bike,
                                            Ref<Object> loader) {
  loader->SetActive(true);
  co_await Until(BootState::AllLoaded);
  avatarSet->AssignAvatarAssembly(AvatarSubsetType::Bike, bike ? bike->Assembly() : nullptr, -1);
  avatarSet->StreamAll();
  co_await Streamed(avatarSet);
  loader->SetActive(false);
}

void FirstBikeSelection::Select(const char* bikeId, const char* trigger) {
  // A second bike can't be chosen until the first is cancelled.
  if (selected_ || !open_) return;
  selected_ = BikeData::Find(bikeId);
  // An unknown id leaves selected_ null, so nothing is animated and another choice remains
  // possible.
  if (selected_) animator->SetTrigger(trigger);
}

void FirstBikeSelection::OnClick_Cancel() {
  // The exchange clears the choice and tells whether there was one, so a repeated tap triggers
  // nothing.
  if (std::exchange(selected_, nullptr)) animator->SetTrigger("Cancel");
}

void FirstBikeSelection::ConfirmBike() {
  PlayerData* player = PlayerDataService::PlayerData();
  if (!selected_ || !open_ || !player) return;
  // Clears open_, so a second confirmation returns above and the bike is claimed once.
  Close();
  while (prizes_ < std::size(kPrizes)) AddPrize();  // those that the routine hasn't come to yet
  object().SetActive(false);
  RaceEvent::ClearCurrentBikeOverride();
  player->recentBike = selected_->id;
  PlayerDataService::SendClaimBikeFtue(selected_);
  GoOn();
}

void FirstBikeSelection::GoOn() {
  Record(FTUEProgress::SelectBike);  // before the reveal, which leads on
  if (TutorialRoot::Instance()) TutorialRoot::Instance()->ConfirmBike();
}

void FirstBikeSelection::Close() {
  // Only the first call after Initialize gets past this, so the listeners are removed and the
  // lights switched off once.
  if (!std::exchange(open_, false)) return;
  AndroidBackListener::RemoveListener(this);
  BackgroundHelper::OnIgnoreBackgroundCheck.Remove(this);
  studioLights->SwitchOff();
  if (sceneCamera_) sceneCamera_->SetEnabled(true);
}

}  // namespace game
