#pragma once

#include <deque>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/scroll_rect.h"
#include "game/events/timed/prizes/ticket_fragment_progress_item.h"
#include "game/garage/bikes/upgrades/perk_progress_item.h"
#include "game/garage/shop/ad_reward_progress_item.h"
#include "game/menus/results/ingame_mission_progress_item.h"
#include "game/menus/results/join_team_no_mission_progress_item.h"

namespace game {

struct LootboxReward;

// What a ladder race has done besides: for the team's missions and event tickets, by perks, and by a video.
// One line after another comes in.
class IngameMissionProgressView : public Component {
 public:
  FIELDS(IngameMissionProgressView, contentScrollRect, progressItemPrototype, ticketProgressItemPrototype,
         perkProgressItemPrototype, adProgressItemPrototype, emptyMissionItem, canvasGroup,
         badgeAppearInterval)
  Ref<ScrollRect> contentScrollRect;
  Ref<IngameMissionProgressItem> progressItemPrototype;
  Ref<TicketFragmentProgressItem> ticketProgressItemPrototype;
  Ref<PerkProgressItem> perkProgressItemPrototype;
  Ref<AdRewardProgressItem> adProgressItemPrototype;
  Ref<JoinTeamNoMissionProgressItem> emptyMissionItem;
  Ref<CanvasGroup> canvasGroup;
  float badgeAppearInterval = 0.35f;  // seconds between two lines

  void InitializeSequence();  // makes the lines once the server has answered
  void BeginSequence();       // and shows them; either may come first
  void AddAdRewards(const LootboxReward& reward);
  void Hide() { canvasGroup->SetVisible(false); }

  void OnFrame() override;

 private:
  template <class Item>
  Item& Add(const Ref<Item>& prototype);
  void AddMissions();
  void AddPerks();
  void AddTickets();
  void AddPerk(const std::string& perkId, int gain);
  void Explain(JoinTeamNoMissionProgressItem::Layout layout);
  void SetHeight(float height);
  void Reveal();
  void ShowNext();
  Routine task_InitializeSequence();
  Routine task_BeginSequence();
  Routine task_SavePowerAgain();

  std::deque<Ref<Object>> progressItems_;  // the first one has been shown last
  bool initialized_ = false, sequenceStarted_ = false, sequenceRunning_ = false;
  float timer_ = 0;
  float heightOfList_ = 0;  // known once it has been changed
};

}  // namespace game
