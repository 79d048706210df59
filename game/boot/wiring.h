#pragma once

namespace engine {
class Component;
}

namespace game {

// Lower rooms ask upper ones through small hooks. This fills those that nobody fills for itself.
void ConnectRooms(engine::Component& owner);

}  // namespace game
