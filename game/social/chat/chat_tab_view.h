#pragma once

#include <set>
#include <string>
#include <utility>

#include "engine/ui/input_field.h"
#include "game/social/chat/chat_controller.h"
#include "game/social/chat/chat_scroll_rect.h"
#include "game/social/teams/teams_page_tabs.h"

namespace game {

// What the player writes to his team, and how much of it still fits into a bubble.
class ChatMessageInput : public engine::Component {
 public:
  FIELDS(ChatMessageInput, inputField, countText)
  Ref<InputField> inputField;
  Ref<Text> countText;
  void OnStarted() override;

 private:
  void ShowCount(const std::string& text);
};

// The tab "Chat": asks for the player's consent, shows what his team says, and sends what he writes.
class ChatTabView : public TeamsPageTabViewBase, public IChatView, public engine::ActionTarget {
 public:
  FIELDS_OF(ChatTabView, TeamsPageTabViewBase, scrollRect, chatInputField, contentCanvasGroup,
            maintenanceModeCanvasGroup, chatLoadingView, lostView, emptyView)
  ACTIONS(OnClick_SendMessage, OnClick_TryAgain, ScrollToNewMessages)
  Ref<ChatScrollRect> scrollRect;
  Ref<InputField> chatInputField;
  Ref<engine::CanvasGroup> contentCanvasGroup, maintenanceModeCanvasGroup;
  Ref<Object> chatLoadingView;
  Ref<Object> lostView;   // after the last attempt to connect
  Ref<Object> emptyView;  // nobody has said anything yet

  void OnStarted() override;
  void OnDestroyed() override { ChatController::Forget(this); }
  void Reset() override;
  void OnViewActivated() override;
  void OnViewDeactivated() override;
  void OnPageFocusGained() override { ChatController::ConnectAgain(); }

  void AddMessage(const ChatMessageWrapper& message) override;
  void UpdateState(int state) override;
  void UpdateView() override;
  void AddCustomEventInvite(const ChatMessageWrapper& message) override { AddMessage(message); }
  bool ChatViewActive() const override {
    return chatViewActive_ && !chatMaintenanceMode_ && object().IsActive();
  }

  void OnClick_SendMessage();
  void SendTextMessage(const std::string& text);
  void OnClick_TryAgain() { ChatController::ConnectAgain(); }
  void ScrollToNewMessages() { scrollRect->ScrollToNewMessages(); }

 private:
  static void AskForConsent();
  void Initialize();
  void ShowMaintenanceMode(bool on);
  void ShowContent(bool visible);
  // Somebody may have joined since the team was last fetched.
  engine::Routine task_FetchMembers();

  bool chatViewActive_ = false, chatMaintenanceMode_ = false, chatInitialized_ = false;
  int team_ = 0;  // that it was initialized for
  // Writers who aren't in the team's list, by public id and time of the message.
  std::set<std::pair<std::string, int64_t>> strangers_;
  bool newStranger_ = false;
};

}  // namespace game
