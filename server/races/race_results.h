#pragma once

#include "server/races/announced_race.h"
#include "server/riders/form.h"

namespace server {

// The bike of a race as it is now, with upgrades and mentors. Not while another race is the current one.
Mount MountOf(const Request& request, const Race& race);

// The result in this request, for a race that is still open: has it booked by the host, reports its deeds and
// keeps its recording. A time that the level and the bike don't allow is refused, unless a developer has
// faked it.
void TakeResult(Request& request, const Race& race, RaceHost& host);

}  // namespace server
