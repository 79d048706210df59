#pragma once

#include <functional>
#include <string>

#include "engine/core/component.h"
#include "platform/chat/chat_client.h"

namespace game {

// Sends an invitation to a hosted event into the team's chat, from wherever the event is looked at: over the
// chat's own connection, or over one that lasts until the team has the invitation.
class ChatInstance : public engine::Component, private platform::ChatClient::Listener {
 public:
  FIELDS(ChatInstance)
  // Only one at a time; one of the two is called. `onFailure` may be left out.
  void SendCustomEventInvite(std::string customEventDataJson, std::function<void()> onSuccess,
                             std::function<void()> onFailure = {});
  bool IsSendingInvite() const { return client_.InUse(); }
  void OnFrame() override { client_.Service(); }

 private:
  void End(const std::function<void()>& then);

  void OnChatConnected() override;
  void OnSubscribed(const std::string& channel) override;
  void OnMessages(const std::string& channel, const std::vector<std::string>& senders,
                  const std::vector<std::string>& messages) override;
  void OnChatDisconnected() override { End(onFailure_); }
  void OnChatError(const std::string&) override { End(onFailure_); }

  platform::ChatClient client_;
  std::string invitation_;
  std::function<void()> onSuccess_, onFailure_;
};

}  // namespace game
