/*
 * Stages the reveal of a new bike or paint job and tidies up after it. The static Show makes sure
 * that an instance exists and calls Open, which takes over the screen and starts streaming the
 * model. Hide starts task_Hide, which gives everything back and then runs the stored callback.
 * Rows of reveals are chained through that callback, each one opening the next. open_ holds from
 * Open to the end of task_Hide, and closing_ marks the part after Hide.
 */
#include "game/garage/lootboxes/bike_unlock_view.h"

#include "engine/ui/tap_guard.h"
#include "game/backend/chosen_bike.h"
#include "game/backend/player_data_service.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/device/framerate_limiter.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/tabs/menu_camera_controller.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/calls/menu_calls.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(BikeUnlockView);

std::vector<BikeUnlockView::Unlock> BikeUnlockView::Unlock::CreateUnlocks(
    const std::vector<std::string>& bikes) {
  // As many empty skin ids as bikes, so the lists pass the length check below.
  return CreateUnlocks(bikes, std::vector<std::string>(bikes.size()));
}

std::vector<BikeUnlockView::Unlock> BikeUnlockView::Unlock::CreateUnlocks(
    const std::vector<std::string>& bikes, const std::vector<std::string>& skins) {
  std::vector<Unlock> unlocks;
  if (bikes.size() != skins.size()) return unlocks;
  for (size_t i = 0; i < bikes.size(); ++i) unlocks.push_back({bikes[i], skins[i]});
  return unlocks;
}

void BikeUnlockView::OnCreated() {
  Only::OnCreated();
  if (content) content->SetActive(false);
}

// A scene may end in the middle of it.
void BikeUnlockView::OnDestroyed() {
  if (open_) FramerateLimiter::SetEnableAdaptiveFramerate(true);
}

void BikeUnlockView::Show(const BikeData* bike, const BikeSkinData* skin,
                          std::function<void()> callback_OnHide) {
  if (!bike) {
    // Runs the callback at once, so that an unknown bike in a row is skipped and the row goes on.
    if (callback_OnHide) callback_OnHide();
    return;
  }
  // The new object must have become instance_ by the next line, which uses it unchecked.
  if (!instance_) Object::Instantiate("garage/bike-reveal");  // races begin without one
  instance_->callback_OnHide_ = std::move(callback_OnHide);
  instance_->Open(*bike, skin);
}

void BikeUnlockView::Show(std::vector<Unlock> unlocks, size_t i, std::function<void()> callback_OnHide) {
  // Covers an empty list as well, where even entry 0 is past the end.
  if (i >= unlocks.size()) {
    if (callback_OnHide) callback_OnHide();
    return;
  }
  // Both are looked up before the list is moved into the callback below, which leaves `unlocks`
  // without its entries.
  const BikeData* bike = BikeData::Find(unlocks[i].bikeId);
  const BikeSkinData* skin = BikeSkinData::Find(unlocks[i].skinId);
  auto next = [unlocks = std::move(unlocks), i, callback_OnHide, bike] {
    // With two entries, the first callback finds 1 < 2 and shows entry 1. The second finds 2 < 2
    // false, so it chooses that bike and ends the row.
    if (i + 1 < unlocks.size()) return Show(unlocks, i + 1, callback_OnHide);
    ChosenBike::Choose(bike);
    Upstairs<MenuCalls>().StreamedContentChanged();
    if (callback_OnHide) callback_OnHide();
  };
  Show(bike, skin, next);
}

void BikeUnlockView::ShowPrizes(std::vector<std::string> bikes, ItemSource source,
                                std::function<void()> callback_OnHide) {
  // The row of prizes ends here, and the callback is called unchecked, so callers must pass one.
  if (bikes.empty()) return callback_OnHide();
  const BikeData* bike = BikeData::Find(bikes.front());
  // Each round takes one bike off the list, which is what brings the chain to its end.
  bikes.erase(bikes.begin());
  if (bike) {
    AnalyticsHit::BikeUnlock(*bike, source);
    AnalyticsHit::BikePurchased(*bike, source);
  }
  ChosenBike::Choose(PlayerDataService::PlayerData()->RecentBike());
  Upstairs<MenuCalls>().StreamedContentChanged();
  Show(bike, nullptr, [bikes, source, callback_OnHide] { ShowPrizes(bikes, source, callback_OnHide); });
}

void BikeUnlockView::Open(const BikeData& bike, const BikeSkinData* skin) {
  // A model still streaming for the bike before would otherwise start its entrance and jingle
  // during this reveal.
  streaming_.Stop();
  // The closing routine would otherwise go on and switch off the content that is about to be
  // shown.
  if (closing_) hiding_.Stop();
  FramerateLimiter::SetEnableAdaptiveFramerate(false);
  AndroidBackListener::RemoveListener(this);  // the key is for whoever came last
  AndroidBackListener::AddListener(this);
  // When one reveal replaces another, sceneCamera_ already holds the camera to give back, and a
  // new search could put a different one in its place.
  if (!open_) SwitchSceneCamera(false);
  open_ = true;
  closing_ = false;
  content->SetActive(true);
  if (podiumScript) podiumScript->AllowRotation(false);
  if (rotateRoot) rotateRoot->SetLocalRotation({});
  // Hide has disabled it, and the same instance serves the next reveal.
  if (collectButton) collectButton->interactable = true;
  if (animator) animator->Rebind();

  if (bikeName) bikeName->SetText(bike.LocalizedModelName());
  if (skinPerkItem) skinPerkItem->object().SetActive(skin && !skin->Perks().empty());
  for (const Ref<Object>& object : hideIfSkin)
    if (object) object->SetActive(!skin);
  skin ? Describe(bike, *skin) : Describe(bike);

  if (studioLights && !StudioLights::AlreadyEnabled()) studioLights->SwitchOn();
  // The routine gets a pointer into the skin or bike data, not a copy, so that data must last
  // until streaming is over.
  streaming_ = task_StreamBike(skin ? &skin->avatarAssembly : bike.Assembly());
}

void BikeUnlockView::Describe(const BikeData& bike) {
  Write(unlockTypeHeader, LocalizationHelper::Find(KEY_NEW_BIKE));
  Write(nickName, bike.LocalizedNickname(), bike.TechTree() ? bike.TechTree()->Color() : Color{});
  // An engine size of 0 is shown as a dash.
  Write(labelEngineDisplacement, bike.engineSize ? std::to_string(bike.engineSize) : "-");
  Write(labelPower, std::to_string(PlayerData::GetPowerByStats(bike.GetBaseStats(), 1)));
  Write(labelTier, bike.TierRoman(), bike.TierColor());
  if (tierHeader) tierHeader->color = bike.TierColor();
}

void BikeUnlockView::Describe(const BikeData& bike, const BikeSkinData& skin) {
  Write(unlockTypeHeader, LocalizationHelper::Find("NEW_PAINT_JOB"));
  Write(nickName, skin.LocalizedName(), bike.TechTree() ? bike.TechTree()->Color() : Color{});
  // The view has room for one perk, so only the first of the skin is shown.
  if (skinPerkItem && !skin.Perks().empty()) skinPerkItem->SetContent(*skin.Perks().front());
}

// What lies behind is covered, so nobody draws it.
void BikeUnlockView::SwitchSceneCamera(bool on) {
  if (on) {
    // Only a camera that was switched off here comes back on, and a second call finds none and
    // does nothing.
    if (sceneCamera_) sceneCamera_->SetEnabled(true);
    sceneCamera_ = nullptr;
    return;
  }
  auto* menu = MenuCameraController::Instance();
  Camera* camera = menu ? menu->SceneCamera() : Camera::Main();
  // A camera that is already inactive is not remembered, so closing the view won't turn it on.
  if (!camera || !camera->IsActive()) return;
  sceneCamera_ = camera;
  camera->SetEnabled(false);
}

Routine BikeUnlockView::task_StreamBike(const AvatarAssembly* assembly) {
  if (loader) loader->SetActive(true);
  if (avatarSet) {
    avatarSet->AssignAvatarAssembly(AvatarSubsetType::Bike, assembly, -1);
    avatarSet->StreamAll();
    co_await Streamed(avatarSet);
  }
  // The entrance, animation and jingle wait until the model has streamed, so they don't play to an
  // empty stage.
  if (loader) loader->SetActive(false);
  if (podiumScript) podiumScript->Enter();
  if (animator) animator->SetTrigger("Unlock");
  if (jingle) jingle->Play();
}

void BikeUnlockView::Hide() {
  // The collect button and the back key both lead here, and a second press during the closing must
  // not start it again.
  if (!open_ || closing_) return;
  closing_ = true;
  if (collectButton) collectButton->interactable = false;
  if (jingle) jingle->Skip();
  FramerateLimiter::SetEnableAdaptiveFramerate(true);
  hiding_ = task_Hide();
}

Routine BikeUnlockView::task_Hide() {
  if (animator) animator->SetTrigger("Collect");
  co_await Seconds(0.5f);
  // Keeps the view up until no bike purchase is pending. The busy scope lasts only for this wait.
  if (!PlayerDataService::PendingBikePurchase().empty()) {
    BusyScope busy;
    co_await Until([] { return PlayerDataService::PendingBikePurchase().empty(); });
  }
  // Both must be cleared before the callback. If it opens the next reveal, Open then switches the
  // scene camera off anew, and it doesn't stop this very routine, as it would with closing_ still
  // set.
  open_ = closing_ = false;
  SwitchSceneCamera(true);
  if (studioLights) studioLights->SwitchOff();
  AndroidBackListener::RemoveListener(this);
  content->SetActive(false);
  TapGuard::Raise();
  // Last: it may open the next one.
  std::function<void()> done = std::exchange(callback_OnHide_, nullptr);
  // The member was emptied beforehand because the callback may store the next reveal's callback in
  // it, which clearing it afterwards would wipe out.
  if (done) done();
  UIObservables::Refresh();
}

}  // namespace game
