#pragma once

#include "game/data/goals/event_data.h"
#include "server/requests/request.h"

namespace server {

struct Leftovers {
  game::LootboxReward box;
  bool raffleWon = false;  // its crate is in there, and the box says so
};

// What an event still owes a player when it is over: prizes of its track that he has reached and not
// collected, and what the raffle has brought him. They come with the last prize of a phase that he fetches,
// so that he opens one box, and until then there are none. Call it once after that. Without such a prize they
// wait for him in the menu.
Leftovers LeftoversOf(Request& request, const game::EventData& event, game::PlayerEventData& part);

// What its phases have earned him in the raffle.
int VouchersOf(const Request& request, const game::EventData& event, const game::PlayerEventData& part);

}  // namespace server
