#pragma once

#include <memory>

#include "engine/core/component.h"
#include "game/tutorial/lessons/lesson_data.h"

namespace game {

// Counts the stars of one lesson.
class LessonLogicBase {
 public:
  // None for a lesson that counts nothing.
  static std::unique_ptr<LessonLogicBase> Make(const LessonData& lesson);
  explicit LessonLogicBase(const LessonData& lesson) : lessonData_(lesson) {}
  virtual ~LessonLogicBase() = default;

  void Begin();  // from nothing
  void AddScore(LessonData::ScoringType type, int points);
  const LessonScore& Score() const { return score_; }
  virtual std::string SummaryHintText() const { return ""; }

 protected:
  LessonData lessonData_;
  LessonScore score_;
};

// Also asks for landings.
class LessonLogicScrub : public LessonLogicBase {
 public:
  using LessonLogicBase::LessonLogicBase;
  std::string SummaryHintText() const override;
};

// Marks where the bike is put for a lesson.
class LessonStartPoint : public Component {
 public:
  FIELDS(LessonStartPoint, lesson)
  Lesson lesson = Lesson::Undefined;

  static LessonStartPoint* FindStartPoint(Lesson lesson);
  void OnCreated() override { startPoints_.try_emplace(lesson, this); }
  void OnDestroyed() override;

 private:
  static inline std::map<Lesson, LessonStartPoint*> startPoints_;
};

}  // namespace game
