#pragma once

#include <vector>

#include "server/request.h"

// What the server answers, a list a subject. A later subject adds its own file and its line in AllRoutes.
namespace server {

std::vector<Route> PlayerRoutes();  // record, profile, tutorial, alerts
std::vector<Route> GarageRoutes();  // bikes, upgrades, skins, mentors
std::vector<Route> RaceRoutes();    // opponents, results
std::vector<Route> RewardRoutes();  // reputation track
std::vector<Route> LiveRoutes();    // events, challenges, season, shop, teams

std::vector<Route> AllRoutes();

}  // namespace server
