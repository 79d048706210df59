#pragma once

#include <map>
#include <string>

namespace game {

// A move under way: its small message fills with stars while it is ticked, and when it ends they are praised
// and counted. Drifts stand in the star area of the screen, the other moves in the regular one.
class FeedbackEffect {
 public:
  enum class Type { Undefined, Drift, Scrub, BigAir, Trick };  // also the id of its small message
  static constexpr int MAX_VISIBLE_STARS = 3;

  std::string line2;  // the text it began with
  float timer = 0;    // seconds since its last tick
  int starsEarned = 0;
  float fadeOutDuration = 0;  // seconds without a tick that it survives

  static void Initialize();
  // Nothing calls these two.
  static FeedbackEffect* FindActiveEffect(Type type) { return Find(type, false); }
  static FeedbackEffect* FindActiveStarEffect(Type type) { return Find(type, true); }

  // A fill of 1 earns all stars.
  static void TickEffect(Type type, const std::string& description, float fill, float fadeOutDuration,
                         bool starMessage);
  // Without a description even three stars aren't called perfect.
  static void FadeOutEffect(Type type, const std::string& description, bool instant, bool starMessage);
  static void CancelEffect(Type type, bool starMessage);  // its stars are lost

 private:
  using Effects = std::map<Type, FeedbackEffect>;
  static Effects& Active(bool starMessage);
  static FeedbackEffect* Find(Type type, bool starMessage);
  void ShowStars(Type type, bool starMessage) const;
};

}  // namespace game
