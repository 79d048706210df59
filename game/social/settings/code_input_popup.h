/*
 * Declares a page whose text field gates its button and whose click action is paired with a
 * routine that works on the typed code. What a code brings is described by a reward track item
 * together with a lootbox reward.
 */
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/input_field.h"
#include "engine/ui/selectable.h"
#include "game/data/rewards/lootbox.h"
#include "game/data/rewards/reward_track.h"
#include "game/services/code_redemption_service.h"
#include "game/services/event_service.h"
#include "game/ui/page.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

// "CODE_INPUT": takes a promotion code for an event, and shows what it has brought.
class CodeInputPopup : public Page {
 public:
  FIELDS_OF(CodeInputPopup, Page, eventContext, acceptCodeButton, codeInputField, footer)
  ACTIONS_OF(Page, OnClick_EnterCode)
  EventService::EventContext eventContext = EventService::EventContext::Primary;
  Ref<Button> acceptCodeButton;
  Ref<InputField> codeInputField;
  Ref<WebImage> footer;

  void OnStart() override;
  void Show() override;
  void OnClick_EnterCode();

 private:
  // Takes the code by value: a coroutine keeps its own copy of such a parameter, so later edits of
  // the field don't reach it.
  engine::Routine task_EnterCode(std::string code);
  // An empty field blocks the button; one character is enough to free it.
  void AllowEntry() { acceptCodeButton->interactable = !codeInputField->text.empty(); }
  static void ShowFailure(CodeRedemptionService::CodeRedemptionResult result);
  void LocalRewardClaim(const EventData& event);
  void GiveRewards(const RewardTrackItemBase& rewardToClaim, const LootboxReward& reward);
  void CloseCodeReward();

  std::string exhaustedEvent_;  // it has nothing left for codes
};

}  // namespace game
