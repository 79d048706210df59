#include "server/telemetry/telemetry_routes.h"

namespace server {

namespace {

// A screen view of the web analytics. Anybody could have sent it, so it is confirmed and forgotten; without
// the confirmation the game would send it again for ever.
Answer Collect(Request&) { return {204, ""}; }

}  // namespace

std::vector<Route> TelemetryRoutes() { return {{"POST", "/collect", Collect, Route::Caller::Anybody}}; }

}  // namespace server
