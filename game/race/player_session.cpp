#include "game/race/player_session.h"

#include "engine/audio/mixer.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/math/numbers.h"
#include "game/data/data_context.h"
#include "game/data/ghosts.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/data/race_rewards.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/flags.h"
#include "game/foundation/loading_curtain.h"
#include "game/foundation/slow_motion.h"
#include "game/race/bike/player_spawn_point.h"
#include "game/race/bike/race_layers.h"
#include "game/race/camera_driver.h"
#include "game/race/control_feedback.h"
#include "game/race/game_camera.h"
#include "game/race/game_session.h"
#include "game/race/ghost_player.h"
#include "game/race/ghosts_manager.h"
#include "game/race/race_hooks.h"
#include "game/race/race_setup.h"
#include "game/race/race_sounds.h"
#include "game/race/result_stage.h"
#include "game/race/session_score.h"
#include "game/race/start_minigame.h"
#include "game/ui/full_screen_fader.h"

namespace game {

COMPONENT(PlayerSession);

namespace {

constexpr float kCoverTime = 0.7f;     // seconds
constexpr float kWreckTime = 3;        // seconds that a crash is shown
constexpr float kFinishTime = 3;       // from the goal to the results
constexpr float kDressingTime = 0.9f;  // behind the black screen before them

GameMode CurrentMode() { return RaceEvent::Current() ? RaceEvent::Current()->GameMode : GameMode::Undefined; }

bool HasStartMinigame() {
  return RaceEvent::Current() && RaceEvent::Current()->HasStartMinigame() &&
         StartMinigameController::Exists();
}

}  // namespace

void PlayerSession::OnCreated() {
  if (!instance_) instance_ = this;
}

void PlayerSession::OnStarted() {
  SetRaceCollisions();
  Controls::RegisterListener(*this);
}

void PlayerSession::OnDestroyed() { Controls::UnregisterListener(*this); }

// --- getting ready

Routine PlayerSession::Async_LoadPlayerAvatarSet() {
  return instance_ ? instance_->task_LoadAvatar() : Routine();
}

void PlayerSession::DoMatchmakingLoadAvatarAndStart() {
  if (instance_) instance_->task_Matchmaking();
}

void PlayerSession::LoadAvatarAndStartSoloMode() {
  if (instance_) instance_->task_Solo();
}

void PlayerSession::StartingPreparations() {
  if (instance_) instance_->task_StartingPreparations();
}

void PlayerSession::SetCameraDriver() {
  if (GameCamera::Instance() && Bike())
    GameCamera::Instance()->SetDriver(Bike()->object().Find<ICameraDriver>());
}

Routine PlayerSession::task_LoadAvatar() {
  bike_ = Object::Instantiate(bikeTemplate, &object()).Find<game::Bike>();
  bike_->SetHost(*this);
  bike_->object().Add<BikeCameraDriver>();
  visualInitialized_ = false;
  if (Resources::Find(visualTemplate + ".xml"))
    visual_ = Object::Instantiate(visualTemplate, &object()).Find<BikeVisual>();
  bike_->visualization = visual_;
  co_await NextFrame();

  ControlFeedbackSystem::Initialize();
  if (!RaceHooks::tutorial.running()) {
    SetTrick(false);
    bike_->InitializeSimulation();
  }
  ControlFeedbackSystem::SetSelectedTrickName();

  const RaceEvent* race = RaceEvent::Current();
  const PlayerData* player = DataContext::Current().player;
  if (visual_) {
    const AvatarAssembly* parts = race && race->OverrideBikeAssembly ? &*race->OverrideBikeAssembly
                                  : player                           ? player->BikeAssembly()
                                                                     : nullptr;
    visual_->SetAvatarData(parts, player ? &player->RiderAssembly() : nullptr,
                           player ? player->SelectedGender() : ClothingData::Gender::Male,
                           player ? player->SkinTone() : -1);
    visual_->Initialize();
    visual_->InitializeEngineSimulation(player ? player->RecentBike() : nullptr);
    visual_->SetFeedMotionBlurEffect(true);
    auto dressed = [this] { return visual_->Initialized(); };
    co_await Until(dressed);
  }
  visualInitialized_ = true;
}

Routine PlayerSession::task_Matchmaking() {
  GhostsManager::Async_GetOpponents(*this);
  if (!visualInitialized_) {
    co_await task_LoadAvatar();
    if (const PlayerData* player = DataContext::Current().player)
      GameSession::PhysicsInput().SetStats(player->CurrentBikeStats());
    SetCameraDriver();
  }
  co_await Until(GhostsManager::GhostsReady);
  StartingPreparations();
}

Routine PlayerSession::task_Solo() {
  if (visualInitialized_) co_return;
  co_await task_LoadAvatar();
  if (const PlayerData* player = DataContext::Current().player)
    GameSession::PhysicsInput().SetStats(player->CurrentBikeStats());
  SetCameraDriver();
  co_await NextFrame();
  StartingPreparations();
}

Routine PlayerSession::task_StartingPreparations() {
  co_await Until(GameSessionSetup::GameplayReady);
  if (LoadingCurtain::instance) LoadingCurtain::instance->Hide();
  if (CurrentMode() != GameMode::Ftue) {
    GameSession::WaitToStart();
    if (HasStartMinigame()) StartMinigameController::ShowMinigame();
  }
  RaceHooks::enablePauseButton(true);
}

void PlayerSession::SetTrick(bool forceTrick) {
  const TrickDefinition* standard = TrickDatabase::Default();
  const PlayerData* player = DataContext::Current().player;
  std::vector<std::string> unlocked;
  if (player) unlocked = player->GetUnlockedTricks(standard ? standard->id : "");
  const TrickDefinition* trick = standard;
  if (forceTrick) {
    Flags::SetTemporaryFlag(Flags::Tricks, true);
  } else if (unlocked.empty()) {
    Flags::SetTemporaryFlag(Flags::Tricks, false);
    return;
  } else {
    const std::string& id =
        player->selectedTrick.empty()
            ? unlocked[static_cast<size_t>(Random::Range(0, static_cast<int>(unlocked.size())))]
            : player->selectedTrick;
    if (const TrickDefinition* chosen = TrickDatabase::Find(id)) trick = chosen;
  }
  GameSession::SetSelectedTrick(trick);
  if (!trick || !Bike()) return;
  BikeTrick simulated{trick->animationIndex, trick->tier, trick->duration};
  Bike()->SelectTrick(&simulated);
}

Vec3 PlayerSession::StartPosition(const Object* spawn) const {
  return PlayerSpawnPoint::StartPositionFor(spawn ? spawn : PlayerSpawnPoint::SpawnPointTransform());
}

// --- the start

void PlayerSession::OnTouchDown(Vec2) {
  if (StartMinigameController::Running() || StartMinigameController::Finished()) return;
  if (GameSession::SessionState() != GameSession::State::WaitToStart || RaceHooks::dialogueVisible()) return;
  HasStartMinigame() ? BeginStartMinigame() : LaunchIntercept();
}

void PlayerSession::BeginStartMinigame() {
  if (StartMinigameController::Running() || StartMinigameController::Finished()) return;
  if (GameSession::SessionState() != GameSession::State::WaitToStart) return;
  StartMinigameController::BeginMinigame();
  RaceHooks::showTrackTitle(false);
}

void PlayerSession::StartMinigameFinished() {
  GameSession::WaitToStart();
  LaunchIntercept();
}

void PlayerSession::LaunchIntercept() {
  RaceHooks::showTrackTitle(false);
  if (instance_) instance_->launchIntercept_ = true;
}

bool PlayerSession::CanLaunch() const {
  return BootState::allLoaded && !RaceHooks::dialogueVisible() && bike_ &&
         bike_->BikeState() == game::Bike::State::ReadyToLaunch &&
         GameSession::SessionState() == GameSession::State::WaitToStart;
}

void PlayerSession::OnFrame() {
  if (launchIntercept_ && CanLaunch()) Launch();
}

void PlayerSession::Launch() {
  launchIntercept_ = false;
  GameSession::SetSessionState(GameSession::State::Race);
  bike_->SetPhysicsValues();
  bike_->Launch();
  GhostsManager::LaunchGhosts();
}

PhysicsMapperInput PlayerSession::PhysicsInput() const { return GameSession::PhysicsInput(); }

float PlayerSession::LaunchBonus() const {
  return HasStartMinigame() ? StartMinigameController::Result() : 0;
}

// --- the ride

float PlayerSession::SlowMotionDuration() const { return SlowMotionUtil::UnscaledRunDuration(); }
bool PlayerSession::AllowCornering() const { return Flags::IsFlagEnabled(Flags::Cornering); }
bool PlayerSession::AllowScrub() const { return Flags::IsFlagEnabled(Flags::Scrubs); }
bool PlayerSession::AllowTricks() const { return Flags::IsFlagEnabled(Flags::Tricks); }
bool PlayerSession::AllowLandingBoost() const { return Flags::IsFlagEnabled(Flags::LandingBoost); }
bool PlayerSession::AllowBigAir() const { return Flags::IsFlagEnabled(Flags::BigAir); }

void PlayerSession::OnLanded(float verticalSpeed, bool high) {
  if (high && visual_) visual_->OnLand(verticalSpeed);
  if (RaceHooks::tutorial.running()) RaceHooks::tutorial.landed();
}

void PlayerSession::OnTutorialMidpoint() { RaceHooks::tutorial.midpoint(); }

void PlayerSession::OnSlowDown(TutorialSlowDownTrigger& trigger) {
  SlowMotionUtil::SlowDown();
  RaceHooks::tutorial.slowDown(trigger);
}

void PlayerSession::SetControlHint(ControlHint hint) { RaceHooks::setControlHint(hint); }

void PlayerSession::Play(RideSound sound) {
  switch (sound) {
    case RideSound::BoostLand:
      RaceSounds::Play("ui/boost_land");
      break;
    case RideSound::BoostSlide:
      RaceSounds::Play("ui/boost_slide");
      break;
    case RideSound::BoostJump:
      RaceSounds::Play("ui/boost_jump");
      break;
    case RideSound::BoostTrick:
      RaceSounds::Play("ui/boost_trick");
      break;
  }
}

void PlayerSession::KickFieldOfView(float amount) { GameCamera::FovEffect(amount); }
void PlayerSession::ShakeCamera() { GameCamera::ApplyShake(); }

void PlayerSession::TurnCamera(float duration, float pullback, float altitudeChange, float angleOffset) {
  if (GameCamera::Instance())
    GameCamera::Instance()->BeginTurnTransition(duration, pullback, altitudeChange, angleOffset);
}

void PlayerSession::ToggleInterface(bool feedback, bool pauseMenu, bool) {
  if (feedback) ControlFeedbackSystem::enabled = !ControlFeedbackSystem::enabled;
  if (pauseMenu) RaceHooks::enablePauseButton(false);
}

void PlayerSession::SetTemporaryFlag(std::string_view flag, bool on) { Flags::SetTemporaryFlag(flag, on); }

// --- a crash

void PlayerSession::OnCrashed(bool) {
  ControlFeedbackSystem::OnCrashed();
  if (GameSession::SessionState() != GameSession::State::Race) return;  // the result stands already
  RaceHooks::enablePauseButton(false);
  auto goOn = [] {
    if (instance_) instance_->AfterCrash();
  };
  FullScreenFader::FadeIn(kCoverTime, kWreckTime, goOn);
}

void PlayerSession::AfterCrash() {
  FullScreenFader::FadeOut(kCoverTime);
  switch (CurrentMode()) {
    case GameMode::Ftue:
      RaceHooks::tutorial.retry();
      break;
    case GameMode::Challenge:
      GameSession::ReturnToMenu();
      break;
    default:
      GameSession::LoadNextLevel();
  }
}

// --- the finish

void PlayerSession::OnFinishLineCrossed(float seconds) {
  std::vector<SessionScore::ScoreData> ghosts;
  for (GhostPlayer* ghost : GhostsManager::GhostPlayers())
    ghosts.push_back({ghost->Score(), ghost->Opponent()});
  SessionScore::CreateResultScores(seconds, false, std::move(ghosts));
  GameSession::FinishLineCrossed();
  ControlFeedbackSystem::OnFinish();
  int position = SessionScore::GetPlayerPositionIndex();
  PayRewards(position);
  bool tutorial = RaceHooks::tutorial.running();
  if (!tutorial) {
    FullScreenFader::FadeIn(0.5f, 1.5f);
    UploadGhost(seconds);
  }
  task_Results();
}

void PlayerSession::PayRewards(int position) {
  PlayerData* player = DataContext::Current().player;
  if (!player || !RaceEvent::Current()) return;
  RaceEndHook::Hook_GetRaceRewards(position);
  if (CurrentMode() == GameMode::PveStory && position == 0) player->AdvanceStory_Local();
  if (CurrentMode() == GameMode::PveStoryline && position == 0) player->AdvanceStoryline_Local();
  if (CurrentMode() == GameMode::PvpLadder) player->UpdateGamePlayStatistics(position == 0);
}

void PlayerSession::UploadGhost(float seconds) {
  std::function<void()> eventIsOver;
  if (CurrentMode() == GameMode::Event || CurrentMode() == GameMode::CustomEvent)
    eventIsOver = [] { GameSession::ReturnToMenu(); };
  GhostsManager::UploadPlayerGhostData(seconds, std::move(eventIsOver));
}

Routine PlayerSession::task_Results() {
  RaceSounds::Play("ui/reach_goal", 0.1f);
  AudioMixer::TransitionTo("FinishLine", 1);
  co_await Seconds(kFinishTime - kDressingTime);
  Ref<ResultStage> stage;
  if (!RaceHooks::tutorial.running() && Resources::Find("race/result-stage.xml"))
    stage = Object::Instantiate("race/result-stage", &object()).Find<ResultStage>();
  co_await Seconds(kDressingTime);
  auto ready = [&stage] { return !stage || stage->Ready(); };
  co_await Until(ready, 5);
  if (stage) {
    stage->Show();
    AudioMixer::TransitionTo("Diorama", 0.5f);
  }
  FullScreenFader::FadeOut(0.5f);
  GameSession::ShowResultScreen();
}

}  // namespace game
