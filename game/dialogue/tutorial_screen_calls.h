#pragma once

#include <functional>
#include <string>

#include "engine/core/object.h"
#include "game/foundation/calls/upstairs.h"

namespace game {

// The screens that steps of the tutorial open. Where nobody answers, the step is over at once.
// TutorialScreenAnswers answers, in tutorial/tutorial_screen_answers.h.
struct TutorialScreenCalls {
  virtual ~TutorialScreenCalls() = default;
  virtual void PlayVideo(const std::string& /*clip*/, std::function<void()> ended) { ended(); }
  // These two say whether a page has opened.
  virtual bool ShowFirstBikeSelection() { return false; }
  virtual bool ShowCharacterSelection(std::function<void()> /*onComplete*/) { return false; }
  virtual bool ActivateLoginView(Object& /*panel*/) { return false; }    // false: the panel holds none
  virtual bool StepBackInLoginView(Object& /*panel*/) { return false; }  // false: it stands at its beginning
  // Reveals the player's recent bike, and afterwards launches the lesson on notifications.
  virtual void RevealFirstBike() {}
};

}  // namespace game
