/*
 * Ties the parts of the page after a race together and answers to several callers: whoever holds
 * it as a ResultScreen, the buttons through the listed actions, the workshop through
 * IBikeUpgradeViewContext, and the back key. Its own state is small: the player's place, whether
 * the race was a duel, and the page asked for last. Initialize sets the first two and the clicks
 * the third. The Refs have to be set before OnCreated, which already uses two of them.
 */
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/goals/story.h"
#include "game/dialogue/tutorial_step.h"
#include "game/foundation/device/back_key.h"
#include "game/garage/selection/race_workshop.h"
#include "game/menus/results/event_results.h"
#include "game/menus/results/race_reward_manager.h"
#include "game/menus/results/race_score_board.h"
#include "game/menus/results/result_podium_manager.h"
#include "game/menus/results/result_screen_animation_manager.h"
#include "game/race/results/result_screen.h"
#include "game/ui/text3d/text_object_3d.h"

namespace game {

// All that follows a race: podium and score board first, then what was earned, and the ways on from there.
class ResultScreenManager : public Component,
                            public ResultScreen,
                            public ActionTarget,
                            public IBikeUpgradeViewContext,
                            public IAndroidBackButtonListener {
 public:
  FIELDS(ResultScreenManager, raceScoreBoard, resultPodiumManager, raceRewardManager, viewCamera, uiCamera,
         eventResultTimeText, eventRewardsTimeText, raceEndedTitle, placeTitles, raceLocation,
         duelLocationPlace, eventStation, continueButton, restartButton, nextRaceButton, nextButton,
         currencyViewsContainer, nextSceneText, canvases, resultAnimator, resultScreenAnimationManager,
         winnerEffects, eventResults)
  Ref<RaceScoreBoard> raceScoreBoard;
  Ref<ResultPodiumManager> resultPodiumManager;
  Ref<RaceRewardManager> raceRewardManager;
  Ref<Camera> viewCamera, uiCamera;  // the race's cameras take their places
  Ref<Text> eventResultTimeText, eventRewardsTimeText;
  Ref<Object> raceEndedTitle;
  std::vector<Ref<Object>> placeTitles;  // for the first four places
  Ref<TextObject3D> raceLocation;
  Ref<Object> duelLocationPlace;  // where it stands when the camera is that close
  Ref<Object> eventStation;       // of the camera, above an event's taller board
  // A story race shows continue after a win and restart after a loss; nextRaceButton is for the
  // others, until an event's results hide it.
  Ref<Object> continueButton, restartButton, nextRaceButton;
  Ref<Object> nextButton;  // to the rewards
  // Off until a drive to the rewards has finished, and off again as soon as the player returns to
  // the results.
  Ref<Object> currencyViewsContainer;
  // Inactive when no next track is known, as after a lost story race.
  Ref<Text> nextSceneText;
  // Switched together by ToggleUI: off during streaming and while the workshop is open.
  std::vector<Ref<Canvas>> canvases;
  Ref<Animator> resultAnimator;
  Ref<ResultScreenAnimationManager> resultScreenAnimationManager;
  Ref<Object> winnerEffects;  // shown when the player has won
  Ref<EventResults> eventResults;

  ACTIONS(OnClick_Results, OnClick_Rewards, OnNextRaceClicked, OnContinueClicked, OnMenuClicked,
          OnRetryClicked)
  void OnClick_Results();
  void OnClick_Rewards();
  void OnNextRaceClicked();
  void OnContinueClicked() { OnNextRaceClicked(); }
  void OnMenuClicked();
  void OnRetryClicked() { RestartRace(); }
  void ShowRewards();
  // Static, so that it can be handed to the workshop as a plain function, just like
  // GameSession::ReturnToMenu; it uses no state of the page.
  static void RestartRace();

  // --- ResultScreen
  void Initialize() override;
  bool StreamingDone() const override { return resultPodiumManager->StreamingDone(); }
  void ShowDialogue() override;
  void SetBike(Bike*) override {}

  // --- IBikeUpgradeViewContext
  void RefreshBikesList() override {}
  void CloseView() override;
  engine::CanvasGroup* ViewCanvasGroup() override { return workshop_.ViewCanvasGroup(); }

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override;

  void OnCreated() override;

 private:
  // Also true before Initialize, as position_ starts at 0, so the answer counts only after that.
  bool HasWon() const { return position_ == 0; }
  bool LostDuel() const { return !HasWon() && isDuel_; }
  void LookAtPlayersPlace();
  void ToggleUI(bool shown);
  void SetResults(int timeInMillis);
  void SetButtons();
  void SetNextScene();
  void InitializeEvent();
  void SendStoryAnalytics() const;
  void ShowRetryUpgradeDialog(std::function<void()> onCancelAction);
  void ShowLoseBikeUpgrade();
  Routine task_FillWhenAnswered();
  Routine task_EnableCamerasAfterStreaming();
  Routine task_ShowVictoryAnimation();

  RaceWorkshop workshop_;
  int position_ = 0;  // 0 for the winner
  // Set when there are exactly two scores.
  bool isDuel_ = false;
  bool onRewards_ = false;  // the page that the player has asked for last
};

}  // namespace game
