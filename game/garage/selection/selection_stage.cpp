/*
 * Dresses the riders who wait before a race and places the camera for one or two of them.
 * StreamPlayer and StreamOpponent work alike: assign the bike's parts, dress the rider, start the
 * streaming, then leave the rest to task_Mount, which waits until the avatar is there before it
 * touches the rider's animations.
 */
#include "game/garage/selection/selection_stage.h"

#include "game/data/bikes/bike_data.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/races/race_event.h"
#include "game/presentation/rider/rider_animation_events.h"
#include "game/presentation/rider/rider_animations.h"
#include "game/race/ghosts/opponent_look.h"
#include "game/telemetry/analytics/analytics_service.h"

namespace game {

COMPONENT(SelectionStage);

void SelectionStage::SetOpponentShown(bool shown) {
  alone->SetActive(!shown);
  duel->SetActive(shown);
  const Object& place = *(shown ? duel : alone)->Child("Place");
  viewCamera->object().SetPose(place.Position(), place.Rotation());
  Vec3 before = words->LocalPosition();
  // Only x follows the chosen place: with the place at local x 2, words at (0, 1, 5) move to (2,
  // 1, 5).
  words->SetLocalPosition({place.LocalPosition().x, before.y, before.z});
}

void SelectionStage::StreamPlayer() {
  const PlayerData* player = DataContext::Current().player;
  if (!player) return;
  avatarSet->AssignAvatarAssembly(AvatarSubsetType::Bike, player->BikeAssembly(), -1);
  avatarSet->DressRider(player->characterCustomization);
  avatarSet->StreamAll();
  if (const BikeData* bike = player->RecentBike()) AnalyticsService::CheckBikeBrandImpression(bike->id);
  // Ends the wait of an earlier change, so that two routines don't both set up the same avatar.
  mounting_.Stop();
  mounting_ = task_Mount(avatarSet);
}

void SelectionStage::StreamOpponent() {
  const RaceEvent* race = RaceEvent::Current();
  if (!race || !race->OpponentOverrideData) return;
  OpponentLook look = OpponentLook::Of({});
  AvatarSet& opponent = *opponentAvatarSet;
  opponent.AssignAvatarAssembly(AvatarSubsetType::Bike, look.bikeParts, -1);
  opponent.DressRider(look.VisibleGender(), look.clothes, look.skinTone);
  opponent.StreamAll();
  if (look.bike) AnalyticsService::CheckBikeBrandImpression(look.bike->id);
  task_Mount(opponentAvatarSet);
}

Routine SelectionStage::task_Mount(Ref<AvatarSet> avatar) {
  co_await Streamed(avatar);
  // The avatar may have been destroyed during the wait, so it is tested again before use.
  if (!avatar) co_return;
  if (auto* rider = avatar->object().Find<RiderAnimations>()) rider->Initialize(avatar->gender, true);
  const AvatarSet::Subset* active = avatar->GetActiveRiderSubset();
  auto* events = active ? active->avatarInfo->object().Find<RiderAnimationEvents>() : nullptr;
  if (events) events->FadeInAimIK(1);
}

}  // namespace game
