#pragma once

#include "game/backend/data_asset_service.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_manager.h"
#include "game/data/bikes/bike_data.h"
#include "game/foundation/routine_runner.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/telemetry/consents.h"

namespace game {

// As the button in a new player's first ride: one bike, and every move.
inline void SkipTutorial() {
  const BikeData* bike = BikeData::Find("BIKE_TIER_1_KTM_125XC");
  PlayerDataService::SendClaimBikeFtue(bike);
  PlayerDataService::PlayerData()->recentBike = bike->id;
  PlayerDataService::SendSetFtueStep(FTUEProgress::Skipped);
  PlayerDataService::SendGameFlagEvent("FTUE_SKIP");
}

// The answer can't be stored beforehand, since registering a device forgets it.
inline Routine DenyConsentInSession(Component&) {
  auto inSession = [] {
    return NetworkManager::Instance() && !NetworkManager::Instance()->AccessToken.empty();
  };
  co_await Until(inSession);
  if (Consents::ConsentAsked()) co_return;
  for (auto group : {Consents::FUNCTIONALITY_SDKS, Consents::PERFORMANCE_SDKS, Consents::MARKETING_SDKS})
    Consents::SetBool(group, false);
  Consents::OnConsentAsked();
}

// Again after a reload that has overtaken it.
inline Routine SkipTutorialWhileLoading(Component&) {
  auto stopped = [] {
    const PlayerData* player = PlayerDataService::PlayerData();
    return SceneLoader::IsMainMenuLoaded() ||
           (player && !player->IsFtueCompleted() && DataAssetService::AssetsReady());
  };
  for (;;) {
    co_await Until(stopped);
    if (SceneLoader::IsMainMenuLoaded()) co_return;
    SkipTutorial();
  }
}

// The first scene, from which the game reaches its menu by itself.
inline void BootPastTheTutorial() {
  Component& host = RoutineRunner::Make("Beginning");
  DenyConsentInSession(host);
  SkipTutorialWhileLoading(host);
  Scenes::Load(0);
}

}  // namespace game
