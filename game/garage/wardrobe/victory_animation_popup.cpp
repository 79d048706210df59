/*
 * Lets the player page through his unlocked victory animations and either fix one or leave it to
 * chance. currentIndex_ and currentAnimation_ stand for the animation on view, while the choice
 * itself lives in PlayerData, where an empty id means random. The two buttons and the toggle all
 * end in Choose, which changes PlayerData, keeps a request and updates the controls. SetContent
 * has to run first, since it fills the list that the arrows step through.
 */
#include "game/garage/wardrobe/victory_animation_popup.h"

#include "game/backend/player_data_service.h"
#include "game/backend/requests/unsent.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/page_manager.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(VictoryAnimationToggle);
COMPONENT(VictoryAnimationPopup);

void VictoryAnimationToggle::Initialize(VictoryAnimationPopup& popup) {
  // On means a fixed animation, so the value is turned round for isRandom. The popup is captured
  // by reference and must live as long as this handler can be called.
  OnValueChanged = [&popup](bool isOn) { popup.SetAnimationFromToggle(!isOn); };
}

void VictoryAnimationToggle::SetRandomIcon() {
  std::string sprite = UIBank::FindSprite(RANDOM_ICON_ID);
  if (animationIcon && !sprite.empty()) animationIcon->sprite = sprite;
}

void VictoryAnimationToggle::SetIcon(std::string_view id, bool animate) {
  const VictoryAnimationDefinition* look = DataManager::VictoryAnimationDatabase().Find(id);
  // Checked before the trigger, so the icon does not jump when there is no new picture for it.
  if (!look || look->selectorIcon.empty() || !animationIcon) return;
  if (animate && selectAnimator) selectAnimator->SetTrigger("Select");
  animationIcon->sprite = look->selectorIcon;
}

void VictoryAnimationPopup::SetContent() {
  if (stage) stage->PutCanAway();
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player || player->victoryAnimationTrack.unlockedAnimations.empty()) return;
  const std::string& selected = player->victoryAnimationTrack.selectedAnimation;
  victoryAnimations_.clear();
  currentIndex_ = 0;
  for (const std::string& id : player->victoryAnimationTrack.unlockedAnimations) {
    const VictoryAnimationData* animation = VictoryAnimationData::FindAnimationById(id);
    if (!animation) continue;
    // The index counts the animations kept so far, not the ids: with a, x and b, where x is
    // unknown and b is selected, it becomes 1.
    if (id == selected) currentIndex_ = static_cast<int>(victoryAnimations_.size());
    victoryAnimations_.push_back(animation);
  }
  if (victoryAnimations_.empty()) return;
  currentAnimation_ = victoryAnimations_[static_cast<size_t>(currentIndex_)];
  if (toggle) toggle->Initialize(*this);
  // Sets the toggle for the stored choice. Populate comes later and sets the two buttons again for
  // the animation on view.
  ShowChoice(selected);
  if (stage) stage->StreamPlayerVisual(player->characterCustomization);
  Populate();
}

void VictoryAnimationPopup::ShowChosen(bool fixed) {
  if (selectButton) selectButton->SetActive(!fixed);
  if (deselectButton) deselectButton->SetActive(fixed);
}

void VictoryAnimationPopup::Populate() {
  if (titleLabel) titleLabel->text = LocalizationHelper::Find(currentAnimation_->title);
  if (counterLabel)
    counterLabel->text =
        std::to_string(currentIndex_ + 1) + " / " + std::to_string(victoryAnimations_.size());
  const PlayerData* player = PlayerDataService::PlayerData();
  bool chosen = player && player->victoryAnimationTrack.selectedAnimation == currentAnimation_->id;
  ShowChosen(chosen);
  // No jump here, because the player is only paging and has not chosen anything.
  if (chosen && toggle) toggle->SetIcon(currentAnimation_->id, false);
  OnClick_ReplayAnimation();
}

void VictoryAnimationPopup::OnClick_Arrow(int step) {
  int count = static_cast<int>(victoryAnimations_.size());
  if (count == 0) return;
  // Adding count keeps the sum from going below zero: with five animations, a step of -1 from 0
  // gives 4, and a step of 1 from 4 gives 0.
  currentIndex_ = (currentIndex_ + step + count) % count;
  currentAnimation_ = victoryAnimations_[static_cast<size_t>(currentIndex_)];
  Populate();
}

void VictoryAnimationPopup::Choose(const std::string& id) {
  PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  player->ChangeVictoryAnimation(id);
  Unsent::Keep("victory animation", &PlayerDataService::SendSelectedVictoryAnimation);
  ShowChoice(id);
}

void VictoryAnimationPopup::ShowChoice(const std::string& id) {
  // An empty id shows the random icon and offers the select button.
  isRandom_ = id.empty();
  ShowChosen(!isRandom_);
  if (!toggle) return;
  toggle->SetOn(!isRandom_);
  if (isRandom_) {
    toggle->SetRandomIcon();
  } else {
    toggle->SetIcon(id, true);
  }
}

void VictoryAnimationPopup::OnClick_Select() {
  if (!currentAnimation_) return;
  Choose(currentAnimation_->id);
  OnClick_ReplayAnimation();
}

void VictoryAnimationPopup::OnClick_DeSelect() { Choose(""); }

void VictoryAnimationPopup::SetAnimationFromToggle(bool isRandom) {
  // Switching the toggle on fixes the animation on view, not the one that was chosen before.
  if (currentAnimation_) Choose(isRandom ? "" : currentAnimation_->id);
}

void VictoryAnimationPopup::OnClick_ReplayAnimation() {
  if (!stage || !currentAnimation_) return;
  stage->PutCanAway();
  stage->Play(*currentAnimation_);
}

void VictoryAnimationPopup::OnClick_Close() {
  PageManager::CloseOverlay();
  Unsent::Send();
  if (stage) stage->Stop();
  PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_VICTORY_ANIMATION_SELECTOR_SHOWN);
  // The player has now seen the page, so the local flag for a new animation is cleared.
  Flags::SetLocalFlag(Flags::NewVictoryAnimation, false);
}

}  // namespace game
