#include "game/menus/main/rank_up_view.h"

#include "game/audio/ui_sounds.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/tabs/menu_camera_controller.h"
#include "game/widgets/players/player_league_widget.h"

namespace game {

COMPONENT(RankUpView);
COMPONENT(RankUpAnimationEvents);

void RankUpView::OnCreated() {
  if (!instance_) instance_ = this;
  if (content) content->SetActive(false);
}

void RankUpView::OnDestroyed() {
  AndroidBackListener::RemoveListener(this);
  if (instance_ == this) instance_ = nullptr;
}

void RankUpView::Show(std::string league, std::function<void()> callback_OnHide) {
  if (!instance_) return callback_OnHide();
  instance_->callback_OnHide_ = std::move(callback_OnHide);
  UISounds::Play(AudioEnum::PlayerRankUp);
  instance_->task_Show(std::move(league));
}

void RankUpView::Hide() {
  if (instance_) instance_->task_Hide();
}

void RankUpView::SetHidePossible(bool possible) {
  if (instance_) instance_->hidePossible_ = possible;
}

void RankUpView::tryToHide() {
  if (hidePossible_) return Hide();
  Skip();
  hidePossible_ = true;
}

void RankUpView::Skip() {
  constexpr float kAlmostAtOnce = 50;
  if (animator) animator->speed = kAlmostAtOnce;
}

Routine RankUpView::task_Show(std::string league) {
  if (animator) animator->speed = 1;
  viewCameras_.clear();
  if (const MenuCameraController* menu = MenuCameraController::Instance()) {
    for (Camera* camera : menu->Cameras()) viewCameras_.emplace_back(camera);
  } else {
    viewCameras_.emplace_back(Camera::Main());
  }
  for (const Ref<Camera>& camera : viewCameras_)
    if (camera) camera->SetEnabled(false);
  hidePossible_ = false;
  AndroidBackListener::AddListener(this);
  if (content) content->SetActive(true);
  if (animator) animator->Rebind();
  const int tier = PlayerLeagueWidget::FindLeagueNumber(league);
  Dress(PlayerLeagueWidget::FindLeagueKey(league), tier);
  co_await EndOfFrame();

  if (leaguePrefix) leaguePrefix->SetText(PlayerLeagueWidget::FindLeagueName(league, false, true));
  if (dirtLeague) dirtLeague->SetText(dirtLeague->Text());  // in this league's colour
  if (leagueNumber) {
    leagueNumber->object().SetActive(tier > 0);
    if (tier > 0) leagueNumber->SetText(PlayerLeagueWidget::FindLeagueName(league, true, false));
  }
  if (unrankedObject) unrankedObject->SetActive(tier == 0);
  if (studioLights) studioLights->SwitchOn();
}

// What other leagues have in common with this one is left to it.
void RankUpView::Dress(std::string_view leagueKey, int tier) {
  auto show = [](const Ref<Object>& object, bool shown) {
    if (object) object->SetActive(shown);
  };
  for (const LeagueSettings& league : leagueSettings) {
    show(league.trophy, league.key == leagueKey);
    show(league.shine, league.key == leagueKey);
    if (league.key != leagueKey) continue;
    if (leaguePrefix) leaguePrefix->primaryMaterial = league.material;
    if (dirtLeague) dirtLeague->primaryMaterial = league.material;
    if (leagueNumber) leagueNumber->secondaryMaterial = league.material;
    int number = 0;
    for (const auto* ornaments :
         {&league.tier1, &league.tier2, &league.tier3, &league.tier4, &league.tier5}) {
      ++number;
      for (const Ref<Object>& ornament : *ornaments) show(ornament, number == tier);
    }
  }
}

Routine RankUpView::task_Hide() {
  co_await EndOfFrame();
  UIObservables::Refresh();
  if (studioLights) studioLights->SwitchOff();
  if (content) content->SetActive(false);
  for (const Ref<Camera>& camera : std::exchange(viewCameras_, {}))
    if (camera) camera->SetEnabled(true);
  AndroidBackListener::RemoveListener(this);
  if (auto hidden = std::exchange(callback_OnHide_, nullptr)) hidden();
}

void RankUpAnimationEvents::OnAnimationEvent(std::string_view name, std::string_view) {
  if (name == "AnimEvent_HidePossible") RankUpView::SetHidePossible(true);
}

}  // namespace game
