/*
 * Logs what players do and fetches variables that the server may change. Code defines variables
 * with defaults, then Start sends the first request, and ForceContentUpdate repeats it later. An
 * answer is laid over a fresh copy of the defaults, after which the callback tells that values may
 * have changed. Tracking goes straight to the event log and doesn't depend on Start.
 */
#include "platform/analytics/engagement_client.h"

#include <boost/json.hpp>
#include <utility>

#include "engine/core/log.h"
#include "engine/net/http.h"
#include "platform/analytics/event_log.h"

namespace platform {

namespace {

namespace json = boost::json;
constexpr std::string_view kTag = "Engagement";

// False when the value is of another kind than the variable.
bool Overwrite(EngagementClient::Variable& variable, const json::value& value) {
  if (int* number = std::get_if<int>(&variable)) {
    // A number with a fraction or exponent is refused, and so is one too large for int, such as
    // 3000000000.
    if (!value.is_int64() || !std::in_range<int>(value.get_int64())) return false;
    *number = static_cast<int>(value.get_int64());
  } else if (std::string* text = std::get_if<std::string>(&variable)) {
    if (!value.is_string()) return false;
    *text = std::string(value.get_string());
  } else {
    if (!value.is_object()) return false;
    // Entries are merged into the default table: keys the server doesn't name keep their values.
    // Entries that aren't texts are kept as JSON, so 5 becomes "5".
    for (const auto& [key, entry] : value.get_object())
      std::get<EngagementClient::Table>(variable)[std::string(key)] =
          entry.is_string() ? std::string(entry.get_string()) : json::serialize(entry);
  }
  return true;
}

}  // namespace

void EngagementClient::Define(const std::string& name, Variable defaultValue) {
  // The default is kept apart from the current value, since each answer starts from it again. A
  // variable defined after an answer has come holds its default until the next fetch.
  if (!defaults_.Contains(name)) variables_[name] = defaults_[name] = std::move(defaultValue);
}

void EngagementClient::Start(const std::string& userId) {
  if (started_ || outOfOrder) return;
  started_ = true;
  EventLog::Write(
      {.client = kName,
       .call = "start",
       .parameters = Share({{"user", userId}, {"app", settings_.appId}, {"version", settings_.appVersion}})});
  fetch_ = FetchVariables();
}

void EngagementClient::ForceContentUpdate() {
  // A request still under way is left to finish instead of being replaced.
  if (started_ && fetch_.Done()) fetch_ = FetchVariables();
}

engine::Routine EngagementClient::FetchVariables() {
  engine::HttpRequest request{.url = settings_.serverAddress + "/variables"};
  auto call = engine::HttpCall::Send(request);
  // The lambda holds its own copy of the call while the routine waits.
  auto answered = [call] { return call->done(); };
  co_await engine::Until(answered);
  if (call->response().error.empty()) {
    TakeVariables(call->response().body);
  } else {
    engine::Log::Warning(kTag, "no remote variables, the game goes on without: " + call->response().error);
  }
  // Comes last, so that a listener already finds the new values.
  if (variablesChangedAndNoDownloadsPending) variablesChangedAndNoDownloadsPending();
}

void EngagementClient::TakeVariables(const std::string& text) {
  json::error_code error;
  json::value answer = json::parse(text, error);
  // Leaves before anything is changed, so an unreadable answer keeps the values of the last good
  // one.
  if (error || !answer.is_object())
    return engine::Log::Warning(kTag, "the remote variables can't be read, the game goes on without");
  // Starting over lets a variable that the server no longer sends fall back to its default. The
  // loop goes through defined names only, so unknown ones in the answer have no effect.
  variables_ = defaults_;
  for (auto& [name, variable] : variables_) {
    const json::value* value = answer.get_object().if_contains(name);
    if (value && !Overwrite(variable, *value))
      engine::Log::Warning(kTag,
                           "the remote variable " + name + " is of the wrong kind and keeps its default");
  }
}

void EngagementClient::Track(const std::string& name, std::optional<double> value, const std::string& info,
                             SharedParameters parameters) {
  // The values are given by position and must follow the order of the fields in Entry.
  EventLog::Write({kName, "event", name, value, info, std::move(parameters)});
}

void EngagementClient::TrackPurchase(const std::string& name, double price, const std::string& currency,
                                     AnalyticsParameters parameters) {
  EventLog::Write({kName, "purchase", name, price, currency, Share(std::move(parameters))});
}

void EngagementClient::TrackStorePurchase(const std::string& name, int64_t priceMicros,
                                          const std::string& currency, const std::string& purchaseData,
                                          const std::string& signature, AnalyticsParameters parameters) {
  // Only whether both proofs were there gets into the log, as a bool among the parameters.
  parameters["signed"] = !purchaseData.empty() && !signature.empty();
  TrackPurchase(name, static_cast<double>(priceMicros), currency, std::move(parameters));
}

void EngagementClient::SetUserAttributes(AnalyticsParameters attributes) {
  EventLog::Write({.client = kName, .call = "attributes", .parameters = Share(std::move(attributes))});
}

void EngagementClient::RegisterForRemoteNotifications() {
  EventLog::Write({.client = kName, .call = "push"});
}

}  // namespace platform
