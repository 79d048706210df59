/*
 * Reports answers that can't be used and builds the URLs of requests. A report goes to the log,
 * the network manager, the error handler and the analytics, in this order; manager and handler are
 * passed over when there is none.
 */
#include "game/backend/requests/service_base.h"

#include <stdexcept>

#include "engine/core/log.h"
#include "engine/net/encoding.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

void ServiceBase::HandleNetworkException(long code, std::string_view exception, const std::string& url) {
  engine::Log::Warning("Network",
                       "unusable answer, code " + std::to_string(code) + ": " + std::string(exception));
  if (NetworkManager* network = NetworkManager::Instance()) network->NoteUnusableAnswer();
  // Only carries the URL to the error handler; it is not sent.
  RequestEntry entry;
  entry.url = url;
  NetworkClient* client = NetworkClient::Instance();
  if (client && client->ErrorHandler())
    client->ErrorHandler()->HandleNetworkError(code, LocalizationHelper::Find("API_MESSAGE_RELOAD_REQUIRED"),
                                               entry);
  AnalyticsHit::Exception(exception, code, url);
}

NetworkManager& ServiceBase::Network() {
  if (!NetworkManager::Instance()) throw std::runtime_error("there is no network manager");
  return *NetworkManager::Instance();
}

std::string ServiceBase::Url(std::string_view path, const Query& query) {
  std::string url = NetworkClient::SERVER_ADDRESS + std::string(path);
  // The first pair follows '?', later ones '&': path /a with x=1 and y=2 ends in /a?x=1&y=2. Names
  // are not encoded.
  char separator = '?';
  for (const auto& [name, value] : query) {
    url += separator + std::string(name) + "=" + engine::UrlEncode(value);
    separator = '&';
  }
  return url;
}

}  // namespace game
