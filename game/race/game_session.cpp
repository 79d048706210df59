/*
 * Moves a race through its states and decides where the player goes afterwards. The mode and level
 * come from RaceEvent::Current, which may be missing. The way back leads through ReturnToMenu,
 * which lets a lesson step in, stores the menu to open and may wait for an answer about the ghost
 * data, to ReturnAction, which loads the scene. The way on leads through LoadNextLevel, which can
 * put a new race event in place before a scene is loaded. Initialize has to come before each race,
 * since nothing else clears the mark of the crossed finish line.
 */
#include "game/race/game_session.h"

#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "game/audio/audio_system.h"
#include "game/backend/chosen_bike.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/goals/event_data.h"
#include "game/data/goals/story.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/device/framerate_limiter.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/scenes/slow_motion.h"
#include "game/foundation/text/localization_helper.h"
#include "game/race/camera/game_camera.h"
#include "game/race/camera/ui_camera.h"
#include "game/race/event_race_setup.h"
#include "game/race/game_mode_accessor.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/hud/track_title_animation.h"
#include "game/race/lesson_calls.h"
#include "game/race/live/live_race_calls.h"
#include "game/race/player_session.h"
#include "game/race/race_menu_calls.h"
#include "game/race/results/race_intro_root.h"
#include "game/race/results/session_score.h"
#include "game/services/challenge_service.h"
#include "game/services/event_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/calls/event_calls.h"
#include "game/ui/menu_redirect.h"
#include "game/ui/popups/message_box.h"

namespace game {
namespace {

void ShowLoading(LoadingSource source) { Upstairs<UiCalls>().ShowLoadingScreen(source, false); }

// The level after this one, for races that don't say where they take place.
std::string NextRandomLevel() {
  const LevelData* level = LevelData::AdvanceRandomLevelsList();
  return level ? level->id : "";
}

struct MenuPlace {
  const char* id;
  MenuRedirect::RedirectScene scene;
  std::string parameter;
};

// Where the player came from; nothing for an event that no menu shows.
std::optional<MenuPlace> MenuOf(const RaceEvent& race) {
  using Scene = MenuRedirect::RedirectScene;
  switch (race.GameMode) {
    case GameMode::PveStory:
      return MenuPlace{MAP_STORY_RACE_INFO_REDIRECT_ID, Scene::Map, ""};
    case GameMode::PveStoryline:
      return MenuPlace{MAP_STORYLINE_RACE_INFO_REDIRECT_ID, Scene::Map, ""};
    case GameMode::Event:
      switch (EventService::GetEventContext(race.EventData.get())) {
        case EventService::EventContext::Map:
          return MenuPlace{"MAP_EVENT_VIEW", Scene::Map, ""};
        case EventService::EventContext::Primary:
          return MenuPlace{"EVENT", Scene::MainMenu, ""};
        default:
          // Without a place ReturnToMenu stores no redirect, so ReturnAction follows one set
          // earlier, or goes to the main menu.
          return std::nullopt;
      }
    case GameMode::Challenge:
      return MenuPlace{MAP_CHALLENGE_RACE_INFO_REDIRECT_ID, Scene::Map, race.GameModeParam};
    case GameMode::CustomEvent:
      return MenuPlace{"CUSTOM_EVENT_REDIRECT", Scene::Map,
                       race.CustomEventData ? race.CustomEventData->id : ""};
    case GameMode::Tutorial:
      // An empty id names only a scene. ReturnToMenu stores it with the type Undefined, and
      // ReturnAction drops it once the scene is known.
      return MenuPlace{"", Scene::Map, ""};
    default:
      return MenuPlace{"", Scene::MainMenu, ""};
  }
}

// At some steps of a new player's way a lesson stands between the race and the menu.
bool LessonComesFirst() {
  const PlayerData* player = DataContext::Current().player;
  if (!player || player->IsFtueCompleted()) return false;
  // The comparison relies on the order of the steps in FTUEProgress. Before PvpIntroStart only a
  // race in Ftue mode leads on to a lesson; from other modes the player goes to the menu.
  if (player->FtueProgress() < FTUEProgress::PvpIntroStart) return GameSession::ReloadTutorial();
  switch (player->FtueProgress()) {
    case FTUEProgress::PvpIntroStart:
    case FTUEProgress::PersonalSeasonIntro:
      return Upstairs<TutorialCalls>().LoadTutorial(player->FtueProgress());
    case FTUEProgress::PvpRacing:
    case FTUEProgress::PvpIntroEnd:
      return Upstairs<TutorialCalls>().LaunchPvpResultTutorial();
    default:
      return false;
  }
}

}  // namespace

GameMode GameSession::CurrentMode() {
  return RaceEvent::Current() ? RaceEvent::Current()->GameMode : GameMode::Undefined;
}

// The detail flag is derived anew with each state, so the value that StartMatchMaking sets by hand
// lasts only until the next call. RaceFinished turns it off, although IsRacing still holds then.
void GameSession::SetSessionState(State state) {
  state_ = state;
  updatesDetail_ = state == State::Tutorial || state == State::PlayersIntro || state == State::WaitToStart ||
                   state == State::Race || state == State::StartMinigame;
}

bool GameSession::IsRacing() {
  return state_ == State::WaitToStart || state_ == State::StartMinigame || state_ == State::Race ||
         state_ == State::RaceFinished;
}

// A race left before the finish line has no result to wait for, so the mode alone isn't enough.
bool GameSession::WaitForGhostResponse() {
  GameMode mode = CurrentMode();
  return finishLineCrossed_ &&
         (mode == GameMode::Event || mode == GameMode::Challenge || mode == GameMode::CustomEvent);
}

void GameSession::Initialize() {
  SetSessionState(State::Undefined);
  FramerateLimiter::SetEnableAdaptiveFramerate(false);
  SessionScore::Initialize();
  finishLineCrossed_ = false;
}

void GameSession::StartMatchMaking() {
  updatesDetail_ = true;
  FramerateLimiter::SetEnableAdaptiveFramerate(false);
  // Both cameras are released from the ones they followed, so the race cameras take over before
  // the diorama is hidden.
  if (GameCamera::Instance()) GameCamera::Instance()->FollowOtherCamera(nullptr);
  if (UICamera::Instance()) UICamera::Instance()->FollowOtherCamera(nullptr);
  if (RaceIntroRoot* diorama = RaceIntroRoot::Instance()) {
    diorama->HideDiorama();
    diorama->DestroyBikeSelection();
  }
  const RaceEvent* race = RaceEvent::Current();
  // One ghost is enough for matchmaking. Without ghosts, or without a race event, the solo way is
  // taken, and only if the bike's visualization isn't ready yet; otherwise nothing is loaded here.
  if (race && race->GhostCount >= 1) {
    ShowLoading(LoadingSource::Matchmaking);
    PlayerSession::DoMatchmakingLoadAvatarAndStart();
  } else if (!PlayerSession::BikeVisualizationInitialized()) {
    ShowLoading(LoadingSource::MatchmakingNoGhosts);
    PlayerSession::LoadAvatarAndStartSoloMode();
  }
  // The race can't be null here: CurrentMode gives Challenge only when there is a race event.
  if (CurrentMode() == GameMode::Challenge) ChallengeService::UseAttempt(race->GameModeParam);
  AnalyticsHit::RaceStart();
}

void GameSession::AbortMatchMaking() {
  if (CurrentMode() == GameMode::Challenge) ChallengeService::ForgetDailyChallenge();
  Upstairs<UiCalls>().HideLoadingScreen();
  // ReturnToMenu is handed over for when the message is closed. If Tell returns false, the step is
  // taken here instead, so the player isn't left in a race without opponents.
  if (!MessageBoxPopup::Tell(LocalizationHelper::Find("NETWORK_ERROR_HEADER"),
                             LocalizationHelper::Find("NETWORK_ERROR_NO_INTERNET"), "INGAME_RESULTS_MENU",
                             ReturnToMenu))
    ReturnToMenu();
}

void GameSession::WaitToStart() {
  // The state is set before the rules are told, so rules that read it already find WaitToStart.
  SetSessionState(State::WaitToStart);
  AudioSystem::TransitionToMixerSnapshot("Normal", 0.3f);
  TrackTitleAnimation::Show();
  if (IGameMode* rules = GameModeAccessor::GameMode()) rules->HandlePlayerInWaitingState();
}

// The mark is kept apart from the state because ReturnToMenu resets the state before it asks
// WaitForGhostResponse.
void GameSession::FinishLineCrossed() {
  finishLineCrossed_ = true;
  SetSessionState(State::RaceFinished);
}

bool GameSession::GetPlayerWinStatus() { return SessionScore::GetPlayerPositionIndex() == 0; }

bool GameSession::FTUEProgressHasBlock() {
  const PlayerData* player = DataContext::Current().player;
  return player && !player->IsFtueCompleted() && player->FtueProgress() < FTUEProgress::PvpRacing;
}

// A true result means that a lesson has taken over and the caller must show nothing more.
// LaunchTutorial is tried only when the milestone led nowhere.
bool GameSession::HandleResultFtueProgress(bool hasWon) {
  TutorialCalls& tutorial = Upstairs<TutorialCalls>();
  const PlayerData* player = DataContext::Current().player;
  return tutorial.Reached(hasWon ? Milestone::DuelWon : Milestone::DuelLost) ||
         (player && tutorial.LaunchTutorial(player->FtueProgress()));
}

// The first taker wins: a running lesson in the Tutorial or Ftue mode, then a lesson for a new
// player, then the results in the diorama, and last the menu. Story races skip both lesson steps.
void GameSession::ShowResultScreen() {
  Upstairs<RaceMenuCalls>().EnablePauseButton(false);
  GameMode mode = CurrentMode();
  if (!GameModeAccessor::IsStoryRace()) {
    if ((mode == GameMode::Tutorial || mode == GameMode::Ftue) && Upstairs<LessonCalls>().IsTutorial())
      return Upstairs<LessonCalls>().FinishTutorial();
    if (FTUEProgressHasBlock() && HandleResultFtueProgress(GetPlayerWinStatus())) return;
  }
  if (RaceIntroRoot::Instance()) return RaceIntroRoot::Instance()->ShowResultScreen();
  ReturnToMenu();  // a level without results must not end in a black screen
}

void GameSession::HandleQuitGame() {
  if (!GameModeAccessor::IsPvpRace()) return;
  // The race is quit while its rules are still registered; the reset comes after.
  Upstairs<LiveRaceCalls>().Quit();
  GameModeAccessor::ResetGameMode();
}

void GameSession::ReturnToMenu() {
  // A repeated call, such as a late callback, does nothing once a menu is loaded.
  if (SceneLoader::IsMainMenuLoaded() || SceneLoader::IsMapSceneLoaded()) return;
  SlowMotionUtil::Cancel();  // a lesson's; no scene loads while time stands still
  if (LessonComesFirst()) return;
  SetSessionState(State::Undefined);
  // The place is worked out while the race event still exists, since LeaveRace clears it.
  if (auto place = RaceEvent::Current() ? MenuOf(*RaceEvent::Current()) : std::nullopt) {
    auto type = *place->id ? MenuRedirect::Type::Page : MenuRedirect::Type::Undefined;
    MenuRedirect::SetRedirect(place->id, type, place->scene, place->parameter);
  }
  if (!WaitForGhostResponse()) {
    ReturnAction();
    return;
  }
  ShowLoading(LoadingSource::SendGhostData);
  GhostsManager::WaitForGhostDataResponse(ReturnAction);
}

// From here on CurrentMode gives Undefined, so whatever depends on the kind of race has to be
// asked before.
void GameSession::LeaveRace() {
  SetSessionState(State::Undefined);
  RaceEvent::Clear();
  Flags::ClearTemporaries();
  ChosenBike::PutBack();
}

void GameSession::ReturnAction() {
  auto scene = MenuRedirect::RedirectScene::MainMenu;
  if (MenuRedirect::HasRedirect()) {
    // The scene is copied out first, because the redirect may be cleared just below. A redirect
    // with an id stays for the menu to use.
    scene = MenuRedirect::ActiveRedirect()->scene;
    if (MenuRedirect::ActiveRedirect()->id.empty())
      MenuRedirect::ClearRedirection();  // it only named the scene
  }
  if (scene == MenuRedirect::RedirectScene::Map) {
    SceneLoader::LoadMap(LoadingSource::ReturnToMap);
  } else {
    SceneLoader::LoadMainMenu(LoadingSource::ReturnToMenu);
  }
}

// The level id counts only for PvpLadder, where an empty one is replaced by the next random level.
// The other kinds find their level through the mission, the event phase or the present race.
void GameSession::LoadNextLevel(std::string levelId) {
  Flags::ClearTemporaries();
  const RaceEvent* race = RaceEvent::Current();
  switch (CurrentMode()) {
    case GameMode::PveStory:
    case GameMode::PveStoryline:
      LoadNextPveRace(race->GameMode);
      return;
    case GameMode::PvpLadder:
      if (levelId.empty()) levelId = NextRandomLevel();
      RaceEvent::CreateNewRaceEvent(levelId, GameMode::PvpLadder, 3, true, "");
      break;
    case GameMode::Event: {
      auto event = race->EventData;
      const EventPhase* phase = event ? event->CurrentPhase(DataContext::Current().Now()) : nullptr;
      // An event without a current phase has run out, so no race is made and the player goes to
      // the menu after the notice.
      if (!phase) return Upstairs<EventCalls>().ShowTimeUp(ReturnToMenu);
      EventRaceSetup::Create(event, *phase);
      break;
    }
    case GameMode::CustomEvent: {
      auto event = race->CustomEventData;
      if (!event) {
        ReturnToMenu();
        return;
      }
      EventRaceSetup::Create(event, event->phase);
      break;
    }
    default:
      break;  // the same race again
  }
  // Read again because the cases above may have replaced the race, and the earlier pointer may no
  // longer hold.
  race = RaceEvent::Current();
  if (race && race->Level) {
    SceneLoader::LoadGameplay(race->Level->scene);
  } else {
    ReturnAction();
  }
}

// A missing player is treated like a missing mission and leads straight to the map. A mission with
// only a reward has nothing to ride, so it goes through ReturnToMenu, which still sees the old
// race event.
void GameSession::LoadNextPveRace(GameMode gameMode) {
  PlayerData* player = DataContext::Current().player;
  bool storyline = gameMode == GameMode::PveStoryline;
  const PvERaceMission* mission = !player     ? nullptr
                                  : storyline ? player->GetCurrentStorylineMission()
                                              : player->GetCurrentMission();
  if (!mission) {
    SceneLoader::LoadMap(LoadingSource::ReturnToMap);
  } else if (mission->rewardOnly) {
    ReturnToMenu();
  } else {
    RaceEvent::CreateNewRaceEvent(*mission, storyline);
    ReloadLevel();
  }
}

// LoadTutorial is reached only if all the other conditions hold, so asking in another mode starts
// nothing. Callers take true as the sign to stop.
bool GameSession::ReloadTutorial() {
  const PlayerData* player = DataContext::Current().player;
  return CurrentMode() == GameMode::Ftue && player && !player->IsFtueCompleted() &&
         Upstairs<TutorialCalls>().LoadTutorial(player->FtueProgress());
}

void GameSession::ReloadLevel() {
  SlowMotionUtil::Cancel();
  Time::scale = 1;  // nobody in the new scene would set the time going again
  if (!Upstairs<LessonCalls>().IsTutorial() && ReloadTutorial()) return;  // a lesson goes on where it was
  const RaceEvent* race = RaceEvent::Current();
  // Without a level the scene stays, but time already runs at normal speed.
  if (!race || !race->Level) return;
  ShowLoading(LoadingSource::ReloadTrack);
  SceneManagementWrapper::ChangeScene(race->Level->scene);
}

}  // namespace game
