#include "game/live/remote_player_visualization.h"

#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "game/live/look_of_player.h"
#include "game/live/photon_manager.h"
#include "game/race/bike/physics_helpers.h"
#include "game/race/ghosts/opponent_look.h"

namespace game {

COMPONENT(RemotePlayerVisualization);

RemotePlayerVisualization* RemotePlayerVisualization::Create(const platform::RoomMember& member) {
  constexpr const char* kTemplate = "race/remote-visual";
  if (!Resources::Find(std::string(kTemplate) + ".xml")) return nullptr;
  auto* visual = Object::Instantiate(kTemplate).Find<RemotePlayerVisualization>();
  if (!visual) return nullptr;
  const OpponentLook look = OpponentLook::Of(LookOfPlayer::From(member));
  visual->SetParticleTrailObject(LookOfPlayer::TrailEffectOf(member));
  visual->SetAvatarData(look.bikeParts, &look.clothes, look.gender, look.skinTone);
  visual->Initialize();
  return visual;
}

namespace {

// Between two packets a landing bike falls on. The chassis lifts it back, but only out of the ground nearby.
void KeepAboveGround(Vec3& position) {
  constexpr float kDeepest = 5, kNearby = 0.3f;  // metres
  Vec3 ground, normal;
  if (PhysicsHelpers::Hit(position + Vec3{0, kDeepest, 0}, -Vec3::Up(), kDeepest - kNearby, ground, normal))
    position.y = ground.y - kNearby;
}

}  // namespace

void RemotePlayerVisualization::OnFrame() {
  PhotonManager* rooms = PhotonManager::Instance();
  if (!rooms || !Initialized()) return;
  std::optional<UpdateData> next = smoother_.Update(engine::Time::delta, rooms->Client().ServerTimestamp());
  if (!next) return;
  if (!next->isCrashed) KeepAboveGround(next->physicsPosition);
  // Both ride along the middle of the track. He is shown beside it, or the two would be one bike at the
  // start.
  constexpr float kLane = 1.1f;         // metres
  next->horizontalOffset += 2 * kLane;  // of which half is shown
  UpdateVisualization(*next);
  for (const Ref<Renderer>& beacon : beacons) beacon->SetEnabled(!next->isCrashed && !next->idle);
}

}  // namespace game
