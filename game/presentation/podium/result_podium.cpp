/*
 * Builds the podium scene from the scores of a race and then presents it. OnStarted turns the
 * stage by the sun and puts a dressed rider on each place that has a score; Ready reports when
 * their parts have finished streaming. Show then sets the poses, hands the game camera over,
 * lights the floodlights and starts a delayed celebration. Both halves share riders_, filled in
 * the order of the scores.
 */
#include "game/presentation/podium/result_podium.h"

#include <algorithm>

#include "engine/render/sun_light.h"
#include "game/data/data_context.h"
#include "game/data/ghosts.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/presentation/podium/podium_animation_driver.h"
#include "game/race/camera/game_camera.h"

namespace game {

COMPONENT(ResultPodium);

void ResultPodium::OnStarted() {
  if (const SunLight* sun = SunLight::Active())
    object().SetRotation(Quat::Euler(0, sun->object().Rotation().EulerAngles().y - sunAzimuth, 0));
  const std::vector<SessionScore::ScoreData>& scores = SessionScore::Scores();
  // The shorter list sets the limit: six scores on three places give at most three riders.
  for (size_t i = 0; i < scores.size() && i < places.size(); ++i) PutRider(*places[i], scores[i]);
  started_ = true;
}

void ResultPodium::PutRider(Object& place, const SessionScore::ScoreData& score) {
  const PlayerData* player = DataContext::Current().player;
  AvatarSet* rider = Object::Instantiate(riderTemplate, &place).Find<AvatarSet>();
  if (!rider || (score.IsPlayer() && !player)) return;
  const CharacterCustomizationData& look =
      score.IsPlayer() ? player->characterCustomization : score.opponentData->characterCustomization;
  rider->gender = ClothingData::DeserializeGender(look.selectedGender);
  const AvatarConstructInfo* body = look.ForGender(rider->gender);
  int skinTone = body ? body->skinTone : -1;
  AvatarAssembly clothes = look.CreateAssembly(rider->gender);
  const RaceEvent* race = RaceEvent::Current();
  // An override replaces gender, clothes and skin tone together. It has to come before the
  // assignment below, which uses them, and Show reads the gender again for the pose.
  if (!score.IsPlayer() && race && race->OpponentOverrideData) {
    rider->gender = race->OpponentOverrideData->gender;
    clothes = race->OpponentOverrideData->riderAssembly;
    skinTone = race->OpponentOverrideData->skinTone;
  }
  rider->AssignRiderAvatarAssembly(rider->GetRiderSubsetType(), &clothes, skinTone);
  rider->StreamAll();
  riders_.push_back(rider);
}

bool ResultPodium::Ready() const {
  // Before OnStarted the list is empty and none_of would be true, so started_ keeps the stage from
  // seeming ready too early.
  return started_ && std::none_of(riders_.begin(), riders_.end(),
                                  [](const Ref<AvatarSet>& rider) { return rider && rider->IsStreaming(); });
}

void ResultPodium::Show() {
  int count = static_cast<int>(riders_.size());
  for (int i = 0; i < count; ++i) {
    AvatarSet& rider = *riders_[static_cast<size_t>(i)];
    if (auto* mood = rider.object().Find<PodiumAnimationDriver>())
      mood->Initialize(PodiumAnimationDriver::GetAnimPose(i, count),
                       rider.gender == ClothingData::Gender::Female);
  }
  if (GameCamera::Instance()) {
    GameCamera::Instance()->SetDriver(nullptr);
    GameCamera::Instance()->FollowOtherCamera(camera.Get());
  }
  if (floodlights) {
    // Adds back what OnStarted took off: with the sun at 200 degrees and sunAzimuth 148 the stage
    // stands at 52, and 52 + 148 is 200 again.
    floodlights->lightSourceAzimuth = object().Rotation().EulerAngles().y + sunAzimuth;
    floodlights->Enable();
  }
  task_Celebrate();
}

Routine ResultPodium::task_Celebrate() {
  co_await Seconds(1);
  if (!riders_.empty() && riders_[0])
    if (auto* winner = riders_[0]->object().Find<PodiumAnimationDriver>()) winner->TriggerEmote(false);
}

}  // namespace game
