#pragma once

#include "game/data/goals/event_data.h"
#include "game/data/player/player_event_data.h"
#include "tests/journeys/kit/player.h"

namespace journeys {

// The event of the main page. Which one is on depends on the week.
game::EventData MenusEvent();
// What the player has in it, or in another one, as the server knows it.
game::PlayerEventData PartOnServer(Player& player, const game::EventData& event = MenusEvent());

// By touch:
void TurnToTheLastPage(Player& player);  // of the invitation, to this one or to the map's
void ReadTheInvitation(Player& player);  // from the main page to there
void JoinTheEvent(Player& player);       // from there
void EnterTheEvent(Player& player);      // from anywhere, whether he is in or not
void RaceInTheEvent(Player& player);     // from anywhere, and back to the main page

}  // namespace journeys
