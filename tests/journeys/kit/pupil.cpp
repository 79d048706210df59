/*
 * Takes a player through riding lessons by reading what the finger on the screen shows and passing
 * it on to his own. Follow() does this once per check: Ride() and RideUntilTold() call it inside
 * their conditions, so the waiting itself does the riding. The free functions put a Pupil between
 * the mentor's first words and her praise.
 */
#include "tests/journeys/kit/pupil.h"

#include <stdexcept>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/core/object.h"
#include "engine/input/screen.h"
#include "engine/ui/canvas.h"
#include "game/dialogue/mentor_dialog.h"
#include "game/foundation/text/localization_helper.h"
#include "game/race/game_session.h"

namespace journeys {

using namespace game;

std::string Pupil::Told() const {
  const Object* finger = Player::Find("LessonOverlay/Finger");  // after a crash the lesson is loaded anew
  if (!finger || finger->Find<CanvasGroup>()->alpha == 0) return "";
  return std::string(finger->Find<Animator>()->CurrentState().name);
}

bool Pupil::Ride(float seconds) {
  auto over = [this] {
    if (GameSession::SessionState() == GameSession::State::RaceFinished) return true;
    Follow();
    return false;
  };
  const bool arrived = player_.StepUntil(over, seconds);
  Hold(false);
  return arrived;
}

void Pupil::RideUntilTold(const std::string& key) {
  const std::string words = LocalizationHelper::Find(key);
  auto told = [&] {
    // Checked before Follow(), so the gesture that belongs to these words is left for the caller.
    if (!Told().empty() && player_.TextOf("Finger/Words") == words) return true;
    Follow();
    return false;
  };
  player_.WaitUntil(told, words, 200);
}

void Pupil::Follow() {
  // While nothing is shown neither line applies, and the finger keeps what it did last.
  const std::string told = Told();
  if (told == "Down" || told == "DoubleTap") Hold(!finger_.Holds());
  if (told == "Up") Hold(false);
}

void Pupil::Tap() {
  // The first release makes a fresh touch even of a finger that was held already.
  for (bool held : {false, true, false}) {
    Hold(held);
    player_.Step(2);
  }
}

void ListenToKelune(Player& player) {
  player.WaitFor("Mentor/Box", 60);
  player.Tap(Screen::Size() * 0.5f);
  player.WaitUntil(Player::AtTheStart, "the start");
}

void TakeTheFirstLessons(Player& player) {
  ListenToKelune(player);
  if (!Pupil(player).Ride()) throw std::runtime_error("the pupil didn't arrive");
  player.WaitUntil(MentorDialog::Visible, "Kelune's praise");
  player.Wait(3);  // for her to finish
}

}  // namespace journeys
