/*
 * Plays the tutorial by looking at the screen and deciding on one step at a time. PlayUntil calls
 * DoNext over and over until its condition holds. DoNext lets the tutorial's wishes go first, then
 * the usual business of races and presents, and after enough idle looks makes a move of its own.
 * idle_ counts those looks and tries_ remembers what was done where; both last from one call to
 * the next.
 */
#include "tests/journeys/kit/newcomer.h"

#include <optional>
#include <stdexcept>

#include "engine/core/scene.h"
#include "engine/input/screen.h"
#include "engine/ui/input_field.h"
#include "game/data/text.h"
#include "game/dialogue/mentor_dialog.h"
#include "game/dialogue/tutorial_button.h"
#include "game/race/lesson_calls.h"
#include "tests/journeys/kit/pupil.h"

namespace journeys {

using namespace game;

namespace {

constexpr float kLook = 0.4f;  // seconds, for what slides in and out

TutorialButton* PointedAt() {
  for (Object* root : Scenes::AllRoots())
    for (TutorialButton* button : root->FindAllInChildren<TutorialButton>())
      if (button->IsHighlighted()) return button;
  return nullptr;
}

// As in Press, "Terms/Accept" is an "Accept" anywhere below "Terms".
bool IsCalled(const std::string& path, const std::string& name) {
  // For "Terms/Accept" and the path "Canvas/Terms/Panel/Accept", found goes to 1 at Terms, stays
  // there at Panel and reaches 2 at Accept. A path that ends in anything else is refused at once.
  const std::vector<std::string> names = Split(name, '/'), objects = Split(path, '/');
  if (objects.back() != names.back()) return false;
  size_t found = 0;
  for (const std::string& object : objects)
    if (found < names.size() && object == names[found]) ++found;
  return found == names.size();
}

// Nobody points at the teams: the badge on their tab makes him look. From then on there is news in the menu.
bool IsCurious() { return Player::Record().FtueProgress() == FTUEProgress::TeamsIntro; }
const char* WayOutOfTheResults() {
  return Player::Record().FtueProgress() < FTUEProgress::TeamsIntro ? "Ways/NextRace" : "BackToMenu";
}

// Nothing lies over it, and it isn't on a page that has slid away.
std::optional<Player::Target> InReach(const std::string& button) {
  for (const Player::Target& target : Player::Targets())
    if (IsCalled(target.path, button)) return target;
  return std::nullopt;
}

bool RideOn(Player& player) {
  return Upstairs<LessonCalls>().IsTutorial() ? Pupil(player).Ride() : player.Ride();
}

}  // namespace

void Newcomer::See(const std::string& moment) {
  player_.Wait(kLook);
  looks(moment);
}

bool Newcomer::DoAsAsked() {
  if (MentorDialog::Visible()) {
    if (Player::Exists("MentorDialog/Line")) {
      See("says " + Player::TextOf("MentorDialog/Line"));
      player_.Press(Player::Exists("RaceRow")    ? "MentorDialog/RaceRow"
                    : Player::Exists("YesNoRow") ? "YesNoRow/Yes"
                                                 : "ContinueRow/Continue");
      return true;
    }
    TutorialButton* shown = PointedAt();
    See("shows " + (shown ? shown->id : "nothing"));
    // This tap goes to a fixed spot, not to the highlighted button, which is tapped itself only
    // when no dialog is up.
    player_.Tap(engine::Vec2{100, 100});
    return true;
  }
  if (TutorialButton* button = PointedAt()) {
    See("points at " + button->id);
    player_.Tap(button->OnScreen().Center());
    return true;
  }
  return false;
}

bool Newcomer::DoAsUsual() {
  const std::string place = Player::Place();
  if (const auto resume = InReach("PauseMenu/Resume")) {
    See("goes on after a pause");
    player_.Tap(resume->pixel);
  } else if (place == "OVERLAY_LOOT_BOX" || place == "REPTRACK_UNLOCK") {
    See("a present");
    player_.PutAwayRewards();
  } else if (Player::Exists("LessonOverlay/Mentor/Box")) {
    See("a lesson");
    player_.Tap(engine::Screen::Size() * 0.5f);
  } else if (Player::AtTheStart()) {
    if (!RideOn(player_)) throw std::runtime_error("the rider didn't arrive");
  } else if (Player::Riding()) {  // whatever somebody else has begun; a crash leads on too
    // The result is dropped here, whereas a ride from the start has to arrive.
    RideOn(player_);
  } else {
    const bool refused = Player::Exists("Naming/Panel/Refusal");
    if (refused) player_.Erase("Naming/Panel/Field");
    // A field that already holds a name is left alone unless it was refused, so he doesn't type at
    // every look and the list below gets as far as Ok.
    if (refused ||
        (InReach("Naming/Panel/Field") && player_.Get<InputField>("Naming/Panel/Field").text.empty()))
      player_.Type("Naming/Panel/Field", "Rusty");
    // The order is the priority: the first button in reach is tapped and ends the look, so "Back"
    // is pressed only when nothing before it is in reach.
    for (const char* button :
         {"Terms/Accept", "Sheet/Dismiss", "SkipLogin", "FirstBike/Confirm", "FirstBike/Safe/Lower",
          "Safe/Collect", "Choices/Male", "Outfit/Panel/Ways/Done", "Naming/Panel/Ways/Ok", "TeamInfo/Join",
          "TeamRow", "Ways/Start", "Touch/Anywhere", "Buttons/ToRewards", WayOutOfTheResults(),
          "Panel/Finish", "Now", "Back"}) {
      const auto target = InReach(button);
      if (!target) continue;
      See(std::string("presses ") + button);
      player_.Tap(target->pixel);
      return true;
    }
    return false;
  }
  return true;
}

// The back key, and then one button after another.
void Newcomer::FindAWayOn() {
  constexpr const char* kBackKey = "the back key";
  std::vector<Player::Target> ways = Player::Targets();
  std::erase_if(ways, [](const Player::Target& way) { return way.path.starts_with("Skip/"); });
  ways.insert(ways.begin(), Player::Target{kBackKey});
  auto tries = [this](const Player::Target& way) -> int& { return tries_[Player::Place() + way.path]; };
  // Of equal counts the first wins. In a place with two buttons he takes the back key, then each
  // button, and at 1, 1, 1 begins again with the back key.
  const Player::Target way = *std::ranges::min_element(ways, {}, tries);
  // Counted before the look and the tap, as either may change the place and with it the key of the
  // count.
  ++tries(way);
  See("tries " + way.path);
  way.path == kBackKey ? player_.Back() : player_.Tap(way.pixel);
}

bool Newcomer::DoNext() {
  player_.Settle();
  player_.RefuseErrorPopup();
  constexpr int kBored = 8, kLost = 25;  // looks in which nothing happens
  if (DoAsAsked() || DoAsUsual()) {
    idle_ = 0;
    return true;
  }
  player_.Wait(kLook);
  // The eighth idle look comes after some three seconds of waiting. At home, or with the main tab
  // in reach, he moves then; elsewhere he holds out until the twenty-fifth before he tries buttons
  // at random places.
  if (++idle_ < kBored) return false;
  if (Player::AtHome()) {
    See(IsCurious() ? "looks at the teams" : "races");
    player_.Press(IsCurious() ? "Tabs/TEAMS" : "Signs/Race");
  } else if (InReach("Tabs/MAIN")) {
    See("goes back to the paddock");
    player_.Press("Tabs/MAIN");
  } else if (idle_ < kLost) {
    return false;
  } else {
    FindAWayOn();
  }
  idle_ = 0;
  return true;
}

void Newcomer::PlayUntil(const std::function<bool()>& condition, const std::string& what) {
  constexpr int kMostDeeds = 300, kPatience = 60;
  // A deed sets waited back, so the rounds of patience count only in a row, while the deeds count
  // in all.
  for (int deeds = 0, waited = 0; deeds < kMostDeeds && waited < kPatience; ++waited) {
    if (condition()) return;
    if (DoNext()) ++deeds, waited = 0;
  }
  throw std::runtime_error("a newcomer finds no way to " + what + ", at step " +
                           std::to_string(Player::Record().FtueProgress()) + " in " + Player::Place());
}

void Newcomer::PlayUntil(int step) {
  // The step is compared for equality between two deeds, so one that is passed over within a
  // single deed is missed, and he plays on until the limit throws.
  PlayUntil([step] { return Player::Record().FtueProgress() == step; }, "step " + std::to_string(step));
}

}  // namespace journeys
