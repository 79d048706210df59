/*
 * Shows the stars of a finished lesson and lets the player retry, go on or finish. Each time it
 * becomes visible it takes a fresh summary from CoreGameTutorial, rebuilds its rows and has each
 * count up after the one before has started. The buttons close the overlay before they call the
 * tutorial.
 */
#include "game/tutorial/lessons/lesson_summary_ui.h"

#include "engine/core/time.h"
#include "game/foundation/text/localization_helper.h"
#include "game/tutorial/lessons/core_game_tutorial.h"

namespace game {

COMPONENT(LessonSummaryUI);
COMPONENT(LessonSummaryStarTally);

namespace {

std::string TitleOf(LessonData::ScoringType type) {
  // Kinds other than Landing and Drift get the scrub title.
  const char* key = type == LessonData::ScoringType::Landing ? "TUTORIAL_SCORING_TYPE_LANDING"
                    : type == LessonData::ScoringType::Drift ? "TUTORIAL_SCORING_TYPE_DRIFT"
                                                             : "TUTORIAL_SCORING_TYPE_SCRUB";
  return LocalizationHelper::Find(key);
}

}  // namespace

void LessonSummaryUI::OnBecomeVisible() {
  constexpr float kRowDelay = 0.5f;  // seconds
  AndroidBackListener::AddListener(this);
  // AllLessonsCompleted is already true while the last lesson is current, so exactly one of the
  // two buttons shows.
  buttonNextLesson->SetActive(!CoreGameTutorial::AllLessonsCompleted());
  buttonFinishTutorial->SetActive(CoreGameTutorial::AllLessonsCompleted());
  const LessonSummaryData summary = CoreGameTutorial::SummaryData();
  extraHintLabel->object().SetActive(!summary.hintText.empty());
  extraHintLabel->text = summary.hintText;
  while (!starsContainer->Children().empty()) starsContainer->Children().front()->DestroyNow();
  float delay = 0;
  for (size_t i = 0; i < summary.scores.size(); ++i) {
    Object& row = Object::Instantiate(starsTallyPrototype, starsContainer.Get());
    // The index into maxScores holds because both lists share one order. The delay grows before it
    // is passed, so the rows start at 0.5 s, 1.0 s, 1.5 s and so on.
    row.Find<LessonSummaryStarTally>()->SetContent(TitleOf(summary.scores[i].type), summary.scores[i].value,
                                                   summary.maxScores[i].value, delay += kRowDelay);
  }
}

void LessonSummaryUI::OnBackKeyPressed() {
  // The back key does what the visible one of the two buttons would do.
  CoreGameTutorial::AllLessonsCompleted() ? OnClick_FinishTutorial() : OnClick_NextLesson();
}

void LessonSummaryUI::OnClick_RetryLesson() {
  if (CoreGameTutorial::AllLessonsCompleted()) CoreGameTutorial::NoteThatItIsDone();  // he may leave then
  CloseAll();
  CoreGameTutorial::RetryLesson();
}

void LessonSummaryUI::OnClick_NextLesson() {
  CloseAll();
  CoreGameTutorial::CompleteLesson();
}

void LessonSummaryUI::OnClick_FinishTutorial() {
  CloseAll();
  CoreGameTutorial::FinishTutorial();
}

void LessonSummaryStarTally::SetContent(const std::string& scoringTypeText, int stars, int maxStars,
                                        float predelay) {
  // The row is laid out at once but stays unseen until its delay is over.
  canvasGroup->alpha = 0;
  labelScoringType->text = scoringTypeText;
  labelScore->text = "0/" + std::to_string(maxStars);
  task_Count(stars, maxStars, predelay);
}

Routine LessonSummaryStarTally::task_Count(int stars, int maxStars, float predelay) {
  auto show = [this, maxStars](int counted) {
    labelScore->text = std::to_string(counted) + "/" + std::to_string(maxStars);
  };
  co_await Seconds(predelay);
  canvasGroup->alpha = 1;
  for (float passed = 0; passed < ANIMATION_DURATION; passed += Time::delta) {
    // The cast rounds down: with 3 stars, half the time gives 1.5 and shows 1.
    show(static_cast<int>(passed / ANIMATION_DURATION * static_cast<float>(stars)));
    co_await EndOfFrame();
  }
  // The loop stops before the full share is reached, so the true number is set here. It also
  // covers a long frame that skips the last steps.
  show(stars);
}

}  // namespace game
