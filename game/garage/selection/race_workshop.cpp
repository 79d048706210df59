/*
 * Lays the workshop over the race's scene and takes it away again. Open and Close mirror each
 * other: one switches the scene's camera off and changes the sound to that of a full page, the
 * other reverses both. The workshop object is kept between visits, so a later Open only fills it
 * anew.
 */
#include "game/garage/selection/race_workshop.h"

#include "game/audio/audio_system.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/race/camera/game_camera.h"

namespace game {

namespace {

constexpr float kSoundChange = 0.2f;  // seconds

void DrawScene(bool drawn) {
  if (GameCamera::Instance()) GameCamera::Instance()->sceneCamera->SetEnabled(drawn);
}

}  // namespace

void RaceWorkshop::Open(Object& parent, IBikeUpgradeViewContext& host, std::function<void()> closed) {
  const PlayerData* player = DataContext::Current().player;
  // Without a player or a recent bike nothing opens, and `closed` is dropped without being run.
  if (!player || !player->RecentBike()) return;
  if (!workshop_) workshop_ = Object::Instantiate(std::string(kTemplate), &parent);
  workshop_->SetActive(true);
  View()->SetContent(player->RecentBike(), host, std::move(closed));
  DrawScene(false);
  AudioSystem::TransitionToMixerSnapshot("FullscreenPage", kSoundChange);
}

void RaceWorkshop::Close() {
  DrawScene(true);
  if (workshop_) workshop_->SetActive(false);
  AudioSystem::TransitionToMixerSnapshot("Diorama", kSoundChange);
}

BikeUpgradeView* RaceWorkshop::View() const {
  return workshop_ ? workshop_->FindInChildren<BikeUpgradeView>(true) : nullptr;
}

CanvasGroup* RaceWorkshop::ViewCanvasGroup() const {
  return workshop_ ? workshop_->FindInChildren<CanvasGroup>(true) : nullptr;
}

}  // namespace game
