#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/only.h"
#include "engine/core/routine.h"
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
class ChatController : public Only<ChatController>, private platform::ChatClient::Listener {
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

  static bool HasInstance() { return instance_ != nullptr; }  // nothing calls it
  static void Initialize(IChatView* view);                    // also after the player's team has changed
  static void Forget(const IChatView* view);
  static void Disconnect();
  // After the connection was lost while nobody looked, or for good.
  static void ConnectAgain();
  static bool SendTextMessage(const std::string& chatMessage);  // false while nobody would hear it
  static bool SendCustomEventTextMessage(const std::string& customEventDataJson);

  // What a connection is made with, and the team's messages as they travel.
  static platform::LinkRequest::Connector Connector(engine::Component& host, float pause = 0);
  static std::string ChannelOfTeam();  // "" without a team
  static std::string Packed(ChatMessageWrapper::MessageType type, const std::string& content);

  void OnFrame() override;
  void OnAppPaused(bool paused) override;
  void OnAppQuit() override { Disconnect_Impl(); }
  void OnDestroyed() override;

 private:
  void Connect();
  void Disconnect_Impl();
  void Disconnected_Internal();
  void GiveUp(const std::string& cause);
  engine::Routine task_TellOfLoss();
  engine::Routine task_AskForTeam();
  void SetState(State state);
  bool Send(ChatMessageWrapper::MessageType type, const std::string& content);

  void OnChatConnected() override;
  void OnChatDisconnected() override { Disconnected_Internal(); }
  void OnSubscribed(const std::string& channel) override;
  void OnChatError(const std::string& text) override;
  void OnMessages(const std::string& channel, const std::vector<std::string>& senders,
                  const std::vector<std::string>& messages) override;

  platform::ChatClient client_;
  IChatView* view_ = nullptr;  // says when it goes
  State state_ = Undefined;
  int reconnects_ = 0;  // since the last time that the channel has answered
  bool initialized_ = false;
  std::string channel_, lastErrorMessage_;
  engine::Routine telling_;
};

}  // namespace game
