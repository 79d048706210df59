#pragma once

#include <memory>
#include <string>

#include "engine/core/scene.h"
#include "game/social/chat/chat_message.h"
#include "platform/chat/chat_client.h"

namespace game {

// Shows the team's chat.
class IChatView {
 public:
  virtual ~IChatView() = default;
  virtual void AddMessage(const ChatMessageWrapper& message) = 0;
  virtual void UpdateState(int state) = 0;  // ChatController::State
  virtual void UpdateView() = 0;            // once after several messages
  virtual void AddCustomEventInvite(const ChatMessageWrapper& message) = 0;
  virtual bool ChatViewActive() const = 0;  // the chat's tab is in front
};

// Keeps the team's page connected to the team's channel while the chat is looked at, hands on what is said
// there, and says what the player writes. Two lost connections in a row are made good, the third is told.
class ChatController : public engine::Component, private platform::ChatClient::Listener {
 public:
  enum State {
    Undefined,
    NotConnected,
    Connecting,
    Connected,
    Subscribed,
    ChannelConnected,
    Error,
    Reconnecting
  };
  static constexpr int MAX_RECONNECTS = 2;
  FIELDS(ChatController)

  static bool HasInstance() { return instance_ != nullptr; }
  static void Initialize(IChatView* view);  // also after the player's team has changed
  static void Disconnect();
  static void SendTextMessage(const std::string& chatMessage);
  static bool SendCustomEventTextMessage(
      const std::string& customEventDataJson);  // false before it is connected
  // The one connection of the game.
  static platform::ChatClient& ChatClientWrapper();
  static platform::ChatClient::Connector Connector(engine::Component& host);

  void OnCreated() override;
  void OnFrame() override;
  void OnAppPaused(bool paused) override;
  void OnAppQuit() override { Disconnect_Impl(); }
  void OnDestroyed() override;

 private:
  void Connect();
  void Disconnect_Impl();
  void Disconnected_Internal();
  void SetState(State state);
  void Send(ChatMessageWrapper::MessageType type, const std::string& content);

  void OnChatConnected() override;
  void OnChatDisconnected() override { Disconnected_Internal(); }
  void OnSubscribed(const std::string& channel) override;
  void OnChatError(const std::string& text) override;
  void OnMessages(const std::string& channel, const std::vector<std::string>& senders,
                  const std::vector<std::string>& messages) override;

  static inline ChatController* instance_ = nullptr;
  IChatView* view_ = nullptr;
  State state_ = Undefined;
  int reconnects_ = 0;
  bool connected_ = false, initialized_ = false;
  std::string channel_, lastErrorMessage_;
};

// Sends an invitation to a hosted event into the team's chat, from wherever the event is looked at.
class ChatInstance : public engine::Component, private platform::ChatClient::Listener {
 public:
  FIELDS(ChatInstance)
  void SendCustomEventInvite(std::string customEventDataJson, std::function<void()> onSuccess);
  bool IsSendingInvite() const { return !invitation_.empty(); }
  void OnFrame() override;

 private:
  void OnChatConnected() override;
  void OnSubscribed(const std::string& channel) override;
  void OnChatDisconnected() override { invitation_.clear(); }
  void OnChatError(const std::string&) override { invitation_.clear(); }

  std::string invitation_;
  std::function<void()> onSuccess_;
};

}  // namespace game
