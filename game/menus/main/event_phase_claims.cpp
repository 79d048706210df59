/*
 * Offers the rewards of ended event phases one by one. ClaimAll raises claimingEvents_ and waits
 * for it to fall. In between, callbacks carry the work round: ClaimEventPhases finds a phase, its
 * popup leads to ClaimPhase, and the answer leads back to ClaimEventPhases, until a search finds
 * nothing and lowers the flag.
 */
#include "game/menus/main/event_phase_claims.h"

#include "game/backend/player_data_service.h"
#include "game/data/goals/event_data.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/ui/calls/event_calls.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(EventPhaseClaims);

Routine EventPhaseClaims::ClaimAll() {
  claimingEvents_ = true;
  ClaimEventPhases();
  auto done = [this] { return !claimingEvents_; };
  co_await Until(done);
}

void EventPhaseClaims::ClaimEventPhases() {
  if (const PlayerData* player = PlayerDataService::PlayerData()) {
    for (const PlayerEventData& state : player->eventStates) {
      for (const PlayerEventData::Phase& phase : state.phases) {
        const EventData* event = phase.FindEventData();
        // A phase is offered when its event is known and over, a result is there, and it has been
        // neither claimed nor asked for by this component.
        if (!event || !event->HasEnded() || phase.claimed || !phase.HasResult() || asked_.contains(phase.id))
          continue;
        // Leaves with claimingEvents_ still up, so ClaimAll goes on waiting while the popup is
        // open.
        return ShowUnclaimedEventPopup(phase);
      }
    }
  }
  claimingEvents_ = false;
}

void EventPhaseClaims::ShowUnclaimedEventPopup(const PlayerEventData::Phase& phase) {
  // The id is copied, since the phase belongs to player data that may have changed by the time the
  // button is pressed.
  auto claim = [self = Ref<EventPhaseClaims>(this), id = phase.id] {
    if (self) self->ClaimPhase(id);
  };
  MessageBoxPopup::Tell("", LocalizationHelper::Find("EVENT_UNCLAIMED_REWARDS"), "BUTTON_CLAIM", claim);
}

void EventPhaseClaims::ClaimPhase(const std::string& phaseId) {
  // Noted before the request goes out: without an answer the phase stays unclaimed in the data,
  // and the search would find it again and again.
  asked_.insert(phaseId);
  // A phase that carries just its id is enough to look up the event.
  PlayerEventData::Phase phase;
  phase.id = phaseId;
  const EventData* event = phase.FindEventData();
  if (!event) return ClaimEventPhases();
  auto next = [self = Ref<EventPhaseClaims>(this)] {
    if (self) self->ClaimEventPhases();
  };
  // The busy scope lives in the callback and is let go as soon as the answer is there, before the
  // next popup or crate opens. It is shared so that the callback can be copied.
  auto answered = [next,
                   busy = std::make_shared<BusyScope>()](const EventPhaseClaimResponse* answer) mutable {
    busy.reset();
    if (!answer) return next();
    if (!answer->lootboxReward) {  // others have been faster in the last minutes
      MessageBoxPopup::Tell("", LocalizationHelper::Find("RESULTS_NO_REWARDS"), "BUTTON_CONTINUE", next);
      return;
    }
    // The counters hear of it when the crate has been opened, or they would give away what is in it.
    LootboxRewardsHandler::GiveLootboxRewards(*answer->lootboxReward, ItemSource::EventPhaseEnd);
    LootboxController::OpenEventPhaseEndLootbox(*answer->lootboxReward, answer->lootboxVisual, next);
  };
  Upstairs<EventCalls>().ClaimPhase(*event, phaseId, answered);
}

}  // namespace game
