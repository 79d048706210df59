#pragma once

#include <string>

#include "engine/core/routine.h"
#include "game/backend/requests/service_base.h"

namespace game {

// What a player may ask about his personal data: a copy by mail, and their deletion. Each answer is shown in
// the generic dialog; after a deletion its button starts the game with a new player.
class GdprService : public Service<GdprService> {
 public:
  static constexpr const char* STATUS_OK = "OK";
  static constexpr const char* STATUS_PENDING = "PENDING_REQUEST";
  enum class RequestType { Undefined, DataRequest, DataDeletion, DataDeletionForce };

  explicit GdprService(NetworkClient& client) : Service(client) {}

  static void Async_SendDeletionRequest();
  static void Async_SendDataRequest(const std::string& email);
  static void OpenPrivacyPolicy();

 private:
  static engine::Routine task_SendRequest(engine::Component& host, RequestType type, std::string email);
  static void OnRequestComplete(const std::string& status);
  static void OnDeletionComplete(const std::string& status);
};

}  // namespace game
