/*
 * Puts the player's rider and bike together and keeps them out of sight until they have streamed.
 * StreamVisuals hands the player's data to the avatar, then starts a task that waits and makes it
 * visible. The static streamedContentChanged_ carries a change made elsewhere to the next gain of
 * focus, where it is used up by one rebuild. In between, focus merely shows and hides the finished
 * model. The rank press goes through RankUpView first if an alert waits, and reaches the track
 * from its callback.
 */
#include "game/menus/main/race_main_page.h"

#include <algorithm>

#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/developer_mode.h"
#include "game/menus/main/rank_up_view.h"
#include "game/presentation/rider/rider_animation_events.h"
#include "game/presentation/rider/rider_animations.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(RaceMainPage);

void RaceMainPage::OnCreated() {
  for (const Ref<Object>& object : developmentObjects) object->SetActive(DeveloperMode::on);
  task_ShowNewOffer();
}

Routine RaceMainPage::task_ShowNewOffer() {
  co_await Until(BootState::AllLoaded);
  newOfferWidget->Initialize();
}

void RaceMainPage::StreamVisuals() {
  AvatarSet* avatar = CombinerTarget();
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!avatar || !player) return;
  avatar->AssignAvatarAssembly(AvatarSubsetType::Bike, player->BikeAssembly(), -1);
  avatar->DressRider(player->characterCustomization);
  avatar->StreamAll();
  AnalyticsService::CheckClothingBrandImpressions(player->characterCustomization);
  if (const BikeData* bike = player->RecentBike()) AnalyticsService::CheckBikeBrandImpression(bike->id);
  task_ShowWhenLoaded();
}

void RaceMainPage::InitializeCombiners() {
  allLoaded = false;
  StreamVisuals();
  // StreamVisuals gives up on these same two conditions and starts no task, so nothing else would
  // ever raise allLoaded.
  if (!PlayerDataService::PlayerData() || !CombinerTarget()) allLoaded = true;
}

Routine RaceMainPage::task_ShowWhenLoaded() {
  // Held as a Ref because the avatar can go away during the wait; it is tested again afterwards.
  Ref<AvatarSet> avatar = CombinerTarget();
  co_await Streamed(avatar);
  if (avatar) {
    if (auto* rider = avatar->object().Find<RiderAnimations>()) rider->Initialize(avatar->gender, true);
    if (auto* rider = avatar->object().FindInChildren<RiderAnimationEvents>()) rider->FadeInAimIK(1);
    avatar->SetVisible(true);
  }
  allLoaded = true;
}

void RaceMainPage::OnFocusGained(Page* previous) {
  MainViewPage::OnFocusGained(previous);
  newOfferWidget->Initialize();
  AvatarSet* avatar = CombinerTarget();
  if (!avatar) return;
  SearchableSceneObject::Find(COMBINER_TAG)->SetActive(true);
  // Read and lowered in one step. Without an avatar this line isn't reached, so the flag stays up
  // for a later focus.
  if (std::exchange(streamedContentChanged_, false)) {
    StreamVisuals();
  } else {
    avatar->SetVisible(true);
  }
}

void RaceMainPage::OnFocusLost() {
  MainViewPage::OnFocusLost();
  AvatarSet* avatar = CombinerTarget();
  if (!avatar) return;
  avatar->SetVisible(false);
  SearchableSceneObject::Find(COMBINER_TAG)->SetActive(false);
}

// A new league is celebrated first, one with each press.
void RaceMainPage::OnClick_OpenRepTrackPage() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return cb_OpenRepTrack();
  auto rankUp = std::ranges::find(player->alerts, ALERT_TYPE_RANKUP, &Alert::category);
  if (rankUp == player->alerts.end()) return cb_OpenRepTrack();
  // A copy, so that it doesn't depend on what clearing does to the player's list of alerts.
  const Alert alert = *rankUp;
  PlayerDataService::SendClearAlert(alert);
  RankUpView::Show(alert.id, [page = Ref<RaceMainPage>(this)] {
    if (page) page->cb_OpenRepTrack();
  });
}

void RaceMainPage::cb_OpenRepTrack() {
  Page* track = PagesStack::Find("REPTRACK");
  if (track && !PagesStack::IsInStack(track)) track->Show();
}

void RaceMainPage::OnClick_OpenDebugSettingsPage() {
  if (Page* page = PagesStack::Find("DEBUG_SETTINGS")) page->Show();
}

}  // namespace game
