#pragma once

#include "game/race/lesson_calls.h"
#include "game/tutorial/ftue_controller.h"
#include "game/tutorial/lessons/core_game_tutorial.h"
#include "game/tutorial/tutorial_phases.h"

namespace game {

struct LessonAnswers : LessonCalls {
  void SetLessons(Lessons lessons) override {
    using Lesson = CoreGameTutorial::Lesson;
    CoreGameTutorial::SetLessons(lessons == Lessons::Basic ? CoreGameTutorial::BasicLessonList()
                                                           : std::vector{Lesson::Scrub});
  }

  bool LoadTutorial(int step) override { return FtueController::LoadTutorial(step); }
  bool LaunchTutorial(int step) override { return TutorialPhases::LaunchTutorial(step); }
  bool LaunchPvpResultTutorial() override {
    TutorialPhases::LaunchPvpResultTutorial();
    return true;
  }
};

}  // namespace game
