#include "game/live/pvp_manager.h"

#include "game/data/data_context.h"
#include "game/data/level_data.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/foundation/scene_loader.h"
#include "game/garage/shop/fuel_prompt_controller.h"
#include "game/live/live_race_popups.h"
#include "game/live/look_of_player.h"
#include "game/live/multiplayer_settings.h"
#include "game/live/photon_manager.h"
#include "game/ui/popup_host.h"

namespace game {

COMPONENT(PvpManager);

namespace {

constexpr std::string_view kSetScene = "HandleSetScene";

void CloseSearch() {
  if (auto* popup = PopupHost::Get<MatchmakingPopup>()) popup->Close();
}

std::string NextLevel() {
  LevelData::AdvanceRandomLevelsList();
  return LevelData::CurrentLevel() ? LevelData::CurrentLevel()->scene : "";
}

}  // namespace

void PvpManager::OnCreated() {
  if (!instance_) instance_ = this;
}

void PvpManager::OnDestroyed() {
  if (instance_ == this) instance_ = nullptr;
}

void PvpManager::Play() {
  PhotonManager* rooms = PhotonManager::Instance();
  if (!rooms || !PhotonManager::IsPvpGameModeEnabled()) return;
  Reset();
  if (DataContext::Current().player->fuel.GetCurrentFuelValue().fuelLeft <= 0)
    return FuelPromptController::ShowRaceButtonPrompt(AnalyticsHit::AdPlacement::RaceResultsContinueFuel);
  rooms->HandleDisconnected = [this] { HandleDisconnected(); };
  rooms->HandleRemotePlayerDisconnected = [this] {
    if (!searching_) gameMode_.HandleRemotePlayerDisconnected();
  };
  rooms->HandleCall = [this](const platform::RoomCall& call) { HandleCall(call); };
  rooms->HandleStream = [this](std::string_view bytes) { gameMode_.HandleStream(bytes); };
  task_FindOpponent();
}

void PvpManager::Reset() {
  StopRoutines();
  CloseSearch();
  searching_ = false;
  scene_.clear();
  gameMode_.Reset();
  PhotonManager* rooms = PhotonManager::Instance();
  if (!rooms) return;
  if (rooms->IsPlayerInRoom()) rooms->Client().LeaveRoom();
  rooms->HandleDisconnected = {};
  rooms->HandleRemotePlayerDisconnected = {};
  rooms->HandleCall = {};
  rooms->HandleStream = {};
}

void PvpManager::Quit() { Reset(); }
void PvpManager::Cancel() { Reset(); }

// Whoever looks elsewhere would be missed at the start.
void PvpManager::OnAppFocus(bool focus) {
  if (!focus && searching_) Cancel();
}

Routine PvpManager::task_FindOpponent() {
  PhotonManager& rooms = *PhotonManager::Instance();
  searching_ = true;
  while (true) {
    CloseSearch();
    PopupHost::Show<MatchmakingPopup>();
    auto connected = [&rooms] { return rooms.IsConnected(); };
    co_await Until(connected);
    rooms.Client().SetProperties(LookOfPlayer::OfOwn());
    Routine search = rooms.Async_FindOpponent(*this);
    auto ended = [search] { return search.Done(); };
    co_await Until(ended);
    if (!search.WasAbandoned()) break;  // else the connection was lost, and it begins anew
  }
  searching_ = false;
  if (auto* popup = PopupHost::Get<MatchmakingPopup>()) popup->DisableCancelButton();
  rooms.Client().CloseRoom();
  co_await task_AgreeOnScene();
}

Routine PvpManager::task_AgreeOnScene() {
  platform::RoomClient& client = PhotonManager::Instance()->Client();
  if (client.IsMasterClient()) client.Call(std::string(kSetScene), {NextLevel()});
  auto agreed = [this] { return !scene_.empty(); };
  bool came = co_await Until(agreed, MultiplayerSettings::RECEIVE_SCENE_WAIT_TIME);
  if (!came) {  // he races alone, and the other one hears of it
    client.LeaveRoom();
    gameMode_.HandleRemotePlayerDisconnected();
    scene_ = NextLevel();
  }
  StartRace(scene_);
}

void PvpManager::StartRace(const std::string& scene) {
  const LevelData* level = LevelData::FindLevelByScene(scene);
  if (!level) return Cancel();
  CloseSearch();
  RaceEvent::CreateNewRaceEvent(level->id, GameMode::Pvp, 1, false, "");
  gameMode_.Begin();
  SceneLoader::LoadGameplay(scene);
}

void PvpManager::HandleCall(const platform::RoomCall& call) {
  if (call.method != kSetScene) return gameMode_.HandleCall(call);
  const LevelData* level = call.arguments.empty() ? nullptr : LevelData::FindLevelByScene(call.arguments[0]);
  if (scene_.empty() && level && level->inRandomPool) scene_ = level->scene;
}

void PvpManager::HandleDisconnected() {
  if (!searching_) gameMode_.HandleLocalPlayerDisconnected();
}

}  // namespace game
