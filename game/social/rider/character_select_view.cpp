/*
 * Takes a new player through three stages: a rider, an outfit and a name. The stage follows from
 * two fields: selected_ is Undefined at the first, set at the second, and clothingSelected_ is
 * true as well at the third. Initialize takes over camera, lights, back key and render quality,
 * and Close gives them back. Outfit and skin tone apply to both riders, and nothing is saved
 * before the name is confirmed.
 */
#include "game/social/rider/character_select_view.h"

#include "engine/render/render_quality.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/names.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/scenes/add_row.h"
#include "game/presentation/podium/podium_animation_driver.h"
#include "game/ui/covers/loading_screen.h"

namespace game {

COMPONENT(CharacterSelectView);
COMPONENT(CharacterSelectButton);

namespace {

// The player chooses a face too, which helmet and goggles would hide.
std::vector<std::string> WithoutHelmet(std::vector<std::string> clothing) {
  // An id without clothing data is kept, as nothing is known of its group.
  std::erase_if(clothing, [](const std::string& id) {
    const ClothingData* item = ClothingData::Find(id);
    return item && (item->Group() == ClothingData::ClothingGroup::Helmet ||
                    item->Group() == ClothingData::ClothingGroup::Goggles);
  });
  return clothing;
}

}  // namespace

// Whatever is switched here has its counterpart in Close, so a change to one needs the other.
void CharacterSelectView::Initialize(std::function<void()> onComplete) {
  onComplete_ = std::move(onComplete);
  open_ = true;
  AndroidBackListener::AddListener(this);
  sceneCamera_ = Camera::Main();
  if (sceneCamera_) sceneCamera_->SetEnabled(false);
  studioLights->SwitchOn();
  showedOff_ = std::exchange(RenderQuality::showsOff, true);  // a race has coarse faces from a few metres on

  const Tables& tables = *DataContext::Current().tables;
  const std::vector<ClothingSet>& outfits = tables.ftueOutfits->outfits;
  clothingSet_ = ClothingData::FindFTUESet(tables.clothing->defaultOutfit);
  // The chosen outfit is recognised by its address, so FindFTUESet must return an element of this
  // same vector for a button to be marked.
  for (const ClothingSet& outfit : outfits)
    AddRow(clothingSetButtonTemplate, *clothingSetButtonContainer)
        .Initialize(outfit, *this, &outfit == clothingSet_);
  // Without a default outfit the riders wear the first one. If there is none at all, clothingSet_
  // stays null and later steps check for it.
  if (!clothingSet_ && !outfits.empty()) clothingSet_ = &outfits.front();

  if (const PlayerData* player = PlayerDataService::PlayerData()) {
    // A negative skin tone, such as -1, becomes 0.
    skinTone_ = std::max(player->SkinTone(), 0);  // which the widget shows as chosen
    input->Set(player->playerName, false);
  }
  skinToneWidget->Initialize([this](int skinTone) { ChangeSkinTone(skinTone); });
  input->characterLimit = PLAYER_NAME_MAX_CHARACTERS;
  StreamCharacters();
}

// ---------------------------------------------------------------- the riders

void CharacterSelectView::StreamCharacters() {
  // Both old routines are stopped first, or one of them could still dress a rider in the previous
  // outfit after the new one.
  streaming_[0].Stop();
  streaming_[1].Stop();
  streaming_[0] = task_StreamCharacter(Gender::Male);
  streaming_[1] = task_StreamCharacter(Gender::Female);
}

Routine CharacterSelectView::task_StreamCharacter(Gender gender) {
  const CharacterSettings& character = Of(gender);
  character.loader->SetActive(true);
  // Outfit and skin tone are read after this wait, so a change made meanwhile is included.
  co_await Until(BootState::AllLoaded);
  AvatarAssembly assembly = CharacterCustomizationData::CreateAvatarAssemblyFromClothing(
      clothingSet_ ? WithoutHelmet(clothingSet_->clothing) : std::vector<std::string>(), gender);
  // The assembly is passed by address. It lives in the routine, which goes on until the rider has
  // streamed.
  character.avatarSet->AssignRiderAvatarAssembly(AvatarSet::GetGenderSubsetType(gender), &assembly,
                                                 skinTone_);
  character.avatarSet->StreamAll();
  co_await Streamed(character.avatarSet);
  // The pose is set once the rider has streamed, and only then does the loader disappear.
  character.avatarSet->object().Find<PodiumAnimationDriver>()->Initialize(
      PodiumAnimationDriver::PoseIndex_CharacterSelectView(), gender == Gender::Female);
  character.loader->SetActive(false);
}

void CharacterSelectView::ChangeClothingSet(const ClothingSet& clothingSet) {
  clothingSet_ = &clothingSet;
  StreamCharacters();
}

// Recolours the riders without streaming them again. The value is kept for routines that have yet
// to read it, and for Save.
void CharacterSelectView::ChangeSkinTone(int skinTone) {
  skinTone_ = skinTone;
  for (const CharacterSettings* character : {&male, &female}) character->avatarSet->ChangeSkinTone(skinTone);
}

// ---------------------------------------------------------------- from stage to stage

void CharacterSelectView::Select(Gender gender) {
  // The first choice holds until the player goes back, so touching the other rider meanwhile does
  // nothing.
  if (selected_ != Gender::Undefined || !open_) return;
  selected_ = gender;
  for (auto* outfit : clothingSetButtonContainer->FindAllInChildren<ClothingSetButton>(true))
    outfit->ShowOn(gender);
  Of(gender).podiumInputController->Enter();
  animator->SetTrigger(gender == Gender::Male ? "Male" : "Female");
}

void CharacterSelectView::OnClick_ClothingSelected() {
  // The exchange sets the flag and tells whether it was already set, so a second touch does not
  // fire the trigger again.
  if (selected_ == Gender::Undefined || std::exchange(clothingSelected_, true)) return;
  animator->SetTrigger("NameInput");
}

void CharacterSelectView::OnClick_ClothingBackButton() {
  if (selected_ == Gender::Undefined || clothingSelected_) return;  // the outfits are still fading
  // Comes before the reset, since Of needs to know which rider was chosen.
  Of(selected_).podiumInputController->AllowRotation(false);
  selected_ = Gender::Undefined;
  animator->SetTrigger("Back");
}

void CharacterSelectView::OnClick_NameInputBackButton() {
  // Keeps selected_, so the player returns to the outfits of the same rider.
  if (std::exchange(clothingSelected_, false)) animator->SetTrigger("Back");
}

void CharacterSelectView::OnBackKeyPressed() {
  // Goes back one stage at a time: from the name to the outfits, then to the riders. There
  // selected_ is Undefined and the key has no effect.
  clothingSelected_ ? OnClick_NameInputBackButton() : OnClick_ClothingBackButton();
}

// ---------------------------------------------------------------- the name

void CharacterSelectView::OnFrame() {
  // The field starts with the name that the server has given him. A touch empties it for his own.
  if (input->IsFocused()) {
    // Happens at the first touch only. Later ones keep what the player has typed.
    if (!std::exchange(ownName_, true)) input->Set("", false);
    refusal->SetActive(false);
  }
  confirm->interactable = !input->text.empty();
}

void CharacterSelectView::OnClick_NameOkClicked() {
  const PlayerData* player = PlayerDataService::PlayerData();
  const std::string name = input->text;
  // A touch counts only at the name stage, with a name and with player data to save to.
  if (!open_ || !clothingSelected_ || name.empty() || !player) return;
  // The name given by the server passes without the check. A refused one leaves the view open, and
  // the notice goes when the field is touched again.
  if (name != player->playerName && !IsValidName(name, PLAYER_NAME_MAX_CHARACTERS))
    return refusal->SetActive(true);
  Save(name);
  Close();
  if (isDebug_) {
    if (LoadingScreen::Instance()) LoadingScreen::Instance()->Show(LoadingSource::ReloadGame, false);
    Upstairs<BootCalls>().ReloadGame(false);
  }
  // Moved into a local variable, because destroying the object may end the life of the member. The
  // callback runs last for the same reason.
  std::function<void()> onComplete = std::move(onComplete_);
  object().Destroy();
  if (onComplete) onComplete();
}

void CharacterSelectView::Save(const std::string& name) {
  PlayerData& player = *PlayerDataService::PlayerData();
  if (name != player.playerName) PlayerDataService::SendSetPlayerName(name);
  CharacterCustomizationData& rider = player.characterCustomization;
  // Saves the whole outfit with helmet and goggles, which were left out only for the display here.
  if (clothingSet_) rider.male.clothing = rider.female.clothing = clothingSet_->clothing;
  rider.male.skinTone = rider.female.skinTone = skinTone_;
  rider.selectedGender = ClothingData::SerializeGender(selected_);
  // The cached assembly was built from the old clothing, so it is dropped before the update is
  // sent.
  CharacterCustomizationData::ClearCachedAssembly();
  PlayerDataService::SendUpdateCharacterCustomization();
}

void CharacterSelectView::Close() {
  // Reached from the confirmed name and again from OnDestroyed. The flag lets the first call
  // through, so the lights and the back key are released once.
  if (!std::exchange(open_, false)) return;
  AndroidBackListener::RemoveListener(this);
  studioLights->SwitchOff();
  RenderQuality::showsOff = showedOff_;
  if (sceneCamera_) sceneCamera_->SetEnabled(true);
}

void CharacterSelectButton::OnClick_CreateRider() {
  auto* view = Object::Instantiate(CharacterSelectView::kTemplate).Find<CharacterSelectView>();
  // Passes no callback, as the game loads anew when the rider is done.
  view->Initialize({});
  view->ReloadWhenDone();
}

}  // namespace game
