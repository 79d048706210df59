/*
 * Drives the garage tab: it streams the player's recent bike onto a stage that is found by its
 * tag, and moves that stage as the shelf is pulled. Gaining focus switches stage and lights on,
 * then streams, then wakes the tabs; losing it puts the lights out first and the stage later. A
 * newly chosen bike comes in through OnBikeChanged, which records the choice and brings stage,
 * statistics and list into line with it.
 */
#include "game/garage/bikes/garage_page.h"

#include "game/backend/chosen_bike.h"
#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/flags.h"
#include "game/garage/bikes/garage_view.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/ui/calls/menu_calls.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(GaragePage);

// ---------------------------------------------------------------- the stage

void GaragePage::StreamBike(const BikeData* bike) {
  AvatarSet* stage = CombinerTarget();
  const AvatarAssembly* assembly = bike ? bike->Assembly() : nullptr;
  streamedBike_ = bike;
  // Assemblies are compared by address, so repeated calls for the same look stream nothing, while
  // a new paint shows once Assembly() gives another object.
  if (!stage || !assembly || assembly == streamedAssembly_) return;
  streamedAssembly_ = assembly;
  stage->AssignAvatarAssembly(AvatarSubsetType::Bike, assembly, -1);
  stage->StreamAll();
  AnalyticsService::CheckBikeBrandImpression(bike->id);
}

void GaragePage::InitializeCombiners() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player || !CombinerTarget()) return;
  allLoaded = false;
  // Cleared so that StreamBike doesn't take the assembly for one already in place and return
  // before streaming.
  streamedAssembly_ = nullptr;
  StreamBike(player->RecentBike());
  task_FinishLoading();
}

Routine GaragePage::task_FinishLoading() {
  co_await Streamed(CombinerTarget());
  allLoaded = true;
}

void GaragePage::SwitchStage(bool on) {
  if (Object* stage = SearchableSceneObject::Find(COMBINER_TAG)) stage->SetActive(on);
}

// The bike and its statistics stay in sight above the shelf, however far that is pulled up: the stage gives
// way as the window gets crowded.
void GaragePage::OnFrame() {
  Object* stage = SearchableSceneObject::Find(COMBINER_TAG);
  if (!stage || !stage->IsActive() || !shelf || !shelf->shelfTransform) return;
  constexpr float kRoomy = 0.74f, kCrowded = 0.53f;  // parts of the window's height above the shelf
  float height = shelf->shelfTransform->size.y, window = UiRect::Of(object()).Size().y;
  // With a window of 1000, a shelf of 260 leaves 0.74 free and gives 0, one of 365 leaves 0.635
  // and gives 0.5, one of 470 leaves 0.53 and gives 1. The max keeps a window without height from
  // dividing by zero.
  float crowded = InverseLerp(kRoomy, kCrowded, 1 - height / std::max(window, 1.0f));
  Vec3 place = stageAboveShelf * crowded;
  if (place != stage->LocalPosition()) {
    stage->SetLocalPosition(place);
    stage->SetLocalRotation(Quat::Euler(stageTilt * crowded, 0, 0));
  }
  float pulled = InverseLerp(shelf->heightClosed, shelf->heightOpen, height);
  UiRect::Of(bikeStatsPanel->object()).shift.y = height - shelf->heightClosed;
  // Fades at twice the speed of the pull: half gone at a quarter of the way, gone from halfway on.
  bikeName->alpha = Clamp01(1 - 2 * pulled);
}

void GaragePage::SwitchLights(bool on) {
  Object* stage = SearchableSceneObject::Find(COMBINER_TAG);
  auto* lights = stage ? stage->Find<StudioLights>() : nullptr;
  if (lights) on ? lights->SwitchOn() : lights->SwitchOff();
}

// ---------------------------------------------------------------- coming and going

void GaragePage::PreparePage() { mainTabs->Initialize(*this); }

void GaragePage::OnFocusGained(Page* previous) {
  MainViewPage::OnFocusGained(previous);
  SwitchStage(true);
  SwitchLights(true);
  if (!PlayerDataService::PlayerData()) return;
  StreamBike(PlayerDataService::PlayerData()->RecentBike());  // another page may have changed it
  // The exchange empties the redirect as it is handed over, so the next visit doesn't follow it
  // again.
  mainTabs->OnPageFocusGained(std::exchange(RedirectData, std::nullopt));
  Flags::SetLocalFlag(Flags::NewBikesAvailable, false);
}

void GaragePage::OnFocusLostImmediate() {
  MainViewPage::OnFocusLostImmediate();
  SwitchLights(false);  // the next page's light is there at once
}

void GaragePage::OnFocusLost() {
  MainViewPage::OnFocusLost();
  SwitchStage(false);
  AnalyticsService::SendCachedBrandImpressions();
}

void GaragePage::OnTransitionFinished() {
  MainViewPage::OnTransitionFinished();
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  if (player->FtueProgress() == FTUEProgress::BikeUpgrade1) {
    Upstairs<TutorialCalls>().LaunchTutorial(FTUEProgress::BikeUpgrade2);
  } else if (Flags::IsFlagEnabled(Flags::FTUEBikeUnlockIntro) &&
             player->FtueProgress() > FTUEProgress::RepTrackIntroFinal) {
    Upstairs<TutorialCalls>().LaunchBikeUnlockIntro();
  }
}

// ---------------------------------------------------------------- bikes

void GaragePage::ShowUpgradeBike(const BikeData* bike) {
  auto* page = PagesStack::Find<BikeUpgradePage>("OVERLAY_BIKE_UPGRADE");
  // A page that is already open keeps its content; a second call changes nothing.
  if (!page || !bike || PagesStack::IsInStack(page)) return;
  page->SetBikesList(this);
  page->SetContent(bike);
  page->Show();
}

void GaragePage::OnClick_OpenUpgrade() {
  if (const PlayerData* player = PlayerDataService::PlayerData()) ShowUpgradeBike(player->RecentBike());
}

void GaragePage::OnBikeChanged(const BikeData* bike, bool alignImmediately) {
  ChosenBike::Choose(bike);
  StreamBike(bike);
  bikeStatsPanel->SetContent(bike);
  task_ShowSelectedItem(alignImmediately);
  Upstairs<MenuCalls>().StreamedContentChanged();
}

Routine GaragePage::task_ShowSelectedItem(bool immediately) {
  co_await NextFrame();
  // Looked up after the wait, because the tab may have changed during that frame.
  BikeSelectionView* list = mainTabs->GarageView()->bikeSelectionView.Get();
  if (list && mainTabs->garageTab->Active())
    list->EnforceSelectedItemToView(immediately, list->SelectedBikeRectTransform());
}

void GaragePage::RefreshBikesList(bool bikeSkinChanged) {
  const BikeData* bike = PlayerDataService::PlayerData()->RecentBike();
  bikeStatsPanel->SetContent(bike);
  if (mainTabs->garageTab->Active()) mainTabs->GarageView()->OnViewActivated("");
  // Goes through StreamBike too, which streams only if the skin has given the bike another
  // assembly.
  if (bikeSkinChanged) OnBikeChanged(bike, false);
}

}  // namespace game
