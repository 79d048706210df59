#pragma once

#include "tests/journeys/kit/player.h"

namespace journeys {

// The event of the main page, by touch. Which one is on depends on the week.
void TurnToTheLastPage(Player& player);  // of the invitation, to this one or to the map's
void ReadTheInvitation(Player& player);  // from the main page to there
void JoinTheEvent(Player& player);       // from there
void EnterTheEvent(Player& player);      // from anywhere, whether he is in or not
void RaceInTheEvent(Player& player);     // from anywhere, and back to the main page

}  // namespace journeys
