#pragma once

#include "game/data/races/ghosts.h"
#include "platform/rooms/room_client.h"

namespace game {

// How a player tells the other one what he rides and wears. Only ids travel, and each side looks them up in
// its own tables: nobody makes another game load what it doesn't know.
struct LookOfPlayer {
  static constexpr std::string_view BIKE_ID = "BID", SKIN_ID = "SID", CHARACTER_CUSTOMIZATION = "CC",
                                    VICTORY_ANIMATION_ID = "VAID", TRAIL_EFFECT_ID = "TEID";

  static platform::RoomProperties OfOwn();
  static OpponentData From(const platform::RoomMember& member);
  static std::string TrailEffectOf(const platform::RoomMember& member);  // a template; empty for none
};

}  // namespace game
