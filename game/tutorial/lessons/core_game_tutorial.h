#pragma once

#include <vector>

namespace game {

// The lessons on the track.
class CoreGameTutorial {
 public:
  enum class Lesson { Undefined, Accelerate, Air, Land, Cornering, Scrub, Trick };

  // Of the first ride, in their order.
  static const std::vector<Lesson>& BasicLessonList() {
    static const std::vector<Lesson> list{Lesson::Accelerate, Lesson::Air, Lesson::Land, Lesson::Cornering};
    return list;
  }
  // For the next track that has lessons. They stay until others take their place.
  static void SetLessons(std::vector<Lesson> lessons) { lessons_ = std::move(lessons); }

 private:
  static inline std::vector<Lesson> lessons_;
};

}  // namespace game
