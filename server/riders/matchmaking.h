#pragma once

#include <string>
#include <vector>

#include "game/data/races/ghosts.h"
#include "server/requests/request.h"
#include "server/riders/form.h"

namespace server {

// Opponents for the calling player: close to him in time, on bikes of his tier, unlike
// each other in looks, and none whom he has just met. A real player whose best ride fits takes a place before
// a made-up one. None on a level without recordings.
std::vector<game::OpponentData> DrawField(Request& request, const std::string& level, const Mount& mount,
                                          int count);

// A result that the server believes goes into his form.
void NoteResult(Request& request, const std::string& level, const Mount& mount, int time);

}  // namespace server
