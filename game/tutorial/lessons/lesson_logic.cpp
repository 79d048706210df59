/*
 * Counts a lesson's stars by kind and finds the place where its bike starts. Make picks the
 * counter that suits the lesson, Begin sets it to zero, and AddScore fills it during the ride.
 * Start points enter themselves in a static map while they exist.
 */
#include "game/tutorial/lessons/lesson_logic.h"

#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(LessonStartPoint);

namespace {

using Scoring = LessonData::ScoringType;

template <class List>
auto* Find(List& list, Scoring type) {
  auto found = std::ranges::find(list, type, &LessonData::MaxScore::type);
  return found == list.end() ? nullptr : &*found;
}

}  // namespace

std::unique_ptr<LessonLogicBase> LessonLogicBase::Make(const LessonData& lesson) {
  switch (lesson.type) {
    case Lesson::Undefined:
    case Lesson::Trick:
      return nullptr;
    case Lesson::Scrub:
      return std::make_unique<LessonLogicScrub>(lesson);
    default:
      return std::make_unique<LessonLogicBase>(lesson);
  }
}

void LessonLogicBase::Begin() {
  // Copying the maxima and zeroing them keeps their kinds and order, so row i of both lists
  // belongs together.
  score_ = lessonData_.maxScores;
  for (LessonData::MaxScore& row : score_) row.value = 0;
}

void LessonLogicBase::AddScore(Scoring type, int points) {
  // Stars of a kind that the lesson doesn't list are dropped.
  if (LessonData::MaxScore* row = Find(score_, type)) row->value += points;
}

std::string LessonLogicScrub::SummaryHintText() const {
  const LessonData::MaxScore* best = Find(lessonData_.maxScores, Scoring::Landing);
  const LessonData::MaxScore* earned = Find(score_, Scoring::Landing);
  // With 2 landing stars of 3 the hint appears; with 3, or with no landing row, it doesn't.
  if (!best || !earned || earned->value >= best->value) return "";
  return LocalizationHelper::Find("TUTORIAL_LESSON_HINT_SCRUB_LANDING");
}

LessonStartPoint* LessonStartPoint::FindStartPoint(Lesson lesson) {
  auto found = startPoints_.find(lesson);
  return found == startPoints_.end() ? nullptr : found->second;
}

void LessonStartPoint::OnDestroyed() {
  auto found = startPoints_.find(lesson);
  // If two points name the same lesson, the first keeps the entry, so the second mustn't remove it
  // when it goes.
  if (found != startPoints_.end() && found->second == this) startPoints_.erase(found);
}

}  // namespace game
