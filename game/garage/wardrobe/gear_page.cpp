/*
 * Dresses the rider on the stage and keeps the player's record and the server in step with it. A
 * tapped piece waits in a queue, from which a single routine takes one at a time, waits until the
 * stage has finished streaming, replaces the parts and then records the piece. Leaving the page
 * calls for the unsent changes; what still waits is then recorded without the stage, which is
 * marked outdated and dressed anew at the next focus. A change of gender streams the whole rider
 * again.
 */
#include "game/garage/wardrobe/gear_page.h"

#include <algorithm>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/unsent.h"
#include "game/data/player/player_data.h"
#include "game/foundation/busy_scope.h"
#include "game/garage/wardrobe/clothing_tabs.h"
#include "game/garage/wardrobe/identity_widgets.h"
#include "game/presentation/podium/podium_animation_driver.h"
#include "game/presentation/weather/studio_lights.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/ui/calls/menu_calls.h"

namespace game {

COMPONENT(GearPage);

namespace {

// Head and hair come with every outfit, and one that is put on again brings nothing new.
std::vector<AssemblyPoint> NewParts(const ClothingData& item, ClothingData::Gender gender) {
  std::vector<AssemblyPoint> parts = item.ForGender(gender)->assembly.assemblyPoints;
  std::erase_if(parts, [](const AssemblyPoint& part) {
    // A part is dropped only if both attach point and prefabs match. Another prefab list at the
    // same attach point counts as new and stays.
    return std::ranges::any_of(
        PlayerDataService::PlayerData()->RiderAssembly().assemblyPoints, [&](const AssemblyPoint& worn) {
          return worn.attachPoint == part.attachPoint && worn.prefabsList == part.prefabsList;
        });
  });
  return parts;
}

}  // namespace

void GearPage::StreamRider() {
  AvatarSet* stage = CombinerTarget();
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!stage || !player) return;
  stageOutdated_ = false;
  stage->DressRider(player->characterCustomization);
  stage->StreamAll();
}

void GearPage::InitializeCombiners() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!CombinerTarget() || !player) return;
  allLoaded = false;
  StreamRider();
  AnalyticsService::CheckClothingBrandImpressions(player->characterCustomization);
  task_ShowRider();
}

// He strikes a pose as soon as he is dressed.
Routine GearPage::task_ShowRider() {
  // Held as a Ref because the stage may be gone by the time the streaming ends, which is why it is
  // tested again after the wait.
  Ref<AvatarSet> stage = CombinerTarget();
  co_await Streamed(stage);
  if (stage)
    if (auto* driver = stage->object().Find<PodiumAnimationDriver>())
      driver->Initialize(PodiumAnimationDriver::POSE_INDEX_STANDARD,
                         stage->gender == ClothingData::Gender::Female);
  SetStageVisible(focused_);
  allLoaded = true;
}

void GearPage::DressStage() {
  if (!stageOutdated_) return;
  StreamRider();
  task_ShowRider();
}

void GearPage::SetStageVisible(bool visible) {
  Object* place = SearchableSceneObject::Find(COMBINER_TAG);
  if (!place) return;
  if (visible) place->SetActive(true);  // only what is active can be told to appear
  if (AvatarSet* stage = CombinerTarget()) stage->SetVisible(visible);
  place->SetActive(visible || !allLoaded);
  if (const auto* lights = place->Find<StudioLights>()) visible ? lights->SwitchOn() : lights->SwitchOff();
}

void GearPage::OnFrame() {
  if (focused_) TurnRider();
}

// What he carries on his back is shown from there.
void GearPage::TurnRider() {
  constexpr float kFront = 18, kBack = 196, kSeconds = 0.14f;
  AvatarSet* stage = CombinerTarget();
  if (!stage) return;
  bool fromBehind = tabs && tabs->ActiveTab() == ClothingData::ClothingGroup::Accessory;
  // turning_ carries the speed from frame to frame, so the turn stays smooth when the tab changes
  // halfway. From front to back it is 196 - 18 = 178 degrees.
  facing_ = SmoothDamp(facing_, fromBehind ? kBack : kFront, turning_, kSeconds, Time::delta);
  stage->object().SetLocalRotation(Quat::AngleAxis(facing_, Vec3::Up()));
}

void GearPage::OnFocusGained(Page* previous) {
  MainViewPage::OnFocusGained(previous);
  focused_ = true;
  SetStageVisible(true);
  DressStage();
  if (turntable) turntable->AllowRotation(true);
  if (tabs) tabs->OnPageFocusGained();
  // Runs at every focus, but skips a widget that is initialized. One that could not be set up yet,
  // such as a selector with nothing unlocked, thus gets another try.
  auto initialize = [this](auto& widget) {
    if (widget && !widget->Initialized()) widget->Initialize(*this);
  };
  initialize(genderWidget);
  initialize(skinToneWidget);
  initialize(victoryAnimationWidget);
  initialize(trailEffectWidget);
}

void GearPage::OnFocusLost() {
  MainViewPage::OnFocusLost();
  if (turntable) turntable->AllowRotation(false);
  // Cleared before the unsent changes go out, so that the function kept in KeepForServer does not
  // dress a stage nobody sees.
  if (std::exchange(focused_, false)) SetStageVisible(false);
  Unsent::Send();
  AnalyticsService::SendCachedBrandImpressions();
}

// A choice counts even if the player leaves the page right after the tap.
void GearPage::KeepForServer() {
  // The page is held by a Ref and may be gone when this runs; the record is sent even then.
  // Waiting clothes are recorded first, or the update would lack them.
  Unsent::Keep("clothes", [page = Ref<GearPage>(this)] {
    if (page) page->RecordWaitingClothes();
    if (page && page->focused_) page->DressStage();
    PlayerDataService::SendUpdateCharacterCustomization();
  });
}

void GearPage::ChangeClothing(const ClothingData& item) {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player || !item.HasSetForGender(player->SelectedGender()) ||
      item.ForGender(player->SelectedGender())->assembly.assemblyPoints.empty())
    return;
  // The last tap of a kind wins: helmet A and then helmet B, tapped while the rider is still
  // streaming, leave only B in the queue.
  std::erase_if(waitingClothes_, [&](const ClothingData* other) { return other->Group() == item.Group(); });
  waitingClothes_.push_back(&item);
  KeepForServer();
  // A routine that is still running finds the new piece in its loop; a second one would compete
  // with it for the stage.
  if (streamingRoutine_.Done()) streamingRoutine_ = task_ChangeClothing();
}

void GearPage::WearAgain(ClothingData::ClothingGroup group) {
  // A piece of this group that is waiting was chosen by the player and will be fitted anyway.
  // Passing the worn one to ChangeClothing would throw that choice out.
  if (std::ranges::find(waitingClothes_, group, &ClothingData::Group) != waitingClothes_.end()) return;
  if (const ClothingData* worn = ClothingData::FindEquippedItem(group)) ChangeClothing(*worn);
}

Routine GearPage::task_ChangeClothing() {
  while (!waitingClothes_.empty()) {
    Ref<AvatarSet> stage = CombinerTarget();
    co_await Streamed(stage);
    // RecordWaitingClothes may have emptied the queue during the wait, and front() needs an entry.
    if (waitingClothes_.empty()) break;
    const ClothingData* item = waitingClothes_.front();
    waitingClothes_.erase(waitingClothes_.begin());
    // The stage compares with what the record says is worn, so it goes first.
    if (stage) stage->ReplaceItem(stage->GetRiderSubsetType(), NewParts(*item, stage->gender));
    RecordClothing(*item);
    co_await NextFrame();
  }
}

void GearPage::RecordClothing(const ClothingData& item) {
  PlayerDataService::PlayerData()->ChangeClothing(&item);
  Upstairs<MenuCalls>().StreamedContentChanged();
  AnalyticsService::CheckClothingBrandImpressions(item.id);
}

void GearPage::RecordWaitingClothes() {
  if (waitingClothes_.empty()) return;
  stageOutdated_ = true;
  // The queue is emptied before the loop, so the streaming routine does not put on and record the
  // same pieces again.
  for (const ClothingData* item : std::exchange(waitingClothes_, {})) RecordClothing(*item);
}

void GearPage::ChangeSkinTone(int skinTone) {
  PlayerDataService::PlayerData()->ChangeSkinTone(skinTone);
  if (AvatarSet* stage = CombinerTarget()) stage->ChangeSkinTone(skinTone);
  KeepForServer();
  Upstairs<MenuCalls>().StreamedContentChanged();
}

void GearPage::ChangeGender(ClothingData::Gender gender) {
  // Has to come before the switch: the waiting pieces were checked against the old gender.
  RecordWaitingClothes();
  PlayerDataService::PlayerData()->ChangeGender(gender);
  if (genderWidget) genderWidget->OnGenderChanged();
  if (skinToneWidget) skinToneWidget->OnGenderChanged();
  // Activating the same tab again refills the drawer. ActivateTab reads the gender from the
  // record, so the record must have changed by now.
  if (tabs) tabs->ActivateTab(tabs->ActiveTab());
  KeepForServer();
  Upstairs<MenuCalls>().StreamedContentChanged();
  task_ChangeRider();
}

Routine GearPage::task_ChangeRider() {
  // Lives as long as this routine, which waits for task_ShowRider, so it spans the whole streaming
  // of the new rider.
  BusyScope busy;
  if (AvatarSet* stage = CombinerTarget()) stage->SetVisible(false);
  CharacterCustomizationData::ClearCachedAssembly();
  StreamRider();
  co_await task_ShowRider();
}

}  // namespace game
