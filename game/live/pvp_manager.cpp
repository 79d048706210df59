/*
 * Leads from the search for an opponent to the loading of the race. Play connects the handlers of
 * PhotonManager to this object and starts the search; once the room is full, the two agree on a
 * level and gameMode_ takes over. searching_ decides who deals with a lost connection: the search
 * loop or the race. Reset undoes all of it and runs before each new search.
 */
#include "game/live/pvp_manager.h"

#include "engine/core/scene.h"
#include "game/audio/ui_sounds.h"
#include "game/data/player/fuel.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/garage/shop/fuel_prompt_controller.h"
#include "game/live/live_race_popups.h"
#include "game/live/look_of_player.h"
#include "game/live/multiplayer_settings.h"
#include "game/live/photon_manager.h"
#include "game/ui/popups/popup_host.h"

namespace game {

COMPONENT(PvpManager);

namespace {

constexpr std::string_view kSetScene = "HandleSetScene";

void CloseSearch() {
  if (auto* popup = PopupHost::Get<MatchmakingPopup>()) popup->Close();
}

std::string NextLevel() {
  const LevelData* level = LevelData::AdvanceRandomLevelsList();
  return level ? level->scene : "";
}

}  // namespace

void PvpManager::OnCreated() {
  if (instance_) return;
  instance_ = this;
  // However a live race has ended, the next one doesn't ride by its rules.
  engine::Scenes::loaded.Add(*this, [this](engine::Scene&, engine::LoadMode mode) {
    if (mode == engine::LoadMode::Single && gameMode_.Running() && !GameModeAccessor::IsPvpRace()) Reset();
  });
}

// GameModeAccessor may still point to gameMode_, which goes away with this object.
void PvpManager::OnDestroyed() { gameMode_.Reset(); }

void PvpManager::Play() {
  PhotonManager* rooms = PhotonManager::Instance();
  if (!rooms || !PhotonManager::IsPvpGameModeEnabled()) return;
  Reset();
  if (Fuel::GetCurrentFuelValue().fuelLeft <= 0) {
    UISounds::Play(AudioEnum::PopupOpen);
    return FuelPromptController::ShowRaceButtonPrompt(AnalyticsHit::AdPlacement::RaceResultsContinueFuel);
  }
  rooms->HandleDisconnected = [this] { HandleDisconnected(); };
  rooms->HandleRemotePlayerDisconnected = [this] {
    // Only a reset clears the mark that he is gone, so one who leaves during the search would
    // count against the next opponent.
    if (!searching_) gameMode_.HandleRemotePlayerDisconnected();
  };
  rooms->HandleCall = [this](const platform::RoomCall& call) { HandleCall(call); };
  rooms->HandleStream = [this](std::string_view bytes) { gameMode_.HandleStream(bytes); };
  task_FindOpponent();
}

void PvpManager::Reset() {
  // Comes first, so that a waiting search doesn't go on with the state that is cleared below.
  StopRoutines();
  CloseSearch();
  searching_ = false;
  scene_.clear();
  gameMode_.Reset();
  PhotonManager* rooms = PhotonManager::Instance();
  if (!rooms) return;
  rooms->Client().LeaveRoom();
  rooms->HandleDisconnected = {};
  rooms->HandleRemotePlayerDisconnected = {};
  rooms->HandleCall = {};
  rooms->HandleStream = {};
}

void PvpManager::Quit() { Reset(); }
void PvpManager::Cancel() { Reset(); }

// Leaving the game ends the search, so that no opponent waits at the start for nobody.
void PvpManager::OnAppFocus(bool focus) {
  if (!focus && searching_) Cancel();
}

Routine PvpManager::task_FindOpponent() {
  PhotonManager& rooms = *PhotonManager::Instance();
  searching_ = true;
  while (!rooms.IsRoomFull()) {  // it begins anew when the connection is lost
    CloseSearch();
    PopupHost::Show<MatchmakingPopup>();
    auto connected = [&rooms] { return rooms.IsConnected(); };
    co_await Until(connected);
    // Set before he enters a room, because the other game reads his look from the member's
    // properties.
    rooms.Client().SetProperties(LookOfPlayer::OfOwn());
    co_await PhotonManager::Async_FindOpponent(*this);
  }
  searching_ = false;
  if (auto* popup = PopupHost::Get<MatchmakingPopup>()) popup->DisableCancelButton();
  rooms.Client().CloseRoom();
  co_await task_AgreeOnScene();
}

Routine PvpManager::task_AgreeOnScene() {
  platform::RoomClient& client = PhotonManager::Instance()->Client();
  // The master doesn't set scene_ here either: the call comes back to him, and HandleCall takes
  // the level on both sides.
  if (client.IsMasterClient()) client.Call(std::string(kSetScene), {NextLevel()});
  auto settled = [this] { return !scene_.empty() || gameMode_.IsGhostEnabled(); };
  co_await Until(settled, MultiplayerSettings::RECEIVE_SCENE_WAIT_TIME);
  // Either ten seconds went by without a valid level, or the other one left before it came. The
  // mark set here makes the start skip its waiting and bring a ghost.
  if (scene_.empty()) {  // he races alone, and the other one hears of it
    client.LeaveRoom();
    gameMode_.HandleRemotePlayerDisconnected();
    scene_ = NextLevel();
  }
  StartRace(scene_);
}

void PvpManager::StartRace(const std::string& scene) {
  const LevelData* level = LevelData::FindLevelByScene(scene);
  // An empty scene ends here too, when there was no level to choose.
  if (!level) return Cancel();
  RaceEvent::CreateNewRaceEvent(level->id, GameMode::Pvp, 1, false, "");
  gameMode_.Begin();
  SceneLoader::LoadGameplay(scene);
}

void PvpManager::HandleCall(const platform::RoomCall& call) {
  if (call.method != kSetScene) return gameMode_.HandleCall(call);
  const LevelData* level = call.arguments.empty() ? nullptr : LevelData::FindLevelByScene(call.arguments[0]);
  // Only the first proposal counts, and only for a level of the random pool. The name is taken
  // from the own table, not from the call.
  if (scene_.empty() && level && level->inRandomPool) scene_ = level->scene;
}

void PvpManager::HandleDisconnected() {
  if (!searching_) gameMode_.HandleLocalPlayerDisconnected();
}

}  // namespace game
