/*
 * Plays the celebration of a new league and gives the screen back afterwards. Show stores the
 * callback and starts task_Show, which switches off the menu's cameras, dresses the stage and
 * starts the animation. Taps and the back key both end in tryToHide, and hidePossible_ decides
 * whether they hurry or close. task_Hide undoes the steps of task_Show and runs the callback last,
 * when the menu is visible again.
 */
#include "game/menus/main/rank_up_view.h"

#include "game/audio/ui_sounds.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/tabs/menu_camera_controller.h"
#include "game/widgets/players/player_league_widget.h"

namespace game {

COMPONENT(RankUpView);
COMPONENT(RankUpAnimationEvents);

void RankUpView::OnCreated() {
  Only::OnCreated();
  content->SetActive(false);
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

// If the animation has already sent its event, the first tap closes the view; otherwise it speeds
// things up and only the next one closes.
void RankUpView::tryToHide() {
  if (hidePossible_) return Hide();
  Skip();
  hidePossible_ = true;
}

void RankUpView::Skip() {
  constexpr float kAlmostAtOnce = 50;
  // Five seconds of animation pass in a tenth of one. The speed stays until task_Show sets it back
  // to 1.
  animator->speed = kAlmostAtOnce;
}

Routine RankUpView::task_Show(std::string league) {
  animator->speed = 1;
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
  content->SetActive(true);
  animator->Rebind();
  const int tier = PlayerLeagueWidget::FindLeagueNumber(league);
  Dress(PlayerLeagueWidget::FindLeagueKey(league), tier);
  co_await EndOfFrame();

  leaguePrefix->SetText(PlayerLeagueWidget::FindLeagueName(league, false, true));
  dirtLeague->SetText(dirtLeague->Text());  // in this league's colour
  // Tier 0 means a league without a number: the caption is hidden and unrankedObject stands in for
  // it.
  leagueNumber->object().SetActive(tier > 0);
  if (tier > 0) leagueNumber->SetText(PlayerLeagueWidget::FindLeagueName(league, true, false));
  unrankedObject->SetActive(tier == 0);
  studioLights->SwitchOn();
}

// The stars serve several leagues, so they are only set for this one.
void RankUpView::Dress(std::string_view leagueKey, int tier) {
  for (const LeagueSettings& league : leagueSettings) {
    // Set for every league, so that the trophy of an earlier celebration goes out.
    league.trophy->SetActive(league.key == leagueKey);
    league.shine->SetActive(league.key == leagueKey);
    if (league.key != leagueKey) continue;
    leaguePrefix->primaryMaterial = dirtLeague->primaryMaterial = league.material;
    leagueNumber->secondaryMaterial = league.material;
    int number = 0;
    for (const auto* ornaments :
         {&league.tier1, &league.tier2, &league.tier3, &league.tier4, &league.tier5}) {
      ++number;
      // With tier 3 the third list is switched on and the other four off.
      for (const Ref<Object>& ornament : *ornaments) ornament->SetActive(number == tier);
    }
  }
}

Routine RankUpView::task_Hide() {
  co_await EndOfFrame();
  UIObservables::Refresh();
  studioLights->SwitchOff();
  content->SetActive(false);
  // The list is emptied as it is taken, so a second hide finds no cameras to switch on.
  for (const Ref<Camera>& camera : std::exchange(viewCameras_, {}))
    if (camera) camera->SetEnabled(true);
  AndroidBackListener::RemoveListener(this);
  // Taken out before it is called: two hides run it once, and it may itself start a new
  // celebration.
  if (auto hidden = std::exchange(callback_OnHide_, nullptr)) hidden();
}

void RankUpAnimationEvents::OnAnimationEvent(std::string_view name, std::string_view) {
  if (name == "AnimEvent_HidePossible") RankUpView::SetHidePossible(true);
}

}  // namespace game
