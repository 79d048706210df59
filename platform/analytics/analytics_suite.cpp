/*
 * Passes events, exceptions and the start of collection on to the event log, dropping events and
 * exceptions while collection is off.
 */
#include "platform/analytics/analytics_suite.h"

#include "platform/analytics/event_log.h"

namespace platform {

void AnalyticsSuite::SetCollectionEnabled(bool enabled) {
  collecting_ = enabled;
  // Takes the user id as it is now, so SetUserId has to come before; a later id isn't logged until
  // collection is enabled again.
  if (enabled) EventLog::Write({.client = kName, .call = "start", .parameters = Share({{"user", userId_}})});
}

void AnalyticsSuite::LogEvent(const std::string& name, AnalyticsParameters parameters) {
  if (!collecting_) return;
  EventLog::Write({.client = kName,
                   .call = "event",
                   .name = name,
                   .parameters = parameters.empty() ? nullptr : Share(std::move(parameters))});
}

void AnalyticsSuite::RecordException(const std::string& exception) {
  if (collecting_)
    EventLog::Write(
        {.client = kName, .call = "exception", .info = exception, .parameters = Share(crashKeys_)});
}

// Unlike events, this is logged even while collection is off.
void AnalyticsSuite::RegisterForMessages() { EventLog::Write({.client = kName, .call = "push"}); }

}  // namespace platform
