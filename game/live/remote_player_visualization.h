#pragma once

#include "game/live/movement_smoother.h"
#include "game/presentation/bike/bike_visualization.h"
#include "platform/rooms/room_client.h"

namespace game {

// The bike of the player who races against this one right now.
class RemotePlayerVisualization : public BikeVisualization {
 public:
  FIELDS_OF(RemotePlayerVisualization, BikeVisualization, beacons)
  std::vector<Ref<Renderer>> beacons;  // show from afar where he is

  // Nullptr without the template, as in a race without pictures.
  static RemotePlayerVisualization* Create(const platform::RoomMember& member);

  bool IsLocalPlayer() const override { return false; }
  void ReceivePacket(const UpdateData& received) override { smoother_.ReceivePacket(received); }
  void OnFrame() override;

 private:
  MovementSmoother smoother_;
};

}  // namespace game
