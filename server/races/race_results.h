#pragma once

#include "server/races/announced_race.h"

namespace server {

// The result in this request, for a race that is still open: has it booked by the host, reports its deeds and
// keeps its recording. A time that the level and the bike don't allow is refused, unless a developer has
// faked it.
void TakeResult(Request& request, const Race& race, RaceHost& host);

}  // namespace server
