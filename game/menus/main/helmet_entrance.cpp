/*
 * Stages the rider putting on the helmet. task_Enter waits for the avatar, streams the hands with
 * the helmet they hold, waits until the scene is in sight, and then has TakeOff hide the worn
 * helmet before the clips start. Once the helmet in the hands has been switched off, PutOn shows
 * the worn one and restores the hair. TakeOff hands both helmets to MainMenuAnimationEvents,
 * through which the clips and PutOn make the swap.
 */
#include "game/menus/main/helmet_entrance.h"

#include <algorithm>

#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/presentation/avatar/part_components.h"
#include "game/presentation/rider/rider_animation_events.h"
#include "game/tabs/main_tabs.h"
#include "game/ui/covers/loading_screen.h"

namespace game {

COMPONENT(HelmetEntrance);

Routine HelmetEntrance::task_Enter() {
  auto assembled = [this] { return !avatarSet->IsStreaming() && !avatarSet->Renderers().empty(); };
  co_await Until(assembled);
  const PlayerData* player = PlayerDataService::PlayerData();
  const AvatarSet::Subset* rider = avatarSet->GetActiveRiderSubset();
  if (!player || !rider) co_return;
  // The rider's own type with the held parts, so that they are combined for this rider.
  const AvatarSet::Subset hands{rider->type, held};
  // The request number is kept so that the wait below follows this stream and no other.
  const int request = Combiner::Stream(
      held.Get(), AvatarSet::ExtractCombinerData(hands, player->RiderAssembly().assemblyPoints));
  auto inSight = [request] {
    return !Combiner::StreamRequestActive(request) && MainTabs::Loaded() && !LoadingScreen::CoversScene();
  };
  co_await Until(inSight);
  // Asked once more, because the avatar may have begun to stream again during the wait.
  if (!assembled() || !TakeOff(*rider->avatarInfo)) co_return;

  Object& skeleton = rider->avatarInfo->object();
  if (auto* fades = skeleton.Find<RiderAnimationEvents>())
    fades->FadeOutAimIK(0);  // he looks at what he does
  events->characterAnimator = skeleton.Find<Animator>();
  if (events->bikeAnimator) events->bikeAnimator->SetTrigger("rest");
  if (auto* entrance = object().Find<Animator>()) entrance->SetTrigger("Enter");
  // A helmet_fake that is gone counts as put on, or the routine would wait for good.
  auto worn = [this] { return !events->helmet_fake || !events->helmet_fake->IsActive(); };
  co_await Until(worn);
  PutOn();
  if (auto* fades = skeleton.Find<RiderAnimationEvents>()) fades->FadeInAimIK(1);
}

// The helmet in the hands hangs on one object and the worn one on another, for the swap.
bool HelmetEntrance::TakeOff(const CombineInfo& rider) {
  using Type = CombineTargetType;
  const std::vector<CombineInfo::BoundTarget>& parts = rider.boundTargets();
  auto helmet = std::ranges::find(parts, Type::RiderHelmet, &CombineInfo::BoundTarget::target);
  // Leaves before anything is changed, so a rider without a helmet stays as he is.
  if (helmet == parts.end() || !helmet->part) return false;
  Object* head = helmet->part->Parent();
  Object& bare = Object::Make("Bare", head);
  Object& worn = Object::Make("Worn", head);
  for (const CombineInfo::BoundTarget& bound : parts) {
    if (!bound.part) continue;
    // The goggles move along with the helmet, or they would float before the bare face.
    if (bound.target == Type::RiderHelmet || bound.target == Type::RiderGoggles) bound.part->SetParent(&worn);
    if (bound.target == Type::RiderHair) hair_ = bound.part;
  }
  if (hair_) ChangeUnder({}, *hair_);
  hold->object().SetParent(&bare, false);
  // Off from the start, so that the helmet is seen in the hands alone until the swap.
  worn.SetActive(false);
  events->helmet_fake = &bare;
  events->helmet_real = &worn;
  return true;
}

// Reached at the end of the entrance and again from OnDisabled, possibly before TakeOff has run;
// hair_ is empty then and is passed over.
void HelmetEntrance::PutOn() {
  if (events) events->SwapHelmetMeshes();
  if (hair_) ChangeUnder({CombineTargetType::RiderHair}, *hair_);
}

}  // namespace game
