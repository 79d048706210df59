#pragma once

#include <optional>
#include <string>

#include "game/data/goals/event_data.h"
#include "server/requests/request.h"

namespace server {

// The events that players host, in the database: those that are on, and those that still wait for somebody to
// collect his prize. The id of an event is also that of its one phase.
struct HostedEventBook {
  static std::optional<game::CustomEventData> Find(const Request& request, const std::string& id);
  // As a friend types it: neither case nor blanks matter.
  static std::optional<game::CustomEventData> FindByCode(const Request& request, const std::string& code);
  // Gives it a code that no other event has, and an id.
  static void Add(const Request& request, game::CustomEventData& event);
  // Takes a prize out of what the host has paid: all of it, or as much as is left.
  static int TakePrize(const Request& request, const game::CustomEventData& event, int gold);
  static void ForgetOld(const Request& request);
  // The events of a player who leaves for good go on without his name: others race for what he has paid.
  static void ForgetHost(const Request& request);
};

}  // namespace server
