#include "game/menus/main/main_menu_manager.h"

#include "engine/ui/ui.h"
#include "game/audio/audio_system.h"
#include "game/audio/music_player.h"
#include "game/backend/player_data_service.h"
#include "game/data/level_data.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/flags.h"
#include "game/foundation/scene_loader.h"
#include "game/foundation/tutorial_calls.h"
#include "game/presentation/weather/weather.h"
#include "game/services/event_service.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/ui/event_calls.h"
#include "game/ui/menu_redirect.h"
#include "game/widgets/markers/attention_markers_helper.h"

namespace game {

COMPONENT(MainMenuManager);

namespace {

// The rotation is random, but nobody's first races should be the hardest.
void BeginGently(const PlayerData& player) {
  constexpr int firstRaces = 2, attempts = 20;
  if (player.statistics.gameplay.racesFinished >= firstRaces) return;
  for (int i = 0; i < attempts; ++i) {
    const LevelData* level = LevelData::CurrentLevel();
    if (!level || level->LevelDifficulty() == LevelData::Difficulty::Easy) return;
    LevelData::AdvanceRandomLevelsList();
  }
}

const LevelData* NextLadderLevel() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (player && player->FtueProgress() == FTUEProgress::PvpIntroStart) {
    auto track = AnalyticsService::GetVariable<std::string>("PVP_TUTORIAL_TRACK");
    if (const LevelData* level = LevelData::FindLevel(track)) return level;
  }
  LevelData::AdvanceRandomLevelsList();
  if (player) BeginGently(*player);
  return LevelData::CurrentLevel();
}

}  // namespace

void MainMenuManager::OnCreated() {
  if (!instance_) instance_ = this;
}

void MainMenuManager::OnStarted() { task_MenuEntered(); }

void MainMenuManager::OnDestroyed() {
  AndroidBackListener::RemoveListener(this);
  if (leaving_) Ui::receivesTouches = true;
  if (instance_ == this) instance_ = nullptr;
}

Routine MainMenuManager::task_MenuEntered() {
  task_PlayMusic();
  Weather::SetShadowDistance(true);
  AttentionMarkersHelper::Refresh();
  if (Flags::IsFlagEnabled(Flags::ForceLeanplumUpdateOnMenuEnter)) AnalyticsService::ForceContentUpdate();
  auto loaded = [] { return BootState::allLoaded; };
  co_await Until(loaded);
  co_await NextFrame();

  EventCalls& events = Upstairs<EventCalls>();
  const bool ignoreFtue = events.HasAutomaticOpen() || MenuRedirect::HasRedirect();
  if (EventService::HasEvent())
    events.OnMenuLoaded(EventService::GetEvent(EventService::EventContext::Primary));
  if (!ignoreFtue) CheckFTUE();
  AnalyticsService::SKAdNetworkAnalytics();
}

Routine MainMenuManager::task_PlayMusic() {
  co_await Until(MusicPlayer::Initialized);
  AudioSystem::TransitionToMixerSnapshot("Diorama", 0.3f);
  if (MusicPlayer::IsPlaying()) co_return;
  co_await Seconds(1);
  MusicPlayer::Play();
}

void MainMenuManager::CheckFTUE() {
  const PlayerData* player = PlayerDataService::PlayerData();
  TutorialCalls& tutorial = Upstairs<TutorialCalls>();
  if (!player || player->FtueProgress() > FTUEProgress::Done) return;
  if (tutorial.IsLaunchedFromMenu(player->FtueProgress())) tutorial.LaunchTutorial(player->FtueProgress());
}

void MainMenuManager::OnClick_RaceButton() {
  constexpr int ghostCount = 3;
  const LevelData* level = NextLadderLevel();
  if (!level) return;
  RaceEvent::CreateNewRaceEvent(level->id, GameMode::PvpLadder, ghostCount, true, "");
  task_DelayedFunction(buttonDelayTime, [scene = level->scene] { SceneLoader::LoadGameplay(scene); });
  DisableEventSystem();
  AnalyticsService::SendCachedBrandImpressions();
}

void MainMenuManager::OnClick_ChallengesButton() {
  task_DelayedFunction(buttonDelayTime, [] { SceneLoader::LoadMap(LoadingSource::MenuToMap); });
  DisableEventSystem();
  AnalyticsService::SendCachedBrandImpressions();
}

// Until the scene is gone.
void MainMenuManager::DisableEventSystem() {
  leaving_ = true;
  Ui::receivesTouches = false;
  AndroidBackListener::AddListener(this);
}

}  // namespace game
