#pragma once

#include "engine/core/routine.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/goals/custom_event.h"
#include "game/social/chat/chat_instance.h"

namespace game {

// Puts a code on the clipboard, and shows for how long it stays there.
class CopyCodeButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(CopyCodeButton, defaultImage, codeCopiedImage)
  ACTIONS(HandleClickedCopyEventCodeButton)
  static constexpr float CHECK_INTERVAL = 5;  // seconds
  Ref<Object> defaultImage, codeCopiedImage;

  void SetCode(const std::string& code);
  void HandleClickedCopyEventCodeButton();

 private:
  void ShowCopied(bool copied);
  engine::Routine task_WatchClipboard();
  std::string code_;
  engine::Routine watching_;
};

// The code by which friends join an event, and the ways to hand it to them.
class EventCodeView : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(EventCodeView, codeText, copyButton, shareInChatButton, shareInChatCaption, noTeamTooltip, chat)
  ACTIONS(HandleClickedShareEventLinkButton, HandleClickedShareEventInTeamChatButton)
  Ref<Text> codeText, shareInChatCaption;
  Ref<CopyCodeButton> copyButton;
  Ref<Button> shareInChatButton;
  Ref<Object> noTeamTooltip;  // shown over the button to players without a team
  Ref<ChatInstance> chat;

  void SetData(const CustomEventDataWrapper& event);
  void HandleClickedShareEventLinkButton();
  void HandleClickedShareEventInTeamChatButton();

 private:
  void ShowSharing(bool shared, const char* captionKey);
  CustomEventDataWrapper event_;
  bool hasItemBeenShared_ = false;
};

}  // namespace game
