#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/chat/wire/chat_messages.h"
#include "platform/link_request.h"

namespace platform {

// A connection to the chat service. It works only inside Service, which reports all that has come.
class ChatClient {
 public:
  static constexpr std::string_view kRefused = "ChannelRefused";  // the cause for who isn't in that team

  class Listener {
   public:
    virtual ~Listener() = default;
    virtual void OnChatConnected() {}
    virtual void OnChatDisconnected() {}  // by whomever, also when it never came about
    virtual void OnSubscribed(const std::string& /*channel*/) {}
    virtual void OnChatError(const std::string& /*text*/) {}  // the connection has ended with it
    // `senders` has as many entries.
    virtual void OnMessages(const std::string& /*channel*/, const std::vector<std::string>& /*senders*/,
                            const std::vector<std::string>& /*messages*/) {}
  };

  // Drops an earlier connection without a report.
  void Connect(Listener& listener, const LinkRequest::Connector& connector);
  void Disconnect();
  void Service();
  bool InUse() const { return link_ || request_.UnderWay() || failed_; }  // connected, or about to be

  bool CanChatInChannel(std::string_view channel) const { return !channel_.empty() && channel_ == channel; }
  void Subscribe(const std::string& channel, int messagesFromHistory);
  void PublishMessage(const std::string& channel, std::string_view bytes);
  const std::string& DisconnectedCause() const { return cause_; }  // "None" while there was none

 private:
  void Drop();
  void Take(const std::string& packet);
  void End(std::string cause);

  Listener* listener_ = nullptr;
  std::unique_ptr<engine::PacketLink> link_;
  LinkRequest request_;
  bool failed_ = false;
  std::string channel_, cause_ = "None";
};

}  // namespace platform
