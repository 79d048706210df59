/*
 * Connects a mentor's trick with the toggles that choose it, in the mentor list and on the
 * mentor's page. Setup looks up the trick and registers the toggle with TrickSelector; a touch
 * merely passes the trick's id there. The selector then calls SetOnWithoutNotify on the registered
 * toggles, and the virtual SetObjectsActive gives each kind its own look. Destruction takes the
 * toggle off the list again.
 */
#include "game/menus/mentors/trick_toggle.h"

#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/mentors/trick_badge.h"
#include "game/menus/mentors/trick_selector.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(TrickToggle);
COMPONENT(MentorInfoTrickToggle);

void TrickToggle::SetTrickOf(const std::string& mentorId) {
  trickId_ = MentorData::GetTrickForMentor(mentorId);
  // Setup may run again for another mentor: the id changes each time, but the toggle joins the
  // list once.
  if (!std::exchange(isRegistered_, true)) TrickSelector::RegisterTrickToggle(*this);
}

const TrickDefinition* TrickToggle::Trick() const { return DataManager::TrickDatabase().Find(trickId_); }

void TrickToggle::Setup(const std::string& mentorId, int level) {
  SetTrickOf(mentorId);
  // A trick taught at level 3 shows from level 3 on. An empty id means that the mentor has no
  // trick.
  bool taught = !trickId_.empty() && level >= MentorData::GetTrickUnlockLevel(trickId_, mentorId);
  toggle->object().SetActive(taught);
  if (!taught) return;
  // Off for now; TrickSelector::SetToggles marks the chosen one later. Silent, so that this
  // doesn't count as a touch.
  toggle->SetSilently(false);
  if (const TrickDefinition* trick = Trick())
    for (const Ref<Image>& icon : trickIcons) icon->overrideSprite = trick->icon;
}

void TrickToggle::SetOnWithoutNotify(bool on) {
  toggle->SetSilently(on);
  SetObjectsActive(on);
}

void TrickToggle::SetObjectsActive(bool active) {
  // A prefab may leave out some of these marks.
  for (const Ref<Object>& mark : {mentorSelector, activeGlow, activeIcon})
    if (mark) mark->SetActive(active);
}

void TrickToggle::OnClick_Toggle() { TrickSelector::SetTrick(trickId_); }

void TrickToggle::OnDestroyed() { TrickSelector::UnregisterToggle(*this); }

// ---------------------------------------------------------------- on the mentor's page

void MentorInfoTrickToggle::Setup(const std::string& mentorId, int level) {
  SetTrickOf(mentorId);
  const TrickDefinition* trick = Trick();
  // A mentor without a trick hides the whole block, and a later Setup for one with a trick brings
  // it back.
  object().SetActive(trick != nullptr);
  if (!trick) return;
  trickIcon->sprite = trick->icon;
  trickText->text = trick->LocalizedName();
  SetLockedState(level, mentorId);
  const PlayerData* player = PlayerDataService::PlayerData();
  SetOnWithoutNotify(player && player->selectedTrick == trick->id);
}

void MentorInfoTrickToggle::SetLockedState(int level, const std::string& mentorId) {
  int unlockLevel = MentorData::GetTrickUnlockLevel(TrickId(), mentorId);
  // With an unlock level of 5, level 4 is locked and the text ends in 5; level 5 is unlocked.
  level < unlockLevel ? SetLocked(unlockLevel) : SetUnlocked();
}

void MentorInfoTrickToggle::SetLocked(int trickUnlockLevel) {
  toggle->interactable = false;
  trickUnlockText->text = LocalizationHelper::Find("TRICK_MENTOR_TRICK_UNLOCKS_AT_LEVEL") + " " +
                          std::to_string(trickUnlockLevel);
  toggle->object().SetActive(false);
  trickLockObject->SetActive(true);
}

void MentorInfoTrickToggle::SetUnlocked() {
  toggle->interactable = true;
  trickUnlockText->text = LocalizationHelper::Find("GENERIC_UNLOCKED");
  toggle->object().SetActive(true);
  trickLockObject->SetActive(false);
  // This trick may be the second one the player has, which is when the badge has to appear.
  if (TrickBadge::IsReady()) TrickBadge::SetVisibility();
}

void MentorInfoTrickToggle::SetObjectsActive(bool active) {
  imageDeselected->SetActive(active);
  Color icon = UIBank::FindColor(active ? "MENTOR_TRICK_ICON_ACTIVE" : "MENTOR_LEVEL_LOCKED");
  trickIcon->color = trickIconBackground->color = icon;
  trickText->color = UIBank::FindColor(active ? "HIGHLIGHT_YELLOW" : "MENTOR_LEVEL_LOCKED");
  trickBlockBG->color = active ? trickBlockActiveColor : trickBlockDefaultColor;
}

void MentorInfoTrickToggle::OnClick_Toggle() {
  TrickToggle::OnClick_Toggle();
  // The selector has already updated this toggle during the call above, so on tells the new state:
  // the animation plays for choosing, not for taking back.
  if (toggle->on) trickActivateAnimator->SetTrigger("Activate");
}

}  // namespace game
