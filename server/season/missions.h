#pragma once

#include "server/season/season_table.h"

// A player's missions: those that begin anew once they are collected, and then the day's.
namespace server {

struct Request;

// Replaces the day's missions. What is finished stays until it is collected.
void RenewMissions(Request& request, const SeasonTable& table, int tier, game::SeasonTrack& track);

// Tells whether any has moved.
bool Advance(const SeasonTable& table, const Deed& deed, std::vector<game::MissionData>& missions);

}  // namespace server
