/*
 * Keeps the moves under way in two maps, one for each message area, and drives their small
 * messages. The first tick adds an effect, later ticks set its stars, and a fade that outlasts the
 * allowed pause praises and counts them before the effect is erased. Canceling erases it without
 * payment. Messages are looked up by the move's number each time instead of being held, so one
 * that has gone can be made anew.
 */
#include "game/race/feedback/feedback_effect.h"

#include <algorithm>
#include <utility>

#include "engine/core/time.h"
#include "game/race/feedback/control_feedback.h"
#include "game/race/feedback/feedback_root.h"
#include "game/race/lesson_calls.h"
#include "game/race/results/session_score.h"

namespace game {
namespace {

using Type = FeedbackEffect::Type;

constexpr float kLinger = 0.3f, kLingerStarArea = 0.1f;  // seconds that a message outlasts its move

SmallMessage* FindMessage(Type type, bool starMessage) {
  int id = static_cast<int>(type);
  return starMessage ? FeedbackRoot::FindStarMessage(id) : FeedbackRoot::FindSmallMessage(id);
}

SmallMessage* CreateMessage(Type type, const std::string& text, bool starMessage) {
  int id = static_cast<int>(type);
  return starMessage ? FeedbackRoot::CreateStarMessage(id, text) : FeedbackRoot::CreateSmallMessage(id, text);
}

// Adds the counters of the move and then its stars. Big air has no counter of its own and brings
// only stars.
void Count(Type type, int stars) {
  bool perfect = stars == FeedbackEffect::MAX_VISIBLE_STARS;
  switch (type) {
    case Type::Trick:
      SessionScore::AddTrick();
      if (perfect) SessionScore::AddPerfectTrick();
      break;
    case Type::Scrub:
      Upstairs<LessonCalls>().OnStarsEarned_Scrub(stars);
      SessionScore::AddScrub();
      if (perfect) SessionScore::AddPerfectScrub();
      break;
    case Type::Drift:
      Upstairs<LessonCalls>().OnStarsEarned_Drift(stars);
      SessionScore::AddSpeedBoost();
      if (perfect) SessionScore::AddPerfectDrift();
      break;
    default:
      break;
  }
  SessionScore::AddStars(stars);
}

}  // namespace

// Returned by reference, so callers change the map itself. A type found under one flag is unknown
// under the other.
FeedbackEffect::Effects& FeedbackEffect::Active(bool starMessage) {
  static Effects activeEffects, activeStarEffects;
  return starMessage ? activeStarEffects : activeEffects;
}

// What a move that was broken off has shown goes with it.
void FeedbackEffect::Initialize() {
  // The exchange empties the map before its old content is walked, so no effect is left when the
  // messages are hidden.
  for (bool starMessage : {false, true})
    for (const auto& [type, effect] : std::exchange(Active(starMessage), {}))
      if (SmallMessage* message = FindMessage(type, starMessage)) message->Hide(0);
}

FeedbackEffect* FeedbackEffect::Find(Type type, bool starMessage) {
  auto found = Active(starMessage).find(type);
  return found == Active(starMessage).end() ? nullptr : &found->second;
}

void FeedbackEffect::ShowStars(Type type, bool starMessage) const {
  SmallMessage* message = FindMessage(type, starMessage);
  if (!message) message = CreateMessage(type, line2, starMessage);
  if (message) message->SetStars(std::min(starsEarned, MAX_VISIBLE_STARS), starsEarned < MAX_VISIBLE_STARS);
}

void FeedbackEffect::TickEffect(Type type, const std::string& description, float fill, float fadeOutDuration,
                                bool starMessage) {
  FeedbackEffect* effect = Find(type, starMessage);
  if (!effect) {
    // The first tick only starts the effect; its fill is ignored until the next one. A message
    // still lingering from an earlier move is reused with its stars cleared.
    Active(starMessage)[type] = {.line2 = description, .fadeOutDuration = fadeOutDuration};
    if (SmallMessage* message = FindMessage(type, starMessage)) {
      message->SetStars(0, false);
    } else {
      CreateMessage(type, description, starMessage);
    }
    return;
  }
  effect->timer = 0;
  if (fill <= 0) return;
  // Rounds down: a fill of 0.5 gives one star, 0.99 two and 1 three. The count follows the latest
  // fill, so it can also drop.
  effect->starsEarned = static_cast<int>(fill * MAX_VISIBLE_STARS);
  effect->ShowStars(type, starMessage);
}

void FeedbackEffect::FadeOutEffect(Type type, const std::string& description, bool instant,
                                   bool starMessage) {
  FeedbackEffect* effect = Find(type, starMessage);
  if (!effect) return;
  // The pause is measured before it is added to. With an allowance of 0.125 s and frames of 0.05
  // s, three calls raise the timer to 0.15 and the fourth ends the move. A tick in between sets it
  // back to 0.
  if (!instant && effect->timer < effect->fadeOutDuration) {
    effect->timer += Time::delta;
    effect->ShowStars(type, starMessage);
    return;
  }
  if (SmallMessage* message = FindMessage(type, starMessage))
    message->Hide(instant ? 0 : starMessage ? kLingerStarArea : kLinger);
  int stars = std::min(effect->starsEarned, MAX_VISIBLE_STARS);
  // A move that ends without stars leaves no praise and no count, not even as a trick or scrub.
  if (stars > 0) {
    bool perfect = stars == MAX_VISIBLE_STARS && !description.empty();
    FeedbackRoot::ShowLargeMessage(true, perfect ? ControlFeedbackSystem::localization_Perfect : "",
                                   description.empty() ? effect->line2 : description, stars);
    Count(type, stars);
  }
  // Must stay last, as the effect's own text and stars are read above and the pointer dies here.
  Active(starMessage).erase(type);
}

void FeedbackEffect::CancelEffect(Type type, bool starMessage) {
  // Without a running effect the message is left alone, so one that lingers after a paid move
  // keeps its stars.
  if (!Active(starMessage).erase(type)) return;
  SmallMessage* message = FindMessage(type, starMessage);
  if (!message) return;
  message->SetStars(0, false);  // or they would seem to be earned
  message->Hide(kLinger);
}

}  // namespace game
