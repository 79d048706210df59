/*
 * Shows the player's bike on a 3D stage and lets him try out and choose his unlocked trails.
 * TrailEffectPopup::SetContent dresses the rider and fills the drawer with buttons. A tap goes
 * from the button through TrailEffectItemsView to the popup, which changes PlayerData, keeps a
 * request for later and swaps the effect on the bike. The view then reads PlayerData again to mark
 * the right button, and closing the popup sends what was kept.
 */
#include "game/garage/wardrobe/trail_effect_popup.h"

#include "engine/core/time.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/unsent.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/scenes/add_row.h"
#include "game/garage/wardrobe/endless_ground.h"
#include "game/presentation/rider/rider_animations.h"

namespace game {

COMPONENT(TrailEffectSelectionButton);
COMPONENT(TrailEffectItemsView);
COMPONENT(TrailEffectPopup);
COMPONENT(EndlessGround);

void TrailEffectSelectionButton::Initialize(const TrailEffectData& data,
                                            std::function<void(const std::string&)> handler) {
  EffectID = data.id;
  SelectionHandler = std::move(handler);
  if (effectItem) effectItem->SetContent(data.id);
}

// For a caller that has just a name, such as TrailEffectEditor: it fills the plain label and
// leaves effectItem alone.
void TrailEffectSelectionButton::Initialize(const std::string& effectName,
                                            std::function<void(const std::string&)> handler) {
  EffectID = effectName;
  SelectionHandler = std::move(handler);
  if (text) text->text = effectName;
}

void TrailEffectSelectionButton::SetSelected(bool selected) {
  for (const Ref<Object>& indicator : isSelectedIndicators)
    if (indicator) indicator->SetActive(selected);
}

void TrailEffectSelectionButton::HandleButtonClick() {
  if (SelectionHandler) SelectionHandler(EffectID);
}

void TrailEffectItemsView::OnStarted() {
  if (swipeDrawer) swipeDrawer->Context = *this;
}

void TrailEffectItemsView::SetContent() {
  trailEffects_.clear();
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  // Ids that FindEffectById does not know are left out, so the drawer may hold fewer trails than
  // the player has unlocked.
  for (const std::string& id : player->trailEffectTrack.unlockedEffects)
    if (const TrailEffectData* effect = TrailEffectData::FindEffectById(id)) trailEffects_.push_back(effect);
  if (trailEffects_.empty()) return;
  RebuildView();
  SetSelectedEffect();
}

// Makes the buttons in the order of trailEffects_, because SetSelectedEffect uses one index for
// both lists.
void TrailEffectItemsView::RebuildView() {
  trailSelectionButtons_.clear();
  if (!itemsContainer || !itemPrototype) return;
  itemsContainer->DestroyChildren();
  itemPrototype->object().SetActive(false);
  for (const TrailEffectData* effect : trailEffects_) {
    TrailEffectSelectionButton& button = AddRow(itemPrototype, *itemsContainer, effect->id);
    button.Initialize(*effect, [this](const std::string& id) { SelectEffect(id); });
    button.SetSelected(false);
    trailSelectionButtons_.emplace_back(button);
  }
  if (swipeDrawer) swipeDrawer->Realign();
}

void TrailEffectItemsView::SetSelectedEffect() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player || trailSelectionButtons_.empty()) return;
  // If the selected effect is not in the list, the index stays 0 and the first button is marked,
  // while PlayerData keeps its value.
  currentIndex_ = 0;
  for (size_t i = 0; i < trailEffects_.size(); ++i)
    if (trailEffects_[i]->id == player->trailEffectTrack.selectedEffect) currentIndex_ = static_cast<int>(i);
  if (selectedItem_) selectedItem_->SetSelected(false);
  selectedItem_ = trailSelectionButtons_[static_cast<size_t>(currentIndex_)];
  selectedItem_->SetSelected(true);
  task_ScrollIntoView(UiRect::Of(selectedItem_->object()));
}

void TrailEffectItemsView::SelectEffect(const std::string& effect) {
  // The page goes first, because SetSelectedEffect takes the choice from PlayerData, which the
  // page has just changed.
  if (page) page->SelectEffect(effect);
  SetSelectedEffect();
}

void TrailEffectItemsView::OnDrawerStateChanged(bool) { Focus(selectedItem_.Get()); }

void TrailEffectPopup::OnCreated() {
  if (!stage) return;
  // From here on the stage is no child of the popup, so OnDestroyed has to destroy it separately.
  stage->SetParent(nullptr, false);
  stage->SetLocalScale({1, 1, 1});
  stage->SetPose({0, -600, 0}, {});
}

void TrailEffectPopup::OnDestroyed() {
  Popup::OnDestroyed();
  if (stage) stage->Destroy();
}

void TrailEffectPopup::SetContent() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player || player->trailEffectTrack.unlockedEffects.empty()) return;
  if (combinerTarget) {
    combinerTarget->AssignAvatarAssembly(AvatarSubsetType::Bike, player->BikeAssembly(), -1);
    combinerTarget->DressRider(player->characterCustomization);
    combinerTarget->StreamAll();
    task_ShowRider();
  }
  if (itemsView) itemsView->SetContent();
}

Routine TrailEffectPopup::task_ShowRider() {
  // StreamAll has only been started when this runs, so the animations wait until the avatar is
  // there.
  co_await Streamed(combinerTarget);
  // The avatar set may have been destroyed during the wait, so the reference is checked again.
  if (!combinerTarget) co_return;
  if (auto* rider = combinerTarget->object().Find<RiderAnimations>())
    rider->Initialize(combinerTarget->gender, true);
}

void TrailEffectPopup::OnFrame() {
  // The container really moves through the world, 0.08 metres in a frame of 0.02 seconds, so that
  // a trail can form behind it.
  if (bikeContainer)
    bikeContainer->SetPosition(bikeContainer->Position() + object().Forward() * (speed * Time::delta));
  if (cameraTransform && cameraLookAtTarget)
    cameraTransform->SetRotation(Quat::Look(cameraLookAtTarget->Position() - cameraTransform->Position()));
}

void TrailEffectPopup::SelectEffect(const std::string& effect) {
  PlayerData* player = PlayerDataService::PlayerData();
  // A tap on the trail that is already selected changes no data and keeps no request, but it still
  // builds the effect anew and plays it.
  if (player && effect != player->trailEffectTrack.selectedEffect) {
    player->ChangeTrailEffect(effect);
    Unsent::Keep("trail", &PlayerDataService::SendSelectedTrailEffect);
  }
  if (currentEffect_) currentEffect_->object().Destroy();
  // Stays null when the trail has no definition or no particle effect, and PlayEffect then does
  // nothing.
  currentEffect_ = nullptr;
  const TrailEffectDefinition* look = DataManager::TrailEffectDatabase().Find(effect);
  if (look && look->HasParticleTrailEffect() && effectContainer)
    currentEffect_ = Object::Instantiate(look->effect, effectContainer.Get()).Find<ParticleTrailEffect>();
  PlayEffect();
}

void TrailEffectPopup::PlayEffect() {
  if (currentEffect_) currentEffect_->Play();
}

void TrailEffectPopup::Close() {
  // OnClick_Close comes through here too, so the button also sends the choice.
  Unsent::Send();
  Popup::Close();
}

}  // namespace game
