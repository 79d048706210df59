#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/net/packet_link.h"
#include "game/backend/requests/service_base.h"

namespace game {

// Asks the game server for a way in to one of its lines ("chat"), and begins to connect. When it doesn't
// answer, `opened` gets none and no popup comes: whoever talks over a line shows its loss in his own way.
engine::Routine OpenLine(RunsOn, std::string service,
                         std::function<void(std::unique_ptr<engine::PacketLink>)> opened);

}  // namespace game
