/*
 * Keeps the player's chosen trick in the record and makes the registered toggles and the badge
 * show it. A touch on a toggle or the badge ends in SetTrick, which changes the record, plays a
 * sound, notes the change for the server and then redraws the views. The list of toggles is
 * static, so they can register before the selector is ready.
 */
#include "game/menus/mentors/trick_selector.h"

#include "game/audio/ui_sounds.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/unsent.h"
#include "game/data/player/player_data.h"
#include "game/foundation/boot_state.h"
#include "game/menus/mentors/trick_badge.h"
#include "game/menus/mentors/trick_toggle.h"

namespace game {

COMPONENT(TrickSelector);

void TrickSelector::OnCreated() {
  Only::OnCreated();
  if (instance_ == this) task_Initialize();
}

Routine TrickSelector::task_Initialize() {
  co_await Until(BootState::AllLoaded);
  // Called directly, since SetToggles does nothing while initialized_ is false.
  SetToggles_Impl();
  initialized_ = true;
}

void TrickSelector::SetTrick(const std::string& id) {
  if (IsReady()) instance_->SetTrick_Impl(id);
}

void TrickSelector::SetTrick_Impl(const std::string& id) {
  PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  // Choosing the current trick again clears it: with "a" selected, SetTrick("a") leaves "", and
  // SetTrick("b") leaves "b".
  player->selectedTrick = id == player->selectedTrick ? "" : id;
  bool chosen = !player->selectedTrick.empty();
  UISounds::Play(chosen ? AudioEnum::MentorSelectTrick : AudioEnum::MentorUnselectTrick);
  KeepForServer();
  SetToggles_Impl();
  if (TrickBadge::IsReady()) TrickBadge::ChangeTrick();
}

void TrickSelector::SetToggles() {
  if (IsReady()) SetToggles_Impl();
}

void TrickSelector::SetToggles_Impl() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  for (const Ref<TrickToggle>& toggle : trickToggles_)
    if (toggle) toggle->SetOnWithoutNotify(player->selectedTrick == toggle->TrickId());
}

void TrickSelector::KeepForServer() {
  // The record is read when this runs, not when it is kept, so the latest choice is what goes out.
  Unsent::Keep("trick", [] {
    if (const PlayerData* player = PlayerDataService::PlayerData())
      PlayerDataService::SendSelectedTrick(player->selectedTrick);
  });
}

void TrickSelector::ChangeSelectedTrick() {
  if (!IsReady()) return;
  KeepForServer();
  Unsent::Send();
}

void TrickSelector::RegisterTrickToggle(TrickToggle& toggle) { trickToggles_.emplace_back(&toggle); }

void TrickSelector::UnregisterToggle(TrickToggle& toggle) {
  // References whose toggle is already gone are dropped along with this one.
  std::erase_if(trickToggles_,
                [&toggle](const Ref<TrickToggle>& known) { return !known || known == &toggle; });
}

}  // namespace game
