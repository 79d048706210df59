#pragma once

#include <memory>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "engine/math/curve.h"
#include "engine/render/camera.h"
#include "game/race/bike/bike.h"
#include "game/race/camera/camera_driver.h"
#include "game/tutorial/lessons/lesson_logic.h"

namespace game {

// The lessons on a track: begins one after another, and leads on from the last. It stands in the scene of
// each lesson's track.
class CoreGameTutorial : public Only<CoreGameTutorial> {
 public:
  using Lesson = game::Lesson;
  static constexpr float TUTORIAL_CAMERA_LERP_TIME = 2;  // seconds
  FIELDS(CoreGameTutorial, lessonData, tutorialCamera, tutorialCameraAnimator, tutorialCameraEndCurve)
  std::vector<LessonData> lessonData;
  // Looks round the waiting bike before the first lesson.
  Ref<Camera> tutorialCamera;
  Ref<Animator> tutorialCameraAnimator;
  Curve tutorialCameraEndCurve;  // of its way to the rider's view

  static const std::vector<Lesson>& BasicLessonList();  // of the first ride, in their order
  // For the next track that has lessons. They stay until others take their place.
  static void SetLessons(std::vector<Lesson> lessons) {
    lessons_ = std::move(lessons);
    explained_ = Lesson::Undefined;
  }

  static bool IsTutorial() { return instance_ && !lessons_.empty(); }
  static Lesson CurrentLesson() { return lessons_.empty() ? Lesson::Undefined : lessons_.front(); }
  static bool AllLessonsCompleted() { return lessons_.size() < 2; }  // the last one is on

  // --- from the race, in a lesson
  static void Initialize(Bike& bike);
  static void BeginLesson(Lesson lesson);
  static void OnMidpointTrigger();  // the end of a lesson that isn't the last
  static void OnStarsEarned(LessonData::ScoringType type, int stars);
  static void FinishTutorial();  // the end of the last one
  static void NoteThatItIsDone();

  // --- from its summary
  static void CompleteLesson();
  static void RetryLesson();  // from its start
  static LessonSummaryData SummaryData();

  static Bike* CurrentBike() { return instance_ ? instance_->bike_.Get() : nullptr; }

  void OnCreated() override;
  void OnFrame() override;

 private:
  LessonData& DataOf(Lesson lesson);
  LessonData& Current() { return DataOf(CurrentLesson()); }
  void Begin(LessonData& lesson);
  Routine task_ShowTutorialDialogue(LessonData lesson);
  void Introduce(const LessonData& lesson);
  void WaitToStart();
  static void ShowHowToRide();
  void Report();
  void SayGoodbye(LessonData& lesson);
  static void LeadOn();

  // --- core_game_tutorial_intro.cpp: before the very first lesson
  Routine task_ShowVideo(LessonData lesson);
  void ContinueAfterVideo(const LessonData& lesson);
  Routine task_HoldIntro();
  Routine task_StartFtueIntroSequence();
  Routine task_StopIntroCameraSequence();
  void ToggleBikeRiderVisibility(bool visible);
  Routine task_Mount();

  static inline std::vector<Lesson> lessons_;
  static inline Lesson explained_ = Lesson::Undefined;  // nobody wants to hear it again after a crash
  std::unique_ptr<LessonLogicBase> logic_;              // of the current lesson, if it counts stars
  Ref<Bike> bike_;
  bool wait_ = false;  // for the film and the first look round
  bool reported_ = false;
  float idleFor_ = 0;  // seconds that the bike has stood on the track
  Ref<ICameraDriver> origDriver_;
  Vec3 rideCameraPosition_;
  Quat rideCameraRotation_;
};

}  // namespace game
