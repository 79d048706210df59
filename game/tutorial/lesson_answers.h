/*
 * Answers the race's calls about lessons by handing them on to CoreGameTutorial, its prompt UI and
 * the summary overlay, and adds no state of its own. The lessons have to be set before one can
 * begin. Stars come in by kind while the bike rides, and the end of the ride opens the summary or
 * finishes at once.
 */
#pragma once

#include "game/race/lesson_calls.h"
#include "game/tutorial/lessons/core_game_tutorial.h"
#include "game/tutorial/lessons/core_game_tutorial_ui.h"
#include "game/tutorial/lessons/lesson_summary_ui.h"
#include "game/ui/video/video_manager.h"

namespace game {

struct LessonAnswers : LessonCalls {
  using Lesson = CoreGameTutorial::Lesson;
  using Scoring = LessonData::ScoringType;

  bool IsTutorial() override { return CoreGameTutorial::IsTutorial(); }
  void SetLessons(Lessons lessons) override {
    // Whatever isn't Scrub or Trick gets the four basic lessons.
    CoreGameTutorial::SetLessons(lessons == Lessons::Scrub   ? std::vector{Lesson::Scrub}
                                 : lessons == Lessons::Trick ? std::vector{Lesson::Trick}
                                                             : CoreGameTutorial::BasicLessonList());
  }
  void BeginLesson(Bike& bike) override {
    // The bike has to be handed over first, since CoreGameTutorial::BeginLesson does nothing
    // without one.
    CoreGameTutorial::Initialize(bike);
    CoreGameTutorial::BeginLesson(CoreGameTutorial::CurrentLesson());
  }
  void RetryLesson() override { CoreGameTutorial::RetryLesson(); }
  void FinishTutorial() override {
    // A trick lesson counts no stars and so ends here directly. Otherwise the summary opens, and
    // its finish button ends the tutorial.
    if (CoreGameTutorial::SummaryData().scores.empty()) return CoreGameTutorial::FinishTutorial();
    IngameOverlay::ActivateOverlay(LessonSummaryUI::kId);
  }
  void OnMidpointTrigger() override { CoreGameTutorial::OnMidpointTrigger(); }
  void OnSlowDown(TutorialSlowDownTrigger& trigger) override {
    if (IsTutorial()) CoreGameTutorialUI::Show(trigger);
  }
  void OnStarsEarned_Landing(int stars) override { CoreGameTutorial::OnStarsEarned(Scoring::Landing, stars); }
  void OnStarsEarned_Drift(int stars) override { CoreGameTutorial::OnStarsEarned(Scoring::Drift, stars); }
  void OnStarsEarned_Scrub(int stars) override { CoreGameTutorial::OnStarsEarned(Scoring::Scrub, stars); }

  bool VideoBuffering() override {
    return VideoManager::Instance() && VideoManager::VideoState() == VideoManager::State::Buffering;
  }
};

}  // namespace game
