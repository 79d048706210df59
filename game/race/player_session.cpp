/*
 * Brings the player's bike into a race, takes it from loading to launch, and then acts as its host
 * on the ride. The solo and matchmaking routines load the avatar, take the seat and end in
 * StartingPreparations, which lets the session wait for a start. A touch, or the end of the start
 * minigame, then sets launchIntercept_, and OnFrame turns that into Launch once CanLaunch agrees.
 * Static entry points that need the session go through instance_ and do nothing without it.
 */
#include "game/race/player_session.h"

#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/math/numbers.h"
#include "game/audio/global_audio_listener.h"
#include "game/audio/ui_sounds.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/device/framerate_limiter.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/slow_motion.h"
#include "game/race/bike/player_spawn_point.h"
#include "game/race/bike/race_layers.h"
#include "game/race/camera/camera_driver.h"
#include "game/race/camera/game_camera.h"
#include "game/race/feedback/control_feedback.h"
#include "game/race/game_mode_accessor.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/hud/track_title_animation.h"
#include "game/race/lesson_calls.h"
#include "game/race/race_menu_calls.h"
#include "game/race/race_setup.h"
#include "game/race/start/start_minigame.h"
#include "game/race/track/lesson_triggers.h"

namespace game {

COMPONENT(PlayerSession);

namespace {

// Two things must agree: the event wants the minigame, and a controller for it exists. If either
// is lacking, a touch asks for the launch directly and the launch bonus is 0.
bool HasStartMinigame() {
  return RaceEvent::Current() && RaceEvent::Current()->HasStartMinigame() &&
         StartMinigameController::Exists();
}

// The template of the glitter that the player has chosen; empty for none.
std::string TrailOf(const PlayerData& player) {
  const std::string& chosen = player.trailEffectTrack.selectedEffect;
  // A chosen id that the database doesn't know ends up like no choice at all: an empty template.
  const TrailEffectDefinition* trail =
      chosen.empty() ? nullptr : DataManager::TrailEffectDatabase().Find(chosen);
  return trail ? trail->effect : "";
}

}  // namespace

void PlayerSession::OnStarted() {
  SetRaceCollisions();
  Controls::RegisterListener(*this);
}

void PlayerSession::OnDestroyed() {
  Controls::UnregisterListener(*this);
  // The target is static and outlives this session, so it must not stay on this race's camera.
  GlobalAudioListener::followTarget = nullptr;
}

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

// Wants bike_ to exist already, since SetCameraDriver does nothing without a bike. That is why
// both start routines call it after task_LoadAvatar.
void PlayerSession::TakeSeat() {
  if (const PlayerData* player = DataContext::Current().player)
    GameSession::PhysicsMapperData().SetStats(player->CurrentBikeStats());
  SetCameraDriver();
}

Routine PlayerSession::task_LoadAvatar() {
  bike_ = Object::Instantiate(bikeTemplate, &object()).Find<game::Bike>();
  bike_->SetHost(*this);
  bike_->object().Add<BikeCameraDriver>();
  visualInitialized_ = false;
  // The visual is optional. Without its file visual_ keeps its initial null and the dressing below
  // is skipped, but visualInitialized_ still becomes true, so whoever waits for it goes on.
  if (Resources::Find(visualTemplate + ".xml"))
    visual_ = Object::Instantiate(visualTemplate, &object()).Find<BikeVisual>();
  bike_->visualization = visual_;
  co_await NextFrame();

  ControlFeedbackSystem::Initialize();
  // SetTrick could replace the trick that a lesson has already put into GameSession, so a lesson
  // skips it.
  if (!Upstairs<LessonCalls>().IsTutorial()) {
    SetTrick(false);
    bike_->InitializeSimulation();
  }
  HandTrickToBike();  // a lesson chose it before there was a bike
  ControlFeedbackSystem::SetSelectedTrickName();

  const RaceEvent* race = RaceEvent::Current();
  const PlayerData* player = DataContext::Current().player;
  if (visual_) {
    // The event's own bike goes before the player's. With neither, the visual gets null parts.
    const AvatarAssembly* parts = race && race->OverrideBikeAssembly ? &*race->OverrideBikeAssembly
                                  : player                           ? player->BikeAssembly()
                                                                     : nullptr;
    if (player) visual_->SetParticleTrailObject(TrailOf(*player));
    visual_->SetAvatarData(parts, player ? &player->RiderAssembly() : nullptr,
                           player ? player->SelectedGender() : ClothingData::Gender::Male,
                           player ? player->SkinTone() : -1);
    visual_->Initialize();
    visual_->InitializeEngineSimulation(player ? player->RecentBike() : nullptr);
    visual_->SetFeedMotionBlurEffect(true);
    // Nothing below runs until the visual reports itself ready, so visualInitialized_ can't be
    // true while the bike is half dressed.
    auto dressed = [this] { return visual_->Initialized(); };
    co_await Until(dressed);
  }
  visualInitialized_ = true;
  if (GameCamera::Instance()) GlobalAudioListener::followTarget = GameCamera::Instance()->object();
}

Routine PlayerSession::task_Matchmaking() {
  // The request isn't awaited here, so the avatar can load in the meantime. The wait for the
  // ghosts comes only afterwards.
  GhostsManager::Async_GetOpponents(*this);
  if (!visualInitialized_) {
    co_await task_LoadAvatar();
    TakeSeat();
  }
  co_await Until(GhostsManager::GhostsReady);
  StartingPreparations();
}

Routine PlayerSession::task_Solo() {
  // A repeated solo start ends here, while a repeated matchmaking start skips just the loading and
  // still waits for ghosts and prepares again.
  if (visualInitialized_) co_return;
  co_await task_LoadAvatar();
  TakeSeat();
  co_await NextFrame();
  StartingPreparations();
}

Routine PlayerSession::task_StartingPreparations() {
  co_await Until(GameSessionSetup::GameplayReady);
  FramerateLimiter::SetEnableAdaptiveFramerate(false);
  Upstairs<UiCalls>().HideLoadingScreen();
  // In Ftue mode this routine doesn't call WaitToStart. OnTouchDown and CanLaunch both insist on
  // that state, so touches launch nothing until something else sets it.
  if (GameSession::CurrentMode() != GameMode::Ftue) {
    GameSession::WaitToStart();
    if (HasStartMinigame()) StartMinigameController::ShowMinigame();
    // The tutorial receives BeginStartMinigame as its callback, so the minigame needn't wait for a
    // touch on the track. The flag is cleared when the lesson is launched, not when it ends.
    if (HasStartMinigame() && StartMinigameController::IsTaught()) {
      Upstairs<TutorialCalls>().LaunchStartMinigameTutorial(BeginStartMinigame);
      Flags::SetLocalFlag(Flags::StartMinigameTutorial, false);
    }
  }
  Upstairs<RaceMenuCalls>().EnablePauseButton(true);
}

void PlayerSession::SetTrick(bool forceTrick) {
  const TrickDatabase& tricks = DataManager::TrickDatabase();
  const TrickDefinition* standard = tricks.Find(tricks.defaultTrick);
  const PlayerData* player = DataContext::Current().player;
  std::vector<std::string> unlocked;
  if (player) unlocked = player->GetUnlockedTricks();
  if (forceTrick) {
    GameSession::SetSelectedTrick(standard);
    Flags::SetTemporaryFlag(Flags::Tricks, true);
  }
  // Without a player the list is empty too, so this return also protects the uses of player below.
  if (unlocked.empty()) return Flags::SetTemporaryFlag(Flags::Tricks, false);
  // The player's own choice comes first, then a random unlocked trick. An id missing from the
  // database falls back to the default trick.
  const std::string& id =
      player->selectedTrick.empty() ? Algorithms::RandomEntry(unlocked) : player->selectedTrick;
  const TrickDefinition* chosen = tricks.Find(id);
  GameSession::SetSelectedTrick(chosen ? chosen : standard);
  HandTrickToBike();
}

// Needs both a trick and a bike, which can arrive in either order. SetTrick and task_LoadAvatar
// therefore both call it, and the later of the two does the work.
void PlayerSession::HandTrickToBike() {
  const TrickDefinition* trick = GameSession::SelectedTrick();
  if (!trick || !Bike()) return;
  BikeTrick simulated{trick->animationIndex, trick->tier, trick->duration};
  Bike()->SelectTrick(&simulated);
}

// Null stands for the track's own spawn point.
Vec3 PlayerSession::StartPosition(const Object* spawn) const {
  return spawn ? CalculateStartPositionFor(spawn) : PlayerStartPosition();
}

Vec3 PlayerSession::PlayerStartPosition() {
  return CalculateStartPositionFor(PlayerSpawnPoint::SpawnPointTransform());
}

Vec3 PlayerSession::CalculateStartPositionFor(const Object* spawn) {
  return PlayerSpawnPoint::StartPositionFor(spawn);
}

// --- the start

void PlayerSession::OnTouchDown(Vec2) {
  // From the minigame's beginning on, a touch here must not ask for a launch;
  // StartMinigameFinished does that.
  if (StartMinigameController::Running() || StartMinigameController::Finished()) return;
  if (GameSession::SessionState() != GameSession::State::WaitToStart ||
      Upstairs<RaceMenuCalls>().DialogueVisible())
    return;
  if (!HasStartMinigame()) return LaunchIntercept();
  // Some modes begin the minigame themselves, and then the touch is ignored. Without a mode the
  // touch begins it.
  const IGameMode* rules = GameModeAccessor::GameMode();
  if (!rules || !rules->IsMinigameStartedByGameMode()) BeginStartMinigame();
}

void PlayerSession::BeginStartMinigame() {
  // Checked again although OnTouchDown has done so, because the tutorial calls this later, when
  // the session may have moved on.
  if (StartMinigameController::Running() || StartMinigameController::Finished()) return;
  if (GameSession::SessionState() != GameSession::State::WaitToStart) return;
  StartMinigameController::BeginMinigame();
  TrackTitleAnimation::Disappear();
}

void PlayerSession::StartMinigameFinished() {
  // CanLaunch accepts only the WaitToStart state, so it is set again before the launch is
  // requested.
  GameSession::WaitToStart();
  LaunchIntercept();
}

// Only leaves a request. The bike starts in OnFrame, and only if CanLaunch holds there.
void PlayerSession::LaunchIntercept() {
  TrackTitleAnimation::Disappear();
  if (instance_) instance_->launchIntercept_ = true;
}

bool PlayerSession::CanLaunch() const {
  // bike_ has to be tested before its state is read, as a touch can come while the bike is still
  // loading.
  return BootState::allLoaded && !Upstairs<RaceMenuCalls>().DialogueVisible() && bike_ &&
         bike_->BikeState() == game::Bike::State::ReadyToLaunch &&
         GameSession::SessionState() == GameSession::State::WaitToStart;
}

void PlayerSession::OnFrame() {
  // The request is tried before it may be dropped. The other way round, a plain touch would never
  // launch the bike.
  if (launchIntercept_ && CanLaunch()) Launch();
  // A touch counts only at once. After the countdown no other touch is heard, so its request has to last.
  if (!StartMinigameController::Finished()) launchIntercept_ = false;
  // Changed statistics reach the bike at any time, before the launch as well as on the ride.
  if (GameSession::PhysicsMapperData().NeedsRemap() && bike_) bike_->SetPhysicsValues();
}

// Uses bike_ unchecked, so CanLaunch must have held. The physics values are refreshed first, so
// that the bike sets off with the current ones, and recorded ghosts start in the same call unless
// the opponent is live.
void PlayerSession::Launch() {
  launchIntercept_ = false;
  GameSession::SetSessionState(GameSession::State::Race);
  bike_->SetPhysicsValues();
  bike_->Launch();
  if (!GameModeAccessor::HasLiveOpponent()) GhostsManager::LaunchGhosts();
}

PhysicsMapperInput PlayerSession::PhysicsInput() const { return GameSession::PhysicsMapperData(); }

float PlayerSession::LaunchBonus() const {
  return HasStartMinigame() ? StartMinigameController::Result() : 0;
}

// --- the ride

float PlayerSession::SlowMotionDuration() const { return SlowMotionUtil::UnscaledRunDuration(); }
// These answers read the flags anew on each call, so a change through SetTemporaryFlag counts from
// the bike's next question.
bool PlayerSession::AllowCornering() const { return Flags::IsFlagEnabled(Flags::Cornering); }
bool PlayerSession::AllowScrub() const { return Flags::IsFlagEnabled(Flags::Scrubs); }
bool PlayerSession::AllowTricks() const { return Flags::IsFlagEnabled(Flags::Tricks); }
bool PlayerSession::AllowLandingBoost() const { return Flags::IsFlagEnabled(Flags::LandingBoost); }
bool PlayerSession::AllowBigAir() const { return Flags::IsFlagEnabled(Flags::BigAir); }

void PlayerSession::OnLanded(float impactSpeed, bool high) {
  // Low landings leave the visual alone, and there may be no visual.
  if (high && visual_) visual_->OnLand(impactSpeed);
}

void PlayerSession::OnTutorialMidpointCrossed() { Upstairs<LessonCalls>().OnMidpointTrigger(); }

void PlayerSession::OnSlowDown(TutorialSlowDownTrigger& trigger) {
  if (Upstairs<LessonCalls>().IsTutorial()) SlowMotionUtil::SlowDown();  // only a lesson speeds it up again
  Upstairs<LessonCalls>().OnSlowDown(trigger);
}

void PlayerSession::SetControlHint(ControlHint hint) { Upstairs<RaceMenuCalls>().SetControlHint(hint); }

void PlayerSession::Play(RideSound sound) {
  switch (sound) {
    case RideSound::BoostLand:
      UISounds::Play(AudioEnum::BoostLand);
      break;
    case RideSound::BoostSlide:
      UISounds::Play(AudioEnum::BoostSlide);
      break;
    case RideSound::BoostJump:
      UISounds::Play(AudioEnum::BoostJump);
      break;
    case RideSound::BoostTrick:
      UISounds::Play(AudioEnum::BoostTrick);
      break;
  }
}

void PlayerSession::KickFieldOfView(float amount) { GameCamera::FovEffect(amount); }
void PlayerSession::ShakeCamera() { GameCamera::ApplyShake(); }

void PlayerSession::TurnCamera(float duration, float pullback, float altitudeChange, float angleOffset) {
  if (GameCamera::Instance())
    GameCamera::Instance()->BeginTurnTransition(duration, pullback, altitudeChange, angleOffset);
}

// True means flip, not show: the same call twice restores the interface, and false leaves that
// part as it is.
void PlayerSession::ToggleInterface(bool feedback, bool pauseMenu, bool controlButton) {
  if (feedback) ControlFeedbackSystem::enabled = !ControlFeedbackSystem::enabled;
  if (pauseMenu) Upstairs<RaceMenuCalls>().TogglePauseMenu();
  if (controlButton) Upstairs<RaceMenuCalls>().ToggleControlButton();
}

void PlayerSession::SetTemporaryFlag(std::string_view flag, bool on) { Flags::SetTemporaryFlag(flag, on); }

}  // namespace game
