#include "game/live/remote_player_visualization.h"

#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "game/live/look_of_player.h"
#include "game/live/photon_manager.h"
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
  visual->InitializeEngineSimulation(look.bike);
  return visual;
}

void RemotePlayerVisualization::OnFrame() {
  PhotonManager* rooms = PhotonManager::Instance();
  if (!rooms || !Initialized()) return;
  if (auto next = smoother_.Update(engine::Time::delta, rooms->Client().ServerTimestamp()))
    UpdateVisualization(*next);
}

}  // namespace game
