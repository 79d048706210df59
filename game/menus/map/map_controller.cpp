/*
 * Brings up the world map and passes touched badges on to whoever owns them. It knows no panel
 * itself: owners are found in the scene, create their badges once booting is done, and are asked
 * by badge type. Select closes what is open, marks the new badge and lets its owner open a panel.
 */
#include "game/menus/map/map_controller.h"

#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "game/audio/audio_system.h"
#include "game/audio/ui_sounds.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/menus/map/map_view.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/covers/loading_screen.h"

namespace game {

COMPONENT(MapController);

namespace {

std::vector<MapBadgeOwner*> Owners() { return Scenes::FindComponents<MapBadgeOwner>(true); }

MapBadgeOwner* OwnerOf(MapBadgeBase::BadgeType type) {
  // The first owner that answers wins, so a type should have just one.
  for (MapBadgeOwner* owner : Owners())
    if (owner->Owns(type)) return owner;
  return nullptr;
}

}  // namespace

Routine MapController::task_Initialize() {
  co_await Until(BootState::AllLoaded);
  AndroidBackListener::AddListener(this);
  MapView::Initialize();
  for (MapBadgeOwner* owner : Owners()) owner->CreateBadges();
  Flags::SetLocalFlag(Flags::NewMapItem, false);
  AnalyticsHit::EnterMenu("CHALLENGES");
  // The new badges get a frame before the loading screen goes.
  co_await NextFrame();
  if (LoadingScreen* screen = LoadingScreen::Instance()) screen->Hide();
  AudioSystem::TransitionToMixerSnapshot("Diorama", 0.3f);
  if (Flags::IsFlagEnabled(Flags::FTUEChallengesIntro)) Upstairs<TutorialCalls>().LaunchChallengesIntro();
}

void MapController::OnMapBadgeSelected(MapBadgeBase& badge) {
  if (instance_) instance_->Select(badge);
}

void MapController::Select(MapBadgeBase& badge) {
  // After an opening of 0.24 seconds, a touch 0.1 seconds later is dropped and one 0.3 seconds
  // later counts.
  if (openAnimationDuration_ > 0 && Time::unscaledNow - lastOpenTimeStamp_ < openAnimationDuration_) return;
  UISounds::Play(AudioEnum::TabChange);
  CloseInfoPanels();
  panelsActive_ = true;
  // Must come before the new badge is marked, or it would lose its mark.
  DeselectMapBadges();
  MapView::OnBadgeSelected();
  badge.ToggleSelectedVisuals(true);
  MapBadgeOwner* owner = OwnerOf(badge.Type());
  if (!owner) return;
  if (const std::optional<Vec2> point = owner->FocusPoint(badge.Type()))
    MapView::MakeRoom(MapView::GetFocusPoint(*badge.object().Parent(),
                                             {point->x, (point->y + float(Screen::Height())) / 2}));
  // Hidden before Open, because an owner may run the callback at once, and that shows the title
  // again.
  title->SetActive(false);
  if (std::optional<float> duration = owner->Open(badge, DeselectMapBadges))
    openAnimationDuration_ = *duration;
  lastOpenTimeStamp_ = Time::unscaledNow;
}

void MapController::DeselectMapBadges() {
  MapView::DeselectBadges();
  if (instance_) instance_->title->SetActive(true);
}

void MapController::CloseActiveViews() {
  if (instance_) instance_->CloseInfoPanels();
}

void MapController::CloseInfoPanels() {
  // The flag is cleared before the owners are called, so a nested call returns at once.
  if (!std::exchange(panelsActive_, false)) return;
  for (MapBadgeOwner* owner : Owners()) owner->ClosePanels();
}

void MapController::ToggleUIVisibility(bool visible) {
  if (instance_) instance_->uiCanvas->SetVisible(visible);
}

void MapController::OnClick_Menu() {
  if (!SceneLoader::SceneLoading()) SceneLoader::LoadMainMenu(LoadingSource::ReturnToMenu);
}

}  // namespace game
