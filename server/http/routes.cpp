/*
 * Joins the subjects' route lists into one vector, keeping the table's order and each list's own,
 * so where two routes cover the same request, the subject that stands earlier in the table wins.
 */
#include "server/http/routes.h"

#include "server/developer/developer_routes.h"
#include "server/garage/garage_routes.h"
#include "server/logins/login_routes.h"
#include "server/player/player_routes.h"
#include "server/published/published.h"
#include "server/telemetry/telemetry_routes.h"

namespace server {

namespace {

constexpr std::vector<Route> (*kSubjects[])() = {
    DeveloperRoutes, GarageRoutes, LoginRoutes, PlayerRoutes, PublishedRoutes, TelemetryRoutes,
};

}  // namespace

std::vector<Route> AllRoutes() {
  std::vector<Route> all;
  for (auto routes : kSubjects)
    for (const Route& route : routes()) all.push_back(route);
  return all;
}

}  // namespace server
