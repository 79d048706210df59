#pragma once

#include <functional>

#include "game/foundation/calls/upstairs.h"

namespace game {

class Bike;
class TutorialSlowDownTrigger;

// What a race asks of the tutorial.
// LessonAnswers answers, in tutorial/lesson_answers.h.
struct LessonCalls {
  enum class Lessons { Basic, Scrub, Trick };
  virtual ~LessonCalls() = default;

  // --- lessons on the track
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

  // --- a new player's way from race to race. False: nobody leads on, and the race does it as for anybody.
  virtual bool LoadTutorial(int /*step*/) { return false; }
  virtual bool LaunchTutorial(int /*step*/) { return false; }
  virtual bool LaunchPvpResultTutorial() { return false; }
  virtual void LaunchStartMinigameTutorial(std::function<void()> onComplete) { onComplete(); }
};

}  // namespace game
