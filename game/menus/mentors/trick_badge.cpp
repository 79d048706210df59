/*
 * Shows the player's chosen trick, or the random sign when none is chosen, and switches between
 * the two. A touch goes to TrickSelector::SetTrick, which changes the record and calls back
 * through ChangeTrick, so the badge draws what the record holds. The trick to return to lies in
 * the preferences. The static calls reach the first badge created and do nothing before there is
 * one.
 */
#include "game/menus/mentors/trick_badge.h"

#include "engine/core/preferences.h"
#include "game/backend/player_data_service.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/mentors/trick_selector.h"

namespace game {

COMPONENT(TrickBadge);

void TrickBadge::OnCreated() {
  ToggleWidget::OnCreated();
  if (!instance_) instance_ = this;
  OnValueChanged = [this](bool isOn) { OnToggleChanged_SelectTrick(isOn); };
  task_Initialize();
}

Routine TrickBadge::task_Initialize() {
  auto ready = [] { return BootState::allLoaded && TrickSelector::IsReady(); };
  // SetTrick is ignored until TrickSelector is ready, and the steps below need the player's
  // record.
  co_await Until(ready);
  CheckSavedTrick();
  SetVisibility();
  SetState(false);
}

// It may be another player's, or of a mentor who has been taken back.
void TrickBadge::CheckSavedTrick() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (player && Preferences::Has(PREF_LOCAL_SELECTED_TRICK) &&
      !Contains(player->GetUnlockedTricks(), Preferences::GetString(PREF_LOCAL_SELECTED_TRICK)))
    Preferences::Delete(PREF_LOCAL_SELECTED_TRICK);
}

void TrickBadge::SetVisibility() {
  if (instance_)
    instance_->canvasGroup->SetVisible(
        MentorData::GetAllActiveEffects(MentorData::Effect::EffectType::Trick).size() > 1);
}

void TrickBadge::ChangeTrick() {
  if (instance_) instance_->SetState(true);
}

void TrickBadge::SetState(bool animate) {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  SetOn(!player->selectedTrick.empty());
  // An empty selectedTrick means a random one in each race.
  on ? ShowTrick(player->selectedTrick, animate) : ShowRandom();
}

void TrickBadge::ShowTrick(const std::string& trickId, bool animate) {
  if (animate) selectAnimator->SetTrigger("Select");
  const TrickDefinition* trick = DataManager::TrickDatabase().Find(trickId);
  // For an id that the database lacks, the previous picture and name stay.
  if (!trick) return;
  trickImage->sprite = trick->icon;
  trickText->text = trick->LocalizedName();
}

void TrickBadge::ShowRandom() {
  trickImage->sprite = randomIcon;
  trickText->text = LocalizationHelper::Find("TRICK_MENTOR_RANDOM");
}

void TrickBadge::OnToggleChanged_SelectTrick(bool isOn) {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  if (!isOn) {
    // Saved first, because SetTrick("") empties selectedTrick and the choice would be lost.
    Preferences::SetString(PREF_LOCAL_SELECTED_TRICK, player->selectedTrick);
    return TrickSelector::SetTrick("");
  }
  std::vector<std::string> unlocked = player->GetUnlockedTricks();
  // Without a saved trick the first unlocked one is taken; if there is none either, the empty id
  // leaves the choice at random.
  TrickSelector::SetTrick(
      Preferences::GetString(PREF_LOCAL_SELECTED_TRICK, unlocked.empty() ? "" : unlocked.front()));
}

}  // namespace game
