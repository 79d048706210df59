/*
 * Runs the page after a race. Initialize notes the player's place and whether it was a duel, fills
 * board, podium, titles and buttons behind disabled canvases, and starts two routines: one fills
 * in the rewards, the other waits for streaming before it switches cameras and shows the page.
 * From then on clicks lead back and forth between results and rewards, and onRewards_ tells the
 * camera's callback which of them is wanted. OnCreated has to come first, since it installs that
 * callback. A lost story or challenge duel can lead through a dialog to the workshop.
 */
#include "game/menus/results/result_screen_manager.h"

#include <cmath>

#include "engine/core/object.h"
#include "game/audio/ui_sounds.h"
#include "game/data/data_context.h"
#include "game/data/goals/event_data.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/device/framerate_limiter.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/time_utils.h"
#include "game/garage/selection/stage_camera.h"
#include "game/menus/results/next_race_junction.h"
#include "game/presentation/weather/weather.h"
#include "game/race/game_mode_accessor.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/results/session_score.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

COMPONENT(ResultScreenManager);

namespace {

constexpr float kBeforeVictory = 1.2f, kVictory = 4;  // seconds

// The finish time comes in seconds, so 83.4567 becomes 83457; rounding keeps a value just below a
// whole millisecond from being cut down.
int PlayersTime() { return static_cast<int>(std::lround(SessionScore::GetPlayerFinishTime() * 1000)); }

const LevelData* LevelOf(const PvERaceMission* mission) {
  return mission ? LevelData::FindLevel(mission->constraints.sceneName) : nullptr;
}

// The track that the button leads to, as far as it is known.
const LevelData* NextLevel(bool hasWon) {
  const PlayerData* player = DataContext::Current().player;
  if (!player) return nullptr;
  switch (GameSession::CurrentMode()) {
    case GameMode::PveStory:
      // After a loss or at the end of an act there is no next track to name, and the null makes
      // SetNextScene hide its text.
      return hasWon && !player->IsCurrentPvEActComplete() ? LevelOf(player->GetCurrentMission()) : nullptr;
    case GameMode::PveStoryline:
      return hasWon && !player->IsCurrentPvEStorylineActComplete()
                 ? LevelOf(player->GetCurrentStorylineMission())
                 : nullptr;
    case GameMode::PvpLadder:
      return LevelData::NextLevel();
    default:
      return nullptr;
  }
}

}  // namespace

void ResultScreenManager::OnCreated() {
  currencyViewsContainer->SetActive(false);
  // onRewards_ is read when the drive ends, not when it begins, so a player who has gone back to
  // the results in the meantime doesn't get the counters over them.
  resultScreenAnimationManager->Callback_CameraDriveFinishRewards = [this] {
    raceRewardManager->BeginMissionAndRewardsSequence();
    currencyViewsContainer->SetActive(onRewards_);
  };
}

void ResultScreenManager::Initialize() {
  // Place and duel come first, because titles, buttons, camera and rewards all depend on them.
  position_ = SessionScore::GetPlayerPositionIndex();
  isDuel_ = SessionScore::Scores().size() == 2;
  ToggleUI(false);
  raceScoreBoard->SetScores();
  resultPodiumManager->Initialize();
  LookAtPlayersPlace();
  // Must be set before ActivateResults runs, which takes its target from this field; a duel uses
  // its own station instead.
  if (GameModeAccessor::IsEventRace()) resultScreenAnimationManager->camResultPosition = eventStation;
  SetResults(PlayersTime());
  SetButtons();
  SetNextScene();
  raceRewardManager->InitializeMissionsProgressView();
  // Has to follow SetButtons, whose choice of next-race and continue button InitializeEvent
  // overrules for an event.
  task_FillWhenAnswered();
  SendStoryAnalytics();
  task_EnableCamerasAfterStreaming();
  AnalyticsHit::EnterMenu("RESULTS");
  UISounds::Play(HasWon() ? "RESULTS_1ST_PLACE" : "RESULTS_OTHER_PLACE", 0.2f);
  AndroidBackListener::AddListener(this);
}

// The rewards are seen before the player's own place; the scene has put that station before the winner's.
void ResultScreenManager::LookAtPlayersPlace() {
  const auto& riders = resultPodiumManager->resultVisuals;
  auto place = static_cast<size_t>(position_);
  // A place beyond the podium's riders leaves the station before the winner. A negative one
  // becomes huge in the cast and is caught here as well.
  if (place >= riders.size()) return;
  Object& station = *resultScreenAnimationManager->camRewardsPosition;
  // Shifts the station by the way from winner to player: with the winner at x = 0 and the third at
  // x = 2 it moves 2 along x, and for the winner not at all. The shift adds to the present
  // position, so a second call would add it again.
  station.SetPosition(station.Position() + riders[place]->object().Position() -
                      riders[0]->object().Position());
}

void ResultScreenManager::ToggleUI(bool shown) {
  for (const Ref<Canvas>& canvas : canvases) canvas->SetEnabled(shown);
}

void ResultScreenManager::SetResults(int timeInMillis) {
  const RaceEvent* race = RaceEvent::Current();
  if (isDuel_) raceLocation->object().SetParent(duelLocationPlace.Get(), false);
  raceLocation->SetText(race && race->Level ? race->Level->LocalizedNameOnOneLine() : "");
  bool event = GameSession::CurrentMode() == GameMode::Event;
  for (const Ref<Text>& time : {eventResultTimeText, eventRewardsTimeText}) {
    time->text = TimeUtils::MillisToFormattedEventTime(timeInMillis);
    time->object().SetActive(event);
  }
  // An event shows the finish time instead of title and place. Otherwise at most one place title
  // is lit, and none for a place past the end of the list.
  raceEndedTitle->SetActive(!event);
  for (size_t i = 0; i < placeTitles.size(); ++i)
    placeTitles[i]->SetActive(!event && position_ == static_cast<int>(i));
  winnerEffects->SetActive(HasWon());
}

void ResultScreenManager::SetButtons() {
  nextRaceButton->SetActive(!GameModeAccessor::IsStoryRace());
  continueButton->SetActive(GameModeAccessor::IsStoryRace() && HasWon());
  restartButton->SetActive(GameModeAccessor::IsStoryRace() && !HasWon());
  // A lost challenge pays nothing, and the way on leads to its next try.
  if (GameSession::CurrentMode() == GameMode::Challenge && !HasWon())
    nextButton->FindInChildren<Text>(true)->text = LocalizationHelper::Find("BUTTON_CONTINUE");
}

void ResultScreenManager::SetNextScene() {
  const LevelData* next = NextLevel(HasWon());
  nextSceneText->object().SetActive(next != nullptr);
  if (next)
    nextSceneText->text =
        LocalizationHelper::Format("RESULT_SCREEN_NEXT_TRACK", {next->LocalizedNameOnOneLine()});
}

// What an event pays is known once the server has answered to the result.
Routine ResultScreenManager::task_FillWhenAnswered() {
  if (GameModeAccessor::IsEventRace()) co_await Until(GhostsManager::GhostDataResponseReceived);
  raceRewardManager->SetRewards(position_);
  InitializeEvent();
}

void ResultScreenManager::InitializeEvent() {
  if (!GameModeAccessor::IsEventRace()) return;
  // The event's results decide by their return value whether there is a way on to the rewards.
  nextButton->SetActive(eventResults->Initialize(PlayersTime()));
  nextRaceButton->SetActive(false);
  continueButton->SetActive(false);
}

void ResultScreenManager::SendStoryAnalytics() const {
  const RaceEvent* race = RaceEvent::Current();
  if (GameModeAccessor::IsStoryRace() && !race->MissonId.empty())
    AnalyticsHit::StoryProgress(HasWon(), race->MissonId, race->GameMode == GameMode::PveStoryline);
}

Routine ResultScreenManager::task_EnableCamerasAfterStreaming() {
  auto streamed = [this] { return StreamingDone(); };
  // The wait is bounded by kPatience, so slow streaming can't keep the page dark for ever.
  co_await Until(streamed, kPatience);
  Weather::SetShadowDistance(true);
  LookThrough(*viewCamera, *uiCamera);
  resultAnimator->SetTrigger("Enter");
  ToggleUI(true);
  resultScreenAnimationManager->ActivateResults(isDuel_);
  co_await task_ShowVictoryAnimation();
  AnalyticsService::SendCachedBrandImpressions();
}

Routine ResultScreenManager::task_ShowVictoryAnimation() {
  co_await Seconds(kBeforeVictory);
  resultPodiumManager->InitializeWinnerAnimation();
  co_await Seconds(kVictory);
  // Reached 1.2 + 4 = 5.2 seconds after the page has opened; the cached brand impressions go out
  // only after this.
  FramerateLimiter::SetEnableAdaptiveFramerate(true);
}

void ResultScreenManager::OnClick_Results() {
  onRewards_ = false;
  currencyViewsContainer->SetActive(false);
  resultPodiumManager->ShowPlates(true);
  raceLocation->Show();
  resultScreenAnimationManager->ActivateResults(isDuel_);
}

void ResultScreenManager::OnClick_Rewards() {
  if (LostDuel() && (GameModeAccessor::IsStoryRace() || GameSession::CurrentMode() == GameMode::Challenge)) {
    ShowRetryUpgradeDialog([this] { ShowRewards(); });
  } else {
    ShowRewards();
  }
}

void ResultScreenManager::ShowRewards() {
  if (GameSession::CurrentMode() == GameMode::Challenge) GameSession::ReturnToMenu();
  raceRewardManager->AnimateRewards();
  if (eventResults->leaderboard->object().IsActive()) eventResults->leaderboard->CenterToPlayer();
  raceLocation->Hide();  // from there the counters would cover half of it
  resultPodiumManager->ShowPlates(false);
  // Set before the drive starts, so that the callback at its end finds the page that was asked for
  // last.
  onRewards_ = true;
  resultScreenAnimationManager->ActivateRewards();
}

void ResultScreenManager::OnNextRaceClicked() { NextRaceJunction::NextRace(); }

void ResultScreenManager::OnMenuClicked() {
  if (SceneLoader::SceneLoading()) return;
  GameSession::HandleQuitGame();
  GameSession::ReturnToMenu();
}

void ResultScreenManager::OnBackKeyPressed() {
  if (!SceneLoader::SceneLoading()) GameSession::ReturnToMenu();
}

void ResultScreenManager::RestartRace() {
  if (SceneLoader::SceneLoading()) return;
  AnalyticsHit::RaceRestart();
  // The new id is made before the reload, so that the repeated race doesn't run under the old one.
  RaceEvent::GenerateNewUuid();
  GameSession::ReloadLevel();
}

void ResultScreenManager::ShowDialogue() {
  const RaceEvent* race = RaceEvent::Current();
  if (!race || !race->Dialogues || !TutorialRoot::Instance()) return;
  const std::optional<StoryDialoguesData>& lines = HasWon() ? race->Dialogues->win : race->Dialogues->lose;
  if (lines && !lines->dialogue.empty())
    TutorialRoot::Instance()->ExecuteSequence(TutorialStep::CreateConversation(*lines));
}

// Whoever has lost a duel may be asked to make his bike faster first. Only a "no" leads on.
void ResultScreenManager::ShowRetryUpgradeDialog(std::function<void()> onCancelAction) {
  const RaceEvent* race = RaceEvent::Current();
  const StoryDialoguesData* retry =
      race->Dialogues && race->Dialogues->retry ? &*race->Dialogues->retry : nullptr;
  // Whatever is missing, the callback still runs, so the click leads on to the rewards. An empty
  // conversation is turned away also because front() and back() below need a step.
  if (!retry || retry->dialogue.empty() || !TutorialRoot::Instance() ||
      !Flags::IsFlagEnabled(Flags::RetryUpgradeDialog))
    return onCancelAction();
  TutorialSequence steps = TutorialStep::CreateConversation(*retry);
  if (const auto& lost = SessionScore::WhereTimeWasLost())
    steps.front().textContent.insert(0, lost->InWords() + "\n");
  // Set before the push_back below, while back() is still the last spoken line.
  steps.back().buttonLayout = MentorDialog::ButtonLayout::YesNo;
  steps.back().callback = std::move(onCancelAction);
  // The sequence may run after the page has gone, so the step holds a Ref and tests it before use.
  steps.push_back(TutorialStep::CreateMethodCall([screen = Ref<ResultScreenManager>(this)] {
    if (screen) screen->ShowLoseBikeUpgrade();
  }));
  TutorialRoot::Instance()->ExecuteSequence(std::move(steps));
}

void ResultScreenManager::ShowLoseBikeUpgrade() {
  ToggleUI(false);
  bool challenge = GameSession::CurrentMode() == GameMode::Challenge;
  // The action handed over depends on the mode: a challenge gets the way back to the menu, other
  // races a restart.
  workshop_.Open(object(), *this, challenge ? GameSession::ReturnToMenu : RestartRace);
}

void ResultScreenManager::CloseView() {
  workshop_.Close();
  ToggleUI(true);
}

}  // namespace game
