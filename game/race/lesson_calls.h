#pragma once

#include "game/foundation/calls/upstairs.h"

namespace game {

class Bike;
class TutorialSlowDownTrigger;

// What a race asks of the lessons on its track. The rest of the tutorial has TutorialCalls.
// LessonAnswers answers, in tutorial/lesson_answers.h.
struct LessonCalls {
  enum class Lessons { Basic, Scrub, Trick };
  virtual ~LessonCalls() = default;

  virtual bool IsTutorial() { return false; }
  virtual void SetLessons(Lessons) {}
  virtual bool VideoBuffering() { return false; }  // the film before the first one
  virtual void BeginLesson(Bike&) {}
  virtual void RetryLesson() {}  // from its start
  virtual void FinishTutorial() {}
  virtual void OnMidpointTrigger() {}
  virtual void OnSlowDown(TutorialSlowDownTrigger&) {}
  virtual void OnStarsEarned_Landing(int /*stars*/) {}
  virtual void OnStarsEarned_Drift(int /*stars*/) {}
  virtual void OnStarsEarned_Scrub(int /*stars*/) {}
};

}  // namespace game
