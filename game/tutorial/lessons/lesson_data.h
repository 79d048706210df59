#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/foundation/flags.h"

namespace game {

enum class Lesson { Undefined, Accelerate, Air, Land, Cornering, Scrub, Trick };
ENUM_NAMES(Lesson, Undefined, Accelerate, Air, Land, Cornering, Scrub, Trick)

// What one lesson says, allows and counts. It stands in the scene of its track (content/lessons).
struct LessonData {
  enum class ScoringType { Undefined, Landing, Drift, Scrub };
  struct MaxScore {
    FIELDS(MaxScore, type, value)
    ScoringType type = ScoringType::Undefined;
    int value = 0;  // the most stars that a good rider gets
  };

  FIELDS(LessonData, type, tutorialDialogue, endLessonDialogue, videClipName, maxScores, availableFlags,
         bikePerformance, seamlessStart, initialLesson)
  Lesson type = Lesson::Undefined;
  std::vector<std::string> tutorialDialogue, endLessonDialogue;  // text keys
  std::string videClipName;                                      // a film before it
  std::vector<MaxScore> maxScores;
  std::vector<Flags::Flag> availableFlags;  // the only moves that work in it
  int bikePerformance = 25;                 // per cent
  bool seamlessStart = false;               // the bike rides on from the lesson before
  bool initialLesson = false;               // the first one of all, with a camera that looks round
  bool endLessonDialogueShown = false;

  bool HasEndDialogue() const { return !endLessonDialogue.empty(); }
  bool EndLessonDialogueShown() const { return !HasEndDialogue() || endLessonDialogueShown; }
};
ENUM_NAMES(LessonData::ScoringType, Undefined, Landing, Drift, Scrub)

// Stars by kind, in the order of the lesson's data.
using LessonScore = std::vector<LessonData::MaxScore>;

struct LessonSummaryData {
  LessonScore scores, maxScores;
  std::string hintText;  // empty: nothing to add
};

}  // namespace game
