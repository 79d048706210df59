/*
 * Plays by dice: Wander counts a step, TakeStep rolls what to do, the deed goes into the diary and
 * then to the player, and Check throws at the first fault. A deed is noted before it is done, so
 * after a crash the diary's last line tells what was under way. The step counter belongs to the
 * caller and goes on counting over several starts of the game, while the count of taps and the
 * places already left for home begin empty with each Wanderer. FinishTheTutorial hands over to the
 * newcomer, who follows instructions instead of dice.
 */
#include "tests/journeys/wanderer/wanderer.h"

#include <unistd.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/ui/input_field.h"
#include "game/backend/player_data_service.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/boot_state.h"
#include "game/race/lesson_calls.h"
#include "game/race/player_session.h"
#include "tests/journeys/kit/pupil.h"
#include "tests/journeys/kit/server.h"
#include "tests/journeys/wanderer/checks.h"

namespace journeys {

using namespace game;

namespace {

// Texts that strain a field: one letter, only blanks, markup closed by the wrong tag together with
// format marks, other scripts, and one very wide word.
constexpr const char* kWords[] = {"Dusty Pat",
                                  "a",
                                  "  ",
                                  "0",
                                  "kelvora",  // a code of the events
                                  "<b>bold</i> & \"%s\" {0}",
                                  "Ана-София",
                                  "砂漠のライダー",
                                  "WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW"};
constexpr SimulatedRider::Habits kRiders[] = {SimulatedRider::kCareless, SimulatedRider::kPlain,
                                              SimulatedRider::kGood, SimulatedRider::kDaring};

// A focused input field stands for the keyboard here.
bool KeyboardIsUp() {
  for (Object* root : Scenes::AllRoots())
    for (InputField* field : root->FindAllInChildren<InputField>())
      if (field->IsFocused()) return true;
  return false;
}

std::string Spelled(Vec2 pixel) { return std::to_string(int(pixel.x)) + " " + std::to_string(int(pixel.y)); }

}  // namespace

// The dice depend on the seed and the step reached: seed 3 at step 20 gives 300029, so starting
// there again rolls the same numbers. Errors already in the log are counted now, and Check only
// minds a change from that count.
Wanderer::Wanderer(Player& player, const Diary& diary, int seed, int& step, std::vector<std::string> way)
    : player_(player),
      newcomer_(player),
      diary_(diary),
      step_(step),
      dice_(seed * 100003 + step),
      way_(std::move(way)),
      errors_(Log::ErrorCount()) {}

void Wanderer::Wander(int lastStep) {
  Note("start the game");
  BeginAnewAfterADeletion();
  Check();
  while (step_ < lastStep && !leaving_ && !player_.HasLeft()) {
    // Counted before the deed, so that a step which ends the game isn't rolled again with the same
    // dice at the next start.
    ++step_;
    TakeStep();
    player_.RefuseErrorPopup();  // before the next step taps it away
    // People are mostly slower than the screen, but not always.
    if (OnceIn(4)) continue;
    // One wait in ten lasts 3 seconds, the others 0.3. Steps that skipped this are covered by a
    // later check.
    player_.Wait(OnceIn(10) ? 3 : 0.3f);
    Check();
  }
  // Catches up if the last step went without its check.
  if (!leaving_) Check();
}

// Whoever leaves while his data is being deleted is unknown at the next start.
void Wanderer::BeginAnewAfterADeletion() {
  // The diary is asked because the tap on Delete may lie before a restart, which this object knows
  // nothing of. Without that tap the button is left alone here.
  if (!Player::Exists("NetworkError/StartAnew") || !diary_.Mentions("PrivacyPanel/Panel/Delete")) return;
  Note("begin as a new rider");
  player_.Press("NetworkError/StartAnew");
}

void Wanderer::TakeStep() {
  // The first branch that applies takes the whole step, so their order matters. In a ride he still
  // does something else once in four times, such as tapping or pressing the back key.
  if ((Player::AtTheStart() || Player::Riding()) && !OnceIn(4)) return RideOn();
  if (KeyboardIsUp() && !OnceIn(3)) return Type();
  const bool learning = IsLearning();  // the way home may be closed, but there is always one onwards
  if (learning && OnceIn(3)) return DoAsAsked();
  // Or a restart would free him from a dead end before he had found out that it is one.
  if (!learning && !Player::AtHome() && !PlayerSession::Bike() && !ledHome_.contains(Player::Place()) &&
      OnceIn(4))
    return FindTheWayHome();
  if (!way_.empty() && Player::AtHome() && !OnceIn(3)) return FollowTheWay();
  if (!learning && BootState::allLoaded && OnceIn(100)) return Reload();
  // Of 1000 rolls 720 tap a button, 40 tap anywhere, 100 drag, 95 press back, 30 go home or do as
  // asked, 8 let time pass, 3 restart the server and 4 close the game. While the game is still
  // loading, the 8 fall through to the server's restart.
  int roll = Roll(1000);
  if (roll < 720) return TapSomething();
  if (roll < 760) return TapAnywhere();
  if (roll < 860) return Drag();
  if (roll < 955) {
    Note("back key");
    return player_.Back();
  }
  if (roll < 985) return learning ? DoAsAsked() : FindTheWayHome();
  if (roll < 993 && BootState::allLoaded) {
    // Mostly 1 to 12 hours; once in four times 1 to 40 whole days, that is 24 to 960 hours.
    int hours = OnceIn(4) ? 24 * (1 + Roll(40)) : 1 + Roll(12);
    Note("let " + std::to_string(hours) + " hours pass");
    return player_.LetPass(hours * 3600);
  }
  if (roll < 996) {
    Note("restart the server");
    player_.Settle();
    return player_.server().Restart();
  }
  Note("close the game");
  // Only a flag: Wander's loop ends on it, and starting the game again is up to the caller.
  leaving_ = true;
}

void Wanderer::RideOn() {
  const SimulatedRider::Habits& habits = kRiders[Roll(std::size(kRiders))];
  // Half of the rides may last 180 seconds; the others are cut off after 1 to 20, so that the next
  // step can fall in the middle of one.
  int seconds = OnceIn(2) ? 180 : 1 + Roll(20);
  const std::string limit = " rider, for " + std::to_string(seconds) + " s at most";
  if (Upstairs<LessonCalls>().IsTutorial() && !OnceIn(3)) {
    Note("ride like an obedient" + limit);
    Pupil(player_).Ride(static_cast<float>(seconds));
  } else {
    Note(std::string("ride like a ") + habits.name + limit);
    player_.Ride(habits, static_cast<float>(seconds));
  }
}

void Wanderer::DoAsAsked() {
  Note("do as asked");
  newcomer_.DoNext();
}

// _exit runs no destructors and flushes no buffers, so the game gets no chance to tidy up or save
// on its way out, just as in a crash. The step and the short run before it leave something
// unfinished.
void Wanderer::LoseThePhone() {
  TakeStep();
  player_.Step(Roll(90));
  Note("lose the phone");
  _exit(0);
}

// Without player data he counts as not learning. A true answer therefore also means that the data
// may be dereferenced, as FinishTheTutorial does.
bool Wanderer::IsLearning() {
  const PlayerData* player = PlayerDataService::PlayerData();
  return player && !player->IsFtueCompleted();
}

void Wanderer::FinishTheTutorial() {
  BeginAnewAfterADeletion();
  if (!IsLearning()) return;
  Note("finish the tutorial from step " + std::to_string(PlayerDataService::PlayerData()->FtueProgress()));
  // The lambda keeps the last moment, so one that is reported many times in a row is noted once.
  newcomer_.looks = [this, last = std::string()](const std::string& moment) mutable {
    if (moment != std::exchange(last, moment)) Note(moment);
    if (moment.starts_with("tries")) std::printf("LOST %s: %s\n", Player::Place().c_str(), moment.c_str());
  };
  newcomer_.PlayUntil([] { return !IsLearning(); }, "the end of the tutorial");
  // DoAsAsked uses the same newcomer later, and its moments shall no longer be noted.
  newcomer_.looks = [](const std::string&) {};
  Check();
}

// Of two buttons the one that has been tried less.
void Wanderer::TapSomething() {
  std::vector<Player::Target> targets = Player::Targets();
  if (targets.empty()) return TapAnywhere();
  // Both draws may hit the same button, and a tie goes to the first. With 5 taps on one and 2 on
  // the other, the other is taken; a path not seen before counts as 0.
  const Player::Target &one = targets[Roll(targets.size())], &other = targets[Roll(targets.size())];
  const Player::Target& target = taps_[other.path] < taps_[one.path] ? other : one;
  // The step is used up without a deed or a note.
  if (target.path.starts_with("Skip/") && !OnceIn(10)) return;  // or he would hardly see the tutorial
  ++taps_[target.path];
  bool twice = OnceIn(12);
  Note((twice ? "tap twice " : "tap ") + target.path);
  player_.Tap(target.pixel);
  // The same pixel again, whatever the first tap may have brought there.
  if (twice) player_.Tap(target.pixel);
}

void Wanderer::TapAnywhere() {
  Vec2 pixel = SomePixel();
  Note("tap at " + Spelled(pixel));
  player_.Tap(pixel);
}

void Wanderer::Drag() {
  Vec2 from = SomePixel(), to = SomePixel();
  Note("drag from " + Spelled(from) + " to " + Spelled(to));
  player_.Drag(from, to, 2 + Roll(14));
}

void Wanderer::Type() {
  const char* words = kWords[Roll(std::size(kWords))];
  bool enter = OnceIn(2);
  Note(std::string("type \"") + words + (enter ? "\" and enter" : "\""));
  Input::InjectText(words);
  if (enter) Input::InjectKey(Key::Enter);
  // Enter has to stay down for a step before it is let go, or the game might never see it pressed.
  player_.Step();
  if (enter) Input::InjectKey(Key::Enter, false);
}

Vec2 Wanderer::SomePixel() {
  Vec2 size = Screen::Size();
  return {static_cast<float>(Roll(size_t(size.x))), static_cast<float>(Roll(size_t(size.y)))};
}

// As far as it is open.
void Wanderer::FollowTheWay() {
  for (const std::string& name : way_) {
    const Object* button = Player::Find(name);
    if (!button) return;
    // A button may exist and still not answer, so it must also be among the targets. If the second
    // of three is missing, he stays where the first has led and wanders on from there.
    const std::vector<Player::Target> targets = Player::Targets();
    auto next = std::ranges::find(targets, button->Path(), &Player::Target::path);
    if (next == targets.end()) return;
    Note("on the way tap " + next->path);
    player_.Tap(next->pixel);
    player_.Settle();
    player_.Wait(1);
  }
}

void Wanderer::FindTheWayHome() {
  Note("find the way home");
  player_.Settle();
  // Remembered before leaving, so that TakeStep's early test for a dead end is made once per
  // place; the later roll may still send him home from there again.
  ledHome_.insert(Player::Place());
  player_.GoHome();
}

// From any page, with whatever he has just done there. What a bad line has lost is lost.
void Wanderer::Reload() {
  Note("load the game anew");
  std::string differences = player_.Reload();
  if (!differences.empty() && !player_.hasABadLine)
    throw std::runtime_error("what he had (here) and has after a reload (there) differs:\n" + differences);
}

// What may be a passing state is looked at twice, with a second between, and only what is still
// wrong then throws. An error in the log throws at once.
void Wanderer::Check() {
  player_.Settle();
  player_.RefuseErrorPopup();
  if (Log::ErrorCount() != errors_) throw std::runtime_error("the log has an error");
  if (player_.HasLeft()) return;
  if (!FaultyTexts().empty()) {
    player_.Wait(1);  // its box may still be unfolding
    if (const auto faulty = FaultyTexts(); !faulty.empty()) throw std::runtime_error(faulty[0]);
  }
  CheckThatFingersGetThrough();
  // The game and the server are compared on the main page only; elsewhere changes may still be
  // waiting to be sent.
  if (!Player::AtHome() || player_.Disagreement().empty()) return;
  player_.Wait(1);  // a page that still slides away tells the server of its changes when it is gone
  player_.Settle();
  if (std::string lines = player_.Disagreement(); !lines.empty())
    throw std::runtime_error("the game (here) and the server (there) differ:\n" + lines);
}

void Wanderer::CheckThatFingersGetThrough() {
  constexpr float kLongestShow = 60;  // seconds; a video, say
  // During a ride there needn't be any button, so a bike is enough.
  auto somethingToDo = [] { return PlayerSession::Bike() || !Player::Targets().empty(); };
  if (!player_.StepUntil(somethingToDo, kLongestShow))
    throw std::runtime_error("nothing answers to a tap in " + Player::Place());
  // A lesson may hold him to one button.
  auto uncovered = [] {
    return !Player::AtHome() || TutorialRoot::Instance()->Visible() || DeafCover().empty();
  };
  if (!player_.StepUntil(uncovered, kLongestShow))
    throw std::runtime_error(DeafCover() + " stays over the main page");
}

}  // namespace journeys
